import { reactive } from 'vue'
import { postponeLogin } from '@/features/signin/automaticLogin'
import { onLoad } from '@/platform/pages'

/**
 * For pages that invite somebody to use a tool: gives the name of the person who invites. The reader may have no
 * account, so no login page opens.
 */
export function useInvitation() {
  const invitation = reactive({ inviter: '', hasBack: false })
  onLoad(({ sharename, isBack }) => {
    postponeLogin()
    Object.assign(invitation, { inviter: String(sharename ?? ''), hasBack: isBack === '1' })
  })
  return invitation
}
