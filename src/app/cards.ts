import { toast } from '@/platform/feedback'
import { sharedByTopPage } from '@/platform/pages'
import { phone, type ShareCard } from '@/platform/phone'

/** Sends a page of the app to a chat as a card, and tells the dealer what became of it, unless he cancels. */
export async function sendCard(card: ShareCard, { sent = '转发成功', failed = '转发失败' } = {}) {
  try {
    if (await phone.shareCard(card)) toast(sent, { icon: 'success' })
  } catch (error) {
    console.warn('The card was not sent', error)
    toast(failed)
  }
}

/** When the dealer taps the share button of the phone's own menu, sends the open page to a chat as a card. */
export function answerShareMenu() {
  phone.on('share', () => {
    const shared = sharedByTopPage()
    if (shared) void sendCard(shared.card, shared.texts)
  })
}
