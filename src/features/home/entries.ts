import { tellPreparing } from '@/app/preparing'
import { openStockReport } from '@/features/logistics/stockReport'
import { openPage } from '@/platform/pages'

export interface Entry {
  label: string
  /** The outline as an SVG path, in a square of 24 by 24. */
  icon: string
  /** What the operation log records when the dealer taps the entry. Without it the tap isn't logged. */
  log?: string
  /** Answers true, and tells the dealer why, if the page can't open now. Then the tap isn't logged. */
  isRefused?: () => boolean
  open: () => unknown
  /** It isn't known yet whether the dealer has this entry: its place stays empty until then. */
  isToCome?: boolean
}

/** Opens the page of an entry and logs the tap, unless the page can't open now. */
export function openEntry({ log: action, isRefused, open }: Entry, log: (action?: string) => void) {
  if (isRefused?.()) return
  log(action)
  open()
}

/** What the entries of a dealer depend on. */
interface Conditions {
  /** The current factory delivers by monthly plans, and the dealer sees prices. */
  plans: boolean
  salesStatistics: boolean
}

export const to = (path: string) => () => openPage(path)

/** Entries that the me tab has too. */
export const shared = {
  plan: {
    label: '报计划',
    icon: 'M5 6h14v14H5zM5 10h14M9 3.5V7M15 3.5V7M9 15l2 2 4-4',
    log: '报计划',
    open: to('secondPages/fuProductReport/fuReportIndex'),
  },
  favourites: {
    label: '我的收藏',
    icon: 'M12 20s-7.5-4.6-7.5-10A4.3 4.3 0 0 1 12 7.4a4.3 4.3 0 0 1 7.5 2.6c0 5.4-7.5 10-7.5 10z',
    log: '我的收藏',
    isRefused: tellPreparing,
    open: to('firstPages/my/favorite/favorite'),
  },
  statistics: {
    label: '销量统计',
    icon: 'M5 20v-9M10.5 20V5M16 20v-7M3 20h18',
    log: '销量统计',
    open: to('secondPages/salesStatistics/salesStatistics'),
  },
  stockReport: {
    label: '库存上报',
    icon: 'M4 8l8-4 8 4v9l-8 4-8-4zM4 8l8 4 8-4M12 12v9',
    log: '库存上报',
    open: () => openStockReport('库存上报'),
  },
  licences: {
    label: '厂家证照',
    icon: 'M5 4h14v11H5zM8.5 8h7M8.5 11h4M14 15v5.5l2-1.3 2 1.3V15',
    log: '厂家证照',
    open: to('firstPages/my/mylicence/mylicence'),
  },
  invoices: {
    label: '发票查询',
    icon: 'M6 3.5h12v17L15.6 19l-1.8 1.5L12 19l-1.8 1.5L8.4 19 6 20.5zM9 8.5h6M9 12h6',
    log: '发票查询',
    open: to('firstPages/my/myinvoice/myinvoice'),
  },
  tasks: {
    label: '我的任务',
    icon: 'M4.5 6L6 7.5 8.5 5M4.5 12L6 13.5 8.5 11M4.5 18L6 19.5 8.5 17M12 6.5h8M12 12.5h8M12 18.5h8',
    log: '我的任务',
    open: to('firstPages/my/dealertask/dealertask'),
  },
  balance: {
    label: '我的余额',
    icon: 'M17 8V5H6.5a2.5 2.5 0 0 0 0 3H20v11.5H6.5A2.5 2.5 0 0 1 4 17V6.5M16 13.8h.1',
    log: '我的余额',
    open: to('firstPages/my/mybalance/mybalance'),
  },
  posters: {
    label: '产品宣传',
    icon: 'M4 10v4l3 .5L9 19h2.5l-1-4 8.5 3.5v-13L7 10z',
    log: '门店小助手-产品宣传',
    isRefused: tellPreparing,
    open: to('firstPages/goods/posterGoods/posterGoods'),
  },
  shops: {
    label: '门店管理',
    icon: 'M4 9.5l1.5-5h13l1.5 5a2.7 2.7 0 0 1-5.3 0 2.7 2.7 0 0 1-5.4 0 2.7 2.7 0 0 1-5.3 0zM5.5 12.5V20h13v-7.5M10 20v-4.5h4V20',
    log: '门店小助手-门店管理',
    open: to('firstPages/my/myclientmanage/myclientmanage'),
  },
  shopOrders: {
    label: '门店订单',
    icon: 'M6 3.5h8.5l4 4v13H6zM14 3.5V8h4.5M9 12h6M9 15.5h6',
    log: '门店小助手-门店订单',
    open: to('firstPages/my/myclientorder/myclientorder'),
  },
  activityGoods: {
    label: '活动商品',
    icon: 'M4.5 9h15v3.5h-15zM6 12.5V20h12v-7.5M12 9v11M12 9S9 9 8 7.5 9.5 4.5 12 9zM12 9s3 0 4-1.5S14.5 4.5 12 9z',
    log: '门店小助手-活动商品',
    open: to('firstPages/my/myactivitygoods/myactivitygoods'),
  },
  tour: {
    label: '厂区参观',
    icon: 'M4 20V10l5 3.5V10l5 3.5v-9h4L20 20zM8 17h.1M12 17h.1M16 17h.1',
    log: '工业旅游',
    open: to('firstPages/my/industrialTour/tourIndex/tourIndex'),
  },
} satisfies Record<string, Entry>

/** The quick entries of the home tab, as the two pages of a carousel. */
export const entryPages = ({ plans, salesStatistics }: Conditions): Entry[][] => [
  [
    {
      label: '新品推荐',
      icon: 'M12 3l2.5 6 6.5.5-5 4.2 1.6 6.3L12 16.6 6.4 20 8 13.7 3 9.5 9.5 9z',
      log: '新品',
      open: to('pages/goods/goodsnew/goodsnew'),
    },
    {
      label: '分类选择',
      icon: 'M4 4h6.5v6.5H4zM13.5 4H20v6.5h-6.5zM4 13.5h6.5V20H4zM13.5 13.5H20V20h-6.5z',
      log: '分类',
      open: to('pages/goods/goodstype/goodstype'),
    },
    plans ? shared.plan : shared.favourites,
    shared.stockReport,
    shared.licences,
    shared.invoices,
    shared.tasks,
    shared.balance,
  ],
  [
    shared.posters,
    shared.shops,
    shared.shopOrders,
    shared.activityGoods,
    shared.tour,
    ...(plans ? [shared.favourites] : []),
    ...(salesStatistics ? [shared.statistics] : []),
  ],
]
