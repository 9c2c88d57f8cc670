/*
 * Turns rows from the dealer's account into the cards that the assistant shows below an answer. A
 * lookup in `accountReplies.ts` takes one of these functions as its `card` and maps it over the
 * rows it has read, so a card depends on its row alone and requests nothing. Most fields may be
 * missing from a row, and many facts then fall back to an empty text.
 */
import { inYuan, numberOf, twoDecimals } from '@/app/numbers'
import type { DeliveryAddress } from '@/app/types'
import type { TalkCard } from '@/features/assistant/talk'
import type { BalanceAccount } from '@/features/finance/billing'
import type { DeliveryInvoice } from '@/features/finance/invoices'
import {
  statementFacts,
  statementForm,
  type Amount,
  type RebateStatement,
} from '@/features/finance/statements'
import type { TaskRow } from '@/features/team/tasks'

/** A line of the dealer's account statement. */
interface AccountMovement {
  cusName?: string
  typeName?: string
  corpName?: string
  billNo?: string
  money?: Amount
  billDate?: string
}

export interface LatestOrder {
  /**
   * The lookup passes on only an answer with a code, so the card needs no fallback for it.
   */
  code?: string
  /** The date of the order. */
  temt?: string
  orderType?: string
}

export const balanceCard = ({ cusName, preSurplus, borrow, loan, surplus }: BalanceAccount): TalkCard => ({
  title: cusName,
  facts: [
    { label: '上月余额：', value: inYuan(preSurplus) },
    { label: '本月上账金额：', value: inYuan(borrow) },
    { label: '本月使用金额：', value: inYuan(loan) },
    { label: '本月余额：', value: inYuan(surplus) },
  ],
})

/** The form of the rebate statements of 2018. It shows more kinds of rebates than later forms. */
const fullForm = statementForm('2018-12')

/**
 * `grad` stands after the spread, so '~' replaces whatever the statement holds there. Of each fact
 * only the label and the value are kept.
 */
export const rebateCard = (statement: RebateStatement): TalkCard => ({
  title: statement.cusName,
  facts: statementFacts('返利情况', { ...statement, grad: '~' }, fullForm).map(({ label, value }) => ({
    label,
    value,
  })),
})

export const movementCard = (movement: AccountMovement): TalkCard => ({
  title: movement.cusName,
  facts: [
    { label: '交易类型：', value: movement.typeName ?? '' },
    { label: '本月上账公司：', value: movement.corpName ?? '' },
    { label: '单据号：', value: movement.billNo ?? '' },
    { label: '金额（元）：', value: inYuan(movement.money) },
    { label: '业务日期：', value: movement.billDate ?? '' },
  ],
})

export const invoiceCard = (invoice: DeliveryInvoice): TalkCard => ({
  title: invoice.custName,
  facts: [
    { label: '车号：', value: invoice.carNo ?? '' },
    { label: '日期：', value: invoice.printTime ?? '' },
    { label: '件数：', value: invoice.assistNum ?? '' },
    { label: '重量(公斤)：', value: twoDecimals(invoice.masterNum) },
    { label: '金额(元)：', value: twoDecimals(invoice.money) },
  ],
})

export const taskCard = ({ proType, quota, ordered }: Partial<TaskRow>): TalkCard => {
  // More ordered than the quota gives 0, not a negative rest: 10 and 12.5 leave 0.
  const rest = Math.max(0, numberOf(quota) - numberOf(ordered))
  // Rounding to three decimals hides floating-point noise, and `Number` drops trailing zeros: 0.3
  // less 0.1 shows as 0.2.
  return {
    title: proType,
    facts: [
      { label: '任务量：', value: `${quota ?? 0}吨` },
      { label: '已完成：', value: `${ordered ?? 0}吨` },
      { label: '剩余：', value: `${Number(rest.toFixed(3))}吨` },
    ],
  }
}

export const orderCard = ({ code, temt, orderType }: LatestOrder): TalkCard => ({
  facts: [
    { label: '单号：', value: code },
    { label: '日期：', value: temt ?? '' },
  ],
  text: orderType,
})

/**
 * A missing name or phone number is filtered out, so the title has no stray space.
 */
export const addressCard = ({ name, tel, address }: DeliveryAddress): TalkCard => ({
  title: [name, tel].filter(Boolean).join(' '),
  facts: [],
  text: address,
})
