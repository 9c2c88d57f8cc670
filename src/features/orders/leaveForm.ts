import { globalData } from '@/app/globalData'
import { closePage, openPages, relaunch, replacePage } from '@/platform/pages'

/** The tabs of the local order list. */
export type OrderTab = '0' | '2'

const lists = {
  local: 'pages/order/orderlistlocal/orderlistlocal',
  delivered: 'pages/order/orderlist/orderlist',
}

// A form whose order has been posted must never stay behind: it would post it once more.

/** Puts the list of the dealer's orders in the place of the form. */
export async function toOrderList(typeSelected: OrderTab, kind: keyof typeof lists = 'local') {
  if (!(await replacePage(lists[kind], { typeSelected }))) closePage()
}

/** Goes back to the list that the form was opened from, which reads its orders again. */
export function backToOrders(steps = 1) {
  globalData.isRefreshOrder = true
  closePage(steps)
}

/** Leaves a page that lies over the form of a new order, and the form with it. */
export async function leaveWithForm() {
  const copyForm = openPages.value.findIndex(({ route }) => route.path.includes('copyorderlocal'))
  if (copyForm >= 0) backToOrders(openPages.value.length - copyForm)
  else if (!(await relaunch(lists.local, { typeSelected: '0' }))) closePage(2)
}

/** Goes back to the plan pages where the order belongs to a plan, else to the list of delivered orders. */
export async function toPlanOrList(isSaved: boolean) {
  if (!openPages.value.some(({ route }) => route.path.includes('fuProductReport/fuReportIndex')))
    return toOrderList('0', 'delivered')
  if (isSaved) globalData.isRefreshOrder = true
  closePage()
}
