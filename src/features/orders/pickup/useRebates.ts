import { onScopeDispose, reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { isWeak } from '@/app/network'
import { loadRebateTerms } from '@/app/referenceData'
import { mainServer } from '@/app/servers'
import type { SubCustomer } from '@/app/types'
import type { Line } from '@/features/orders/lines'
import {
  groupLines,
  readBalances,
  rebateLines,
  typedAmount,
  type Accounts,
  type Balances,
  type GroupKinds,
  type RebateGroup,
} from '@/features/orders/pickup/rebates'
import { after } from '@/platform/clock'
import { tell } from '@/platform/feedback'
import { phone } from '@/platform/phone'

interface RebateOptions {
  lines: () => Line[]
  /** The company whose rebates the order may use, and the code of the factory that grants them. */
  billingUnit: () => SubCustomer | undefined
  factoryCode: () => string
  kinds: GroupKinds
  /**
   * While the order is being saved or the dealer is asked something, the rebates don't reload: what he confirms must
   * not change.
   */
  isBusy: () => boolean
}

/** The rebates that an order uses: loaded for its company, proposed for its lines, changed by the dealer. */
export function useRebates({ lines, billingUnit, factoryCode, kinds, isBusy }: RebateOptions) {
  const state = reactive({
    isLoading: false,
    /** The rebates couldn't be loaded, or not all of them. */
    isFailed: false,
    groups: [] as RebateGroup[],
  })
  const requests = latestOnly()
  /** The code of the company whose rebates were asked for last, and its balances once they have come. */
  let owner: string | undefined
  let balances: Balances | undefined
  let accounts: Accounts = {}
  /** The amounts that the dealer typed, by the `id` of their group. */
  let typed: Record<string, string> = {}
  let isReloadDue = false
  let isClosed = false
  onScopeDispose(() => (isClosed = true))

  const groupingBy = (latest: Balances = {}) =>
    groupLines(lines(), latest, globalData.orderMinPay, globalData.rebateMaterialMap, kinds)

  /**
   * Proposes the amounts that the balances allow. An amount that the dealer typed stays, or is lowered to what may
   * still be used.
   */
  function propose() {
    const grouping = groupingBy(balances)
    accounts = grouping.accounts
    state.groups = grouping.groups
    for (const group of state.groups) if (group.id in typed) changeAmount(group, typed[group.id])
  }

  /** Proposes the amounts anew after the lines or the company have changed. What the dealer typed before is dropped. */
  function regroup() {
    typed = {}
    propose()
  }

  const askFor = ({ code, pkCustomer }: SubCustomer) =>
    mainServer.postJson('/orderAssistant/v1/balance/getRebateOrder', {
      customerCode: code,
      pkCustomerCode: pkCustomer,
      corpCode: factoryCode(),
    })

  /** Loads the balances. The old ones stay until the new ones have come, unless they belong to another company. */
  async function load() {
    const company = billingUnit()
    const isCurrent = requests.begin()
    if (company?.code !== owner) {
      owner = company?.code
      balances = undefined
      state.isFailed = false
      regroup()
    }
    state.isLoading = company !== undefined
    if (!company) return
    const answer = await askFor(company)
    if (!isCurrent()) return
    if (answer.ok) {
      // Missing discount materials are loaded first, so that all rebates show together. If some came later, the dealer
      // might have changed the others meanwhile.
      const latest = readBalances(answer.res)
      const isFailed = groupingBy(latest).lacksMaterial && !(await loadRebateTerms())
      if (!isCurrent()) return
      state.isFailed = isFailed
      balances = latest
    } else if (!balances) {
      state.isFailed = true
    }
    // Also after a failure: the share that must be paid in money may have changed meanwhile.
    propose()
    after(1000, () => {
      if (isCurrent()) state.isLoading = false
    })
  }

  function reload() {
    isReloadDue = isBusy()
    if (!isReloadDue) void load()
  }
  watch(isBusy, (busy) => {
    if (!busy && isReloadDue) reload()
  })
  // The share that must be paid in money may change while the form is open.
  watch(
    () => globalData.orderMinPay,
    () => {
      if (isBusy()) isReloadDue = true
      else propose()
    },
  )

  /**
   * Called when an order wasn't saved. Another order may have used the rebates: then they are loaded again. The share
   * that must be paid in money is asked for too, since the maker may have changed it.
   */
  async function reloadIfChanged() {
    const company = billingUnit()
    if (!company || state.isLoading) return
    void loadRebateTerms()
    const answer = await askFor(company)
    const isSame = JSON.stringify(readBalances(answer.res)) === JSON.stringify(balances)
    if (answer.ok && billingUnit() === company && !isSame) reload()
  }

  /** Takes over an amount that the dealer typed. If it is too large, it is lowered to what may be used. */
  function changeAmount(group: RebateGroup, text: string) {
    const { deduction, message } = typedAmount(group, text, group.deduction, globalData.orderMinPay)
    group.deduction = deduction
    typed[group.id] = deduction
    if (message && !isClosed) void tell('提示', message)
  }

  /** The order lines that deduct the amounts shown. */
  const toLines = () => rebateLines(state.groups, accounts)

  /** The balances may have changed while the phone was offline. */
  function reloadWhenOnline() {
    let wasOnline = false
    onScopeDispose(
      phone.on('network', ({ connected, networkType }) => {
        const isOnline = connected && !isWeak(networkType)
        if (isOnline && !wasOnline && billingUnit()) reload()
        wasOnline = isOnline
      }),
    )
  }

  return { state, load, propose, regroup, changeAmount, toLines, reloadWhenOnline, reloadIfChanged }
}
