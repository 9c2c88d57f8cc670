import { halfUp } from '@/app/money'
import { figures, type Line, type LineRules } from '@/features/orders/lines'

const takesSurcharge = ({ code }: Line) => code.startsWith('0204')
const rounded = (amount: number) => Number(halfUp(amount, 2))

interface SurchargeOptions {
  lines: () => Line[]
  rules: LineRules
  /** Whether the dealer fetches the goods today. */
  isToday: () => boolean
  /** The surcharge is due only while all goods of the order are by-products. */
  needsAll: boolean
}

/**
 * By-products that are fetched on the day of ordering may cost more. Once the dealer has accepted this surcharge, it is
 * added or taken off as he changes the arrival day and the lines.
 */
export function surchargeOf({ lines, rules, isToday, needsAll }: SurchargeOptions) {
  let isAccepted = false
  let perKilogram = 0

  const isDue = () => isAccepted && isToday() && (!needsAll || lines().every(takesSurcharge))

  function price(line: Line, isRaised: boolean) {
    const { surcharge } = line
    if (!surcharge) return
    surcharge.isDue = isRaised
    Object.assign(line, isRaised ? surcharge.raised : surcharge.before)
    line.money = figures(line, line.count, rules).money
  }

  /** Adds the surcharge to the prices of a line. A second surcharge comes on top of the first. */
  function raise(line: Line) {
    const listingPrice = Number(line.listingPrice) || 0
    const measRate = Number(line.measRate) || 0
    line.surcharge = {
      before: { listingPrice, price: Number(line.price) || 0 },
      raised: {
        listingPrice: rounded(listingPrice + perKilogram),
        price: rounded(listingPrice * measRate + perKilogram * measRate),
      },
      isDue: true,
    }
    price(line, true)
  }

  /** Called when the dealer has agreed to pay `amount` more for a kilogram. It is 0 if the server named no amount. */
  function accept(amount: number) {
    isAccepted = true
    if (!amount) return
    perKilogram = amount
    lines().filter(takesSurcharge).forEach(raise)
  }

  /** Adjusts the prices after the dealer has chosen another day or added goods. */
  function follow() {
    const isRaised = isDue()
    for (const line of lines().filter(takesSurcharge)) {
      if (isRaised && perKilogram && !line.surcharge) raise(line)
      else price(line, isRaised)
    }
  }

  /** After a deletion only by-products may be left: then the surcharge becomes due. A deletion never lowers a price. */
  function followDeletion() {
    if (isDue()) follow()
  }

  return { isAccepted: () => isAccepted, accept, follow, followDeletion }
}
