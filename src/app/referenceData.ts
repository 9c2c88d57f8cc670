import { globalData } from '@/app/globalData'
import { formType, jsonType, mainServer, onceMoreOnFallback } from '@/app/servers'
import type { DiscountMaterial, ShippingStation } from '@/app/types'

async function loadRebateMaterial() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.get<Record<string, DiscountMaterial>>('/product/v1/getMaterialDiscount', undefined, jsonType),
  )
  if (answer.ok && answer.res) globalData.rebateMaterialMap = answer.res
}

async function getRailroadInfo() {
  const answer = await onceMoreOnFallback(() =>
    mainServer.postJson<ShippingStation[]>('/orderAssistant/v1/balance/getRailroadInfo', { name: '海运' }),
  )
  if (answer.ok && answer.res) globalData.shippingList = answer.res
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
