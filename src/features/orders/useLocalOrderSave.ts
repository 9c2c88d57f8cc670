/*
 * Posts an order and turns the outcome into the dealer's next step: a message, a question, a gift
 * page or leaving the form. `save` is the entry; it posts through `post` and branches on the kind
 * of the outcome, while a form without `pickupCode` takes the short way through `settleChange`.
 * `codeOrder` is the only state kept here: `offerCode` sets it instead of leaving, and `closeCode`
 * clears it and leaves.
 */
import { ref } from 'vue'
import { verifyLocalOrderCustomer } from '@/app/factories'
import { globalData } from '@/app/globalData'
import { insertLogInfo } from '@/app/reports'
import { backToOrders, toOrderList, type OrderTab } from '@/features/orders/leaveForm'
import type { LocalForm } from '@/features/orders/localForms'
import type { OrderJson } from '@/features/orders/orderRecord'
import type { RebateLine } from '@/features/orders/rebates'
import { hasGifts, postOrder, type Gifts, type SavedOrder, type SaveOutcome } from '@/features/orders/save'
import { offerVehiclePage } from '@/features/orders/usePlate'
import { ask, loading, tell, toast } from '@/platform/feedback'
import { openPage, replacePage, usePage } from '@/platform/pages'

/** What a gift page needs to save the order once more. */
export interface GiftHandover extends Gifts {
  factory: string
  rebateList: RebateLine[]
  orderJson: OrderJson
  /** Of an order that is being edited. */
  orderId?: string
  /** The form under the gift page goes too once the order is saved. */
  isCopy?: boolean
}

interface SaveOptions {
  form: LocalForm
  /**
   * These are functions because their values are read anew at each post and handover: a repeated
   * post sends the rebates as they then stand.
   */
  factoryCode: () => string
  orderId: () => string
  rebateList: () => RebateLine[]
  /** The dealer agreed to pay so much more a kilogram. */
  onSurcharge: (perKilogram: number) => void
}

