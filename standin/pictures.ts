/*
 * Answers picture requests with SVG text. Fixed pictures are drawn once at load into the
 * `pictures` table, while goods and content photos are drawn anew for each request. pictureRoutes
 * cuts the path down to a key, and pictureAt tries content photos, then goods, then the table,
 * then posters, and ends with a neutral tile. Since the table is filled at load, the constants
 * that its helpers read must be declared above it.
 */
import type { Hono } from 'hono'
import { assistantPictures } from './assistantPictures'
import {
  accent,
  cream,
  dark,
  filled,
  icons,
  logo,
  outlined,
  pen,
  placed,
  qrCode,
  square,
  svg,
  wheatEar,
  words,
  type LineIcon,
} from './drawing'
import { sampleGoods } from './goodsData'
import { goodsPicture, packPicture, palletPicture } from './goodsPictures'
import { patrolPictures } from './patrolPictures'
import { posterPicture } from './posterPictures'
import { rankPictures } from './rankPictures'
import { visitPictures } from './visitForms'
import { toolPictures } from './toolPictures'

/**
 * Read by tile and emptiness while the table is being filled, so this and `ground` must stay above
 * it.
 */
const faint = '#b4bbc6'
const ground = '#f0f2f5'

/**
 * `shapes` are closed areas that filled() can colour, `lines` are strokes alone, and a sign may
 * lack `shapes`, as plus, minus and gear do. The gear gets its teeth from a dashed circle: the
 * length round radius 7.9 is about 49.6, and a dash with its gap takes 6.2, which makes eight
 * teeth. Changing the radius or the dashes alone would leave a broken tooth where the circle
 * closes. Butt ends keep the dashes from growing into the gaps.
 */
const signs = {
  box: {
    shapes: `<path d="M4 8.3 12 4l8 4.3v7.9l-8 4.3-8-4.3z"/>`,
    lines: `<path d="m4 8.3 8 4.3 8-4.3m-8 4.3v7.9"/>`,
  },
  magnifier: { shapes: `<circle cx="10.8" cy="10.8" r="6.5"/>`, lines: `<path d="m15.6 15.6 4.5 4.5"/>` },
  bin: {
    shapes: `<path d="m6 7.2.8 11.2c.1 1.1.9 1.9 2 1.9h6.4c1.1 0 1.9-.8 2-1.9L18 7.2z"/>`,
    lines: `<path d="M3.9 7.2h16.2M9 7V5.5c0-.8.6-1.5 1.4-1.5h3.2c.8 0 1.4.7 1.4 1.5V7m-4.7 4v5.2m3.4-5.2v5.2"/>`,
  },
  plus: { lines: `<circle cx="12" cy="12" r="8.5"/><path d="M12 8v8m-4-4h8"/>` },
  minus: { lines: `<circle cx="12" cy="12" r="8.5"/><path d="M8 12h8"/>` },
  toTop: { shapes: `<circle cx="12" cy="12" r="9"/>`, lines: `<path d="M12 16.8V7.6m-4 3.9 4-4 4 4"/>` },
  gift: {
    shapes: `<path d="M5 11.7h14v6.5c0 1.2-.9 2.1-2.1 2.1H7.1C5.9 20.3 5 19.4 5 18.2zM3.7 7.9h16.6v3.8H3.7z"/>`,
    lines: `<path d="M12 7.9v12.4m0-12.4c-.8-5.4-4.9-5.2-4.9-2.5 0 1.6 1.9 2.5 4.9 2.5s4.9-.9 4.9-2.5c0-2.7-4.1-2.9-4.9 2.5z"/>`,
  },
  company: {
    shapes: `<path d="M5.5 20.3V6.1C5.5 4.9 6.4 4 7.6 4h8.8c1.2 0 2.1.9 2.1 2.1v14.2z"/>`,
    lines: `<path d="M3.5 20.3h17M9.2 8.3h1.2m3.2 0h1.2m-5.6 3.7h1.2m3.2 0h1.2m-4.5 8.3V16h2.6v4.3"/>`,
  },
  file: {
    shapes: `<path d="M7.6 3.7h6.2l4.7 4.7v9.8c0 1.2-.9 2.1-2.1 2.1H7.6c-1.2 0-2.1-.9-2.1-2.1V5.8c0-1.2.9-2.1 2.1-2.1z"/>`,
    lines: `<path d="M13.8 3.9v4.5h4.5M8.9 12.7h6.2m-6.2 3.4h4.3"/>`,
  },
  picture: {
    shapes: `<rect x="3.7" y="5" width="16.6" height="14" rx="2.1"/>`,
    lines: `<circle cx="8.6" cy="9.7" r="1.3"/><path d="m4.2 17 4.9-4.2 3.1 2.7 3.6-3.8 4.2 4.3"/>`,
  },
  gear: {
    lines: `<circle cx="12" cy="12" r="7.9" stroke-width="2.6" stroke-dasharray="2.6 3.6" stroke-linecap="butt"/>
      <circle cx="12" cy="12" r="6.2"/><circle cx="12" cy="12" r="2.3"/>`,
  },
}

