/*
 * Works out where a poster's preview can be tapped and where hands point. `previewOf` chooses by
 * the kind's family: framed, company and promotion posters look up a table by the kind's name,
 * picture posters follow a few conditions, and card posters are computed from the preview's
 * height. The numbers given to `tap` and `hand` are already in preview units, 670 wide. Places
 * taken over from the drawing layouts are in units of a 750 wide poster and must pass through
 * `toPreview` first. The tables are shared constants, so a caller must not change what it gets.
 */
import type { Box } from '@/app/drawPicture'
import type { EditKey, KindName, Poster } from '@/features/posters/kinds'
import { cardPlaces } from '@/features/posters/layouts/card'
import { framedFoot, framedPlaces } from '@/features/posters/layouts/framed'
import { giftPlaces, type GiftPlaces } from '@/features/posters/layouts/pieces'
import { codeBand } from '@/features/posters/layouts/promotion'
import type { Edited } from '@/features/posters/usePosterDraft'

/** The width of a preview. All lengths on a preview are in `--rpx`, which is a 750th of the app's width. */
export const PREVIEW_WIDTH = 670

/**
 * In preview units, measured from the top left corner. `tap` takes its last four arguments in this
 * same order.
 */
export type Place = readonly [x: number, y: number, width: number, height: number]

interface Hand {
  what: Edited
  x: number
  y: number
  icon?: 'hand_date'
}

/**
 * What the dealer can tap on a preview, and the pictures of hands that point there. If two places overlap, the later
 * one gets the tap.
 */
interface Preview {
  /**
   * One `what` may stand here more than once, as `companyIdea` does on 粽香端午. The order matters
   * wherever places overlap.
   */
  taps: { what: Edited; place: Place }[]
  hands: Hand[]
  /**
   * `gift` and `code` come from the layout that the poster is drawn with, so they move along when
   * that layout changes. The typed numbers in `taps` don't.
   */
  gift?: Place
  code?: Place
  /** A hand points at the share button: it appears once all of `after` is edited, and goes once `until` is edited. */
  shareHand?: { after?: Edited[]; until?: Edited }
}

/**
 * Turns a box of the drawing into a place on the preview. `up` is in the drawing's units and is
 * taken off before the scaling: a box at x 75, y 150 with 300 by 75 becomes [67, 134, 268, 67],
 * and with `up` 75 its y becomes 67.
 */
export const toPreview = ({ x, y, width, height }: Box, up = 0): Place => {
  const scaled = (length: number) => (length * PREVIEW_WIDTH) / 750
  return [scaled(x), scaled(y - up), scaled(width), scaled(height)]
}

const tap = (what: Edited, ...place: Place) => ({ what, place })
const hand = (what: Edited, x: number, y: number, icon?: Hand['icon']): Hand => ({ what, x, y, icon })
/** A hand in the middle of the preview's width. */
const middleHand = (what: Edited, y: number) => hand(what, 296, y)

/**
 * The standard gift picture and one that the dealer has picked have different frames, so the place
 * has to follow `keepsGiftPicture`.
 */
const giftPlace = (places: GiftPlaces, { keepsGiftPicture }: Poster) =>
  toPreview((keepsGiftPicture ? places.standard : places.own).frame)

interface FramedEdits {
  slogan: Place
  /** The place of the big price, if a tap on it edits the price. The price below the frame can always be tapped. */
  bigPrice?: Place
  /**
   * Replaces the usual price strip, which reaches from y 580 to 760. 春季好价 uses y 660 to 740
   * instead.
   */
  lowerPrice?: Place
  priceHand: Hand
  sloganHand?: Hand
}

/**
 * This and the next two constants serve several kinds below, so a change here moves the place on
 * all of those posters.
 */
const slogan: Place = [170, 520, 400, 80]
/**
 * Overlaps `slogan` at x 170 to 230 and y 570 to 600. `framedPreview` lists the big price last, so
 * a tap there edits the price.
 */
const bigPrice: Place = [0, 570, 230, 100]
const priceHand = hand('price', 100, 620)

/**
 * The `Record` type demands an entry for each framed kind, so a new kind without one fails the
 * type check.
 */
