/*
 * Checks the functions that turn a template and a stored application into form elements, and the
 * filled form back into an application, without a screen or a server. `row` and `form` build
 * elements in the shape of a template, and `goodsOf` reduces a list of rows to its bare values for
 * comparison. The last test covers the chain of approvers, which is completed separately from the
 * form.
 */
import { expect, test } from 'vitest'
import {
  approvalChain,
  dropEmptyGoods,
  fillTemplate,
  readForm,
  readTemplate,
  type PolicyFormElement,
} from '@/features/finance/policies'

/**
 * A `nonempty` of 0 marks a value as required, as the cases of `readForm` show. The price has no
 * such mark and may stay empty.
 */
const row = (goodsName: string, goodsCode: string | undefined, price = ''): PolicyFormElement[] => [
  { name: 'goodsName', title: '产品', type: 'search', nonempty: 0, value: goodsName },
  { name: 'goodsCode', title: '编码', type: 'hidden', nonempty: 0, value: goodsCode },
  { name: 'price', title: '申请价', type: 'input', mode: 'digit', value: price },
]
/**
 * The tests rely on the positions: index 1 is the reason, index 2 the list of goods. The title has
 * no `name`, so it must not turn up in the application.
 */
const form = (reason: string, rows: PolicyFormElement[][], nonempty: number | string = 0) => [
  { type: 'title', title: '基本信息' },
  { name: 'reason', title: '原因', type: 'textarea', nonempty, value: reason },
  { name: 'newList', title: '申请政策', list: rows },
]
const goodsOf = ({ list }: PolicyFormElement) => list?.map((cells) => cells.map(({ value }) => value))

test('an application fills the form, whatever it lacks', () => {
  // The template has a single row. Two stored goods make two rows of it, and what the second lacks
  // becomes undefined instead of keeping the template's empty text.
  const template = form('', [row('', '')])
  const filled = fillTemplate(template, {
    ncPolicy: { reason: '降价' },
    newList: [{ goodsName: '特一粉', goodsCode: '1', price: 3.05 }, { goodsName: '挂面' }],
  })
  expect(filled[1].value).toBe('降价')
  expect(goodsOf(filled[2])).toEqual([
    ['特一粉', '1', 3.05],
    ['挂面', undefined, undefined],
  ])

  // Without stored goods the one empty row of the template stays, so the form still offers a row
  // to fill in.
  const bare = fillTemplate(template, { ncPolicy: {}, newList: [] })
  expect(bare[1].value).toBeUndefined()
  expect(goodsOf(bare[2])).toEqual([['', '', '']])
})

test('rows without goods go, those with an unknown code stay', () => {
  // The name decides, not the code: three of the five rows have no name and go, while 挂面 stays
  // although its code is undefined.
  const rows = [row('', ''), row('', ''), row('特一粉', '1'), row('', ''), row('挂面', undefined)]
  expect(goodsOf(dropEmptyGoods({ list: rows }))?.map(([name]) => name)).toEqual(['特一粉', '挂面'])
})

test('single values in a list are elements of their own', () => {
  const contact = { name: 'tel', title: '电话', type: 'input' }
  // The first `list` holds an element directly, the second holds rows, which are arrays. Only the
  // first is taken apart, so `tel` moves to the top level and `newList` keeps its rows.
  const template = [{ list: [contact] }, { name: 'newList', list: [row('', '')] }]
  expect(readTemplate(JSON.stringify(template)).map(({ name }) => name)).toEqual(['tel', 'newList'])
})

test('the form becomes an application', () => {
  const { application, fault } = readForm(form('降价', [row('特一粉', '1', '3.05')]))
  expect(fault).toBeUndefined()
  expect(application).toEqual({
    ncPolicy: { reason: '降价' },
    newList: [{ goodsName: '特一粉', goodsCode: '1', price: '3.05' }],
  })
})

// A fault in a row names the list and the cell, as in 请输入申请政策的产品. The price 1234.56 passes and
// 12345.67 does not. In the last case the reason is missing too, yet the format is reported, so it
// takes precedence over missing values.
test.each<[string, PolicyFormElement[], string | undefined]>([
  ['a missing value', form('', [row('特一粉', '1')]), '请输入原因'],
  ['one that was never there', [{ name: 'reason', title: '原因', nonempty: 0 }], '请输入原因'],
  ['one that is required by text', form('', [row('特一粉', '1')], '0'), '请输入原因'],
  ['one that is not required', form('', [row('特一粉', '1')], 1), undefined],
  ['a row without goods', form('降价', [row('特一粉', '1'), row('', '')]), '请输入申请政策的产品'],
  ['goods without a code', form('降价', [row('特一粉', '')]), undefined],
  ['seven digits', form('降价', [row('特一粉', '1', '1234.56')]), undefined],
  ['more digits, told first', form('', [row('特一粉', '1', '12345.67')]), '申请政策的申请价输入格式不正确'],
])('%s', (_, elements, text) => {
  expect(readForm(elements).fault?.text).toBe(text)
})

test('the dealer and his salesman take the first steps; tagged steps lose their last person once', () => {
  const people = (...ids: string[]) => ids.map((id) => ({ id, name: id }))
  // The dealer replaces the first person of the first step, the salesman that of the second, where
  // `b` stays. A filled `tagList` or a `utype` of 5 makes a step lose its last person. The third
  // step has both and still loses one, which leaves `c`.
  const chain = [
    { peoList: people(''), tagList: null, level: 7 },
    { peoList: people('', 'b'), utype: 2 },
    { peoList: people('c', ''), tagList: ['经理'], utype: 5 },
    { peoList: people('d', ''), utype: 5 },
    { peoList: people('e', 'f'), utype: 3 },
  ]
  const completed = approvalChain(chain, { id: 'dealer', name: '裕丰' }, { id: 'salesman', name: '李业务' })
  expect(completed[0]).toEqual({ peoList: [{ id: 'dealer', name: '裕丰' }], tagList: null, level: 7 })
  expect(completed.map(({ peoList }) => peoList!.map(({ id }) => id))).toEqual([
    ['dealer'],
    ['salesman', 'b'],
    ['c'],
    ['d'],
    ['e', 'f'],
  ])
})
