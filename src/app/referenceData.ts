import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { formType, jsonType, mainServer, onceMoreOnFallback, type Answer } from '@/app/servers'
import type { DiscountMaterial, ShippingStation } from '@/app/types'

type Send = <Res>(request: () => Promise<Answer<Res>>) => Promise<Answer<Res>>

async function loadRebateMaterial(send: Send) {
  const answer = await send(() =>
    mainServer.get<Record<string, DiscountMaterial>>('/product/v1/getMaterialDiscount', undefined, jsonType),
  )
  if (answer.ok && isRecord(answer.res)) globalData.rebateMaterialMap = answer.res
  return answer
}

async function getRebateUsePercentage(send: Send) {
  const answer = await send(() =>
    mainServer.get<number | string>('/AssistantToOrder/v1/rebateUsePercentage', undefined, formType),
  )
  if (!answer.ok) return
  const share = parseFloat(String(answer.res))
  if (share >= 0 && share <= 1) globalData.orderMinPay = share
}

/**
 * The materials under which rebates are deducted, and the share of an order that must be paid. An order form asks again:
 * they may never have come, or have changed since the start. Answers whether the materials came.
 */
export async function loadRebateTerms(send: Send = (request) => request()) {
  const [materials] = await Promise.all([loadRebateMaterial(send), getRebateUsePercentage(send)])
  return materials.ok
}

async function getRailroadInfo() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.postJson('/orderAssistant/v1/balance/getRailroadInfo', { name: '海运' }),
  )
  if (answer.ok) globalData.shippingList = listOf<ShippingStation>(answer.res)
}

/** What the order pages need to know of the maker. Without an answer the defaults stand. */
export const loadReferenceData = () => Promise.all([loadRebateTerms(onceMoreOnFallback), getRailroadInfo()])
