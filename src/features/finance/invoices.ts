import { sumYuan } from '@/app/money'
import { numberOf } from '@/app/numbers'

/** The maker's invoice for goods that were delivered. */
export interface DeliveryInvoice {
  invoiceCode?: string
  /** The note about a tax receipt that the dealer has asked for. "~" means that there is none. */
  invoiceDesc?: string
  /** The key of the billing unit. */
  customerPK?: string
  custName?: string
  factoryCode?: string
  corpName?: string
  orderNum?: string
  printTime?: string
  carNo?: string
  assistNum?: number | string
  masterNum?: number | string
  money?: number | string
  materialClassDesc?: string
  orderMemo?: string
  body?: DeliveryInvoiceLine[]
}

export interface DeliveryInvoiceLine {
  name?: string
  spec?: string
  materialbarcode?: string
  /** "N" for what was sold, "Y" for a gift. */
  blargessflag?: string
  /** The number of pieces, and the weight in kilograms. */
  assistNum?: number | string
  masterNum?: number | string
  price?: number | string
  money?: number | string
}

/** Adds two numbers without rounding errors: 0.1 and 0.2 give 0.3. */
const sum = (one: unknown, other: unknown) => Number((numberOf(one) + numberOf(other)).toFixed(6))

/**
 * Merges the lines of the same goods into the first of them that isn't a gift. Gifts below that line are merged too.
 * Where the dealer sees prices, only lines with the same price are merged. If `isShowPrice` is missing, none are.
 */
export function mergeLines(lines: DeliveryInvoiceLine[], isShowPrice: unknown): DeliveryInvoiceLine[] {
  const hasPrices = String(isShowPrice) === '1'
  if (!hasPrices && !['0', ''].includes(String(isShowPrice))) return lines

  const merged: DeliveryInvoiceLine[] = []
  const sold = new Map<string, DeliveryInvoiceLine>()
  for (const line of lines) {
    const key = JSON.stringify([line.name, line.spec, hasPrices && line.price].map(String))
    const first = sold.get(key)
    if (!first) {
      const own = { ...line }
      merged.push(own)
      if (line.blargessflag === 'N') sold.set(key, own)
      continue
    }
    first.assistNum = sum(first.assistNum, line.assistNum)
    first.masterNum = sum(first.masterNum, line.masterNum)
    if (hasPrices) first.money = sumYuan([first.money, line.money])
  }
  return merged
}

const RECEIPT = '开税票'

/** Whether a tax receipt has been asked for. */
export const hasReceipt = ({ invoiceDesc }: DeliveryInvoice) => String(invoiceDesc).includes(RECEIPT)

/** The note that a request for a tax receipt leaves on the invoice. `day` comes as "YYYY-MM-DD". */
export const receiptNote = ({
  day,
  kind,
  remark,
  operator = '',
}: {
  day: string
  kind: string
  remark: string
  operator?: string
}) => `${day.slice(2)}${RECEIPT},${kind},${remark},操作人${operator}`