/** The picture that a list or a page shows when it has no content. */
const emptiness = (icon: LineIcon) =>
  svg(
    320,
    240,
    `<ellipse cx="160" cy="118" rx="118" ry="96" fill="${ground}"/><ellipse cx="160" cy="196" rx="74" ry="9" fill="#dde1e7"/>
    <circle cx="66" cy="62" r="7" fill="${accent}" opacity=".5"/><circle cx="262" cy="88" r="5" fill="${faint}"/>
    ${placed(filled(icon, '#fff', faint), 94, 54, 5.5)}`,
  )

/** A wide picture with a text at the left. `content` stands at the right: some goods or an icon. */
const banner = (from: string, to: string, title: string, text: string, content: string) =>
  svg(
    700,
    280,
    `<linearGradient id="ground"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <path fill="url(#ground)" d="M0 0h700v280H0z"/><circle cx="560" cy="150" r="170" fill="#fff" opacity=".16"/>
    ${words(title, 44, 130, 46)}${words(text, 46, 180, 25)}${content}`,
  )

/**
 * Made once and shared by pack and pictureAt. It must stand above the table, whose banners call
 * pack at load.
 */
const goods = sampleGoods()

/**
 * The name must be that of a sample product, because the result of find is used without a check.
 * The inner svg scales the 400 by 400 drawing to 260 by 260 and sets it at 430,10, which leaves 10
 * units to the right and lower edges of a 700 by 280 banner.
 */
const pack = (name: string) =>
  `<svg x="430" y="10" width="260" height="260" viewBox="0 0 400 400">${packPicture(goods.find((one) => one.name === name)!)}</svg>`

/**
 * At scale 8 the 24-unit icon is 192 wide. From 464 it reaches 656, so its middle is at 560, the
 * same as that of the pale circle in banner.
 */
const sign = (icon: LineIcon) => placed(outlined(icon, '#fff'), 464, 44, 8)

/** The head of a dialog: an orange area whose lower edge is a wave. */
const dialogHead = (content: string, height = 260) =>
  svg(
    600,
    height,
    `<linearGradient id="warm" x2="1" y2="1"><stop stop-color="#ffa63d"/><stop offset="1" stop-color="#ee6f1c"/></linearGradient>
    <path fill="url(#warm)" d="M0 28Q0 0 28 0h544q28 0 28 28v182q-150 50-300 20T0 226z"/>
    <g opacity=".3">${placed(wheatEar(cream), 390, 12, 8)}</g>${content}`,
  )

/**
 * At scale 0.7 the figure is 16.8 wide, and starting at 3.6 puts its middle at 12, the centre of
 * the disc. One drawing serves both default_user.png and nouser.png.
 */
const avatar = square(
  `<circle cx="12" cy="12" r="12" fill="#dfe3e9"/>${placed(filled(icons.user, '#fff', '#fff'), 3.6, 4, 0.7)}`,
  200,
)
/**
 * Half size makes the icon 12 units wide, and the offset of 6 on each side centres it in the
 * 24-unit square.
 */
const tile = (icon: LineIcon) =>
  square(`<path fill="${ground}" d="M0 0h24v24H0z"/>${placed(outlined(icon, faint), 6, 6, 0.5)}`, 200)
/**
 * Passes on only the outline of the sheet. The fold and text lines of signs.file are left out to
 * make room for `kind`, which is centred on x 12.
 */
const fileSign = (kind: string, colour: string) =>
  square(outlined({ shapes: signs.file.shapes }, colour) + words(kind, 12, 16, 4.5, colour, 'middle'), 200)
/** The background for the head of a page. */
const backdrop = (from: string, to: string) =>
  svg(
    750,
    420,
    `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <path fill="url(#ground)" d="M0 0h750v420H0z"/><circle cx="640" cy="60" r="150" fill="#fff" opacity=".08"/>
    <circle cx="120" cy="400" r="190" fill="#fff" opacity=".06"/>`,
  )

