import { usePagedList } from '@/app/pagedList'
import { mainServer } from '@/app/servers'

/** The data of a customer that the maker needs for his tax receipts. */
export interface TaxInfo {
  custname?: string
  taxpayerid?: string
  address?: string
  phone?: string
  bank?: string
  account?: string
}

/** Asks for the tax data of a customer. Only the first record of the answer counts, and there may be none. */
async function askForTaxInfo(customerPK?: string) {
  const answer = await mainServer.get('/finance/getCustomerInvoiceFromNC', { customerPK })
  return answer.ok && Array.isArray(answer.res) ? { ...answer, res: answer.res.slice(0, 1) } : answer
}

/** The tax data of a customer, for `TaxInfoRows`. `reload` takes the customer's key. */
export const useTaxInfo = () =>
  usePagedList<TaxInfo, string | undefined>((_, customerPK) => askForTaxInfo(customerPK), {
    endsBy: 'onePage',
  })
