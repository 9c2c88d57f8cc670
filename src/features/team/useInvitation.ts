import { reactive } from 'vue'
import { postponeLogin } from '@/features/signin/automaticLogin'
import { onLoad } from '@/platform/pages'

/** For the pages that invite somebody to a tool: who invites him. He may be nobody to the app, and isn't asked to sign in. */
export function useInvitation() {
  const invitation = reactive({ sharename: '', isBack: false })
  onLoad(({ sharename, isBack }) => {
    postponeLogin()
    Object.assign(invitation, { sharename: String(sharename ?? ''), isBack: isBack === '1' })
  })
  return invitation
}
