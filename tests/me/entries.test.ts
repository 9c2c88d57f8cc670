/*
 * Checks which services a dealer finds on his own page, depending on his rights, his factory, the
 * phone and the settings. One test writes out the full list for a dealer with every right; the
 * table after it names for each case only what is missing or added. Both get their labels from
 * sectionsOf through the two helpers. The last test belongs to another matter, the characters that
 * are taken out of a remark.
 */
import { expect, test, vi } from 'vitest'
import type { DealerUser } from '@/app/types'
import { plainRemark } from '@/features/me/appraisal'
import { sectionsOf } from '@/features/me/entries'
import { settings } from '@/settings'

/**
 * The sections need these two functions to be built, but no test here calls an entry.
 */
const actions = { openLoan: vi.fn(), appraise: vi.fn() }

interface Case {
  dealer?: DealerUser
  /** The sale type of the dealer's factory. With null he has no factory. */
  saleType?: unknown
  isIos?: boolean
  hasPolicies?: boolean
}

/**
 * Whatever a case leaves open gets the value of the dealer with every right. A default replaces
 * only undefined, so null still means no factory and an empty sale type stays empty. The cast lets
 * numbers through, since both 1 and '1' have to work.
 */
const sections = ({ dealer, saleType = '0', isIos = false, hasPolicies = true }: Case) =>
  sectionsOf(
    {
      dealer: { code: '0103000000', isShowPrice: '1', custFlag: '0', vjob: '2', isCanPolicy: '1', ...dealer },
      factory: saleType === null ? null : { code: '1', name: '', saleType: saleType as string },
      isIos,
      hasPolicies,
    },
    actions,
  )
/**
 * Makes one text of each section, with spaces between the labels. The comparison below splits at
 * these spaces, so a label may not contain one.
 */
const labels = (one: Case) => sections(one).map(({ entries }) => entries.map(({ label }) => label).join(' '))

// Here the order counts, of the sections as well as of the entries in them. The table below
// compares without it.
test('a dealer with every right finds all services of a factory that delivers, section by section', () => {
  expect(sections({}).map(({ title }) => title)).toEqual([
    '财务管理',
    '常用服务',
    '统计汇总',
    '门店助手',
    '赋能',
  ])
  expect(labels({})).toEqual([
    '我的余额 对账单 我的返利 我的发票 我的任务 税票信息 银行卡 建设银行 禾信云贷',
    '海运订单 我的收藏 厂家证照 库存上报 拜访单 政策申请 收货地址 站点信息 厂区参观 直通车 经销商入驻 质检报告 问题反馈通道',
    '同期销量 单品占比 订购统计',
    '产品宣传 门店管理 门店订单 活动商品',
    '闻雀 评价 智能助理',
  ])
})

/** Each row: a description, the case, and the services that it lacks (-) or adds (+), compared with the list above. */
test.each<[string, Case, string]>([
  ['an empty sale type delivers', { saleType: '' }, ''],
  ['goods are fetched at the plant', { saleType: 1 }, '-收货地址 -站点信息 +车辆档案 +本地提货'],
  ['plans are taken', { saleType: 2 }, '+报计划 -同期销量 -单品占比'],
  ['no factory', { saleType: null }, '-我的返利 -收货地址 -站点信息'],
  ['another sale type', { saleType: 3 }, '-我的返利 -收货地址 -站点信息'],
  [
    'no factory, with rebates all the same',
    { saleType: null, dealer: { code: '0890020000' } },
    '-海运订单 -拜访单 -收货地址 -站点信息',
  ],
  [
    'no prices',
    { saleType: 2, dealer: { isShowPrice: '0' } },
    '-我的余额 -对账单 -我的返利 -同期销量 -单品占比 -订购统计 -闻雀',
  ],
  ['by-products', { dealer: { code: '0901030000' } }, '-拜访单 +销量统计'],
  [
    'by-products that are fetched',
    { saleType: '1', dealer: { code: '0900000000' } },
    '-我的返利 -禾信云贷 -拜访单 -收货地址 -站点信息 +车辆档案 +本地提货 +销量统计',
  ],
  ['sales statistics', { dealer: { code: '0881000300' } }, '-海运订单 -拜访单 +销量统计'],
  ['an empty flag is no 0', { dealer: { custFlag: '' } }, '-拜访单'],
  ['another job', { dealer: { vjob: '1' } }, '-建设银行 -禾信云贷'],
  ['an iPhone', { isIos: true }, '-建设银行'],
  ['policies switched off', { hasPolicies: false }, '-政策申请'],
  ['no right to policies', { dealer: { isCanPolicy: undefined } }, '-政策申请'],
  [
    "a manager's account",
    { dealer: { code: '0999999999' } },
    '-禾信云贷 -拜访单 +销量统计 -银行卡 -收货地址 -经销商入驻',
  ],
])('%s', (_, one, difference) => {
  // The account of the last case stands second in the list, so an entry after the comma has to be
  // found too. The usual dealer is not in it.
  settings.wxManagerCodes = '0700000000,0999999999'
  const usual = labels({}).join(' ').split(' ')
  // A section without entries gives an empty text, which would otherwise count as a label.
  const shown = labels(one).join(' ').split(' ').filter(Boolean)
  // Compares in both directions: what the usual dealer has and this one lacks gets a minus, the
  // reverse a plus.
  const differences = [
    ...usual.filter((label) => !shown.includes(label)).map((label) => `-${label}`),
    ...shown.filter((label) => !usual.includes(label)).map((label) => `+${label}`),
  ]
  // Both sides are sorted, so a row may name its services in any order. A row with an empty text
  // expects no difference at all.
  expect(differences.sort()).toEqual(difference.split(' ').filter(Boolean).sort())
})

// Pictures go, together with their skin tone and the invisible characters that belong to them, and
// so do ①, → and ©. The 3 of the key 3️⃣ disappears with it, but a plain 3, # or * stays, although
// Unicode counts these among the emoji characters too.
test.each([
  ['准时👍🏽 送到☀️，电话①3️⃣→好©', '准时 送到，电话好'],
  ['3车#5 * 100%，很好！', '3车#5 * 100%，很好！'],
])('of "%s" the server gets "%s"', (typed, kept) => expect(plainRemark(typed)).toBe(kept))
