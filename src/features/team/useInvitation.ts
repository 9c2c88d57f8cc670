import { reactive } from 'vue'
import { postponeLogin } from '@/features/signin/automaticLogin'
import { onLoad } from '@/platform/pages'

/** For pages that invite the reader to a tool: who invites him. The reader may have no account, so no login runs. */
export function useInvitation() {
  const invitation = reactive({ sharename: '', isBack: false })
  onLoad(({ sharename, isBack }) => {
    postponeLogin()
    Object.assign(invitation, { sharename: String(sharename ?? ''), isBack: isBack === '1' })
  })
  return invitation
}
