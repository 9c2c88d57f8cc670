import { decodeEntities } from '@/app/texts'

const FULL_WIDTH = 350
const SMALL = 100

const pixels = (width: string) => parseFloat(width) || 0
/** Whether a width in pixels or per cent is small enough to be kept. */
const fits = (width: string) => /(px|%)$/.test(width) && pixels(width) <= SMALL

/** Font names in a `style` may have double quotes, which would end the attribute: they become single quotes. */
const withWholeStyles = (html: string) =>
  html.replace(/style="([^<>]*?)"(?=\s*\/?>|\s+[\w:-]+[\s=/>])/gi, (_, style: string) => {
    return `style="${style.replace(/"/g, "'")}"`
  })

/** Fits the HTML of a notice to a phone, since it was made for a wide page. `RichText` draws and cleans the result. */
export function noticeHtml(contentDesc: unknown): string {
  const { body } = new DOMParser().parseFromString(
    withWholeStyles(decodeEntities(String(contentDesc ?? ''))),
    'text/html',
  )
  for (const element of body.querySelectorAll<HTMLElement>('[data-src]')) {
    element.setAttribute('src', element.dataset.src!)
  }
  for (const element of body.querySelectorAll<HTMLElement>('[style]')) {
    if (pixels(element.style.width) >= FULL_WIDTH) {
      element.style.width = '100%'
      element.style.boxSizing = 'border-box'
    }
    if (!fits(element.style.minWidth)) element.style.minWidth = ''
    // With `table-layout` or `word-break`, lines would break within prices and after any letter of a name.
    element.style.wordBreak = ''
    element.style.tableLayout = ''
  }
  for (const picture of body.querySelectorAll('img')) {
    const { width, maxWidth } = picture.style
    if (!(parseFloat(width || maxWidth) <= SMALL)) picture.setAttribute('style', 'width:100%;height:auto;')
    // A picture of full width stands by itself. Within a line, the paragraph's indent would push it aside, and there
    // would be gaps between pictures.
    if (picture.style.width === '100%') picture.style.display = 'block'
    // A picture may be as wide as the page even if its style doesn't say so. So a paragraph that begins with a picture
    // gets no indent.
    const paragraph = picture.closest<HTMLElement>('p, section, div')
    if (paragraph && /^(\s|&nbsp;|<(?!img)[^>]*>)*<img/i.test(paragraph.innerHTML))
      paragraph.style.textIndent = '0'
  }
  // A wide table scrolls by itself: the text around it stays where it is.
  for (const table of body.querySelectorAll('table')) {
    if (table.style.marginLeft !== 'auto') table.style.marginLeft = ''
    const frame = document.createElement('div')
    frame.setAttribute('style', 'overflow-x:auto;overflow-y:hidden')
    table.replaceWith(frame)
    frame.append(table)
  }
  const html = body.innerHTML
  // Videos in `body` would keep it in memory.
  body.textContent = ''
  return html
}
