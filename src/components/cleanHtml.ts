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

/** HTML from a server with everything taken out that isn't text, pictures and their looks. */
export const cleanHtml = (html: string): string =>
  purifier.sanitize(html, {
    ALLOWED_TAGS: tags.split(' '),
    ALLOWED_ATTR: `${addresses} ${looks}`.split(' '),
    // Without this, the pattern for addresses holds for every attribute.
    ADD_URI_SAFE_ATTR: looks.split(' '),
    // The purifier itself also allows pictures with a `data:` address.
    ALLOWED_URI_REGEXP: /^(https?:|\/)/i,
  })
