import { computed, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import { bareJsonType, mainServer } from '@/app/servers'
import type { Factory, SubCustomer } from '@/app/types'
import type { GoodsClass } from '@/features/orders/lines'

/** What an order form begins with: companies, goods classes and, for a copy or a change, the earlier order. */
export function useOrderInfo() {
  const isLoading = ref(false)
  const isFailed = ref(false)
  /** The server's whole answer. `textOf` gives one of its members as a text. */
  const orderInfo = ref<Record<string, unknown>>({})
  const textOf = (name: string) => String(orderInfo.value[name] ?? '')
  const goodsClasses = ref<GoodsClass[]>([])
  const customers = ref<SubCustomer[]>([])
  const customerIndex = ref(0)
  /** The company to which the order is invoiced. */
  const billingUnit = computed(() => customers.value[customerIndex.value] as SubCustomer | undefined)

  /** `saleType` is how the order's factory sells. */
  async function load(
    earlier: { id: string; factoryCode?: Factory['code'] } | undefined,
    saleType: Factory['saleType'],
  ) {
    const fields = { ...earlier, customerCode: globalData.dealerUser.code, saleType }
    isLoading.value = true
    const answer = earlier
      ? await mainServer.get('/AssistantToOrder/v1/order/copy', fields, bareJsonType)
      : await mainServer.postJson('/AssistantToOrder/v1/order/form', fields)
    isLoading.value = false
    const info = answer.ok && isRecord(answer.res) ? answer.res : undefined
    isFailed.value = !info
    if (info) take(info)
    return answer
  }

  function take(info: Record<string, unknown>) {
    orderInfo.value = info
    goodsClasses.value = listOf(info.mc)
    customers.value = listOf(info.subCustomers ?? info.subCusts)
    const at = customers.value.findIndex(({ code }) => String(code) === textOf('customerCode'))
    customerIndex.value = Math.max(0, at)
  }

  return { isLoading, isFailed, orderInfo, textOf, goodsClasses, customers, customerIndex, billingUnit, load }
}
