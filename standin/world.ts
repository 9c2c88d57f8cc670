import type { Notice } from '@/features/home/useNotice'
import type { DealerUser, DiscountMaterial, ShippingStation } from '@/app/types'
import type { VersionInfo } from '@/app/update'
import type { BankCard } from '@/features/finance/bankCards'
import type { PolicyApplication } from '@/features/finance/policies'
import type { FeedbackHistoryItem } from '@/features/suggestions/suggestions'
import type { TourProduct, Trip } from '@/features/tours/tours'
import type { VehicleLicence } from '@/features/logistics/vehicles'
import { sampleBankCards, samplePhotos } from './bankCards'
import { sampleAddressWorld, type AddressWorld } from './addresses'
import { sampleCertificates, type Certificate } from './certificates'
import { sampleDayReports, type DayReports } from './dayReport'
import { holidayNotice, sampleContent, type Content } from './contentData'
import { factories } from './factories'
import type { Book } from './financeBook'
import { sampleBook } from './financeData'
import { sampleGoods, type Goods } from './goodsData'
import { sampleInvoiceWorld, type InvoiceWorld } from './invoiceData'
import { sampleMeWorld, type MeWorld } from './me'
import { sampleThreads, type Thread } from './makerMessages'
import { sampleOceanOrders, type StoredOceanOrder } from './oceanOrders'
import { sampleOrderWorld, type OrderWorld } from './orderData'
import { sampleOrderListWorld, type OrderListWorld } from './orderListData'
import { samplePatrolWorld, type PatrolWorld } from './patrol'
import type { Posters } from './posters'
import { samplePolicies } from './policies'
import { sampleSales, type Sale } from './salesData'
import { sampleQuality, type Quality } from './quality'
import { sampleSalesman, type Salesman } from './salesman'
import type { Uploads } from './uploads'
import { sampleSurveys, type Survey } from './surveys'
import { sampleSuggestions } from './suggestions'
import { sampleStaff, type StoredStaff } from './staff'
import { sampleStations, type StationWorld } from './stations'
import { sampleTours } from './tours'
import { sampleCloud, type Cloud } from './settleIn'
import { sampleRetail, type Retail } from './shops'
import { sampleTrips } from './trips'
import { sampleVehicles } from './vehicles'
import { sampleVersions } from './versions'
import { sampleVisitForms, type StoredVisitForm } from './visitForms'

/**
 * Some routes take a field out once, as `tripRoutes` does with `trips` and `tours`, so those
 * arrays must be changed in place. Others assign new arrays, as `vehicleRoutes` does with
 * `vehicles` and `deletedPlates`, so those must be read from the world at each request.
 */
export interface World
  extends OrderWorld, OrderListWorld, InvoiceWorld, AddressWorld, StationWorld, MeWorld, PatrolWorld {
  /**
   * The sample visit forms repeat `code` as their `customerCode`, and the sample addresses are
   * built with the value of `pkCustomer`. Change them together, or they no longer belong to this
   * dealer.
   */
  dealer: DealerUser
  banners: string[]
  hasTricycle: boolean
  /** The notice that the dealer must confirm or sign. */
  notice?: Notice
  unseenContent: number
  /** The messages from the maker to the dealer, by sender. The sender of the latest message comes first. */
  threads: Thread[]
  /**
   * The key repeats the `pkMaterial` of its entry, so the two must be changed together.
   */
  discountMaterials: Record<string, DiscountMaterial>
  shippingStations: ShippingStation[]
  orderMinPay: number
  /**
   * The sample orders, invoices, sales, shops and quality data are built from this same array, so
   * a change to the sample goods reaches them, too.
   */
  goods: Goods[]
  /** What the dealer searched for, the latest first. */
  searches: string[]
  cart: CartLine[]
  /** The accounts with the dealer's balances and rebates. */
  book: Book
  policies: PolicyApplication[]
  sales: Sale[]
  /**
   * May be missing, so code that reads it has to allow for a dealer without a salesman.
   */
  salesman?: Salesman
  /**
   * `Required` promises an entry for each package type, which lets the version routes read
   * `android` and `ios` without a check.
   */
  versions: Required<VersionInfo>
  bankCards: BankCard[]
  /**
   * `keep` makes the next key from the number of entries, so with 4 files the next one is
   * `photo-5`. Removing an entry would let a later upload reuse a key and overwrite a file.
   */
  uploads: Uploads
  /** The stored data of the dealer's vehicles. */
  vehicles: VehicleLicence[]
  /** The plates that the dealer has deleted from his list of used plates. */
  deletedPlates: string[]
  oceanOrders: StoredOceanOrder[]
  quality: Quality
  dayReports: DayReports
  certificates: Certificate[]
  content: Content
  surveys: Survey[]
  /**
   * A booking looks its tour up here by `product_code` and copies the name, reception area and
   * dining areas into the new trip. A code that isn't listed is refused.
   */
  tours: TourProduct[]
  /** The latest form comes first. */
  visitForms: StoredVisitForm[]
  staff: StoredStaff[]
  /** The latest booking comes first. */
  trips: Trip[]
  posters: Posters
  retail: Retail
  cloud: Cloud
  /** The latest suggestion comes first. */
  suggestions: FeedbackHistoryItem[]
}