/**
 * The last resort of pictureAt, so that a path nobody knows still gets a picture.
 */
const neutral = tile(signs.picture)

/** The picture for shared pages: the maker's logo above the app's name. */
const shareCard = svg(
  500,
  400,
  `<path fill="${cream}" d="M0 0h500v400H0z"/>${placed(logo, 170, 50, 6.7)}${words('青麦湾ruva', 250, 300, 56, dark, 'middle')}`,
)

/**
 * Keys are the part of the path after /images/, without a leading slash. In an object literal the
 * later of two equal keys wins, so the lists spread in near the end replace entries above them,
 * and the entries after the spreads replace theirs. Keep that in mind when you move or add a key.
 */
const pictures: Record<string, string> = {
  'default_goods.png': tile(signs.box),
  'default_user.png': avatar,
  'nouser.png': avatar,
  'default_file.png': tile(signs.file),
  'noBack.png': svg(
    690,
    240,
    `<path fill="#fdeedb" d="M0 0h690v240H0z"/>${placed(wheatEar('#fadcb4'), 470, 8, 9)}`,
  ),
  'logo.png': square(logo, 200),
  'wenque_qr.png': qrCode(),
  'appqr/appqrreleasenew.png': qrCode(),
  'user/edit_tax_qrcode.jpg': qrCode(),
  'user/report_qrcode.png': qrCode(),

  'goods/jia_gou_icon.png': square(
    `<circle cx="12" cy="12" r="11.5" fill="${accent}"/>${placed(outlined(icons.cart, '#fff'), 4.7, 4.8, 0.6)}`,
  ),
  'goods/have_favorite_icon.png': square(filled(icons.star, accent, accent)),
  'goods/no_favorite_icon.png': square(outlined(icons.star)),
  'goods/car_list_icon.png': square(outlined(icons.cart)),
  'goods/scan_code_icon.png': square(outlined(icons.scan)),
  'icon/scanqr.png': square(outlined(icons.scan)),
  'icon/fangda.png': square(outlined(signs.magnifier)),
  'icon/del.png': square(outlined(signs.bin)),
  'icon/plusBtn.png': square(outlined(signs.plus, '#a35100')),
  'icon/reduceBtn.png': square(outlined(signs.minus, '#cf281d')),
  'icon/toTop.png': square(filled(signs.toTop, '#fff', accent)),
  'icon/gift.png': square(outlined(signs.gift, '#e5372c')),
  'positioning.png': square(outlined(icons.pin, accent)),
  'my/company.png': square(outlined(signs.company, accent)),
  'my/file.png': square(outlined(signs.file)),
  'my/pdf.png': fileSign('PDF', '#cf281d'),
  'my/pdfAll.png': fileSign('PDF', '#cf281d'),
  'my/zip.png': fileSign('ZIP', accent),
  'my/zipAll.png': fileSign('ZIP', accent),
  'my/xiazai.png': square(`<path ${pen('#a35100')} d="M12 4v11m-4.5-4.5L12 15l4.5-4.5M4.5 19.5h15"/>`),

  'index/empty_goods_image.png': emptiness(signs.box),
  'icon/cart-null.png': emptiness(icons.cart),
  'index/login_fail.png': emptiness(icons.user),
  'start.png': square(
    `<circle cx="12" cy="12" r="11.5" fill="#000" opacity=".45"/><path fill="#fff" d="M9.5 7v10l8-5z"/>`,
    120,
  ),
  'tour/detail_share_icon.png': square(outlined(icons.share, '#f58a1f')),
  'tour/detail_address_icon.png': square(filled(icons.pin, accent, '#a35100')),
  'tour/detail_address_title_icon.png': square(filled(icons.pin, accent, '#a35100')),
  'tour/detail_address_item_icon.png': square(`<path ${pen(faint, 3)} d="M8 4l8 8-8 8"/>`),
  'content/content/icon/gongjian_advice_icon.png': square(outlined(icons.message, '#a35100')),
  'content/content/icon/gongjian_title_icon.png': square(outlined(icons.pencil, '#a35100')),
  'content/content/icon/gongjian_hot_icon.png': square(
    `<path fill="#cf281d" d="M12 2c1 4 6 6 6 12a6 6 0 0 1-12 0c0-3 2-4 2-7 2 1 3 2 3 4 1-2 2-5 1-9z"/>`,
  ),
  'content/content/icon/comment_zan_none.png': square(outlined(icons.star)),
  'content/content/icon/comment_pinglun.png': square(outlined(icons.message)),
  'content/content/icon/comment_pinglun_icon.png': square(outlined(icons.message, '#a35100')),
  'content/content/icon/comment_question_icon.png': square(outlined(icons.message, '#a35100')),
  'content/content/icon/comment_answer_icon.png': square(outlined(icons.pencil, '#a35100')),
  'tour/tour_back.jpg': backdrop('#2f6b4f', '#8fb96a'),
  'tour/poster.jpg': svg(
    750,
    1108,
    `<linearGradient id="sky" x2="0" y2="1"><stop stop-color="#f9c56b"/><stop offset="1" stop-color="#e8791a"/></linearGradient>
    <path fill="url(#sky)" d="M0 0h750v1108H0z"/><circle cx="560" cy="260" r="110" fill="#fff" opacity=".7"/>
    ${[0, 1, 2, 3, 4].map((at) => placed(wheatEar('#8a4b0c'), at * 150 - 20, 620 + (at % 2) * 60, 20)).join('')}
    ${words('青麦湾厂区参观', 375, 470, 72, '#fff', 'middle')}`,
  ),
  'content/content/icon/complaint_banner.png': banner(
    '#e8791a',
    '#f7b355',
    '有话直说',
    '每一条建议都有人看',
    sign(signs.file),
  ),
  'content/content/icon/gongjian_banner.png': banner(
    '#1b7f86',
    '#63b9ae',
    '家园共建',
    '您的想法决定下一款新品',
    sign(signs.gear),
  ),
  'signed_icon.png': svg(
    200,
    200,
    `<g transform="rotate(-18 100 100)"><circle cx="100" cy="100" r="90" fill="none" stroke="#cf281d" stroke-width="8"/>
    ${words('已签字', 100, 118, 50, '#cf281d', 'middle')}</g>`,
  ),
  'zovover.png': shareCard,
  'shareimg.jpg': shareCard,
  'publish-back.png': backdrop('#ffc46b', '#ffe3b0'),
  'hand.png': square(
    `<path fill="#fff" d="M7 11h3l3-7c1.5 0 2.5 1 2.5 2.5L15 10h4.5c1 0 1.7 1 1.5 2l-1.5 6.5c-.2.9-1 1.5-2 1.5H7z"/><path fill="${accent}" d="M3 11h3v9H3z"/>`,
  ),
  'star.png': square(filled(icons.star, accent, accent)),
  'content/content/icon/publish_rich_icon.png': square(filled(signs.gift, cream, accent)),
  'rich-back.png': backdrop('#b4560f', '#ee9a3a'),
  'head-back.png': backdrop('#1d5a60', '#3f9186'),
  'label/expert.png': square(
    `<circle cx="12" cy="12" r="11" fill="${accent}"/>${placed(wheatEar(cream), 4, 3, 0.68)}`,
  ),
  'topImg.png': shareCard,
  'appup/pic3.png': shareCard,
  'appup/pic2.png': svg(500, 600, `<path fill="${cream}" d="M0 0h500v600H0z"/>`),
  'user/maintenance_img.png': emptiness(signs.gear),
  'user/maintenance_text.png': svg(
    600,
    150,
    words('系统升级维护中', 300, 62, 44, dark, 'middle') +
      words('给您带来不便，敬请谅解', 300, 118, 26, '#5f6672', 'middle'),
  ),

  'index/index_notice_back.png': dialogHead(
    `<path fill="#fff" d="M0 224q150-46 300-16t300-10v534q0 28-28 28H28q-28 0-28-28z"/>`,
    760,
  ),
  'icon/update_top.png': dialogHead(''),
  'update.png': dialogHead(words('发现新版本', 44, 130, 52)),

  'index/shareimg.jpg': shareCard,
  'index/bank_banner.png': banner(
    '#2468b4',
    '#4fa3e0',
    '银企直联',
    '在线付款 到账即发货',
    sign(signs.company),
  ),
  'userBack.png': svg(
    750,
    300,
    `<linearGradient id="dawn" y2="1" x2="0"><stop stop-color="${accent}"/><stop offset="1" stop-color="#fbbf7c"/></linearGradient>
    <path fill="url(#dawn)" d="M0 0h750v300H0z"/><g opacity=".28">${placed(wheatEar(cream), 470, -10, 12)}${placed(wheatEar(cream), 380, 70, 8)}</g>`,
  ),
  'salesman.png': square(
    `<circle cx="12" cy="12" r="12" fill="#fff3e4"/>${placed(filled(icons.user, accent, accent), 3.6, 4, 0.7)}`,
    200,
  ),
  'user/xieyi.png': square(outlined(icons.order, '#a35100')),
  'icon/comment.png': square(outlined(icons.order, accent)),
  'user/hxyd_img.png': banner('#2468b4', '#4fa3e0', '禾信云贷', '建行为经销商提供贷款额度', sign(icons.card)),
  'banner/flour.png': banner('#e8791a', '#f7b355', '新麦上市', '当季新麦 醇香如初', pack('青麦湾特一粉')),
  'banner/noodles.png': banner('#3c7d4f', '#8cc07c', '一碗好面', '从麦田到餐桌', pack('青麦湾荞麦挂面')),
  'banner/plan.png': banner(
    '#b8442f',
    '#e98b5f',
    '早报计划',
    '按月报计划 优先安排发货',
    pack('青麦湾馒头专用粉'),
  ),
  ...assistantPictures,
  ...rankPictures,
  ...visitPictures,
  ...toolPictures,
  ...patrolPictures,
  'user/complain_car_back.png': banner(
    '#2f8f6b',
    '#8ccf9a',
    '青麦湾直通车',
    '您的建议直达厂家',
    sign(icons.message),
  ),
  'service/stock.png': banner('#1b7f86', '#63b9ae', '库存上报', '每日销量与库存', sign(signs.box)),
}

