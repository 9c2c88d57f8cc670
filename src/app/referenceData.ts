import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { formType, jsonType, mainServer, onceMoreOnFallback } from '@/app/servers'
import type { DiscountMaterial, ShippingStation } from '@/app/types'

async function loadRebateMaterial() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.get('/product/v1/getMaterialDiscount', undefined, jsonType),
  )
  if (!answer.ok || !isRecord(answer.res)) return
  globalData.rebateMaterialMap = answer.res as Record<string, DiscountMaterial>
}

async function getRailroadInfo() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.postJson('/orderAssistant/v1/balance/getRailroadInfo', { name: '海运' }),
  )
  if (answer.ok) globalData.shippingList = listOf<ShippingStation>(answer.res)
}

async function getRebateUsePercentage() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.get<number | string>('/AssistantToOrder/v1/rebateUsePercentage', undefined, formType),
  )
  if (!answer.ok) return
  const share = parseFloat(String(answer.res))
  if (share >= 0 && share <= 1) globalData.orderMinPay = share
}

/** What the order pages need to know of the maker. Without an answer the defaults stand. */
export function loadReferenceData() {
  return Promise.all([loadRebateMaterial(), getRailroadInfo(), getRebateUsePercentage()])
}
