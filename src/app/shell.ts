import { setTransport, type Transport } from '@/platform/http'
import { installMessaging, type MessagingClient } from '@/platform/messaging'
import { installPhone, type Phone } from '@/platform/phone'
import { SampleMessaging } from '@/platform/sampleMessaging'
import { isDeployed } from '@/settings'

/** What the shell provides. The shell is the native app that shows this web app on a phone: see docs/phones.md. */
export interface Shell {
  phone: Phone
  messaging: MessagingClient
  /** Sends the app's requests in place of the web view. */
  transport?: Transport
}

declare global {
  interface Window {
    /** Set by the shell before the app's own script runs. */
    ruvaShell?: Shell
  }
}

/** A messaging client that refuses every sign-in. With the sample client, a real dealer would see made-up chats. */
const noMessaging = () =>
  Object.assign(new SampleMessaging(), {
    config() {
      throw new Error('No messaging client is installed')
    },
  })

/** Replaces the browser's stand-ins for the phone and its services by those of the shell, before anything uses them. */
export function installShell({ phone, messaging, transport }: Partial<Shell> = {}) {
  if (transport) setTransport(transport)
  if (phone) installPhone(phone)
  if (messaging) installMessaging(messaging)
  else if (isDeployed()) installMessaging(noMessaging())
}