/**
 * Two gradient colours and a product for each scene. The product goes to pack, so its name must be
 * among the sample goods.
 */
const scenes = [
  ['#e8791a', '#f7b355', '青麦湾特一粉'],
  ['#3c7d4f', '#8cc07c', '青麦湾荞麦挂面'],
  ['#1b7f86', '#63b9ae', '青麦湾馒头专用粉'],
]

/** Stands for a photo that somebody has taken for the content feed. */
function scene(number: number): string {
  // The remainder repeats the three scenes: number 4 gives 4 % 3 = 1, the second one.
  const [from, to, name] = scenes[number % scenes.length]
  // Odd numbers are 450 high, even ones 600. The background is drawn 600 high in both cases, and
  // the lower picture just cuts it off. The circle moves 60 to the right with each number, so 4
  // puts it at 360, and from 9 on it's outside the picture. pack already stands at x 430, which is
  // why the offsets are negative: -270, -120 and -430 put the three packs at 160, 310 and 0.
  return svg(
    600,
    number % 2 ? 450 : 600,
    `<linearGradient id="ground" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>
    <path fill="url(#ground)" d="M0 0h600v600H0z"/><circle cx="${120 + number * 60}" cy="90" r="60" fill="#fff" opacity=".3"/>
    ${placed(pack(name), -270, 60, 1)}${placed(pack(name), -120, 120, 1)}${placed(pack(name), -430, 140, 1)}`,
  )
}

