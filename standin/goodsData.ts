/** A goods item as the server answers it, with the factory that sells it. */
export interface Goods {
  factoryCode: string
  /** Whether the dealer has ordered the item before. */
  isOrdered: boolean
  /**
   * Six digits of the kind, the last two of the factory, and the row's place in the factory's
   * list. Filters and pictures rely on the leading digits.
   */
  code: string
  pkMaterial: string
  name: string
  materialSpec: string
  /**
   * Missing for by-products, whose codes begin with 0204; otherwise 200 followed by `code`.
   */
  materialBarcode?: string
  /**
   * The same value as `materialBarcode`.
   */
  bar?: string
  /** Empty if there is no picture. */
  imgUrl: string
  /**
   * The pack first, then the pallet. `imgUrl` repeats the first entry.
   */
  imgUrls: string[]
  /** 1 marks a new goods item. */
  newest: number
  /**
   * 公斤, or 个 for goods sold by the piece.
   */
  masterUnitName: string
  assistUnitName: string
  /** The price of a master unit, mostly a kilogram, in yuan, and how much it has changed. */
  listingPrice: number
  /**
   * Negative after a fall, 0 without a change.
   */
  listingPriceDiff: number
  /** The price of an assist unit, such as a bag, in yuan. */
  price: number
  /** How many master units an assist unit has, and how many assist units a pallet has. */
  measRate: number
  /**
   * For goods sold by weight this is a multiple of five: 25 kg gives 200 / 25 = 8, times 5, so 40
   * bags. The division is rounded down first: 10.8 kg gives 18, so 90 cartons. Goods sold by the
   * piece have a fixed 200.
   */
  thsl: number
  /** "1": the item is ordered in pallets. */
  paper: string
  /** "1": one of the dealer's favourites. */
  favoriteGoodsCode: string
  /**
   * The share of the price that comes back, such as 0.03. This field and the next three are set
   * together, or left out together when the item has no rebate.
   */
  rebateNum?: number
  rebateListingPrice?: number
  rebatePrice?: number
  reducePrice?: number
  /** The type of the rebates that can pay for the item. An order books them under `discountMaterialPk`. */
  prodType?: string
  /**
   * Undefined for the classes without rebate types, 0210 and 04.
   */
  discountMaterialPk?: string
}

/**
 * A first-level class with its second-level kinds. `goodsOf` copies the unit and the rebate fields
 * into each item of the class.
 */
interface GoodsClass {
  /**
   * A prefix of the codes of its kinds, two or four digits long. It must not begin the kinds of
   * another class, because the lookup takes the first match.
   */
  code: string
  name: string
  kinds: { code: string; name: string }[]
  /** The unit in which the dealer orders, such as a bag. */
  unit: string
  prodType?: string
  discountMaterialPk?: string
}

/**
 * The menus list classes and kinds in this order. Each kind used in `table` needs a class here
 * whose code it starts with: the lookup in `goodsOf` has no fallback and would throw.
 */
export const goodsClasses: GoodsClass[] = [
  {
    code: '0201',
    name: '面粉',
    kinds: [
      { code: '020101', name: '通用粉' },
      { code: '020102', name: '专用粉' },
      { code: '020103', name: '全麦杂粮粉' },
    ],
    unit: '袋',
    prodType: 'type-flour',
    discountMaterialPk: 'pk-discount-flour',
  },
  {
    code: '0202',
    name: '挂面',
    kinds: [
      { code: '020201', name: '原味挂面' },
      { code: '020202', name: '鸡蛋挂面' },
      { code: '020203', name: '杂粮挂面' },
    ],
    unit: '箱',
    prodType: '0001AA10000000001RC2',
    discountMaterialPk: '1001DS1000000000FKRI',
  },
  {
    code: '0203',
    name: '面片',
    kinds: [{ code: '020301', name: '干面片' }],
    unit: '箱',
    prodType: '0001AA1000000000WSK4',
    discountMaterialPk: '1001DS10000000031UBL',
  },
  {
    code: '0204',
    name: '副产品',
    kinds: [
      { code: '020401', name: '麸皮' },
      { code: '020402', name: '次粉' },
      { code: '020404', name: '特制粉' },
    ],
    unit: '袋',
    prodType: 'type-byproduct',
    discountMaterialPk: 'pk-discount-byproduct',
  },
  { code: '0210', name: '预拌粉', kinds: [{ code: '021001', name: '烘焙预拌粉' }], unit: '箱' },
  { code: '04', name: '促销品', kinds: [{ code: '040101', name: '促销用品' }], unit: '个' },
]

