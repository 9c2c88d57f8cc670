import { toast } from '@/platform/feedback'
import { phone } from '@/platform/phone'

/** Puts a text on the clipboard and tells the dealer. */
export const copy = (text: string) =>
  phone.copyText(text).then(
    () => toast('复制成功'),
    () => toast('复制失败'),
  )