function pictureAt(path: string): string {
  // exec gives null when the path doesn't fit, and the empty list then lets the destructuring go
  // through. For goods/123_cut.png `code` is '123' and `view` is '_cut'; without an ending `view`
  // stays undefined.
  const [, code = '', view] = /^goods\/(\d+)(_pallet|_cut)?\.png$/.exec(path) ?? []
  const shown = goods.find((one) => one.code === code)
  const [, number] = /^content\/(?:post|article)(\d+)\.png$/.exec(path) ?? []
  // `number` is still text here, so '0' counts as true and post0 gets its scene. Turning it into a
  // number before the test would send post0 on to the lookups below.
  if (number) return scene(Number(number))
  // This must come before the next line, which takes any ending that is left as a request for the
  // pallet.
  if (shown && view === '_cut') return svg(400, 400, packPicture(shown))
  if (shown) return view ? palletPicture(shown) : goodsPicture(shown)
  // A goods path with an unknown code also ends here. posterPicture is asked only when the table
  // has no entry, and the tile is used when that gives nothing either.
  return pictures[path] ?? posterPicture(path) ?? neutral
}

/** Plays the maker's picture server: draws every picture that the app asks for. */
export function pictureRoutes(app: Hono) {
  app.get('/images/*', (context) => {
    // Takes off everything up to the first /images/ along with extra slashes, so
    // /sample/images/content/post1.png becomes content/post1.png. A leading slash left over would
    // miss both the patterns and the table.
    const path = context.req.path.replace(/^.*?\/images\/+/, '')
    // The type has to be named here, because the path may end in .png or .jpg while the body is
    // SVG text. Unknown paths get status 200 too, with the neutral tile.
    return context.body(pictureAt(path), 200, { 'Content-Type': 'image/svg+xml' })
  })
}
