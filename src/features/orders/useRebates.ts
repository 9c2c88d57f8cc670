import { onScopeDispose, reactive, watch } from 'vue'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { isWeak } from '@/app/network'
import { mainServer } from '@/app/servers'
import type { SubCustomer } from '@/app/types'
import type { Line } from '@/features/orders/lines'
import {
  chooseRebates,
  groupLines,
  rebateLines,
  typedAmount,
  type Balances,
  type GroupKinds,
  type Grouping,
  type RebateGroup,
} from '@/features/orders/rebates'
import { after } from '@/platform/clock'
import { tell } from '@/platform/feedback'
import { phone } from '@/platform/phone'

interface RebateOptions {
  lines: () => Line[]
  /** The company whose rebates the order may use, and the factory where they are open. */
  unit: () => SubCustomer | undefined
  factoryCode: () => string
  kinds: GroupKinds
  /** A save or a question is up: what the dealer has confirmed must not change under him. */
  isBusy: () => boolean
}

/** The rebates that an order uses: loaded for its company, proposed for its lines, changed by the dealer. */
export function useRebates({ lines, unit, factoryCode, kinds, isBusy }: RebateOptions) {
  const state = reactive({ isLoading: false, groups: [] as RebateGroup[] })
  const ask = latestOnly()
  let balances: Balances = {}
  let materials: Grouping['materials'] = {}
  let isReloadDue = false

  /** Proposes anew: what the dealer typed belonged to other lines. */
  function regroup() {
    const { orderMinPay, rebateMaterialMap } = globalData
    const grouping = groupLines(lines(), balances, orderMinPay, rebateMaterialMap, kinds)
    materials = grouping.materials
    state.groups = grouping.groups
  }

  async function load() {
    const company = unit()
    const isCurrent = ask()
    balances = {}
    regroup()
    if (!company) return void (state.isLoading = false)
    state.isLoading = true
    const answer = await mainServer.postJson<Balances | null>('/orderAssistant/v1/balance/getRebateOrder', {
      customerCode: company.code,
      pkCustomerCode: company.pkCustomer,
      corpCode: factoryCode(),
    })
    if (!isCurrent()) return
    if (answer.ok) balances = answer.res ?? {}
    regroup()
    after(1000, () => {
      if (isCurrent()) state.isLoading = false
    })
  }

  /** Takes an amount that the dealer typed, as far as it may be used. */
  function changeUseMoney(group: RebateGroup, text: string) {
    const { canUse, message } = typedAmount(group, text, group.canUse, globalData.orderMinPay)
    group.canUse = canUse
    if (message) void tell('提示', message)
  }

  /** The lines that deduct the amounts shown. */
  const toLines = () =>
    rebateLines(chooseRebates(state.groups, balances), materials, globalData.rebateMaterialMap)

  /** The balances may have changed while the phone was offline. */
  function reloadWhenOnline() {
    let wasOnline = false
    const reload = () => {
      isReloadDue = false
      void load()
    }
    onScopeDispose(
      phone.on('network', ({ connected, networkType }) => {
        const isOnline = connected && !isWeak(networkType)
        if (isOnline && !wasOnline && unit()) {
          if (isBusy()) isReloadDue = true
          else reload()
        }
        wasOnline = isOnline
      }),
    )
    watch(isBusy, (busy) => {
      if (!busy && isReloadDue) reload()
    })
  }

  return { state, load, regroup, changeUseMoney, toLines, reloadWhenOnline }
}
