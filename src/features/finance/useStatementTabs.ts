import { computed, ref, watch } from 'vue'
import type { PagedRows } from '@/app/pagedList'
import type { Fact } from '@/components/RecordCard.vue'
import type { GradedReward, StatementTab } from '@/features/finance/statements'

/**
 * The tabs of a statement need two requests: one for the statement, one for the graded rewards. Both lists show as
 * loading until both answers have come. A new try repeats only what has failed.
 */
export function useStatementTabs<Row>(
  statements: PagedRows<Row>,
  rewards: PagedRows<GradedReward>,
  log: (action: string) => void,
) {
  const currentTab = ref<StatementTab>('返利情况')
  /** Whether the last request has found graded rewards, or has failed. While a new request is out, the value stays. */
  const hasRewards = ref(false)
  const lists = [statements, rewards]
  const isLoading = computed(() => lists.some((list) => list.isLoading))

  watch(isLoading, (loads) => {
    if (loads) return
    hasRewards.value = rewards.isFailed || rewards.rows.length > 0
    if (!hasRewards.value && currentTab.value === '分级奖励') currentTab.value = '返利情况'
  })

  const tryAgain = async () => lists.filter((list) => list.isFailed).forEach((list) => void list.more())
  const together = <One>(list: PagedRows<One>) =>
    computed(() => ({ ...list, isLoading: isLoading.value, more: tryAgain }))

  const logTab = () => log('点击切换导航条')

  /** Opens the tab to which a fact leads. */
  function openTabOf({ leadsTo }: Fact) {
    logTab()
    currentTab.value = leadsTo as StatementTab
  }

  /** Adds the tab of the graded rewards if `hasRewards` is set, or if the dealer has opened it from a statement. */
  const withRewards = (pages: StatementTab[]) =>
    hasRewards.value || currentTab.value === '分级奖励' ? [...pages, '分级奖励' as const] : pages

  return {
    currentTab,
    logTab,
    openTabOf,
    withRewards,
    statements: together(statements),
    rewards: together(rewards),
  }
}
