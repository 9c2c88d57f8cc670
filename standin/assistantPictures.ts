/*
 * Draws the assistant's pictures as SVG text when the module loads and keeps them in a table by
 * path. The paths end in .png although the content is SVG, so the ending doesn't tell the format.
 * Most entries are a few strokes passed through `line`; the others combine shared icons, shapes or
 * lettering with the same helpers and colours.
 */
import {
  accent,
  cream,
  dark,
  grey,
  icons,
  outlined,
  pen,
  placed,
  square,
  svg,
  wheatEar,
  words,
} from './drawing'

/**
 * Draws everything in one path and one colour; each M or m in the path lifts the pen for a new
 * stroke. A tiny stroke such as "h.1" makes a dot, as in the keys of the keyboard. The path goes
 * into an attribute unescaped, so it may not contain a double quote.
 */
const line = (path: string, colour = accent) => square(`<path ${pen(colour)} d="${path}"/>`)
/**
 * Shared by two pictures so that their outlines match: a grey one and a filled one in the accent
 * colour. The filled one sets its colour through `style`, which in SVG wins over a `fill`
 * attribute.
 */
const thumb =
  'M7.5 20.3H5c-.7 0-1.3-.6-1.3-1.3v-7c0-.7.6-1.3 1.3-1.3h2.5zm0-9.6 3.6-6.9c1.5 0 2.6 1.1 2.6 2.6v2.9h4.7c1.2 0 2.1 1.1 1.9 2.3l-1.1 6.9c-.2 1-1 1.8-2.1 1.8H7.5'

/** The pictures of the assistant 小麦 and of what the dealer can ask her about. */
export const assistantPictures: Record<string, string> = {
  'assistant/topImg.png': square(
    `<circle cx="12" cy="12" r="12" fill="#ffd9a8"/><circle cx="12" cy="13.4" r="7.2" fill="${cream}"/>
    ${placed(wheatEar(accent), 7.6, 0.2, 0.37)}
    <circle cx="9.4" cy="13" r=".9" fill="${dark}"/><circle cx="14.6" cy="13" r=".9" fill="${dark}"/>
    <path ${pen(dark, 0.9)} d="M10 16.2c1.2 1.2 2.8 1.2 4 0"/>`,
    200,
  ),
  'assistant/rebate.png': line('M12 3.5a8.5 8.5 0 1 0 8.5 8.5M9 8l3 4 3-4m-3 4v5m-2.6-4h5.2M16 3.5h4.5V8'),
  'assistant/task.png': line('M5 4.6h14v16H5zM9.2 3.4h5.6v2.8H9.2zM8.6 13l2.4 2.4 4.4-4.8'),
  'assistant/balance.png': line(
    'M17 8V5H6.5a2.5 2.5 0 0 0 0 3H20v11.5H6.5A2.5 2.5 0 0 1 4 17V6.5M16 13.8h.1',
  ),
  'assistant/rect.png': square(
    `<rect x=".6" y=".6" width="22.8" height="22.8" rx="6" fill="#fff3e4" stroke="${accent}" stroke-width=".8"/>`,
  ),
  'assistant/hot.png': svg(
    48,
    28,
    `<rect width="48" height="28" rx="14" fill="#cf281d"/>${words('HOT', 24, 20, 16, '#fff', 'middle')}`,
  ),
  'assistant/keyword.png': line('M3.5 6.5h17v11h-17zM6.8 10h.1m3.3 0h.1m3.3 0h.1m3.4 0h.1M8.5 14h7', grey),
  'assistant/plane.png': line('M20.5 3.5 3.5 10.6l6.4 3.5 3.6 6.4zm0 0L9.9 14.1'),
  'assistant/praise.png': line(thumb, grey),
  'assistant/praise1.png': square(`<path ${pen(accent)} d="${thumb}" style="fill:#ffd9a8"/>`),
  'user/zhengzhao.png': line('M5 4h14v11H5zM8.5 8h7M8.5 11h4M14 15v5.5l2-1.3 2 1.3V15'),
  'user/invoice.png': line('M6 3.5h12v17L15.6 19l-1.8 1.5L12 19l-1.8 1.5L8.4 19 6 20.5zM9 8.5h6M9 12h6'),
  'user/unapprove.png': square(outlined(icons.order, accent)),
  'index/dinghuo.png': square(outlined(icons.cart, accent)),
  'index/service.png': line('M12 3.5l7 3v5c0 4.5-3 7.6-7 9-4-1.4-7-4.5-7-9v-5zM9 12l2.2 2.2L15.2 10'),
  'index/px.png': line('M2.5 9 12 4.5 21.5 9 12 13.5zM6.5 11v5c3 2.6 8 2.6 11 0v-5'),
  'yellowCircle_h.png': square(`<circle cx="12" cy="12" r="9" fill="${accent}"/>`),
}
