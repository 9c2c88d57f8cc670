import { reactive } from 'vue'
import { onChanged } from '@/app/changes'
import { askForFactories } from '@/app/factories'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { isRecord, listOf } from '@/app/records'
import { mainServer, type Refusal } from '@/app/servers'
import { addressKind, type MailingAddress } from '@/features/logistics/addresses'
import { onShow, openPage } from '@/platform/pages'

/**
 * Where a tax receipt is mailed to: the dealer's default address until he chooses another. `MailingAddressRow` draws
 * it.
 */
export function useMailingAddress() {
  const requests = latestOnly()
  let factories = askForFactories()

  const mailing = reactive({
    /** Whether the receipt is mailed. This is so only for dealers who have goods delivered. */
    isMailed: false,
    address: {} as MailingAddress,

    get isMissing(): boolean {
      return this.isMailed && !this.address.id
    },
    /**
     * Called for each receipt. The default address takes the place of the one chosen for an earlier receipt. If it can't
     * be learnt whether the receipt is mailed, gives the answer that failed.
     */
    async prepare(): Promise<Refusal | undefined> {
      if (!(await factories).ok) factories = askForFactories()
      const own = await factories
      if (!own.ok && own.why !== 'refused') return own
      mailing.isMailed = own.ok && Boolean(own.res?.some(({ saleType }) => String(saleType) === '0'))
      if (mailing.isMailed) void loadDefault()
      return undefined
    },
    choose() {
      const defaultAddress = (address: MailingAddress) => {
        // The default address may still be loading. It must not replace the chosen one.
        requests.drop()
        mailing.address = address
      }
      const { id } = mailing.address
      return openPage('secondPages/deliveryAddress/addressList', { invoice: true, id }, { defaultAddress })
    },
  })

  async function loadDefault() {
    const isCurrent = requests.begin()
    mailing.address = {}
    const answer = await mainServer.postForm('/orderAssistant/v1/getCustDefaultInvoiceAddress', {
      customerPk: globalData.dealerUser.pkCustomer,
    })
    if (answer.ok && isRecord(answer.res) && isCurrent()) mailing.address = answer.res
  }

  /** Loads the chosen address again, since the dealer may have changed or deleted it. */
  async function readAgain() {
    const { id } = mailing.address
    if (!id) return
    const isCurrent = requests.begin()
    const answer = await addressKind(true).askForList()
    if (!answer.ok || !isCurrent()) return
    const held = listOf<MailingAddress>(answer.res).find((address) => String(address.id) === String(id))
    if (held) mailing.address = held
    else void loadDefault()
  }
  onChanged('addresses', readAgain)

  // If the dealer has deleted the chosen address in the list, the default address takes its place.
  onShow(() => {
    if (mailing.isMissing) void loadDefault()
  })

  return mailing
}

export type Mailing = ReturnType<typeof useMailingAddress>
