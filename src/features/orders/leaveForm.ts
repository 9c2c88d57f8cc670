import { globalData } from '@/app/globalData'
import { closePage, relaunch, replacePage } from '@/platform/pages'

/** The tabs of the local order list. */
export type OrderTab = '0' | '2'

const localList = 'pages/order/orderlistlocal/orderlistlocal'

// A form whose order has been posted must never stay behind: it would post it once more.

/** Puts the list of the dealer's pick-up orders in the place of the form. */
export async function toOrderList(typeSelected: OrderTab) {
  if (!(await replacePage(localList, { typeSelected }))) closePage()
}

/** Opens that list as the only page. */
export async function onlyOrderList(steps: number) {
  if (!(await relaunch(localList, { typeSelected: '0' }))) closePage(steps)
}

/** Goes back to the list that the form was opened from, which reads its orders again. */
export function backToOrders(steps = 1) {
  globalData.isRefreshOrder = true
  closePage(steps)
}
