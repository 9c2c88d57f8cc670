import { escape2Html } from '@/app/texts'

const FULL_WIDTH = 350
const SMALL = 100

const pixels = (width: string) => parseFloat(width) || 0
/** So many pixels or per cent. */
const fits = (width: string) => /(px|%)$/.test(width) && pixels(width) <= SMALL

/** Font names may stand there in the quotes that end the style: those within it become single ones. */
const withWholeStyles = (html: string) =>
  html.replace(/style="([^<>]*?)"(?=\s*\/?>|\s+[\w:-]+[\s=/>])/gi, (_, style: string) => {
    return `style="${style.replace(/"/g, "'")}"`
  })

/** The text of a notice, which was laid out for a wide page, fitted to a phone. `RichText` draws and cleans it. */
export function noticeHtml(contentDesc: unknown): string {
  const { body } = new DOMParser().parseFromString(
    withWholeStyles(escape2Html(String(contentDesc ?? ''))),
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
    // They would break prices within the number, and names letter by letter.
    element.style.wordBreak = ''
    element.style.tableLayout = ''
  }
  for (const picture of body.querySelectorAll('img')) {
    const { width, maxWidth } = picture.style
    if (!(parseFloat(width || maxWidth) <= SMALL)) picture.setAttribute('style', 'width:100%;height:auto;')
    // In a line, an indent would push it out, and several would stand apart.
    if (picture.style.width === '100%') picture.style.display = 'block'
    // Others may be as wide by themselves: no indent before one with which its paragraph begins.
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
  // Its videos would keep it in memory.
  body.textContent = ''
  return html
}
