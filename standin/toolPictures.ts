/*
 * Draws the logos, banners and placeholders of the staff apps as vector pictures and offers them
 * by file name. Small builders make the parts that recur, and the table at the end calls them once
 * when the module loads. Some names share one drawing.
 */
import { accent, cream, dark, filled, icons, outlined, pen, placed, square, svg, words } from './drawing'

const teal = '#1d5a60'

/**
 * `ground` is the fill colour here and hides the function of that name below. The sign comes after
 * the rectangle because later shapes cover earlier ones.
 */
const appIcon = (ground: string, sign: string) =>
  square(`<rect width="24" height="24" rx="5.4" fill="${ground}"/>${sign}`, 200)

/**
 * Three bars rise from y 17 at x 7.5, 12 and 16.5, with heights 4, 9 and 6.5. Each relative move
 * returns to the base line.
 */
const columns = `<path ${pen('#fff', 2.4)} d="M7.5 17v-4m4.5 4V8m4.5 9v-6.5"/>`
const wenque = appIcon(teal, placed(filled(icons.pin, '#fff', '#fff'), 4.3, 4.3, 0.64))
const steward = appIcon('#157a43', columns)

/** A list of three things that an app can do. */
const uses = (texts: string[]) =>
  svg(
    600,
    190,
    texts
      .map(
        (text, at) =>
          placed(outlined(icons.tick, '#fff'), 90, 20 + at * 52, 1.5) + words(text, 140, 50 + at * 52, 27),
      )
      .join(''),
  )

/**
 * A diagonal gradient with a pale circle near the top right. At 600 by 190 the circle is centred
 * at x 510 with radius 76. The gradient's id repeats in each result, so two of them must not be
 * put inline in one page.
 */
const ground = (width: number, height: number, from: string, to: string) =>
  svg(
    width,
    height,
    `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <path fill="url(#ground)" d="M0 0h${width}v${height}H0z"/><circle cx="${width * 0.85}" cy="20" r="${height * 0.4}" fill="#fff" opacity=".1"/>`,
  )

/** The picture that stands in place of an empty chart or list. */
const noChart = svg(
  320,
  240,
  `<ellipse cx="160" cy="118" rx="118" ry="96" fill="#f0f2f5"/><path ${pen('#b4bbc6', 5)} d="M86 62v108h150M108 142l32-34 28 20 46-50"/>`,
)

/** The logos of the apps 闻雀 and 禾账房, and the pictures of the pages that invite the dealer's staff to them. */
export const toolPictures: Record<string, string> = {
  'wenque.png': wenque,
  'wenquelogo.png': wenque,
  'wenqueMiniLogo.jpg': steward,
  'team1.png': square(
    `<circle cx="12" cy="12" r="12" fill="${accent}"/>${placed(filled(icons.family, cream, dark), 4.2, 3.6, 0.65)}`,
    200,
  ),
  'titleLogo.png': square(filled(icons.tick, '#fff3e4', '#a35100')),
  'downloadIcon.png': square(`<path ${pen('#fff')} d="M12 4v11m-4.5-4.5L12 15l4.5-4.5M4.5 19.5h15"/>`),
  'wenque-back.png': ground(600, 190, teal, '#3f9186'),
  'wenque-desc.png': uses(['巡店签到 一目了然', '门店订单 随手处理', '业务轨迹 实时掌握']),
  'wenzimanger.png': uses(['采购报表 多维分析', '采购单据 一键入库', '往来账目 清清楚楚']),
  'topimg.png': ground(750, 460, teal, '#5fae9c'),
  'monBack.png': ground(750, 160, '#fff3e4', '#ffe7c9'),
  'tobtn.png': ground(600, 96, accent, '#fbbf7c'),
  'inviteBorder.png': ground(702, 24, accent, '#fbbf7c'),
  'member-bottom.png': svg(600, 40, `<path fill="#fff3e4" d="M0 40q150-60 300-20t300-10v30z"/>`),
  'nullchart.png': noChart,
  'nodata.png': noChart,
  'shareteam.png': svg(
    500,
    400,
    `<path fill="${cream}" d="M0 0h500v400H0z"/>${placed(filled(icons.family, accent, dark), 158, 50, 7.6)}${words('加入我的团队', 250, 320, 48, dark, 'middle')}`,
  ),
}