/**
 * What sets a row apart from the ordinary. A mark left out means not new, not ordered, no
 * favourite, no pallets, no change of price and no rebate.
 */
interface Marks {
  isNew?: true
  ordered?: true
  favourite?: true
  /** The item is ordered in pallets. */
  pallets?: true
  /**
   * Works the other way round: pictures are there by default, and false takes both away.
   */
  picture?: false
  /** How much the price has changed. */
  change?: number
  /** The share of the price that comes back as a rebate. */
  rebate?: number
}

/** `price` is that of a kilogram. Goods that are sold by the piece have 1 as `kilograms`, and the price of a piece. */
type Row = [kind: string, name: string, packing: string, kilograms: number, price: number, marks?: Marks]

/**
 * Rows by factory code. The place of a row ends up in its goods code, and so in its barcode and
 * picture paths. New rows therefore belong at the end of a list: one inserted earlier shifts the
 * codes of the rows after it. Two digits hold the place of up to 99 rows, and the last two digits
 * of the factory codes must differ to keep the goods codes apart.
 */
const table: Record<string, Row[]> = {
  '99999': [
    ['020101', '青麦湾特一粉', '25kg/袋', 25, 3.28, { ordered: true, favourite: true, pallets: true }],
    ['020101', '青麦湾特精粉', '25kg/袋', 25, 3.46, { ordered: true, pallets: true, change: 0.04 }],
    ['020101', '青麦湾雪花粉', '25kg/袋', 25, 3.62, { ordered: true, rebate: 0.03 }],
    ['020101', '青麦湾高筋特精粉', '25kg/袋', 25, 3.58, { ordered: true, change: -0.02 }],
    ['020101', '青麦湾中筋家用粉', '10kg/袋', 10, 3.92, { ordered: true, favourite: true }],
    ['020101', '青麦湾中筋家用粉', '5kg/袋', 5, 4.16, { ordered: true }],
    ['020101', '青麦湾石磨原味粉', '5kg/袋', 5, 4.88, { isNew: true, rebate: 0.05 }],
    [
      '020101',
      '青麦湾家庭装多用途中筋小麦粉（适合馒头、包子、饺子、面条、烙饼等家常面食）',
      '2.5kg/袋',
      2.5,
      4.64,
      { isNew: true },
    ],
    ['020102', '青麦湾馒头专用粉', '25kg/袋', 25, 3.38, { ordered: true, pallets: true }],
    ['020102', '青麦湾包子专用粉', '25kg/袋', 25, 3.52, { ordered: true }],
    ['020102', '青麦湾饺子专用粉', '25kg/袋', 25, 3.74, { ordered: true, favourite: true, rebate: 0.03 }],
    ['020102', '青麦湾高筋面包专用粉', '25kg/袋', 25, 4.02, { ordered: true, change: 0.06 }],
    ['020102', '青麦湾高筋拉面专用粉', '25kg/袋', 25, 3.84, { ordered: true }],
    ['020102', '青麦湾低筋蛋糕专用粉', '5kg/袋', 5, 4.96, { isNew: true }],
    ['020102', '青麦湾油条专用粉', '10kg/袋', 10, 4.28, { isNew: true }],
    ['020103', '青麦湾100%全麦粉&麦胚', '2.5kg/袋', 2.5, 6.4, { isNew: true, ordered: true }],
    ['020103', '青麦湾荞麦面粉', '2.5kg/袋', 2.5, 7.2, { isNew: true }],
    ['020103', '青麦湾黑全麦粉', '5kg/袋', 5, 6.8, { ordered: true }],
    ['020201', '青麦湾原味挂面 宽面', '1kg×10包', 10, 5.2, { ordered: true, favourite: true }],
    ['020201', '青麦湾原味挂面 细面', '1kg×10包', 10, 5.2, { ordered: true }],
    ['020201', '青麦湾龙须挂面', '800g×15包', 12, 5.46, { ordered: true, change: -0.1 }],
    ['020201', '青麦湾高筋爽滑挂面', '900g×12包', 10.8, 5.68, { isNew: true }],
    [
      '020202',
      '青麦湾鸡蛋挂面 宽面',
      '800g×15包',
      12,
      6.35,
      { ordered: true, favourite: true, rebate: 0.04 },
    ],
    ['020202', '青麦湾鸡蛋挂面 细面', '800g×15包', 12, 6.35, { ordered: true }],
    ['020202', '青麦湾儿童鸡蛋碎面', '200g×40盒', 8, 11.5, { isNew: true }],
    ['020203', '青麦湾荞麦挂面', '500g×20包', 10, 8.2, { ordered: true }],
    ['020203', '青麦湾全麦挂面', '500g×20包', 10, 7.9, { isNew: true }],
    ['020203', '青麦湾菠菜挂面', '500g×20包', 10, 8.6, { isNew: true }],
    ['020301', '青麦湾手擀宽面片', '500g×20袋', 10, 7.4, { ordered: true }],
    ['020301', '青麦湾西红柿面片', '400g×20袋', 8, 8.8, { isNew: true }],
    ['020301', '青麦湾蝴蝶面片', '400g×20袋', 8, 8.6],
    ['020401', '小麦麸皮 大片', '40kg/袋', 40, 1.92, { ordered: true, pallets: true, change: -0.05 }],
    ['020402', '小麦次粉', '40kg/袋', 40, 2.36, { ordered: true, pallets: true }],
    ['020404', '小麦特制粉', '25kg/袋', 25, 2.72, { picture: false }],
    ['021001', '青麦湾面包预拌粉', '1kg×10袋', 10, 9.6, { isNew: true }],
    ['021001', '青麦湾松饼预拌粉', '500g×20袋', 10, 12.8, { isNew: true }],
    ['040101', '青麦湾棉布围裙', '均码', 1, 8.5],
    ['040101', '青麦湾购物袋', '40×35cm', 1, 2.2, { ordered: true }],
    ['040101', '青麦湾不锈钢和面盆', '直径28cm', 1, 16],
  ],
  '10021': [
    ['020101', '青麦湾特一粉', '25kg/袋', 25, 3.24, { ordered: true, favourite: true }],
    ['020101', '青麦湾富强粉', '25kg/袋', 25, 3.4, { ordered: true, change: 0.03 }],
    ['020101', '青麦湾富强粉', '5kg/袋', 5, 4.1, { ordered: true }],
    ['020101', '青麦湾自发粉', '2.5kg/袋', 2.5, 5.3, { isNew: true }],
    ['020201', '青麦湾清水挂面', '1kg×10包', 10, 5.05, { ordered: true, favourite: true }],
    ['020201', '青麦湾刀削风味挂面', '900g×12包', 10.8, 5.9, { isNew: true }],
    ['020202', '青麦湾鸡蛋龙须面', '800g×15包', 12, 6.2, { ordered: true }],
    ['020202', '青麦湾鸡蛋宽面', '800g×15包', 12, 6.2, { ordered: true, rebate: 0.04 }],
    ['020301', '青麦湾麻叶面片', '500g×20袋', 10, 7.1, { ordered: true }],
    ['020301', '青麦湾烩面片', '1kg×10袋', 10, 6.7, { isNew: true }],
    ['020401', '小麦麸皮 大片', '40kg/袋', 40, 1.9, { ordered: true, change: -0.04 }],
    ['020401', '小麦麸皮 细片', '40kg/袋', 40, 1.84, { ordered: true }],
    ['020402', '小麦次粉', '40kg/袋', 40, 2.3, { ordered: true }],
    ['020101', '青麦湾特精粉', '25kg/袋', 25, 3.42, { ordered: true, pallets: true }],
    ['020404', '小麦特制粉', '25kg/袋', 25, 2.68, { favourite: true, pallets: true }],
    ['021001', '青麦湾面包预拌粉', '1kg×10袋', 10, 9.5, { favourite: true }],
    ['040101', '青麦湾购物袋', '40×35cm', 1, 2.2],
  ],
  '10035': [
    ['020101', '麦湾草原特一粉', '25kg/袋', 25, 3.52, { ordered: true, pallets: true }],
    ['020101', '麦湾草原雪花粉', '25kg/袋', 25, 3.86, { ordered: true, favourite: true, pallets: true }],
    ['020101', '麦湾草原麦芯粉', '10kg/袋', 10, 4.46, { ordered: true, rebate: 0.02 }],
    ['020101', '麦湾高筋硬麦粉', '25kg/袋', 25, 4.08, { isNew: true, pallets: true }],
    ['020101', '麦湾高筋硬麦粉', '10kg/袋', 10, 4.3, { isNew: true }],
    ['020102', '麦湾硬麦饺子粉', '25kg/袋', 25, 4.2, { ordered: true }],
    ['020102', '麦湾硬麦馒头粉', '25kg/袋', 25, 3.94],
    ['020103', '麦湾黑麦全麦粉', '5kg/袋', 5, 6.1, { isNew: true }],
    ['020103', '麦湾燕麦面粉', '2.5kg/袋', 2.5, 9.4],
    ['020201', '麦湾硬麦挂面', '1kg×10包', 10, 6.1, { ordered: true }],
    ['020201', '麦湾硬麦手工挂面', '500g×20包', 10, 7.7, { isNew: true, change: 0.2 }],
    ['020202', '麦湾草原鸡蛋挂面', '800g×15包', 12, 7.05, { ordered: true }],
    ['020401', '小麦麸皮 铁路散包', '50kg/袋', 50, 1.78, { ordered: true }],
  ],
  '88888': [
    ['020101', '石门雪花粉', '25kg/袋', 25, 3.6, { ordered: true, pallets: true }],
    ['020101', '石门特精粉', '25kg/袋', 25, 3.55, { ordered: true, favourite: true }],
    ['020102', '石门饺子粉', '10kg/袋', 10, 4.05, { ordered: true }],
    ['020201', '石门韭叶挂面', '1kg×10包', 10, 5.15, { ordered: true }],
    ['020401', '石门麸皮', '40kg/袋', 40, 1.88, { ordered: true }],
    ['020402', '石门次粉', '40kg/袋', 40, 2.32],
  ],
}

