import { cents, plainYuan, yuan } from '@/app/money'
import { numberOf } from '@/app/numbers'
import { isRecord, listOf, recordOf } from '@/app/records'
import type { DiscountMaterial } from '@/app/types'
import type { Line } from '@/features/orders/lines'

/** A rebate record with money left. The balance of an account has a list of these, in the server's sequence. */
export interface UsableRebate {
  rebateId: unknown
  /** What is left of the rebate in yuan. It may have parts of a cent. */
  remain: number
}
export interface RebateBalance {
  sumMoney: number
  list: UsableRebate[]
}
export type Balances = Record<string, RebateBalance | undefined>

/** The balances that an order can use. Each has its discount material: the item under which a rebate is booked. */
export type Accounts = Record<string, (RebateBalance & { material: DiscountMaterial }) | undefined>

/** A rebate record, and in `used` how much of it the order uses. */
interface ChosenRebate extends UsableRebate {
  used: number
}
/** The chosen records, by their account. */
type Choice = Record<string, ChosenRebate[]>

/** The lines of an order that use the same rebates. */
export interface RebateGroup {
  id: string
  prodName: string
  /** Money of the group's lines in cents. */
  money: number
  /** The group's rebates before the order uses any, in cents. */
  balance: number
  /** The amount to deduct, as the field shows it. */
  deduction: string
}

/** An order line of negative price that deducts a rebate. */
export interface RebateLine {
  pkMaterial: string
  code: string
  paper: 0
  price: number
  masterUnitName: '公斤'
  masterNum: 1
  assistUnitName: '公斤'
  measRate: 1
  assistNum: 1
  rebateId: unknown
}

// Keys of the maker's business system: product types, and the discount materials that their rebates are booked under.
const noodleType = '0001AA10000000001RC2'
const sheetType = '0001AA1000000000WSK4'
const noodleAndSheet = `${noodleType}+${sheetType}`
const noodleFund = 'yibuNoodleFund'
const flourFund = 'yibuFlourFund'
const fixedMaterials: Record<string, string> = {
  [noodleType]: '1001DS1000000000FKRI',
  [sheetType]: '1001DS10000000031UBL',
  [noodleFund]: '1001DS10000000DWTWRF',
  [flourFund]: '1001DS10000000DNNJUA',
}
const fundNames: Record<string, string> = {
  [noodleFund]: '集团一部挂面基金',
  [flourFund]: '集团一部面粉基金',
}
/** Goods whose rebates have an account of their own, by the beginning of the goods code. */
const ownAccounts: Record<string, string> = { '020401': 'fupi', '020402': 'cifen', '020404': 'tezhi' }

export const isFund = (key: string) => key in fundNames
const isFundLine = ({ code }: Line) => /^(07|04|10|0210|0901)/.test(code)
const isNoodleOrSheet = ({ code, prodType }: Line) =>
  /^020[23]/.test(code) || prodType === noodleType || prodType === sheetType

const isNamed = ({ rebateId }: UsableRebate) => rebateId !== undefined && rebateId !== null

/**
 * Reads the balances of an answer. A balance is never larger than the sum of its records, since an order takes the
 * money from the records.
 */
export function readBalances(res: unknown): Balances {
  const balances: Balances = {}
  for (const [account, balance] of Object.entries(recordOf(res))) {
    if (!isRecord(balance)) continue
    const list = listOf<UsableRebate>(balance.list)
      .map(({ rebateId, remain }) => ({ rebateId, remain: numberOf(remain) }))
      .filter((one) => isNamed(one) && cents(one.remain) > 0)
    const open = list.reduce((sum, { remain }) => sum + remain, 0)
    balances[account] = { sumMoney: Math.min(cents(balance.sumMoney), cents(open)) / 100, list }
  }
  return balances
}

/** Which groups a form knows: all of them, or only those by product type. */
export type GroupKinds = 'all' | 'productTypes'

/** The keys of the groups that a line belongs to: none, one, or both funds. */
function groupsOf(line: Line, kinds: GroupKinds): string[] {
  const hasType = Boolean(line.prodType && line.discountMaterialPk)
  if (kinds === 'productTypes') {
    if (!hasType) return []
    return [isNoodleOrSheet(line) ? noodleAndSheet : line.prodType!]
  }
  if (isFundLine(line)) return [noodleFund, flourFund]
  if (!hasType && !/^02040[12]/.test(line.code)) return []
  const own = ownAccounts[line.code.slice(0, 6)]
  if (own) return [own]
  return [isNoodleOrSheet(line) ? noodleAndSheet : (line.prodType ?? '')]
}

/** The accounts whose rebates a group uses, in this sequence. */
const accountsOf = (group: string) => (group === noodleAndSheet ? [noodleType, sheetType] : [group])

/** Sorts the lines into groups, and adds up the money of each group. The group of the first line comes first. */
function groupMoney(
  lines: Line[],
  materialMap: Record<string, DiscountMaterial | undefined>,
  kinds: GroupKinds,
): RebateGroup[] {
  const groups = new Map<string, RebateGroup>()
  for (const line of lines) {
    for (const id of groupsOf(line, kinds)) {
      const group = groups.get(id) ?? { id, prodName: '', money: 0, balance: 0, deduction: '' }
      groups.set(id, group)
      group.money += cents(line.money)
      group.prodName =
        fundNames[id] ??
        (id === noodleAndSheet
          ? '挂面+面片销售折扣'
          : (materialMap[line.discountMaterialPk ?? '']?.name ?? ''))
    }
  }
  return [...groups.values()]
}

