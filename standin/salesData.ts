import type { SubCustomer } from '@/app/types'
import { addMonths, dayText, monthText } from '@/app/dates'
import { today } from '@/platform/clock'
import type { Goods } from './goodsData'

/** What one of the dealer's billing units bought of one goods item on one day. */
export interface Sale {
  day: string
  unitCode: string
  goods: Goods
  kilograms: number
  /** Yuan a tonne: the list price, and what the dealer paid. A price policy lowers what he pays, a gift is free. */
  price: number
  paid: number
}

const MONTHS = 24
/** About how many tonnes a delivery has, from January to December: more before holidays, less in summer. */
const seasons = [9, 5, 6, 6.5, 6, 5, 4.5, 5, 7.5, 7, 7, 8.5]

/** The deliveries of two years, two in each month. All reports about sales add them up. */
export function sampleSales(goods: Goods[], units: SubCustomer[]): Sale[] {
  const sold = goods.filter(
    ({ factoryCode, isOrdered, masterUnitName }) =>
      ['99999', '88888'].includes(factoryCode) && isOrdered && masterUnitName === '公斤',
  )
  const now = dayText()
  const days = Array.from({ length: MONTHS }, (_, at) => monthText(addMonths(today(), at + 1 - MONTHS)))
    .flatMap((month) => [`${month}-01`, `${month}-16`])
    .filter((day) => day <= now)

  const salesOf = (day: string, delivery: number, unit: number): Sale[] =>
    sold.flatMap((one, place) => {
      // The first unit buys every second goods item, the next units buy fewer.
      if ((place + delivery + unit) % (unit + 2)) return []
      const price = Math.round(one.listingPrice * 1000)
      const growth = 1 + delivery / 200 + ((place * 7 + delivery * 3) % 11) / 20
      const tonnes = (seasons[Number(day.slice(5, 7)) - 1] * growth) / (unit + 1) / (1 + (place % 4))
      const sale = {
        day,
        unitCode: units[unit].code,
        goods: one,
        kilograms: Math.round(tonnes * 1000),
        price,
        paid: place % 3 ? price : price - 40 - (delivery % 5) * 20,
      }
      return place % 5 ? [sale] : [sale, { ...sale, kilograms: 200, paid: 0 }]
    })
  return days.flatMap((day, delivery) => units.flatMap((_, unit) => salesOf(day, delivery, unit)))
}
