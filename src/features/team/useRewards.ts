import { onScopeDispose, reactive, toRefs } from 'vue'
import { leaveField } from '@/app/faults'
import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { mainServer } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { grantMedals, type RewardMsg } from '@/features/team/medals'
import { after } from '@/platform/clock'

/**
 * The medals that the dealer can hand over when he opens the page 工作圈. `showFeed` is called once he has confirmed or
 * closed their dialog, or at once if there are no medals.
 */
export function useRewards(showFeed: () => void) {
  const log = usePageLog('工作圈')
  const state = reactive({
    rewards: [] as RewardMsg[],
    /** What the dealer writes to all salesmen who get a medal. */
    remark: '',
  })

  async function loadRewardMsg() {
    const answer = await mainServer.postJson('/msg/getRewardMsg', {
      to_user: globalData.dealerUser.staffUser,
    })
    state.rewards = listOf<RewardMsg>(answer.res)
    if (!state.rewards.length) showFeed()
  }

  /** Tells the server that the dealer has seen these medals, so that it doesn't send them again. */
  function markRead(rewards: RewardMsg[]) {
    const { staffUser: userTel, loginUserName: userName } = globalData.dealerUser
    const reader = { userTel, userName, userPhoto: globalData.userInfo.avatarUrl }
    const msgReadList = rewards.map((reward) => ({ ...reward, ...reader }))
    state.rewards = []
    void mainServer.postJson('/msg/saveReadMsg', { msgReadList })
  }

  let cancelFeed = () => {}
  onScopeDispose(() => cancelFeed())

  const { submit: handOverMedals, isBusy } = useSubmit(async () => {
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

  function close() {
    log('鼓励一下-关闭')
    // Medals that are being handed over are marked as read only once this has succeeded. If it fails, the server sends
    // them again next time.
    if (isBusy.value) state.rewards = []
    else markRead(state.rewards)
    showFeed()
  }

  return reactive({ ...toRefs(state), isBusy, loadRewardMsg, handOverMedals, close })
}

export type Rewards = ReturnType<typeof useRewards>
