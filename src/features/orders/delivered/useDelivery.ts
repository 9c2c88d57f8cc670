import { ref, watch } from 'vue'
import { onChanged } from '@/app/changes'
import { dayText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { isRecord, listOf, recordOf } from '@/app/records'
import { mainServer, showRefusal } from '@/app/servers'
import type { DeliveryAddress, Factory } from '@/app/types'
import { isWithin } from '@/components/dateColumns'
import type { DeliveredForm } from '@/features/orders/delivered/deliveredForms'
import { deliveryDays, readDays, type DayWindow } from '@/features/orders/delivered/deliveryDays'
import { toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** What the dealer fills in for a delivery, besides its address. */
export interface DeliveryDetails {
  /** The position in `invoiceTypes`; -1 if none is chosen. */
  invoiceTypeIndex: number
  /** The dealer's stock in tonnes with three decimals, and the part older than three months, in his own words. */
  custStock: string
  custExpiredProd: string
  sendDate: string
  memo: string
}

export const invoiceTypes = [
  { value: 0, name: '增值税普通发票' },
  { value: 1, name: '增值税专用发票' },
]

/**
 * Finds the chosen address in a newly loaded list, even if its phone has changed. If the list has only one address,
 * this one is taken. Returns nothing if it could be one of several.
 */
function findAgain({ address, tel }: DeliveryAddress, list: DeliveryAddress[]) {
  const same = list.filter((one) => one.address === address)
  const left = same.length ? same : list
  return same.find((one) => String(one.tel) === String(tel)) ?? (left.length === 1 ? left[0] : undefined)
}

/** Where an order is delivered, when, and what else its form asks for. */
export function useDelivery(form: DeliveredForm, seller: () => Factory | undefined) {
  const { isOnTop } = usePage()
  const addresses = ref<DeliveryAddress[]>([])
  const selectedAddress = ref<DeliveryAddress>()
  /** The state of the addresses, which are loaded again when the dealer has changed them. */
  const addressState = ref<'known' | 'loading' | 'failed'>('known')
  const details = ref<DeliveryDetails>({
    invoiceTypeIndex: -1,
    custStock: '',
    custExpiredProd: '',
    sendDate: '',
    memo: '',
  })
  const allowedDays = ref<DayWindow>()

  const days = () =>
    deliveryDays({
      saleType: seller()?.saleType,
      dealerCode: form.allowsThisMonth ? globalData.dealerUser.code : '',
      allowedDays: allowedDays.value,
    })
  const isOffered = (day: string) => {
    const { start: least, end: most } = days()
    return isWithin(day, { least, most })
  }

  // If the form is open at midnight, the days that the server has allowed are out of date. They are removed at once,
  // and loaded again.
  watch(
    () => dayText(),
    () => {
      if (!allowedDays.value) return
      allowedDays.value = undefined
      void loadDays()
    },
  )
  watch(days, () => {
    if (!details.value.sendDate || isOffered(details.value.sendDate)) return
    details.value.sendDate = ''
    if (isOnTop()) toast('预发货日期超出可选范围', { ms: 3000 })
  })

  /** Asks for the data with which a new order begins, such as the dealer's addresses and the days for a delivery. */
  const askForNew = () =>
    mainServer.postJson('/AssistantToOrder/v1/order/form', {
      customerCode: globalData.dealerUser.code,
      saleType: seller()?.saleType,
    })

  async function loadDays() {
    const answer = await askForNew()
    showRefusal(answer)
    takeDays(answer.res)
  }

  function takeDays(info: unknown) {
    allowedDays.value = isRecord(info) ? readDays(info.dateMap) : undefined
  }

  // A plan order that ships keeps its own address, so the dealer's addresses don't matter.
  if (!form.confirmsPlan) onChanged('addresses', loadAddresses)
  const requests = latestOnly()
  let chosen: DeliveryAddress | undefined

  /**
   * Loads the addresses again. The chosen one stays chosen if `findAgain` finds it in the new list. Otherwise the
   * dealer must choose again.
   */
  async function loadAddresses() {
    const isCurrent = requests.begin()
    chosen = selectedAddress.value ?? chosen
    selectedAddress.value = undefined
    addresses.value = []
    addressState.value = 'loading'
    const answer = await askForNew()
    if (!isCurrent()) return
    addressState.value = answer.ok ? 'known' : 'failed'
    if (!answer.ok) return
    addresses.value = listOf(recordOf(answer.res).adds)
    selectedAddress.value = chosen ? findAgain(chosen, addresses.value) : addresses.value[0]
  }

  /** Takes over the data with which a new order begins. If the dealer has chosen an address already, it stays. */
  function takeNew(info: Record<string, unknown>, proposed: unknown) {
    takeDays(info)
    addresses.value = listOf(info.adds)
    selectedAddress.value ??= !form.isPlan && isRecord(proposed) ? proposed : addresses.value[0]
  }

  /** Takes over the data of an earlier order. `textOf` gives its members as texts. */
  function takeEarlier(info: Record<string, unknown>, textOf: (name: string) => string) {
    addresses.value = listOf(info.adds)
    const own = { address: textOf('address'), tel: info.tel as DeliveryAddress['tel'] }
    const onFile = addresses.value.find(({ address }) => address === own.address) ?? addresses.value[0]
    if (form.changesOrder) selectedAddress.value = findAgain(own, addresses.value)
    // A dealer who confirms a plan order can't choose another address, so the order keeps its own.
    else if (form.confirmsPlan && own.address) selectedAddress.value = { ...own, tel: own.tel || onFile?.tel }
    else selectedAddress.value = onFile
    const { value: known } = details
    known.invoiceTypeIndex = invoiceTypes.findIndex(({ value }) => String(value) === textOf('invoiceType'))
    if (!form.changesOrder) return
    known.custStock = textOf('custStock')
    known.custExpiredProd = textOf('custExpiredProd')
    known.memo = textOf('memo')
  }

  /** Presets the delivery day, unless the dealer has chosen one already or the day isn't offered any more. */
  function takeSendDate(receiptDate: string) {
    if (!details.value.sendDate && isOffered(receiptDate)) details.value.sendDate = receiptDate
  }

  return {
    addresses,
    selectedAddress,
    addressState,
    details,
    days,
    loadDays,
    loadAddresses,
    takeNew,
    takeEarlier,
    takeSendDate,
  }
}