const framedEdits: Record<KindName<'framed'>, FramedEdits> = {
  双12巅峰钜惠: { slogan: [250, 520, 400, 80], priceHand: hand('price', 130, 620) },
  双11来袭: {
    slogan: [210, 520, 400, 80],
    bigPrice: [0, 570, 250, 100],
    priceHand: hand('price', 170, 600),
  },
  欢度国庆: {
    slogan: [210, 510, 260, 100],
    priceHand: hand('price', 100, 640),
    sloganHand: hand('slogan', 393, 550, 'hand_date'),
  },
  月满中秋: {
    slogan: [270, 510, 400, 100],
    priceHand: hand('price', 100, 640),
    sloganHand: hand('slogan', 493, 540, 'hand_date'),
  },
  端午: { slogan: [150, 520, 400, 80], priceHand: hand('price', 100, 640) },
  '618年中钜惠': {
    slogan: [20, 520, 400, 80],
    bigPrice: [450, 500, 230, 100],
    priceHand: hand('price', 600, 540),
  },
  女王节: { slogan, bigPrice, priceHand },
  清明节: { slogan, bigPrice: [450, 570, 220, 100], priceHand: hand('price', 600, 620) },
  过年不打烊: { slogan, bigPrice, priceHand },
  年货节: { slogan, bigPrice, priceHand },
  元旦: { slogan, bigPrice, priceHand },
  圣诞: { slogan: [320, 520, 350, 80], bigPrice, priceHand },
  冬至: { slogan, bigPrice, priceHand },
  春季好价: {
    slogan: [160, 510, 400, 60],
    bigPrice: [0, 520, 200, 150],
    lowerPrice: [0, 660, 400, 80],
    priceHand: hand('price', 60, 620),
  },
}

/**
 * The order of the taps settles the overlaps. The usual price strip begins at y 580, while many
 * slogans end at 600, so the slogan comes later and wins there. The limit, from y 747, likewise
 * wins over the end of that strip at 760.
 */
function framedPreview(poster: Poster): Preview {
  const name = poster.kind.name as KindName<'framed'>
  const edits = framedEdits[name]
  return {
    taps: [
      tap('goods', 80, 100, 500, 400),
      { what: 'price', place: edits.lowerPrice ?? [0, 580, 400, 180] },
      tap('limit', 0, 747, 402, 168),
      { what: 'slogan', place: edits.slogan },
      ...(edits.bigPrice ? [{ what: 'price' as const, place: edits.bigPrice }] : []),
    ],
    hands: [
      hand('goods', 300, 300),
      hand('gift', 150, 430),
      edits.priceHand,
      hand('limit', 233, 838),
      edits.sloganHand ?? hand('slogan', 343, 550),
      ...(poster.kind.hidesCodeHand ? [] : [hand('code', 550, 788)]),
    ],
    gift: giftPlace(framedPlaces[name].gift, poster),
    code: toPreview(framedFoot.codeUrl),
  }
}

function picturePreview({ kind }: Poster): Preview {
  // Without taps and hands, nothing on these previews can be edited.
  if (kind.isFinished || kind.name === '七夕') return { taps: [], hands: [] }
  if (kind.name === '劳动节') {
    return { taps: [tap('goods', 120, 648, 430, 440)], hands: [hand('goods', 300, 860)] }
  }
  // The whole width counts as the goods picture, down to y 892.
  return { taps: [tap('goods', 0, 0, PREVIEW_WIDTH, 892)], hands: [hand('goods', 300, 500)] }
}

/** For posters that have the company at the foot, with or without its contact. */
const footEdits = (height: number, foot: number, handY: number): Preview => ({
  taps: [tap('company', 0, height - foot, PREVIEW_WIDTH, foot)],
  hands: [middleHand('company', handY)],
})

/**
 * 春节拜年 takes only the taps of `footEdits`, so the 0 given as `handY` has no effect there. Its foot
 * is 1428 - 200 = 1228 and below, and its company hand is set separately.
 */
const companyEdits: Record<KindName<'company'>, Preview> = {
  国庆: footEdits(1385, 300, 1250),
  花好月圆: footEdits(1385, 300, 1250),
  元旦狂欢: footEdits(1252, 300, 1150),
  年终大促: footEdits(1192, 300, 1100),
  春节拜年: {
    taps: [tap('greeting', 0, 910, PREVIEW_WIDTH, 100), ...footEdits(1428, 200, 0).taps],
    hands: [middleHand('greeting', 920), middleHand('company', 1100)],
  },
  粽香端午: {
    taps: [
      tap('companyIdea', 0, 400, PREVIEW_WIDTH, 100),
      tap('companyIdea', 0, 0, 300, 80),
      tap('desc', 0, 80, 230, 300),
      tap('contacts', 0, 991, PREVIEW_WIDTH, 200),
    ],
    hands: [
      hand('companyIdea', 180, 20),
      hand('companyIdea', 300, 430),
      hand('desc', 100, 150),
      middleHand('contacts', 1130),
    ],
  },
}

