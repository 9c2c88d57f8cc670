import DOMPurify from 'dompurify'
import { keepInPlace } from '@/components/cleanStyle'

const tags =
  'a b blockquote br caption center code col colgroup dd del div dl dt em figcaption figure font h1 h2 h3 h4 h5 h6 ' +
  'hr i img ins li ol p pre s section small span strike strong sub sup table tbody td tfoot th thead tr u ul video source'
const addresses = 'href poster src'
const looks =
  'align alt bgcolor border cellpadding cellspacing color colspan controls height reversed rowspan size start style ' +
  'valign value width'

const purifier = DOMPurify(window)

purifier.addHook('afterSanitizeAttributes', (element) => {
  const { style } = element as HTMLElement
  if (style) keepInPlace(style)
  // Without an `alt`, screen readers read out the picture's address.
  if (element.nodeName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '')
})

/** Removes everything from a server's HTML except texts, links, pictures, videos and their styles. */
export const cleanHtml = (html: string): string =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: `${addresses} ${looks}`.split(' '),
    // These attributes hold no addresses. Without this line, `ALLOWED_URI_REGEXP` would be applied to them too.
    ADD_URI_SAFE_ATTR: looks.split(' '),
    // Removes addresses that don't match. For pictures, the purifier itself also allows `data:` addresses.
    ALLOWED_URI_REGEXP: /^(https?:|\/)/i,
  })
