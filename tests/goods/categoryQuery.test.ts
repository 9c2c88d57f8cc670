/*
 * Checks how the state of the goods page becomes a request, a log text and a valid price.
 * categoryQuery picks the path, the parameters and whether a single page is asked for. The cases
 * start from one plain state and lay their changes over it, so an expected query shows what a
 * choice adds or takes away.
 */
import { expect, test } from 'vitest'
import {
  categoryQuery,
  choiceText,
  cutPrice,
  type CategoryState,
  type GoodsTag,
} from '@/features/goods/categoryQuery'

const flour: CategoryState = {
  firstTypeName: '面粉',
  secondTypeName: '全部',
  secondTypeCode: '0201',
  keyword: '',
  hasPriceSearch: false,
  lowPrice: '',
  highPrice: '',
}
const large = { secondTypeName: '大包装', secondTypeCode: '020198' }
const prices = { hasPriceSearch: true, lowPrice: '5', highPrice: '' }
const tag: GoodsTag = {
  label_name: '高筋',
  keyword: '高筋粉',
  type: 'material',
  field: 'name',
  field_matching: 'like',
}
/**
 * This type of tag asks for 100 goods in a single page. The test finds its case by identity, so
 * the row must use this very object.
 */
const ordered = { ...tag, type: 'history_material' }

const list = { pageSize: 10, keyword: '', pkMarbasclassCode: '0201' }
const tagged = {
  pageSize: 10,
  pkMarbasclassCode: '0201',
  name: '',
  keyword: '高筋粉',
  type: 'material',
  field: 'name',
  fieldMatching: 'like',
}

// A scan drops the class, the prices and the tag, but keeps the category of a package. With a tag,
// keyword holds the tag's own word and the typed one moves to name. The category is the second
// name put before the first: 大包装 + 面粉.
test.each<[string, Partial<CategoryState>, boolean, object]>([
  ['a class', {}, false, list],
  ['a keyword', { keyword: '馒头' }, false, { ...list, keyword: '馒头' }],
  ['a package', large, false, { ...list, pkMarbasclassCode: '020198', category: '大包装面粉' }],
  ['a price', prices, false, { ...list, lowPrice: '5', highPrice: '' }],
  ['a scan', { keyword: '690' }, true, { pageSize: 10, keyword: '690' }],
  [
    'a scan with everything chosen',
    { ...large, ...prices, tag, keyword: '690' },
    true,
    { pageSize: 10, keyword: '690', category: '大包装面粉' },
  ],
  [
    'a search from the service class',
    { secondTypeCode: 'service-all', keyword: '馒头' },
    false,
    { pageSize: 10, keyword: '馒头' },
  ],
  ['a tag', { tag }, false, tagged],
  [
    'a tag with everything chosen',
    { ...large, ...prices, tag, keyword: '馒头' },
    false,
    {
      ...tagged,
      pkMarbasclassCode: '020198',
      name: '馒头',
      category: '大包装面粉',
      lowPrice: '5',
      highPrice: '',
    },
  ],
  [
    'the tag of what was ordered',
    { tag: ordered },
    false,
    { ...tagged, type: 'history_material', pageSize: 100 },
  ],
])('%s is asked for', (_, state, isScanned, query) => {
  const asked = categoryQuery({ ...flour, ...state }, isScanned)
  expect(asked.query).toEqual(query)
  expect(asked.path).toBe('type' in query ? '/product/v1/goods/tag/list' : '/product/v1/newgoods/list')
  expect(asked.isOnePage).toBe(state.tag === ordered)
})

test('the log names what was chosen', () => {
  expect(choiceText(flour)).toBe('面粉-全部')
  expect(choiceText({ ...flour, ...large, tag, keyword: '馒头' })).toBe('面粉-大包装-高筋_馒头')
})

// Digits after the third decimal are cut off, not rounded: 12.3456 gives 12.345. The text is kept
// up to where it stops being a price, so a point at the end survives while typing, and a bad start
// leaves nothing.
test.each([
  ['12.3456', '12.345'],
  ['5.', '5.'],
  ['1.2.3', '1.2'],
  ['07元', '07'],
  ['.5', ''],
  ['-5', ''],
])('the price %s becomes %s', (typed, price) => expect(cutPrice(typed)).toBe(price))

test('a price of the cart may start with its point', () => {
  expect(cutPrice('.5678', true)).toBe('.567')
  expect(cutPrice('元5', true)).toBe('')
})
