/*
 * Builds the list of services for a dealer's me tab, as titled sections of entries. `sectionsOf`
 * first turns the raw dealer and factory records into a few yes-or-no answers, with `saleModeOf`
 * reading how the factory sells. It then writes out the sections in a fixed order, and `offered`
 * drops the entries whose condition came out false. Nothing is stored between calls, so the caller
 * has to call again when the dealer, the factory or the policy switch changes.
 */
import { insertLogInfo } from '@/app/remoteLog'
import type { DealerUser, Factory } from '@/app/types'
import { openWenque } from '@/app/wenque'
import { hasSalesStatistics } from '@/features/home/dealerRules'
import { shared, to, type Entry } from '@/features/home/entries'
import { settings } from '@/settings'

interface Section {
  title: string
  /**
   * Can be empty: 统计汇总 has no entry without a condition. With sale type 2, no right to see prices
   * and no sales statistics for the dealer's code, the section still comes back with its title.
   */
  entries: Entry[]
}

/** What decides which services the me tab shows to the dealer. */
interface Entitlement {
  dealer: DealerUser
  /**
   * Null is allowed. Entries for delivery or local pick-up then stay out, but 同期销量 and 单品占比 show,
   * since they are hidden just for sale type 2.
   */
  factory: Factory | null
  /**
   * Hides 建设银行, even from a dealer whose `vjob` would entitle him to it.
   */
  isIos: boolean
  /** The maker has switched on 政策申请, where dealers apply for sales policies. Undefined until the server has told. */
  hasPolicies?: boolean
}

/** What two of the entries do on the me tab itself. The other entries open a page or another app. */
interface Actions {
  /**
   * Becomes the `open` of 禾信云贷 as it stands. It is taken out of its object first, so an
   * implementation can't rely on `this`.
   */
  openLoan(): unknown
  /**
   * Its entry 评价 has no condition, so this must also cope with a dealer who has no factory.
   */
  appraise(): unknown
}

/**
 * SVG path data. The outline leaves gaps for the wheels, so both must change together: the rear
 * wheel has its centre at x = 7 and a radius of 1.8, and the floor line breaks off at 5.2 and goes
 * on at 8.8.
 */
export const truck =
  'M5.2 17H3V6.5h11V17H8.8M14 10h3.8l3.2 3.5V17h-2.2M14 17h1.2M7 18.8a1.8 1.8 0 1 0 0-3.6 1.8 1.8 0 0 0 0 3.6M17 18.8a1.8 1.8 0 1 0 0-3.6 1.8 1.8 0 0 0 0 3.6'

/**
 * How a factory sells: with `isLocal` the dealer fetches the goods, with `isDelivered` the factory delivers them.
 * Without a factory both are false.
 */
export function saleModeOf(factory: Factory | null) {
  // Null stands for no factory and an empty text for a factory without a sale type. The next line
  // treats the two differently, so they mustn't be merged.
  const saleType = factory && String(factory.saleType ?? '')
  // A factory without a sale type counts as delivering. The '-' stands in for null and is in no
  // list, so without a factory `isDelivered` is false. An unlisted type such as '3' makes both
  // flags false.
  return { saleType, isLocal: saleType === '1', isDelivered: ['0', '2', ''].includes(saleType ?? '-') }
}

/**
 * Drops exactly `false`, not every falsy value. Conditions before `&&` must therefore be real
 * booleans, which is why `isCanPolicy` goes through `Boolean` below.
 */
const offered = (...entries: (Entry | false)[]) => entries.filter((entry): entry is Entry => entry !== false)

/**
 * The sections of the me tab, with the services that the dealer may use. Values from the server are compared as texts,
 * since an empty text would count as 0 otherwise.
 */
