import type { Fault } from '@/app/faults'
import { halfUp, yuan } from '@/app/money'
import { isRecord, listOf } from '@/app/records'
import type { GoodsRecord } from '@/features/goods/goods'
import { isByPallet, oneMore, withoutTail } from '@/features/goods/quantity'
import type { CartLine } from '@/features/orders/orderEntryList'

/** A goods item, with the fields that tell which rebates it can use. */
export interface SoldGoods extends GoodsRecord {
  prodType?: string
  discountMaterialPk?: string
}

/** A goods line of the cart or of an order form. Fields of the server's record that the app doesn't know are kept. */
export interface Line extends SoldGoods {
  /** The number of pallets for goods counted in pallets, else of units. Empty while no valid count is typed. */
  count: number | ''
  /** The quantity in the other measure: units for pallets, pallets for units. */
  bigCount: number | string
  /** The quantity in master units, mostly kilograms; and the line's money in yuan. */
  totalMeasRate: string
  money: string
  isSelect?: boolean
  /** The other fields of the cart line from which this line was made. */
  entry?: Partial<CartLine>
  /** The prices before and after a surcharge that the dealer has accepted, and whether the raised ones apply now. */
  surcharge?: { before: Prices; raised: Prices; isDue: boolean }
  /** The price of a master unit without what a railway station adds. Set once the dealer has chosen a station. */
  oldListingPrice?: number
}

export interface Prices {
  listingPrice: number
  price: number
}

/** How a page calculates its goods lines, and which counts the dealer may type. */
export interface LineRules {
  /** Whether a line's money is calculated from the price of a kilogram or from that of a unit. */
  moneyBy: 'listingPrice' | 'price'
  weightDecimals: 2 | 3
  /** Two by default. */
  moneyDecimals?: 2 | 3
  /** The smallest count that may be typed. */
  least: number
  /** A typed count is rounded down to a whole number. If it isn't valid, the dealer is told while he still types. */
  isWhole?: true
  /** What the dealer reads when he leaves a field without a valid count. */
  badCount: Fault
}

/** The number of units that a count stands for: a pallet holds several units. */
export const unitsOf = (goods: GoodsRecord, count: number) =>
  isByPallet(goods) ? withoutTail(count * (Number(goods.thsl) || 0)) : count

function otherMeasure(goods: GoodsRecord, count: number): number | string {
  if (isByPallet(goods)) return unitsOf(goods, count)
  return (Number(goods.thsl) ? count / Number(goods.thsl) : 0).toFixed(3)
}

type Figures = Pick<Line, 'count' | 'bigCount' | 'totalMeasRate' | 'money'>

/**
 * Calculates a line's figures from its count. A surcharge is rounded for each unit, so while it is due, the money
 * follows the price of a unit.
 */
export function figures(
  goods: GoodsRecord & Pick<Line, 'surcharge'>,
  count: number | '',
  { moneyBy, weightDecimals, moneyDecimals = 2 }: LineRules,
): Figures {
  const units = unitsOf(goods, count || 0)
  const measRate = Number(goods.measRate) || 0
  const money =
    moneyBy === 'price' || goods.surcharge?.isDue
      ? units * (Number(goods.price) || 0)
      : units * (Number(goods.listingPrice) || 0) * measRate
  return {
    count,
    bigCount: otherMeasure(goods, count || 0),
    totalMeasRate: halfUp(units * measRate, weightDecimals),
    money: halfUp(money, moneyDecimals),
  }
}

/** Takes the weight and the money from the cart's record, and calculates the quantity in the other measure. */
function fromCartLine({ material, ...entry }: CartLine): Line {
  const count = Number(entry.count) || ''
  const price = material.price ?? entry.price
  return {
    ...material,
    code: String(material.code ?? entry.materialCode ?? ''),
    price,
    count,
    bigCount: otherMeasure(material, count || 0),
    totalMeasRate: (Number(entry.totalMeasRate) || 0).toFixed(3),
    money: (Number(entry.money) || 0).toFixed(2),
    isSelect: entry.isSelect ?? true,
    entry: { ...entry, price },
  }
}

/** Reads the lines of the cart, or those handed to a new order's form. A line without its goods is left out. */
export const fromCartLines = (value: unknown): Line[] =>
  listOf<CartLine>(value)
    .filter(({ material }) => isRecord(material))
    .map(fromCartLine)

export function toCartLine(line: Line): CartLine {
  const { count, bigCount, totalMeasRate, money, isSelect, entry, surcharge: _, ...material } = line
  const { code: materialCode, paper, price } = material
  return {
    ...{ materialCode, paper, price },
    ...entry,
    ...{ material, count, bigCount, totalMeasRate, money, isSelect: isSelect ?? true },
  }
}

