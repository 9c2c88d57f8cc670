import { toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'

/** Scans a bar code and gives its text. Gives nothing if the dealer cancels or the code holds no text. */
export async function scanGoods(): Promise<string | undefined> {
  const text = await phone.scanCode().catch(() => undefined)
  if (text === '') toast('请求出错')
  return text || undefined
}