/**
 * The price place fills the room left of the code, ending 20 before the code and 20 above the
 * bottom. With the code at x 500, y 700 and a height of 900 it is [35, 700, 445, 180], which ends
 * at x 480 and y 880. `height` must be in preview units.
 */
function cardPreview(hasHead: boolean, height: number): Preview {
  // The layout's boxes count the head. On a card without one, the rest moves up by the head's
  // height.
  const up = hasHead ? 0 : cardPlaces.head
  const code = toPreview(cardPlaces.codeUrl, up)
  return {
    taps: [tap('price', 35, code[1], code[0] - 55, height - code[1] - 20)],
    hands: [hand('price', 50, height - 104), hand('code', 550, height - 134)],
    code,
    shareHand: { until: 'price' },
  }
}

/**
 * The goods come first in each list because smaller places lie on them. On 满减 the goods and the
 * discount share x 450 to 580, y 180 to 285, and the later discount gets the tap. Moving the goods
 * to the end would cover part of it.
 */
const promotionEdits: Record<KindName<'promotion'>, Preview> = {
  热卖: {
    taps: [tap('goods', 80, 100, 500, 400), tap('date', 20, 576, 330, 80), tap('price', 370, 525, 297, 124)],
    hands: [hand('goods', 300, 300), hand('gift', 150, 480), hand('date', 240, 600), hand('price', 560, 600)],
  },
  满赠: {
    taps: [tap('goods', 80, 180, 500, 380), tap('date', 163, 588, 500, 80), tap('price', 30, 85, 520, 69)],
    hands: [hand('goods', 300, 300), hand('gift', 150, 480), hand('date', 466, 637), hand('price', 80, 120)],
  },
  满减: {
    taps: [
      tap('goods', 80, 180, 500, 380),
      tap('date', 200, 588, 460, 80),
      tap('price', 0, 480, 200, 200),
      tap('discount', 450, 85, 220, 200),
    ],
    hands: [
      hand('goods', 300, 300),
      hand('date', 466, 637),
      hand('price', 100, 580),
      hand('discount', 500, 200),
    ],
  },
  抢购: {
    taps: [
      tap('goods', 220, 180, 400, 350),
      tap('date', 0, 0, PREVIEW_WIDTH, 150),
      tap('price', 400, 560, 270, 100),
      tap('limit', 52, 189, 200, 200),
    ],
    hands: [
      hand('goods', 300, 300),
      hand('date', 330, 100),
      hand('price', 466, 620),
      hand('limit', 100, 260),
    ],
  },
  拼团: {
    taps: [
      tap('goods', 40, 180, 600, 300),
      tap('date', 0, 0, PREVIEW_WIDTH, 150),
      tap('price', 0, 570, 300, 100),
      tap('group', 0, 450, 300, 120),
      tap('slogan', 330, 500, 340, 160),
    ],
    hands: [
      hand('date', 330, 100),
      hand('goods', 300, 300),
      hand('price', 200, 620),
      hand('slogan', 466, 550),
      hand('group', 100, 520),
    ],
  },
}

function promotionPreview(poster: Poster): Preview {
  const edits = promotionEdits[poster.kind.name as KindName<'promotion'>]
  // This is the table's own entry, without places for gift and code and without a share hand.
  if (!poster.kind.hasCode) return edits
  return {
    ...edits,
    gift: poster.kind.hasGift ? giftPlace(giftPlaces.promotion, poster) : undefined,
    code: toPreview(codeBand.codeUrl),
    shareHand: { after: ['date', 'price'] },
  }
}

/**
 * What the dealer can tap on a preview of this height. `hasHead` tells that a card has the dealer's picture at its top.
 */
export function previewOf(poster: Poster, height: number, hasHead: boolean): Preview {
  const { family, name } = poster.kind
  if (family === 'framed') return framedPreview(poster)
  if (family === 'picture') return picturePreview(poster)
  // The empty `shareHand` sets neither condition, so the hand waits for no edit and no edit takes
  // it away. Leaving it out would mean no share hand.
  if (family === 'company') return { ...companyEdits[name as KindName<'company'>], shareHand: {} }
  if (family === 'card') return cardPreview(hasHead, height)
  // Whatever reaches this line is treated as a promotion poster, so a new family needs its own
  // branch above.
  return promotionPreview(poster)
}

export const pictureNames = { goods: '商品图片', gift: '赠品图片', code: '二维码' }
/**
 * The keys of `pictureNames` decide this at run time, and the type says the same by leaving out
 * `EditKey`. Both must be kept in step: a new picture needs a key there.
 */
export const isPicture = (what: Edited): what is Exclude<Edited, EditKey> => what in pictureNames
