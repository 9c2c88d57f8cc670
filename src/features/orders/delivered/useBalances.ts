/*
 * Requests a dealer's balance and the previous month's rebates side by side, and puts both into
 * one reactive state. The caller gets that state before the answers arrive, and can run `load`
 * again to refresh it.
 */
import { reactive } from 'vue'
import { addMonths, monthText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { mainServer } from '@/app/servers'
import type { Factory } from '@/app/types'
import type { BalanceAccount } from '@/features/finance/billing'
import { today } from '@/platform/clock'

interface RebateBalance {
  typeName?: string
  rewardType?: string
  surplus?: number | string
}

/**
 * Null and '0.00' count as no amount, but a text that isn't a number becomes NaN, which differs
 * from 0 and so passes.
 */
export const hasAmount = (surplus: unknown) => Number(surplus ?? 0) !== 0

/** The dealer's balance at a factory, and his rebates. The rebates are only shown: a delivered order uses none. */
export function useBalances({ code: corpCode }: Factory) {
  const state = reactive({
    isFailed: false,
    surplus: undefined as number | string | undefined,
    rebates: [] as RebateBalance[],
  })

  async function load() {
    const { code } = globalData.dealerUser
    state.isFailed = false
    const [balance, rebates] = await Promise.all([
      mainServer.postForm('/orderAssistant/v1/balance/query', {
        ...{ customerCodes: code, custCode: code, corpCode },
        month: monthText(),
      }),
      mainServer.postForm('/orderAssistant/v1/balance/getRebate', {
        customerCodes: code,
        month: monthText(addMonths(today(), -1)),
      }),
    ])
    // One failure sets the flag, yet the other answer is still used. A failed part keeps its
    // earlier value.
    state.isFailed = !balance.ok || !rebates.ok
    // Without a first account the surplus becomes undefined, not 0.
    if (balance.ok) state.surplus = listOf<BalanceAccount>(balance.res)[0]?.surplus ?? undefined
    if (rebates.ok)
      state.rebates = listOf<RebateBalance>(rebates.res).filter(({ surplus }) => hasAmount(surplus))
  }
  void load()

  return { state, load }
}
