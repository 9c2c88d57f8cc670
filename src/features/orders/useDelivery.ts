import { ref } from 'vue'
import { globalData } from '@/app/globalData'
import { isRecord, listOf } from '@/app/records'
import type { DeliveryAddress, Factory } from '@/app/types'
import { isWithin } from '@/components/dateColumns'
import type { DeliveredForm } from '@/features/orders/deliveredForms'
import { deliveryDays, readDays, type DayWindow } from '@/features/orders/deliveryDays'

/** What the dealer fills in for a delivery, beside its address. */
export interface DeliveryDetails {
  /** The position of the invoice type; -1 for none. */
  tickIndex: number
  /** Tonnes with three decimals, and the old ones among them in his own words. */
  custStock: string
  custExpiredProd: string
  sendDate: string
  memo: string
}

export const tickInfo = [
  { value: 0, name: '增值税普通发票' },
  { value: 1, name: '增值税专用发票' },
]

/** Where an order is delivered, when, and what else its form asks for. */
export function useDelivery(form: DeliveredForm, seller: () => Factory | undefined) {
  const addressInfo = ref<DeliveryAddress[]>([])
  const selectedAddress = ref<DeliveryAddress>()
  const details = ref<DeliveryDetails>({
    tickIndex: -1,
    custStock: '',
    custExpiredProd: '',
    sendDate: '',
    memo: '',
  })
  const dateMap = ref<DayWindow>()

  /** Not kept: a form may stand open past midnight. */
  const days = () =>
    deliveryDays({
      saleType: seller()?.saleType,
      dealerCode: form.knowsThisMonth ? globalData.dealerUser.code : '',
      dateMap: dateMap.value,
    })

  function takeDays(info: unknown) {
    dateMap.value = isRecord(info) ? readDays(info.dateMap) : undefined
  }

  /** Takes over what the server tells of a new order. An address that is chosen already stays. */
  function takeNew(info: Record<string, unknown>, proposed: unknown) {
    takeDays(info)
    addressInfo.value = listOf(info.adds)
    selectedAddress.value ??= isRecord(proposed) ? proposed : addressInfo.value[0]
  }

  /** Takes over what an earlier order says. `told` gives its members as texts. */
  function takeEarlier(info: Record<string, unknown>, told: (name: string) => string) {
    addressInfo.value = listOf(info.adds)
    const earlier = addressInfo.value.find(({ address }) => address === told('address'))
    selectedAddress.value = earlier ?? addressInfo.value[0]
    const { value: known } = details
    known.tickIndex = tickInfo.findIndex(({ value }) => String(value) === told('invoiceType'))
    if (!form.changesOrder) return
    known.custStock = told('custStock')
    known.custExpiredProd = told('custExpiredProd')
    known.memo = told('memo')
  }

  /** The day of the earlier order, once the days are known: it may have become impossible. */
  function takeSendDate(receiptDate: string) {
    const { start: least, end: most } = days()
    if (!details.value.sendDate && isWithin(receiptDate, { least, most }))
      details.value.sendDate = receiptDate
  }

  return {
    addressInfo,
    selectedAddress,
    details,
    days,
    takeDays,
    takeNew,
    takeEarlier,
    takeSendDate,
  }
}