/** A line of a stored order. Its count is in units, even for goods that are counted in pallets. */
interface CopiedOrderLine extends SoldGoods {
  count: number | string
  totalMeasRate: number | string
  amount: number | string
}

function fromCopiedLine({ count, totalMeasRate, amount, ...item }: CopiedOrderLine, rules: LineRules): Line {
  const goods = { ...item, code: String(item.code ?? '') }
  // The money of a stored order has two decimals, even if the form calculates with three.
  const asStored = { ...rules, moneyDecimals: undefined }
  if (isByPallet(goods)) {
    const pallets = Math.round(Number(count) / (Number(goods.thsl) || 1)) || 1
    return { ...goods, ...figures(goods, pallets, asStored) }
  }
  return {
    ...goods,
    ...figures(goods, Number(count) || '', asStored),
    totalMeasRate: (Number(totalMeasRate) || 0).toFixed(rules.weightDecimals),
    money: (Number(amount) || 0).toFixed(2),
  }
}

/**
 * Turns the lines of a stored order into lines of a form. Pallets are rounded to a whole number, at least one. Other
 * goods keep their stored weight and money.
 */
export const fromCopiedLines = (value: unknown, rules: LineRules): Line[] =>
  listOf<CopiedOrderLine>(value).map((item) => fromCopiedLine(item, rules))

/** Goods that the dealer ordered before, as the lines of a new order. Goods without a count get a count of one. */
export const fromOrderedGoods = (value: unknown, rules: LineRules): Line[] =>
  listOf<SoldGoods & { count?: number | string }>(value).map((item) => {
    const goods = { ...item, code: String(item.code ?? '') }
    return { ...goods, ...figures(goods, Number(item.count) || 1, rules) }
  })

/**
 * Adds one unit or pallet of a goods item. If the item has a line already, its count grows; otherwise it gets a new
 * line. Returns the line.
 */
export function addGoods(lines: Line[], goods: SoldGoods, rules: LineRules, place: 'first' | 'last'): Line {
  const code = String(goods.code ?? '')
  const at = lines.findIndex((line) => line.code === code)
  const line: Line =
    at < 0 ? { ...goods, code, count: '', bigCount: '', totalMeasRate: '', money: '' } : lines[at]
  line.paper ||= '0'
  Object.assign(line, figures(line, oneMore(line.count), rules))
  if (place === 'first') {
    if (at >= 0) lines.splice(at, 1)
    lines.unshift(line)
  } else if (at < 0) {
    lines.push(line)
  }
  return line
}

export interface Totals {
  /** Yuan with two decimals. */
  totalAmount: string
  /** Number of lines. */
  lineCount: number
  /** The weight of the whole order and that of its gifts, in tonnes with three decimals. */
  tonnes: string
  giftTonnes: string
}

/** Adds up numbers, given as texts with up to three decimals. The sum is a whole number of thousandths. */
const thousandths = (texts: string[]) => texts.reduce((sum, text) => sum + Math.round(Number(text) * 1000), 0)
const tonnes = (lines: Line[]) =>
  (thousandths(lines.map(({ totalMeasRate }) => totalMeasRate)) / 1_000_000).toFixed(3)

/** The sums of an order. Only goods that are sold by the kilogram count for the weight. */
export function totals(lines: Line[]): Totals {
  const weighed = lines.filter(({ masterUnitName }) => masterUnitName === '公斤')
  return {
    // Only the sum is rounded. If each amount of three decimals were rounded, the sum could be wrong by cents.
    totalAmount: yuan(Math.round(thousandths(lines.map(({ money }) => money)) / 10)),
    lineCount: lines.length,
    tonnes: tonnes(weighed),
    giftTonnes: tonnes(weighed.filter(({ code }) => code.startsWith('04'))),
  }
}

export interface GoodsClass {
  code: string
  name: string
}

type WeighedLine = Pick<Line, 'code' | 'masterUnitName' | 'totalMeasRate'>

const classOf = ({ code }: WeighedLine) => (code.startsWith('04') ? '04' : code.slice(0, 4))

/** How many tonnes of each goods class an order has. Classes without any weight are left out. */
export function classWeights(lines: WeighedLine[], classes: GoodsClass[]) {
  const kilograms = new Map<string, number>()
  for (const line of lines) {
    if (line.masterUnitName !== '公斤') continue
    const goodsClass = classOf(line)
    kilograms.set(goodsClass, (kilograms.get(goodsClass) ?? 0) + Number(line.totalMeasRate))
  }
  return classes
    .filter(({ code }) => (kilograms.get(code) ?? 0) > 0)
    .map(({ code, name }) => ({ name, weight: (kilograms.get(code)! / 1000).toFixed(3) }))
}