/** For each account that the lines can use: the key of the discount material under which it is booked. */
function materialKeys(lines: Line[], kinds: GroupKinds): Record<string, string | undefined> {
  const keys: Record<string, string | undefined> = {}
  for (const line of lines) {
    for (const account of groupsOf(line, kinds).flatMap(accountsOf)) {
      keys[account] = (fixedMaterials[account] ?? line.discountMaterialPk) || keys[account]
    }
  }
  return keys
}

interface Deductible {
  accounts: Accounts
  /** Some account has money that the order can't use, since the account's discount material hasn't been loaded. */
  lacksMaterial: boolean
}

/** Finds the accounts from which an order can deduct something. `keys` has the discount material of each account. */
function deductible(
  keys: Record<string, string | undefined>,
  balances: Balances,
  materialMap: Record<string, DiscountMaterial | undefined>,
): Deductible {
  const accounts: Accounts = {}
  let lacksMaterial = false
  for (const [account, key = ''] of Object.entries(keys)) {
    const balance = balances[account]
    const material = materialMap[key]
    if (balance && material) accounts[account] = { ...balance, material }
    else if (key && cents(balance?.sumMoney) > 0) lacksMaterial = true
  }
  return { accounts, lacksMaterial }
}

/**
 * Sorts the lines into groups and proposes the largest deduction for each: the whole balance, as long as the dealer
 * still pays the minimum share of the group's money. Funds have no minimum share.
 */
export function groupLines(
  lines: Line[],
  balances: Balances,
  minShare: number,
  materialMap: Record<string, DiscountMaterial | undefined>,
  kinds: GroupKinds = 'all',
): Deductible & { groups: RebateGroup[] } {
  const { accounts, lacksMaterial } = deductible(materialKeys(lines, kinds), balances, materialMap)
  const groups = groupMoney(lines, materialMap, kinds).filter(({ id }) =>
    accountsOf(id).some((account) => accounts[account]),
  )
  for (const group of groups) {
    group.balance = balanceOf(group.id, accounts)
    const limit = mostOf(group, minShare)
    group.deduction = limit < group.balance ? yuan(limit) : plainYuan(Math.max(group.balance, 0))
  }
  return { groups, accounts, lacksMaterial }
}

const balanceOf = (group: string, balances: Balances) =>
  accountsOf(group).reduce((sum, account) => sum + cents(balances[account]?.sumMoney), 0)

/** The most that may be deducted from a group, in cents. */
function mostOf({ id, money, balance }: RebateGroup, minShare: number): number {
  if (isFund(id)) return balance
  const paid = cents((money / 100) * minShare)
  return Math.min(money - paid, balance)
}

/**
 * Turns a text that the dealer typed into the amount to deduct. An amount that is too large is lowered to what may be
 * used, and `message` tells the dealer. An empty field deducts nothing. A text that is no number changes nothing.
 */
export function typedAmount(group: RebateGroup, text: string, applied: string, minShare: number) {
  const { prodName } = group
  if (group.balance <= 0)
    return { deduction: applied, message: isFund(group.id) ? '' : `没有${prodName}返利金额可供使用` }
  const typed = /^\d*\.?\d*$/.test(text.trim()) ? Number(text) : NaN
  if (Number.isNaN(typed)) return { deduction: applied, message: '' }
  const most = mostOf(group, minShare)
  if (cents(typed) <= most) return { deduction: plainYuan(cents(typed)), message: '' }
  return { deduction: plainYuan(most), message: `您的${prodName}返利金额最多使用${plainYuan(most)}元` }
}

/** Removes the tiny errors that sums of floating-point numbers have. */
const exact = (amount: number) => Number(amount.toFixed(6))

/** Chooses the records that cover the amounts of the groups. An account with a negative balance gives none. */
export function chooseRebates(groups: RebateGroup[], balances: Balances): Choice {
  const choice: Choice = {}
  for (const { id, deduction } of groups) {
    let rest = cents(deduction) / 100
    accountsOf(id).forEach((account, position) => {
      const { list = [], sumMoney = 0 } = balances[account] ?? {}
      const amount = Math.min(rest, Math.max(sumMoney, 0))
      const chosen = position === 0 ? firstChoice(list, amount) : cover(list, amount)
      choice[account] = chosen
      rest = chosen.reduce((left, { used }) => exact(left - used), rest)
    })
  }
  return choice
}

/** A record that covers the whole amount is taken alone, unless the records before it cover the amount together. */
function firstChoice(records: UsableRebate[], amount: number): ChosenRebate[] {
  let sum = 0
  for (const record of records) {
    if (amount > 0 && record.remain >= amount) return [{ ...record, used: amount }]
    sum = exact(sum + record.remain)
    if (sum >= amount) break
  }
  return cover(records, amount)
}

/** Takes one record after the other until the amount is covered. The last one may be used only in part. */
function cover(records: UsableRebate[], amount: number): ChosenRebate[] {
  const chosen: ChosenRebate[] = []
  let rest = amount
  for (const record of records) {
    if (!cents(rest)) break
    const used = Math.min(record.remain, rest)
    chosen.push({ ...record, used })
    rest = exact(rest - used)
  }
  return chosen
}

/** The order lines that deduct the amounts of the groups. */
export function rebateLines(groups: RebateGroup[], accounts: Accounts): RebateLine[] {
  return Object.entries(chooseRebates(groups, accounts)).flatMap(([account, records]) =>
    records.map(({ rebateId, used }) => ({
      pkMaterial: accounts[account]!.material.pkMaterial,
      code: accounts[account]!.material.code,
      paper: 0,
      price: -used,
      masterUnitName: '公斤',
      masterNum: 1,
      assistUnitName: '公斤',
      measRate: 1,
      assistNum: 1,
      rebateId,
    })),
  )
}
