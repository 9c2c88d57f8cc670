import { toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'

/** The text of a scanned bar code; nothing when the dealer gave up or there was none. */
export async function scanGoods(): Promise<string | undefined> {
  const text = await phone.scanCode().catch(() => undefined)
  if (text === '') toast('请求出错')
  return text || undefined
}
