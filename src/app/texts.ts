/** What the dealer reads while something loads, and where it couldn't be loaded. */
export const loadingText = '正在玩命加载ing...'
export const retryText = '加载失败，点此重试'

/** Whether a text is a Chinese mobile number: 11 digits, without spaces or a country code. */
export const isMobileNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** The text with its HTML entities turned back into the characters that they stand for. */
export function decodeEntities(text: string): string {
  const page = new DOMParser().parseFromString(`<p>${text.replace(/</g, '&lt;')}</p>`, 'text/html')
  return page.body.textContent ?? ''
}

/** The address of a smaller copy of a picture on the object store. */
export function getThumbnailUrl(url: string, width = 100): string {
  // A malformed record may have something else here than a text.
  if (!url || typeof url !== 'string') return ''
  return `${url}${url.includes('?') ? '&' : '?'}x-oss-process=image/resize,w_${width || 100},limit_0`
}

/** The label of a row without its colon, for titles and other texts. */
export const titleOf = (label: string) => label.replace(/[：:]$/, '')

/** The text without emoji, which the maker's business system can't keep. */
export const filterEmoji = (text: string) =>
  text.replace(/[\p{Extended_Pictographic}\u{1F3FB}-\u{1F3FF}\u{1F1E6}-\u{1F1FF}\u200D\uFE0F\u20E3]/gu, '')

/** The number in a typed text: its digits and one point. */
export function decimalOf(text: string): string {
  const [whole, ...decimals] = text.replace(/[^\d.]/g, '').split('.')
  return decimals.length ? `${whole || 0}.${decimals.join('')}` : whole
}
