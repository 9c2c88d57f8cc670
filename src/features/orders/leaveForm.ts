import { closePage, openPages, relaunch, replacePage } from '@/platform/pages'

/** The tabs of the local order list. */
type OrderTab = '0' | '2'

export const lists = {
  local: 'pages/order/orderlistlocal/orderlistlocal',
  delivered: 'pages/order/orderlist/orderlist',
}

// A form whose order has been posted must never stay behind: it would post it once more.

/** Puts the list of the dealer's orders in the place of the form. */
export async function toOrderList(typeSelected: OrderTab, kind: keyof typeof lists = 'local') {
  if (!(await replacePage(lists[kind], { typeSelected }))) closePage()
}

/** Leaves a page that lies over the form of a new order, and the form with it. */
export async function leaveWithForm() {
  const copyForm = openPages.value.findIndex(({ route }) => route.path.includes('copyorderlocal'))
  if (copyForm >= 0) closePage(openPages.value.length - copyForm)
  else if (!(await relaunch(lists.local, { typeSelected: '0' }))) closePage(2)
}

/** Goes back to the plan pages where the order belongs to a plan, else to the list of delivered orders. */
export async function toPlanOrList() {
  const isPlan = openPages.value.some(({ route }) => route.path.includes('fuProductReport/fuReportIndex'))
  if (isPlan) closePage()
  else await toOrderList('0', 'delivered')
}
