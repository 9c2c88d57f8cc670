import type { Line, Prices } from '@/features/orders/lines'
import { unitsOf } from '@/features/orders/lines'

// Goods fetched on the day of ordering may cost more a kilogram. The prices then follow the day and the lines.

export const takesSurcharge = ({ code }: Line) => code.startsWith('0204')

const rounded = (amount: number) => Number(amount.toFixed(2))

function setPrices(line: Line, prices: Prices) {
  Object.assign(line, prices, { money: (unitsOf(line, line.count || 0) * prices.price).toFixed(2) })
}

/** Raises a line by a surcharge for each kilogram; a second one comes on top of the first. */
export function raise(line: Line, perKilogram: number) {
  const listingPrice = Number(line.listingPrice) || 0
  const measRate = Number(line.measRate) || 0
  const before = { listingPrice, price: listingPrice * measRate }
  const raised = {
    listingPrice: rounded(listingPrice + perKilogram),
    price: rounded(listingPrice * measRate + perKilogram * measRate),
  }
  line.surcharge = { before, raised }
  setPrices(line, raised)
}

/** Gives the lines that ever took a surcharge their prices with or without it. */
export function applySurcharge(lines: Line[], isRaised: boolean) {
  for (const line of lines) {
    if (line.surcharge) setPrices(line, isRaised ? line.surcharge.raised : line.surcharge.before)
  }
}