export function sectionsOf(
  { dealer, factory, isIos, hasPolicies }: Entitlement,
  { openLoan, appraise }: Actions,
): Section[] {
  // The prefix tests below need the leading zeros, so the code has to arrive as a text. A missing
  // code becomes an empty text, which matches none of the prefixes.
  const code = String(dealer.code ?? '')
  const { saleType, isLocal, isDelivered } = saleModeOf(factory)
  // Both 1 and '1' pass, but `true` doesn't, since its text is 'true'.
  const showsPrices = String(dealer.isShowPrice) === '1'
  const hasBankJob = ['2', '3'].includes(String(dealer.vjob))
  // Compares whole codes, not prefixes, and a space beside a comma in the setting would prevent a
  // match. A match takes away 银行卡, 收货地址, 车辆档案 and 经销商入驻.
  const isManager = settings.wxManagerCodes.split(',').includes(code)
  const isByProducts = code.startsWith('09')
  // With sale type 1, a code that starts with 09 gets no rebates, while one that starts with 01
  // does. Codes from 089002 on have them even without a factory. The entry also needs
  // `showsPrices`, and `isByProducts` decides which rebate page it opens.
  const hasRebates = isByProducts ? isDelivered : isDelivered || isLocal || code.startsWith('089002')

  // Where a shared entry is spread, the members after it win and the shared object stays
  // unchanged. 政策申请 has three states: `hasPolicies` false removes it, undefined keeps it with
  // `isToCome` set, and true shows it as ready. So its place is held while the answer is awaited.
  return [
    {
      title: '财务管理',
      entries: offered(
        showsPrices && { ...shared.balance, log: '常用服务-我的余额' },
        showsPrices && {
          label: '对账单',
          icon: 'M5 3.5h14v17H5zM9 7.5l3 3.5 3-3.5M12 11v5.5M9.5 11.5h5M9.5 14h5',
          log: '常用服务-我的对账单',
          open: to('firstPages/my/mycheck/mycheck'),
        },
        showsPrices &&
          hasRebates && {
            label: '我的返利',
            icon: 'M20 12a8 8 0 1 1-2.6-5.9M20 3.5v4h-4M9.5 8l2.5 3 2.5-3M12 11v5M9.8 12.5h4.4',
            log: '常用服务-我的返利',
            open: to(
              isByProducts
                ? 'secondPages/rebatePages/myrebatefu/myrebatefu'
                : 'secondPages/rebatePages/myNewRebate/newRebateIndex',
            ),
          },
        { ...shared.invoices, label: '我的发票', log: '常用服务-我的发票' },
        { ...shared.tasks, log: '常用服务-我的任务' },
        {
          label: '税票信息',
          icon: 'M4.5 4.5h6v6h-6zM13.5 4.5h6v6h-6zM4.5 13.5h6v6h-6zM13.5 16v-2.5H16M19.5 13.5v.1M19.5 17v2.5h-3M13.5 19.5v.1',
          log: '常用服务-税票信息',
          open: to('secondPages/taxInfo/qrCode'),
        },
        !isManager && {
          label: '银行卡',
          icon: 'M3.5 6h17v12.5h-17zM3.5 10h17M7 14.8h3.5',
          log: '银行卡信息',
          open: to('secondPages/bankCard/cardList'),
        },
        hasBankJob &&
          !isIos && {
            label: '建设银行',
            icon: 'M3.5 9.5L12 4l8.5 5.5zM5.5 12.5V17M10 12.5V17M14 12.5V17M18.5 12.5V17M3.5 20h17',
            log: '建设银行',
            open: to('secondPages/systemMaintenance/systemMaintenance'),
          },
        hasBankJob &&
          /^(0103|08|090103)/.test(code) && {
            label: '禾信云贷',
            icon: 'M7 18.5a4.2 4.2 0 0 1-.6-8.3 5.8 5.8 0 0 1 11.2.7 3.9 3.9 0 0 1-.4 7.6zM10 10.5l2 2.4 2-2.4M12 12.9v3M10.3 14.2h3.4',
            log: '禾信云贷',
            open: openLoan,
          },
      ),
    },
    {
      title: '常用服务',
      entries: offered(
        saleType === '2' && showsPrices && shared.plan,
        !code.startsWith('08') && {
          label: '海运订单',
          icon: 'M4 13h16l-2.2 5H6.2zM7 13V9h10v4M12 9V4.5M3.5 21h17',
          log: '海运订单',
          open: to('secondPages/oceanOrder/oceanOrder'),
        },
        { ...shared.favourites, log: '常用服务-我的收藏' },
        { ...shared.licences, log: '常用服务-厂家证照' },
        { ...shared.stockReport, log: '常用服务-库存上报' },
        String(dealer.custFlag) === '0' &&
          !/^0[89]/.test(code) && {
            label: '拜访单',
            icon: 'M9.5 5H6v15.5h12V5h-3.5M9.5 3.5h5v3h-5zM12 13.2a2 2 0 1 0 0-4 2 2 0 0 0 0 4M8.8 17.4c.6-2.2 5.8-2.2 6.4 0',
            open: to('firstPages/visitorder/visitorderindex/visitorderindex'),
          },
        Boolean(dealer.isCanPolicy) &&
          hasPolicies !== false && {
            label: '政策申请',
            icon: 'M12 20.5H5v-17h9l4 4V10M8.5 8h4M8.5 11.5h4M18.5 12.5l2 2-5 5-2.6.6.6-2.6z',
            log: '政策申请',
            isToCome: !hasPolicies,
            open: to('firstPages/my/policy/policylist/policylist'),
          },
        !isManager &&
          isDelivered && {
            label: '收货地址',
            icon: 'M12 20.7c-4.5-4-6.9-7.3-6.9-10.5a6.9 6.9 0 0 1 13.8 0c0 3.2-2.4 6.5-6.9 10.5zM12 12.6a2.4 2.4 0 1 0 0-4.8 2.4 2.4 0 0 0 0 4.8',
            log: '常用服务-收货地址',
            open: to('secondPages/deliveryAddress/addressList'),
          },
        !isManager &&
          isLocal && {
            label: '车辆档案',
            icon: truck,
            log: '常用服务-车辆档案',
            open: to('firstPages/my/carnoManage/carnoIndex/carnoIndex'),
          },
        isDelivered && {
          label: '站点信息',
          icon: 'M7 4h10a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2zM5 10.5h14M8.5 13.8h.1M15.5 13.8h.1M8 17l-2 3.5M16 17l2 3.5',
          log: '常用服务-站点信息',
          open: to('firstPages/my/smallTicket/smallTicket'),
        },
        shared.tour,
        {
          label: '直通车',
          icon: 'M4 5h16v11h-9l-4 3.5V16H4zM8 9h8M8 12.2h5',
          log: '我要吐槽',
          open: to('firstPages/my/mycomplaint/mycomplaint'),
        },
        isLocal && {
          label: '本地提货',
          icon: 'M8 9H4.5v11h15V9H16M12 3.5V14.5M8.5 11l3.5 3.5 3.5-3.5',
          log: '本地提货',
          open: to('secondPages/localPick/localPick'),
        },
        !isManager && {
          label: '经销商入驻',
          icon: 'M10 11.5a3.7 3.7 0 1 0 0-7.4 3.7 3.7 0 0 0 0 7.4M3.5 20c0-3.2 2.6-5.3 6.5-5.3 1.2 0 2.3.2 3.2.6M17.5 14v6M14.5 17h6',
          log: '经销商入驻',
          open: to('secondPages/settleIn/settleIndex'),
        },
        {
          label: '质检报告',
          icon: 'M12 3.5l7 2.5v5.5c0 4.3-2.8 7.3-7 9-4.2-1.7-7-4.7-7-9V6zM8.8 12l2.3 2.3 4.2-4.5',
          log: '质检报告',
          open: to('secondPages/goodsLicence/goodsList'),
        },
        {
          label: '问题反馈通道',
          icon: 'M12 4a8 8 0 1 1-4.6 14.5L4 19.5l1-3.3A8 8 0 0 1 12 4zM9.8 10a2.2 2.2 0 1 1 3.2 2c-.7.4-1 .8-1 1.5M12 16h.1',
          log: '问题反馈通道',
          open: to('secondPages/goodsQuality/goodsList'),
        },
      ),
    },
    {
      title: '统计汇总',
      entries: offered(
        saleType !== '2' && {
          label: '同期销量',
          icon: 'M4 4v16h16M7.5 15.5L11 11l3 2.5L19 7',
          log: '同比例月份销量',
          open: to('firstPages/my/proportionSales/proportionSales'),
        },
        saleType !== '2' && {
          label: '单品占比',
          icon: 'M11 5a8 8 0 1 0 8 8h-8zM14.5 3.5a6.5 6.5 0 0 1 6 6h-6z',
          log: '近6月单品销量',
          open: to('firstPages/my/itemSales/itemSales'),
        },
        hasSalesStatistics(code) && shared.statistics,
        showsPrices && {
          label: '订购统计',
          icon: 'M9.5 5H6v15.5h12V5h-3.5M9.5 3.5h5v3h-5zM9.5 17v-2.5M12 17v-6M14.5 17v-4',
          log: '订购统计',
          open: to('firstPages/energize/shopvisit/performance/performance'),
        },
      ),
    },
    {
      title: '门店助手',
      entries: [shared.posters, shared.shops, shared.shopOrders, shared.activityGoods],
    },
    {
      title: '赋能',
      entries: offered(
        showsPrices && {
          label: '闻雀',
          icon: 'M3.5 14c3 0 4.2-1 5.2-4 .8-2.6 2.7-4.5 5.3-4.5 2 0 3.4 1.3 3.4 3l3.1 1.3-3.1 1.2c0 4.6-3.2 7.5-7 7.5-2.6 0-5.2-1.5-6.9-4.5zM14 9h.1M9.3 18.4L8.5 21M12.3 18.2l.7 2.8',
          open() {
            // This entry has no `log` text like its neighbours, so it writes its own log line,
            // before the other app opens.
            insertLogInfo('闻雀')
            return openWenque()
          },
        },
        {
          label: '评价',
          icon: 'M12 4l2.4 5 5.6.7-4.1 3.8 1.1 5.5-5-2.8L7 19l1.1-5.5L4 9.7 9.6 9z',
          log: '跳转到评价',
          open: appraise,
        },
        {
          label: '智能助理',
          icon: 'M6 8h12a1.5 1.5 0 0 1 1.5 1.5v8A1.5 1.5 0 0 1 18 19H6a1.5 1.5 0 0 1-1.5-1.5v-8A1.5 1.5 0 0 1 6 8zM12 8V4.5M9 12.5V14M15 12.5V14M2 12v3.5M22 12v3.5',
          log: '智能助理',
          open: to('firstPages/assistant/assistant'),
        },
      ),
    },
  ]
}
