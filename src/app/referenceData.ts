import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { formType, jsonType, mainServer, onceMoreOnFallback } from '@/app/servers'
import type { DiscountMaterial, ShippingStation } from '@/app/types'

const askForRebateMaterial = () =>
  mainServer.get<Record<string, DiscountMaterial>>('/product/v1/getMaterialDiscount', undefined, jsonType)

/** The materials under which rebates are deducted. An order form asks again for those that never came. */
export async function loadRebateMaterial(asked = askForRebateMaterial()) {
  const answer = await asked
  if (answer.ok && isRecord(answer.res)) globalData.rebateMaterialMap = answer.res
  return answer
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
  return Promise.all([
    loadRebateMaterial(onceMoreOnFallback(askForRebateMaterial)),
    getRailroadInfo(),
    getRebateUsePercentage(),
  ])
}