/** Saves an order of a pick-up form, and follows the server's answer to its end. */
export function useLocalOrderSave({ form, factoryCode, orderId, rebateList, onSurcharge }: SaveOptions) {
  const { leaveAfter } = usePage()
  /** The saved order for whose driver a pickup code is asked. */
  const codeOrder = ref<SavedOrder>()
  const log = (action: string) => insertLogInfo(form.label, action)
  const isNew = form.takesLines

  // `canBuy` is undefined on the first post and true only from `askFirst`, once the dealer has
  // agreed.
  async function post(order: OrderJson, canBuy?: true): Promise<SaveOutcome> {
    const { dealerUser, factory } = globalData
    const sign = form.pickupCode ? loading('', { ms: 15_000 }) : loading('修改中...')
    // No key is passed, so the answer's codes are read by the default key: 9 becomes `askFirst`,
    // -2 `surcharge` and 5 `vehicleData`.
    const outcome = await postOrder(form.savePath, {
      customerCode: dealerUser.code,
      orderJson: JSON.stringify(order),
      factoryCode: factoryCode(),
      canBuy,
      staffUser: dealerUser.staffUser,
      orderId: form.keeps === 'nothing' ? undefined : orderId(),
      rebateList: JSON.stringify(rebateList()),
      orderSource: '5',
      saleType: form.keeps === 'allButLines' ? undefined : factory?.saleType,
      customerPK: isNew ? dealerUser.pkCustomer : undefined,
    })
    sign.close()
    return outcome
  }

  async function save(order: OrderJson) {
    log(form.logs.save)
    const outcome = await post(order)
    if (!form.pickupCode) return settleChange(outcome)
    // The last two cases act only if the form knows surcharges. Otherwise they drop out of the
    // switch and end in `fail`, as do `refused` and `unanswered`.
    switch (outcome.kind) {
      case 'gifts':
        return openGifts(order, outcome.gifts)
      case 'askFirst':
        return askFirst(order, outcome)
      case 'saved':
        return isInReview(outcome.order) ? tellReview() : offerCode(outcome.order)
      case 'stay':
        return toast(outcome.msg || '请求出错', { ms: form.stayMs })
      case 'surcharge':
        if (form.knowsSurcharge) return askSurcharge(outcome)
        break
      case 'vehicleData':
        if (form.knowsSurcharge) return offerVehiclePage()
    }
    return fail(outcome)
  }

  /** A changed order is either saved or stays on the form. */
  function settleChange(outcome: SaveOutcome) {
    // These forms open no gift page, so an answer that offers gifts counts as saved too.
    if (outcome.kind === 'saved' || outcome.kind === 'gifts') {
      toast('修改成功', { ms: 2000, mask: true })
      leaveAfter(2000, () => void toOrderList('0'))
    } else if (outcome.kind === 'unanswered') {
      toast('请求超时', { ms: 2000, mask: true })
    } else {
      toast(('msg' in outcome && outcome.msg) || '请求出错', { ms: form.stayMs })
    }
  }

  // A save that returned no order never counts as in review; it goes on to `offerCode`, which
  // copes with a missing order.
  const isInReview = (order?: SavedOrder) =>
    form.keeps === 'nothing' && order !== undefined && verifyLocalOrderCustomer(order.state)

  function tellReview() {
    toast('下单成功，订单请联系业务员审核', { ms: 2000, mask: true })
    leaveAfter(2000, () => void toOrderList('0'))
  }

  async function offerCode(order?: SavedOrder) {
    // Without `ncOrderCode` the dealer is asked nothing, and the form is left after two seconds.
    if (!order?.ncOrderCode) {
      toast('下单成功', { ms: 2000, mask: true })
      return leaveAfter(2000, () => leave('2'))
    }
    const isWanted = await ask({
      title: '提示',
      content: '提交订单成功，是否立即生成提货码？',
      cancel: '稍后生成',
      confirm: '立即生成',
    })
    if (isWanted) codeOrder.value = order
    else leave('2')
  }

  function closeCode() {
    codeOrder.value = undefined
    leave('2')
  }

  function leave(tab: OrderTab) {
    if (form.afterSave === 'list') void toOrderList(tab)
    else backToOrders()
  }

  /** The server wants the dealer's word first. Without gifts to choose, his yes posts the same order again. */
  async function askFirst(order: OrderJson, { msg, gifts }: { msg: string; gifts: Gifts }) {
    // The question comes back after a `stay` or `askFirst` outcome, still with the first message.
    // The loop ends when the dealer declines, when there are gifts to choose, or when a post
    // brings another outcome.
    while (await ask({ title: '提示', content: msg || '请求出错' })) {
      if (form.logs.confirm) log(form.logs.confirm)
      if (hasGifts(gifts)) return openGifts(order, gifts)
      const outcome = await post(order, true)
      if (outcome.kind === 'saved' || outcome.kind === 'gifts') return offerCode(outcome.order)
      if (outcome.kind !== 'stay' && outcome.kind !== 'askFirst') return fail(outcome)
      toast(outcome.msg || '请求出错', { ms: 3000 })
    }
    log('取消购买')
  }

  async function askSurcharge({ msg, perKilogram }: { msg: string; perKilogram: number }) {
    // Posts nothing itself. `perKilogram` is 0 if the answer held no message or no positive
    // amount, so the callback must cope with 0.
    if (await ask({ title: '提示', content: msg || '请求出错' })) onSurcharge(perKilogram)
  }

  /** The order isn't saved, or nobody knows: the list of orders shows which. */
  async function fail(outcome: SaveOutcome) {
    const isUnanswered = outcome.kind === 'unanswered'
    const text = isUnanswered ? '请求超时' : ('msg' in outcome && outcome.msg) || '下单失败'
    // Here the form is left only after `tell` has finished; the other failures leave by themselves
    // after two seconds.
    if (form.keeps === 'allButLines' && !isUnanswered) {
      await tell('提示', text)
      return backToOrders()
    }
    toast(text, { ms: 2500, mask: true })
    leaveAfter(2000, () => {
      if (form.afterFailure === 'list') void toOrderList('0')
      else backToOrders()
    })
  }

  async function openGifts(orderJson: OrderJson, gifts: Gifts) {
    const handover: GiftHandover = { ...gifts, factory: factoryCode(), rebateList: rebateList(), orderJson }
    // The gift page takes the place of this form, so it gets the order's id to save under.
    // Otherwise the form stays open beneath it.
    if (form.keeps === 'allButLines') {
      await replacePage('pages/order/editfreegift/editfreegift', { ...handover, orderId: orderId() })
    } else {
      await openPage('pages/order/freegift/freegift', { ...handover, isCopy: !isNew })
    }
  }

  return { save, codeOrder, closeCode }
}