export interface CartLine {
  goodsCode: string
  factoryCode: string
  /** The number of pallets for goods that are ordered in pallets, else the number of units. */
  goodsNum: number
}

/** The sample data that `npm start` begins with. */
export function sampleWorld(): World {
  // Goods come first because the orders are built from them. The invoices need `book.months` and
  // the invoicing units of the orders, and the sales need those units, too, so all three are made
  // before the object below.
  const goods = sampleGoods()
  const book = sampleBook()
  const orderWorld = sampleOrderWorld(goods)
  // The spread parts come first, so a property written out below them wins over a spread one of
  // the same name.
  return {
    ...orderWorld,
    ...sampleOrderListWorld(),
    ...sampleMeWorld(),
    ...samplePatrolWorld(),
    ...sampleInvoiceWorld(book.months, orderWorld.invoicingUnits, goods),
    ...sampleAddressWorld('pk-0881230300'),
    stations: sampleStations(),
    dealer: {
      code: '0881230300',
      name: '石家庄裕丰粮油商行',
      staffUser: '13912345678',
      loginUserName: '王裕丰',
      openId: 'sample-openid-of-wang-yufeng',
      wechatId: 'wx-0001',
      pkCustomer: 'pk-0881230300',
      corpCode: '99999',
      custFlag: '1',
      custLevel: 'A',
      vjob: '2',
      deptType: '1',
      isShowPrice: '1',
      isAbleHtml: true,
      showHtml: 'oldHtml',
      tel1: '13912345678',
      userId: 'u-0001',
      utype: '1',
      transportType: '1',
      isCanPolicy: '1',
      factoryAndSale: factories.map((factory) => ({
        ...factory,
        saleInfo: [{ saleType: factory.saleType }],
      })),
    },
    banners: ['flour', 'noodles', 'plan'].map((name) => `/sample/images/banner/${name}.png`),
    hasTricycle: false,
    notice: { ...holidayNotice },
    unseenContent: 5,
    threads: sampleThreads(),
    discountMaterials: {
      'pk-discount-flour': { pkMaterial: 'pk-discount-flour', code: '9901', name: '面粉销售折扣' },
      'pk-discount-byproduct': { pkMaterial: 'pk-discount-byproduct', code: '9903', name: '副产品销售折扣' },
      '1001DS1000000000FKRI': { pkMaterial: '1001DS1000000000FKRI', code: '9902', name: '挂面销售折扣' },
      '1001DS10000000031UBL': { pkMaterial: '1001DS10000000031UBL', code: '9904', name: '面片销售折扣' },
      '1001DS10000000DWTWRF': { pkMaterial: '1001DS10000000DWTWRF', code: '9905', name: '挂面基金' },
      '1001DS10000000DNNJUA': { pkMaterial: '1001DS10000000DNNJUA', code: '9906', name: '面粉基金' },
    },
    shippingStations: ['天津港', '广州南沙港', '海口秀英港', '厦门东渡港', '宁波北仑港', '汕头广澳港'].map(
      (name, at) => ({ defdocId: `sea-0${at + 1}`, name }),
    ),
    orderMinPay: 0.6,
    goods,
    searches: ['特精粉', '鸡蛋挂面', '麸皮'],
    cart: [],
    book,
    policies: samplePolicies(),
    sales: sampleSales(goods, orderWorld.invoicingUnits),
    salesman: sampleSalesman(),
    versions: sampleVersions(),
    bankCards: sampleBankCards(),
    uploads: samplePhotos(),
    vehicles: sampleVehicles(),
    retail: sampleRetail(goods),
    cloud: sampleCloud(),
    deletedPlates: [],
    oceanOrders: sampleOceanOrders(),
    quality: sampleQuality(goods),
    dayReports: sampleDayReports(),
    certificates: sampleCertificates(),
    content: sampleContent(goods.filter(({ factoryCode }) => factoryCode === factories[0].code)),
    surveys: sampleSurveys(),
    tours: sampleTours(),
    visitForms: sampleVisitForms(),
    staff: sampleStaff(),
    trips: sampleTrips(),
    posters: { single: [], groups: [] },
    suggestions: sampleSuggestions(),
  }
}
