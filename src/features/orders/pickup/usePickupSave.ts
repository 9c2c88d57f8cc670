import { globalData } from '@/app/globalData'
import { usePageLog } from '@/app/remoteLog'
import type { Factory } from '@/app/types'
import { toOrderList } from '@/features/orders/leaveForm'
import type { OrderJson } from '@/features/orders/orderRecord'
import type { PickupForm } from '@/features/orders/pickup/pickupForms'
import type { RebateLine } from '@/features/orders/pickup/rebates'
import { usePickupEnd } from '@/features/orders/pickup/usePickupEnd'
import { offerVehiclePage } from '@/features/orders/pickup/usePlate'
import { failureText, hasGifts, type Gifts, type SaveOutcome } from '@/features/orders/save'
import { useOrderPost } from '@/features/orders/useOrderPost'
import { ask, tell, toast } from '@/platform/feedback'
import { closePage, openPage, replacePage } from '@/platform/pages'

/** What the form hands to the page where the dealer chooses gifts. That page posts the order again, with the gifts. */
export interface GiftHandover extends Gifts {
  seller: Factory
  rebateList: RebateLine[]
  orderJson: OrderJson
  /** Only set for an order that is being changed. */
  orderId?: string
}

/** The order as the dealer has confirmed it. If it is posted again, it goes out unchanged. */
type ConfirmedOrder = Pick<GiftHandover, 'orderJson' | 'rebateList'>

interface SaveOptions {
  form: PickupForm
  seller: () => Factory
  orderId: () => string
  /** Called when the dealer has agreed to a surcharge. */
  onSurcharge: (perKilogram: number) => void
}

/**
 * Saves a pick-up order, and then does what the server's answer calls for: asks the dealer, opens the page with gifts,
 * or tells him the result.
 */
export function usePickupSave({ form, seller, orderId, onSurcharge }: SaveOptions) {
  const { post: postOrder, hold, leaveForGood } = useOrderPost()
  const { codeOrder, endNew, failNew, offerCode, closeCode } = usePickupEnd((ms, state) =>
    leaveForGood(ms, () => (form.goesBack ? closePage() : toOrderList(state))),
  )
  const log = usePageLog(form.label)

  function post({ orderJson, rebateList }: ConfirmedOrder, canBuy?: true): Promise<SaveOutcome> {
    const { code: factoryCode, saleType } = seller()
    const { id, saleType: sendsSaleType, customerKey } = form.sends
    const fields = {
      orderJson,
      factoryCode,
      canBuy,
      orderId: id && orderId(),
      rebateList: JSON.stringify(rebateList),
      saleType: sendsSaleType && saleType,
      customerPK: customerKey && globalData.dealerUser.pkCustomer,
    }
    return postOrder(form.savePath, fields, { text: form.isPlainChange ? '修改中...' : '' })
  }

  async function save(order: ConfirmedOrder) {
    log(form.logs.save)
    const outcome = await post(order)
    if (form.isPlainChange) return settleChange(outcome)
    switch (outcome.kind) {
      case 'gifts':
        return openGifts(order, outcome.gifts)
      case 'askFirst':
        return askFirst(order, outcome)
      case 'saved':
        return form.goesBack ? offerCode(outcome.order) : endNew(outcome.order)
      case 'stay':
        return toast(outcome.msg || '请求出错', { ms: form.stayMs })
      case 'surcharge':
        if (form.knowsSurcharge) return askSurcharge(outcome)
        break
      case 'vehicleData':
        if (form.knowsSurcharge) return offerVehiclePage(seller())
    }
    return fail(outcome)
  }

  /** Tells the dealer whether his change is saved. If it is, the list of orders opens, else the form stays open. */
  function settleChange(outcome: SaveOutcome) {
    if (outcome.kind === 'saved' || outcome.kind === 'gifts') {
      toast('修改成功', { ms: 2000, mask: true })
      return leaveForGood(2000, () => toOrderList('0'))
    }
    const isUnanswered = outcome.kind === 'unanswered'
    toast(failureText(outcome, '请求出错'), isUnanswered ? { ms: 2000, mask: true } : { ms: form.stayMs })
  }

  /**
   * The server wants the dealer to agree to something. If he agrees, he chooses his gifts. If there are none, the same
   * order is posted again.
   */
  async function askFirst(order: ConfirmedOrder, { msg, gifts }: { msg: string; gifts: Gifts }) {
    while (await ask({ title: '提示', content: msg || '请求出错' })) {
      log(form.logs.confirm)
      if (hasGifts(gifts)) return openGifts(order, gifts)
      const outcome = await post(order, true)
      if (outcome.kind === 'saved' || outcome.kind === 'gifts') return offerCode(outcome.order)
      if (outcome.kind !== 'stay' && outcome.kind !== 'askFirst') return fail(outcome)
      toast(outcome.msg || '请求出错', { ms: 3000 })
    }
    log('取消购买')
  }

  async function askSurcharge({ msg, perKilogram }: { msg: string; perKilogram: number }) {
    if (!(await ask({ title: '提示', content: msg || '请求出错' }))) return
    onSurcharge(perKilogram)
    toast('请核对价格，再次提交订单', { ms: 3000 })
  }

  /** Tells the dealer that his order isn't saved, or that no answer came, and leaves the form. */
  async function fail(outcome: SaveOutcome) {
    if (!form.goesBack) return failNew(outcome, form.stayMs)
    if (outcome.kind === 'unanswered') {
      toast(failureText(outcome), { ms: 2000, mask: true })
      return leaveForGood(2000, closePage)
    }
    await tell('提示', failureText(outcome))
    return leaveForGood(0, closePage)
  }

  function openGifts(order: ConfirmedOrder, gifts: Gifts) {
    const handover: GiftHandover = { ...gifts, ...order, seller: seller() }
    return hold(() =>
      form.givesWayToGifts
        ? replacePage('pages/order/editfreegift/editfreegift', { ...handover, orderId: orderId() })
        : openPage('pages/order/freegift/freegift', { ...handover }),
    )
  }

  return { save, codeOrder, closeCode }
}
