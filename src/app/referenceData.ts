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

async function loadMinPay(send: Send) {
  const answer = await send(() =>
    mainServer.get<number | string>('/AssistantToOrder/v1/rebateUsePercentage', undefined, formType),
  )
  if (!answer.ok) return
  const share = parseFloat(String(answer.res))
  if (share >= 0 && share <= 1) globalData.orderMinPay = share
}

/**
 * Loads the discount materials (the items under which rebates are booked), and the share of an order that rebates can't
 * pay. Order forms load both again, since they may have changed, or the first try may have failed. Answers whether the
 * materials came.
 */
export async function loadRebateTerms(send: Send = (request) => request()) {
  const [materials] = await Promise.all([loadRebateMaterial(send), loadMinPay(send)])
  return materials.ok
}

async function loadSeaStations() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.postJson('/orderAssistant/v1/balance/getRailroadInfo', { name: '海运' }),
  )
  if (answer.ok) globalData.seaStations = listOf<ShippingStation>(answer.res)
}

/** Loads what the order pages need to know of the maker. If a request fails, the default values stay. */
export const loadReferenceData = () => Promise.all([loadRebateTerms(onceMoreOnFallback), loadSeaStations()])
