import { useTransport, type Transport } from '@/platform/http'
import { installMessaging, type MessagingClient } from '@/platform/messaging'
import { installPhone, type Phone } from '@/platform/phone'
import { SampleMessaging } from '@/platform/sampleMessaging'
import { isDeployed } from '@/settings'

/** What the shell brings, the native app that shows this one on a phone: see docs/phones.md. */
export interface Shell {
  phone: Phone
  messaging: MessagingClient
  /** Sends the requests in the web view's place. */
  transport?: Transport
}

declare global {
  interface Window {
    /** Set by the shell before the app's own script runs. */
    ruvaShell?: Shell
  }
}

/** A client that refuses every sign-in: a real dealer must not get the made-up chats of the sample client. */
const noMessaging = () =>
  Object.assign(new SampleMessaging(), {
    config() {
      throw new Error('No messaging client is installed')
    },
  })

/** Puts what the shell brings in the place of the browser's stand-ins, before anything uses them. */
export function installShell({ phone, messaging, transport }: Partial<Shell> = {}) {
  if (transport) useTransport(transport)
  if (phone) installPhone(phone)
  if (messaging) installMessaging(messaging)
  else if (isDeployed()) installMessaging(noMessaging())
}
