import { usePageLog } from '@/app/remoteLog'
import type { Factory } from '@/app/types'
import type { DeliveredForm } from '@/features/orders/delivered/deliveredForms'
import { tellUnsaved } from '@/features/orders/delivered/tellUnsaved'
import { toOrderList } from '@/features/orders/leaveForm'
import type { OrderJson } from '@/features/orders/orderRecord'
import {
  failureText,
  sentSaleType,
  type AnswerKey,
  type FirstPurchaseHandover,
  type SaveOutcome,
} from '@/features/orders/save'
import { useOrderPost } from '@/features/orders/useOrderPost'
import { toast } from '@/platform/feedback'
import { closePage, replacePage } from '@/platform/pages'

interface DeliveredOrder {
  orderJson: OrderJson
  seller: Factory
  /** Only set for an order that is being changed. */
  orderId?: string
}

function keyOf({ stayFaults, firstPurchase, messageOf }: DeliveredForm): AnswerKey {
  const codes: AnswerKey['codes'] = firstPurchase ? { [firstPurchase.code]: 'firstPurchase' } : {}
  for (const code of Object.keys(stayFaults)) codes[code] = 'stay'
  return { codes, messageOf }
}

/** Saves a delivered order. Then it asks the dealer what the server wants to know, or tells him the result. */
export function useDeliveredSave(form: DeliveredForm) {
  const log = usePageLog(form.label)
  const { post, hold, leaveForGood } = useOrderPost()
  const key = keyOf(form)
  const toList = () => toOrderList('0', 'delivered')

  function sentAs(saleType: Factory['saleType'], orderId?: string) {
    if (orderId) return undefined
    return form.confirmsPlan ? '2' : sentSaleType(saleType)
  }

  async function save(order: DeliveredOrder) {
    log('提交订单信息')
    const { orderJson, seller, orderId } = order
    const fields = {
      orderJson,
      canBuy: false,
      saleType: sentAs(seller.saleType, orderId),
      factoryCode: seller.code,
      orderId,
    }
    const outcome = await post(form.savePath, fields, { key })
    switch (outcome.kind) {
      case 'saved':
      case 'gifts':
        toast('提交成功', { icon: 'success', ms: 1500, mask: true })
        return leaveForGood(1500, form.afterSave === 'list' ? toList : closePage)
      case 'stay': {
        const { text, ms } = form.stayFaults[outcome.code]
        return toast(outcome.msg || text, { ms })
      }
      case 'firstPurchase':
        if (outcome.goods.length) return openFirstPurchase(order, outcome.goods)
        return toast(failureText(outcome), { ms: form.refusalMs })
    }
    return fail(outcome)
  }

  /**
   * Opens a page in place of the form. The page asks whether the dealer wants the goods that he hasn't bought for half
   * a year, and then posts the order again.
   */
  function openFirstPurchase(
    { orderJson, seller, orderId }: DeliveredOrder,
    goods: FirstPurchaseHandover['showGifts'],
  ) {
    const handover: FirstPurchaseHandover = { orderJson, showGifts: goods, seller, orderid: orderId }
    return hold(() => replacePage(form.firstPurchase!.page, { ...handover }))
  }

  /** Tells the dealer that his order isn't saved, or that no answer came. Then most forms close. */
  function fail(outcome: SaveOutcome) {
    const ms = tellUnsaved(outcome, { changesOrder: form.changesOrder, ms: form.refusalMs })
    if (form.afterRefusal === 'stay' && outcome.kind !== 'unanswered') return
    return leaveForGood(ms, form.afterRefusal === 'back' ? closePage : toList)
  }

  return save
}
