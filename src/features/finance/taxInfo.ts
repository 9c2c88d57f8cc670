import { usePagedList } from '@/app/pagedList'
import { mainServer } from '@/app/servers'

/** What the maker knows of a customer for his tax receipts. */
export interface TaxInfo {
  custname?: string
  taxpayerid?: string
  address?: string
  phone?: string
  bank?: string
  account?: string
}

/** The first record is the customer's; he may have none. */
async function askForTaxInfo(customerPK?: string) {
  const answer = await mainServer.get('/finance/getCustomerInvoiceFromNC', { customerPK })
  return answer.ok && Array.isArray(answer.res) ? { ...answer, res: answer.res.slice(0, 1) } : answer
}

/** The tax data of a customer, for `TaxInfoRows`. `reload` takes the customer's key. */
export const useTaxInfo = () =>
  usePagedList<TaxInfo, string | undefined>((_, customerPK) => askForTaxInfo(customerPK), {
    endsBy: 'onePage',
  })
