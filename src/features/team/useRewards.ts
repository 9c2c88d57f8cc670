import { onScopeDispose, reactive, toRefs } from 'vue'
import { leaveField } from '@/app/faults'
import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { usePageLog } from '@/app/reports'
import { mainServer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { grantMedals, type RewardMsg } from '@/features/team/medals'
import { after } from '@/platform/clock'

/** Medals that wait for the dealer as he opens the work circle. `showFeed` runs when there are none, and once he is done. */
export function useRewards(showFeed: () => void) {
  const log = usePageLog('工作圈')
  const state = reactive({
    rewards: [] as RewardMsg[],
    /** What he writes to all of them. */
    remark: '',
  })

  async function loadRewardMsg() {
    const answer = await mainServer.postJson('/msg/getRewardMsg', {
      to_user: globalData.dealerUser.staffUser,
    })
    state.rewards = listOf<RewardMsg>(answer.res)
    if (!state.rewards.length) showFeed()
  }

  /** They don't come again. */
  function markRead(rewards: RewardMsg[]) {
    const { staffUser: userTel, loginUserName: userName } = globalData.dealerUser
    const reader = { userTel, userName, userPhoto: globalData.userInfo.avatarUrl }
    const msgReadList = rewards.map((reward) => ({ ...reward, ...reader }))
    state.rewards = []
    void mainServer.postJson('/msg/saveReadMsg', { msgReadList })
  }

  let cancelFeed = () => {}
  onScopeDispose(() => cancelFeed())

  const { submit: saveMedalUser, isBusy } = useSubmit(async () => {
    log('鼓励一下-鼓励')
    leaveField()
    cancelFeed = after(500, showFeed)
    const { rewards, remark } = state
    const isGranted = await grantMedals(
      rewards.map(({ medalId, patrolCustomerId, userId }) => ({
        medal_id: medalId,
        patrol_id: patrolCustomerId,
        user_id: userId,
        remark,
      })),
    )
    if (isGranted) markRead(rewards)
  })

  function hideInspire() {
    log('鼓励一下-关闭')
    // While the medals are on their way, what becomes of them decides: those that fail come again.
    if (isBusy.value) state.rewards = []
    else markRead(state.rewards)
    showFeed()
  }

  return reactive({ ...toRefs(state), isBusy, loadRewardMsg, saveMedalUser, hideInspire })
}

export type Rewards = ReturnType<typeof useRewards>
