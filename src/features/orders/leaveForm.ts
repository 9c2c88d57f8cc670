import { closePage, openPages, relaunch, replacePage } from '@/platform/pages'

/** The tab at which a list of orders opens: 0 has the orders that await review, 2 those that await shipment. */
export type OrderTab = '0' | '2'

export const listPaths = {
  local: 'pages/order/orderlistlocal/orderlistlocal',
  delivered: 'pages/order/orderlist/orderlist',
}

/** The path of the page under the current one. */
const pathBelow = () => openPages.value[openPages.value.length - 2]?.route.path

// Once an order has been posted, its form must close. Otherwise the dealer could post the same order again.

/**
 * Opens the list of the dealer's orders in place of the form. If the form was opened from such a list, the old list
 * closes too: its state and month may hide the new order, and the dealer would place it again.
 */
export async function toOrderList(typeSelected: OrderTab, kind: keyof typeof listPaths = 'local') {
  const steps = pathBelow() === listPaths[kind] ? 2 : 1
  if (!(await replacePage(listPaths[kind], { typeSelected }, steps))) closePage()
}

/**
 * Leaves a page that lies over the form of a new order: opens the list of orders and closes all other pages. If the
 * list can't be opened, only this page and the form close.
 */
export async function leaveWithForm(typeSelected: OrderTab) {
  if (!(await relaunch(listPaths.local, { typeSelected }))) closePage(2)
}

/** Whether the form was opened from one of the plan pages. Its order then belongs to a plan. */
export const isOverPlans = () => pathBelow()?.includes('fuProductReport/') ?? false

/** Goes back to the plan pages if the order belongs to a plan, else to the list of delivered orders. */
export async function toPlanOrList() {
  if (isOverPlans()) closePage()
  else await toOrderList('0', 'delivered')
}
