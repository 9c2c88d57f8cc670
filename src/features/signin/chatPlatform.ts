import { phone } from '@/platform/phone'

export type Authorisation =
  | { ok: true; openId: string }
  /** The chat app is missing, the phone can't say what it offers, or the sign-in itself failed. */
  | { ok: false; why: 'notInstalled' | 'noProviders' | 'failed'; detail: string }

/** How far an authorisation has come: the login writes it into its trace. */
export type AuthorisationStep = 'listed' | 'started' | 'notInstalled' | 'queried'

const detailOf = (error: unknown) => (error instanceof Error ? error.message : JSON.stringify(error)) ?? ''

/** Whether the phone has the chat platform's app to sign in with. The promise is rejected if the phone can't tell. */
export async function offersChatSignIn(onListed = () => {}): Promise<boolean> {
  await phone.signInProviders()
  onListed()
  return phone.hasChatApp()
}

/** Lets the dealer sign in with the chat platform's app on his phone. */
export async function authorise(
  onStep: (step: AuthorisationStep) => void = () => {},
): Promise<Authorisation> {
  let hasChatApp: boolean
  try {
    hasChatApp = await offersChatSignIn(() => onStep('listed'))
  } catch (error) {
    onStep('queried')
    return { ok: false, why: 'noProviders', detail: detailOf(error) }
  }
  onStep(hasChatApp ? 'started' : 'notInstalled')
  const signIn = hasChatApp ? phone.chatSignIn() : undefined
  onStep('queried')
  if (!signIn) return { ok: false, why: 'notInstalled', detail: '' }
  try {
    const { openId } = await signIn
    return openId ? { ok: true, openId } : { ok: false, why: 'failed', detail: 'no openId' }
  } catch (error) {
    return { ok: false, why: 'failed', detail: detailOf(error) }
  }
}
