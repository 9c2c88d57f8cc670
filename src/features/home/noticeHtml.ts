import { escape2Html } from '@/app/texts'

const FULL_WIDTH = 350
const SMALL = 100

const pixels = (width: string) => parseFloat(width) || 0
/** So many pixels or per cent. */
const fits = (width: string) => /(px|%)$/.test(width) && pixels(width) <= SMALL

/** The text of a notice, which was laid out for a wide page, fitted to a phone. `RichText` draws and cleans it. */
export function noticeHtml(contentDesc: unknown): string {
  const { body } = new DOMParser().parseFromString(escape2Html(String(contentDesc ?? '')), 'text/html')
  for (const element of body.querySelectorAll<HTMLElement>('[data-src]')) {
    element.setAttribute('src', element.dataset.src!)
  }
  for (const element of body.querySelectorAll<HTMLElement>('[style]')) {
    if (pixels(element.style.width) >= FULL_WIDTH) {
      element.style.width = '100%'
      element.style.boxSizing = 'border-box'
    }
    if (!fits(element.style.minWidth)) element.style.minWidth = ''
  }
  for (const picture of body.querySelectorAll('img')) {
    if (!fits(picture.style.width)) picture.setAttribute('style', 'width:100%;height:auto;')
  }
  return body.innerHTML
}
