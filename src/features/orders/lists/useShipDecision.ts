import { ref } from 'vue'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import { recordOf } from '@/app/records'
import { mainServer, showFailure } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import type { Factory } from '@/app/types'
import { useWaiting } from '@/app/waiting'
import { checkWindow, dueDay, type PlannedOrder } from '@/features/orders/lists/shipWindow'
import { ask, toast, whileLoading } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

interface PlanOrder extends PlannedOrder {
  id: string
  code: string
  factory: string
  customerCode?: string
  customerName?: string
  address?: string
}

interface Options {
  /** Before the form for the order opens, the server is asked whether the dealer has enough money. */
  checksFunds?: boolean
  /** The sale type for the form on which the dealer confirms the order. */
  saleType?: () => Factory['saleType'] | undefined
}

/** Lets the dealer decide whether a plan order ships. `asked` is the order about which `ShipDialog` asks him. */
export function useShipDecision({ checksFunds = false, saleType }: Options = {}) {
  const waitFor = useWaiting()
  const asked = ref<PlanOrder>()
  const close = () => (asked.value = undefined)

  async function decide(order: PlanOrder) {
    const answer = await waitFor(() =>
      mainServer.get('/AssistantToOrder/v1/getConfirmOrderDay', {
        corpCode: order.factory,
        customerCode: globalData.dealerUser.code,
      }),
    )
    if (!answer) return
    if (!answer.ok) return showFailure(answer, '请求出错', { ms: 1500, lost: '请求失败，请稍后再试!' })
    const fault = checkWindow(recordOf(answer.res), order)
    if (fault) toast(fault.text, fault)
    else asked.value = order
  }

  /** Whether the dealer can pay for the order; undefined if the server didn't tell. */
  async function hasFunds({ code: orderNo, customerCode, factory: factoryCode }: PlanOrder) {
    const answer = await waitFor(() =>
      mainServer.postJson('/AssistantToOrder/v1/judgeCustomerBalancesIsAble', {
        orderNo,
        customerCode,
        factoryCode,
      }),
    )
    if (!answer) return undefined
    showFailure(answer)
    return answer.ok ? String(answer.res) === 'true' : undefined
  }

  const { submit: ship } = useSubmit(async () => {
    const order = asked.value!
    const isPaid = checksFunds ? await hasFunds(order) : true
    if (isPaid === undefined || asked.value !== order) return
    close()
    if (!isPaid) return toast('目前您所在公司的货款不够,需要您联系业务员处理', { ms: 3000 })
    await openPage('pages/order/fuconfirm/fuconfirm', {
      id: order.id,
      factory: order.factory,
      ordercode: order.code,
      customername: order.customerName,
      address: order.address,
      receiptdate: order.receiptDate,
      plandate: dueDay(order),
      saleType: saleType?.(),
    })
  })

  async function refuse() {
    const { code: orderCode } = asked.value!
    close()
    const isSure = await ask({
      title: '提示',
      content: `一旦取消发货将不可修改，您确定取消${orderCode}的发货吗？`,
      cancel: '再想想',
      confirm: '确定不发',
    })
    if (!isSure) return
    const { code: customerCode, loginUserName: customerName, pkCustomer } = globalData.dealerUser
    const answer = await whileLoading(() =>
      mainServer.postForm('/AssistantToOrder/v1/order/cancel', {
        orderCode,
        customerCode,
        customerName,
        pkCustomer,
      }),
    )
    if (answer.ok) toast('取消成功', { ms: 2500 })
    else showFailure(answer, '请求出错', { ms: 2500, lost: '请求超时，可能已取消发货' })
    // The lists reload even after a refusal: somebody else may have decided about the order.
    noteChange('orders')
  }

  return { asked, decide, ship, refuse, close }
}
