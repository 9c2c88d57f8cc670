import { toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'
import { settings } from '@/settings'

/** Opens 禾账房, the mini program for a dealer's finance staff. */
export async function openSteward() {
  try {
    await phone.openMiniProgram({ appId: settings.stewardProgram, path: '', version: 'release' })
  } catch (error) {
    console.warn('The mini program did not open', error)
    toast('打开失败')
  }
}
