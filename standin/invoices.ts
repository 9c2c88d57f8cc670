/*
 * Serves the invoices in `world.invoices` in three ways: as a filtered list, as spreadsheets made
 * from posted lines, and as tonnes summed by class of goods. The routes for tax receipts look up
 * the same invoices by code and write the mailing address and the description into them, so later
 * lists show these changes. Whether a receipt can be asked for depends on two separate answers,
 * one about the age of the invoice and one about the dealer's balance.
 */
import type { Hono } from 'hono'
import { cents } from '@/app/money'
import { formOf, ok, refuse } from './answers'
import { accountsOf, balanceAfter } from './financeBook'
import { factoriesOf } from './factories'
import type { Invoice } from './invoiceData'
import { day } from './orderData'
import type { World } from './world'

/**
 * Each entry is both a prefix of goods codes and the name of a field in the sales report. Goods of
 * other classes count neither there nor in `totalWeight`.
 */
const classes = ['020401', '020402', '020404']

/** How many tonnes the invoices have of the goods whose codes begin with one of `codes`. */
const tonnesOf = (invoices: Invoice[], ...codes: string[]) =>
  invoices
    .flatMap(({ body }) => body)
    .filter(({ code }) => codes.some((one) => code.startsWith(one)))
    .reduce((sum, { masterNum }) => sum + Number(masterNum) / 1000, 0)

/** The dealer's invoices with their spreadsheets and tax receipts, and the report of sales that adds them up. */
export function invoiceRoutes(main: Hono, world: World) {
  const unitWith = (member: 'code' | 'pkCustomer', key: string) =>
    world.invoicingUnits.find((unit) => unit[member] === key)

  main.post('/orderAssistant/v1/balance/getInvoice', async (context) => {
    const { customerCodes, month, corpCode } = await context.req.json()
    // Requests name units by code, but invoices hold `pkCustomer`. An unknown code becomes
    // undefined and still fills a place in `keys`, so it narrows the list. Only an empty
    // `customerCodes` lets all units through.
    const keys = customerCodes.map((code: string) => unitWith('code', code)?.pkCustomer)
    // `month` is a prefix of the date: "2025-03" finds an invoice printed on "2025-03-08".
    return ok(
      context,
      world.invoices.filter(
        ({ customerPK, printTime, factoryCode }) =>
          (!keys.length || keys.includes(customerPK)) &&
          printTime.startsWith(month) &&
          (!corpCode || factoryCode === corpCode),
      ),
    )
  })

  // A table's index in this array is its file name, so entries must not be removed or moved while
  // their links are in use.
  const sheets: string[] = []
  main.post('/product/v1/exportInvoice', async (context) => {
    const { vJob, custName, body } = await context.req.json()
    // Price and money are added only if `vJob` is the string "1".
    const columns = ['name', 'spec', 'assistNum', 'masterNum', ...(vJob === '1' ? ['price', 'money'] : [])]
    const rows = body.map((line: Record<string, unknown>) => columns.map((column) => `<td>${line[column]}`))
    const table = `<meta charset="utf-8"><table><caption>${custName}<tr>${rows.map((cells: string[]) => cells.join('')).join('<tr>')}</table>`
    // `push` returns the new length, so the first table gets index 0 and the link ends in
    // "exportInvoice/0.xls". The download route reads the 0 back with `parseInt`, which stops at
    // the dot.
    const url = new URL(`./exportInvoice/${sheets.push(table) - 1}.xls`, context.req.url)
    return ok(context, url.href)
  })
  // The file is an HTML table, which spreadsheet programs can read.
  main.get('/product/v1/exportInvoice/:name', (context) =>
    context.body(sheets[parseInt(context.req.param('name'), 10)], 200, {
      'Content-Type': 'application/vnd.ms-excel',
    }),
  )

  receiptRoutes(main, world)

  main.post('/finance/getCustomerSaleStatistical', async (context) => {
    const { customerCode, corpCode, beginDate, endDate } = await context.req.json()
    // Here `customerCode` is compared with `customerPK`, unlike in the list above, which takes
    // codes. Dates compare as text, and both end dates are included.
    const invoices = world.invoices.filter(
      ({ customerPK, factoryCode, printTime }) =>
        (!customerCode || customerPK === customerCode) &&
        (!corpCode || factoriesOf(corpCode).includes(factoryCode)) &&
        printTime >= beginDate &&
        printTime <= endDate,
    )
    // This also guards `invoices[0]` below: a total other than zero means that at least one
    // invoice was found.
    if (!tonnesOf(invoices, ...classes)) return ok(context)
    return ok(context, {
      customerName: unitWith('pkCustomer', customerCode)?.name,
      factoryName: corpCode === '88888888' ? '河北青麦湾集团' : invoices[0].corpName,
      ...Object.fromEntries(classes.map((one) => [one, tonnesOf(invoices, one)])),
      totalWeight: tonnesOf(invoices, ...classes),
    })
  })
}

function receiptRoutes(main: Hono, world: World) {
  // Returns the stored invoice itself, so setting a field on it changes `world`.
  const invoiceWith = (code: string) => world.invoices.find(({ invoiceCode }) => invoiceCode === code)

  main.get('/finance/getCustomerInvoiceFromNC', (context) => {
    const { customerPK } = context.req.query()
    const info = world.taxInfo[customerPK]
    return ok(context, info ? [info] : [])
  })
  main.post('/orderAssistant/v1/isAbleInvoiceApply', async (context) => {
    const { invoiceDate } = await formOf(context)
    // An invoice dated exactly `day(-60)` still passes. Only earlier dates are refused.
    return invoiceDate < day(-60) ? refuse(context, '发票已超过60天，不能申请开税票') : ok(context)
  })
  main.post('/finance/getCustomerGatherBill', async (context) => {
    const { custCurBillMoney, customerCode, factoryCode } = await formOf(context)
    const account = accountsOf(world.book, 'money', customerCode).find(
      ({ corp }) => corp.code === factoryCode,
    )
    const balance = account ? balanceAfter(account, world.book.months[0]) : 0
    // A balance equal to the invoice's money is enough. Without an account the balance is 0, which
    // gives 0 for an invoice that costs anything.
    return ok(context, cents(balance) >= cents(custCurBillMoney) ? 1 : 0)
  })

  main.post('/orderAssistant/v1/getCustDefaultInvoiceAddress', (context) =>
    ok(
      context,
      world.mailingAddresses.find(({ defaultFlag }) => defaultFlag === 1),
    ),
  )
  main.post('/orderAssistant/v1/saveCustAndInvoiceAddressRelation', async (context) => {
    const { invoiceCode, addressId } = await formOf(context)
    const invoice = invoiceWith(invoiceCode)
    if (!invoice) return refuse(context, '发票不存在')
    invoice.addressId = addressId
    return context.json({ code: 0, msg: '税票将寄到所选地址' })
  })
  main.post('/orderAssistant/v1/balance/updateInvoice', async (context) => {
    const { vbillcode, vdef16 } = await formOf(context)
    const invoice = invoiceWith(vbillcode)
    if (!invoice) return refuse(context, '发票不存在')
    invoice.invoiceDesc = vdef16
    return ok(context)
  })
}