const pictures = '/sample/images/goods/'
/**
 * `toFixed` returns text, so `Number` turns it back and drops trailing zeros: 82.000 becomes 82.
 * This also clears the noise of binary fractions from the products.
 */
const rounded = (value: number) => Number(value.toFixed(3))

/**
 * Fills in a goods item from a row, its class and its place. `position` counts from 0 within the
 * factory.
 */
function goodsOf(factoryCode: string, row: Row, position: number): Goods {
  const [kind, name, materialSpec, measRate, listingPrice, marks = {}] = row
  const { unit, prodType, discountMaterialPk } = goodsClasses.find((one) => kind.startsWith(one.code))!
  // The first row of 99999: 020101, 99 and 01 make 0201019901. Without the padding, codes would
  // differ in length.
  const code = `${kind}${factoryCode.slice(-2)}${String(position + 1).padStart(2, '0')}`
  const isByPiece = unit === '个'
  const barcode = kind.startsWith('0204') ? undefined : `200${code}`
  // 3.28 a kilogram times 25 kg gives 82 a bag. For piece goods `measRate` is 1, so both prices
  // are equal.
  const price = rounded(listingPrice * measRate)
  // Paths follow from the code, so they change with it.
  const imgUrls = marks.picture === false ? [] : [`${pictures}${code}.png`, `${pictures}${code}_pallet.png`]
  return {
    factoryCode,
    isOrdered: marks.ordered ?? false,
    code,
    pkMaterial: `pk-${code}`,
    name,
    materialSpec,
    materialBarcode: barcode,
    bar: barcode,
    imgUrl: imgUrls[0] ?? '',
    imgUrls,
    newest: marks.isNew ? 1 : 0,
    masterUnitName: isByPiece ? unit : '公斤',
    assistUnitName: unit,
    listingPrice,
    listingPriceDiff: marks.change ?? 0,
    price,
    measRate,
    // A pallet holds about a tonne, in layers of five units.
    thsl: isByPiece ? 200 : Math.floor(200 / measRate) * 5,
    paper: marks.pallets ? '1' : '0',
    favoriteGoodsCode: marks.favourite ? '1' : '0',
    ...(marks.rebate && rebateFields(listingPrice, price, marks.rebate)),
    prodType,
    discountMaterialPk,
  }
}

/**
 * `goodsOf` spreads the result into the item, and spreads nothing when the row has no rebate. With
 * 3.62 a kilogram, 90.5 a bag and a share of 0.03, the prices after the rebate are 3.511 and
 * 87.785, and 2.715 comes off the bag.
 */
const rebateFields = (listingPrice: number, price: number, rebateNum: number) => ({
  rebateNum,
  rebateListingPrice: rounded(listingPrice * (1 - rebateNum)),
  rebatePrice: rounded(price * (1 - rebateNum)),
  reducePrice: rounded(price * rebateNum),
})

/**
 * Builds new objects on each call, so marks changed on one list do not reach another. `position`
 * starts again for each factory. Keys that look like integers come in ascending order, so the
 * goods of 10021 stand first, although 99999 is written first.
 */
export const sampleGoods = (): Goods[] =>
  Object.entries(table).flatMap(([factoryCode, rows]) =>
    rows.map((row, position) => goodsOf(factoryCode, row, position)),
  )
