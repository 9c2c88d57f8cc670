import { computed, ref, watch } from 'vue'
import type { PagedRows } from '@/app/pagedList'
import type { Fact } from '@/components/RecordCard.vue'
import type { GradedReward, StatementTab } from '@/features/finance/statements'

/**
 * Two requests stand behind the tabs of a statement: one for the statement, one for the graded rewards. Both lists load
 * until both answers have come, and a new try asks for whatever failed.
 */
export function useStatementTabs<Row>(
  statements: PagedRows<Row>,
  rewards: PagedRows<GradedReward>,
  log: (action: string) => void,
) {
  const currentTab = ref<StatementTab>('返利情况')
  /** There are graded rewards. While others are asked for, this says what was. */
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

  /** A card may lead to graded rewards of which the other answer knows nothing. */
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
