import { figures, type Line, type LineRules } from '@/features/orders/lines'

/** What a railway station adds to the price of a kilogram, for goods whose codes begin with `productCode`. */
export interface SitePriceEntry {
  productCode?: string
  sitePrice?: number | string
}

/** Goods whose prices depend on the railway station, by the beginning of their codes. */
const stationGoods = ['020401', '020402', '020404', '020603']

/** Rounds to a thousandth of a yuan. */
const rounded = (amount: number) => Number(amount.toFixed(3))

function withPrice(line: Line, listingPrice: number, rules: LineRules): Line {
  const priced = { ...line, listingPrice, price: rounded(listingPrice * (Number(line.measRate) || 0)) }
  return { ...priced, ...figures(priced, line.count, rules) }
}

/**
 * Gives the lines the prices of a railway station. Without `entries` they get back their list prices. Returns nothing
 * if the station has no price for one of the lines.
 */
export function priceLines(lines: Line[], entries: SitePriceEntry[], rules: LineRules): Line[] | undefined {
  const priced: Line[] = []
  for (const line of lines) {
    const isRaised = entries.length > 0 && stationGoods.some((code) => line.code.startsWith(code))
    const entry = entries.find(({ productCode }) => line.code.startsWith(productCode ?? ''))
    if (isRaised && !entry) return undefined
    // What a station adds comes on top of the list's price, not of what an earlier station added.
    const oldListingPrice = line.oldListingPrice ?? (Number(line.listingPrice) || 0)
    if (isRaised) {
      const listingPrice = rounded(oldListingPrice + Number(entry!.sitePrice))
      priced.push(withPrice({ ...line, oldListingPrice }, listingPrice, rules))
    } else {
      priced.push(line.oldListingPrice === undefined ? line : withPrice(line, oldListingPrice, rules))
    }
  }
  return priced
}
