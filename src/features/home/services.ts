import type { DealerUser, Factory } from '@/app/types'
import { openStockReport } from '@/features/logistics/stockReport'

/** A service of the me tab. */
export interface Service {
  label: string
  /** Text of the operation log. */
  log: string
  /** The page that a tap opens, or what else it does. */
  opens: string | (() => unknown)
  isOffered?: boolean
}

/** What the me tab offers to a dealer who buys from this factory. */
export function servicesOf(dealer: DealerUser, factory: Factory | null): Service[] {
  const code = String(dealer.code ?? '')
  const saleType = String(factory?.saleType ?? '')
  /** The factory has the goods brought to him, or he fetches them at its plant. */
  const isDelivered = factory !== null && saleType !== '1'
  const isFetched = saleType === '1'
  // Dealers of by-products have a page of their own for their rebates.
  const rebates = code.startsWith('09')
    ? 'secondPages/rebatePages/myrebatefu/myrebatefu'
    : 'secondPages/rebatePages/myNewRebate/newRebateIndex'

  const services: Service[] = [
    {
      label: '我的返利',
      log: '常用服务-我的返利',
      opens: rebates,
      isOffered: dealer.isShowPrice === '1',
    },
    { label: '税票信息', log: '常用服务-税票信息', opens: 'secondPages/taxInfo/qrCode' },
    { label: '银行卡', log: '银行卡信息', opens: 'secondPages/bankCard/cardList' },
    { label: '禾信云贷', log: '禾信云贷', opens: 'secondPages/bankHXYD/index' },
    { label: '厂家证照', log: '常用服务-厂家证照', opens: 'firstPages/my/mylicence/mylicence' },
    { label: '库存上报', log: '常用服务-库存上报', opens: () => openStockReport('库存上报') },
    {
      label: '政策申请',
      log: '政策申请',
      opens: 'firstPages/my/policy/policylist/policylist',
      isOffered: Boolean(dealer.isCanPolicy),
    },
    {
      label: '海运订单',
      log: '海运订单',
      opens: 'secondPages/oceanOrder/oceanOrder',
      // Nothing goes by sea to dealers whose code begins so.
      isOffered: !code.startsWith('08'),
    },
    {
      label: '收货地址',
      log: '常用服务-收货地址',
      opens: 'secondPages/deliveryAddress/addressList',
      isOffered: isDelivered,
    },
    {
      label: '站点信息',
      log: '常用服务-站点信息',
      opens: 'firstPages/my/smallTicket/smallTicket',
      isOffered: isDelivered,
    },
    {
      label: '同期销量',
      log: '同比例月份销量',
      opens: 'firstPages/my/proportionSales/proportionSales',
      isOffered: saleType !== '2',
    },
    {
      label: '单品占比',
      log: '近6月单品销量',
      opens: 'firstPages/my/itemSales/itemSales',
      isOffered: saleType !== '2',
    },
    {
      label: '车辆档案',
      log: '常用服务-车辆档案',
      opens: 'firstPages/my/carnoManage/carnoIndex/carnoIndex',
      isOffered: isFetched,
    },
    { label: '本地提货', log: '本地提货', opens: 'secondPages/localPick/localPick', isOffered: isFetched },
    { label: '质检报告', log: '质检报告', opens: 'secondPages/goodsLicence/goodsList' },
    { label: '问题反馈通道', log: '问题反馈通道', opens: 'secondPages/goodsQuality/goodsList' },
  ]
  return services.filter(({ isOffered = true }) => isOffered)
}
