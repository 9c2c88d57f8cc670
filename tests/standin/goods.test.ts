/*
 * Sends requests for goods, classes, favourites, searches and the cart to a server made by
 * createStandin, and compares the answers with the data in its world. Requests go straight to
 * standin.answer, without the app's own clients. Each test creates its own server, so what one
 * test stores does not reach another.
 */
import { expect, test } from 'vitest'
import type { Goods } from '@standin/goodsData'
import { createStandin, type Standin } from '@standin/index'

const factoryCode = '99999'

/**
 * A body makes the request a JSON POST; without one it is a plain GET.
 */
async function ask(standin: Standin, path: string, body?: unknown) {
  const url = `http://x/sample/main${path}`
  const init = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) }
  const answer = await standin.answer(new Request(url, body ? init : undefined))
  return answer.json()
}

async function list(standin: Standin, path: string, query: Record<string, string>): Promise<Goods[]> {
  // URLSearchParams escapes the values, so a keyword such as %全麦粉& arrives as it was typed.
  const { res } = await ask(standin, `${path}?${new URLSearchParams(query)}`)
  return res.rows
}

test('the pages of a list hold every goods item exactly once', async () => {
  const standin = createStandin()
  const codes: string[] = []
  // The number of pages is unknown at first: 1 lets the loop begin, and each answer then sets the
  // real limit.
  for (let pageNo = 1, pages = 1; pageNo <= pages; pageNo++) {
    const { res } = await ask(standin, `/product/v1/newgoods/list?pageNo=${pageNo}&pageSize=10`)
    codes.push(...res.rows.map(({ code }: Goods) => code))
    pages = res.pages
  }
  // More than 60 items at 10 a page make at least seven pages, so the borders between pages are
  // really tested. The comparison below also covers the order of the items.
  expect(codes.length).toBeGreaterThan(60)
  expect(codes).toEqual(standin.world.goods.map(({ code }) => code))
  expect(new Set(codes).size).toBe(codes.length)
})

const newGoods = '/product/v1/newgoods/list'
const tagged = '/product/v1/goods/tag/list'
const isFlour = ({ code }: Goods) => code.startsWith('0201')

// The function in each row states the expected choice on its own, from the goods data. Price
// bounds include both ends, and a keyword of 200 followed by a code finds the goods with that
// code. A measRate of 20 parts large packs from small ones.
test.each<[string, Record<string, string>, (goods: Goods) => boolean]>([
  [newGoods, { newest: '1' }, ({ newest }) => newest === 1],
  [newGoods, { keyword: '%全麦粉&' }, ({ name }) => name.includes('%全麦粉&')],
  [newGoods, { keyword: '2000201019901' }, ({ code }) => code === '0201019901'],
  [newGoods, { pkMarbasclassCode: '0202' }, ({ code }) => code.startsWith('0202')],
  [
    newGoods,
    { pkMarbasclassCode: '0201', category: '大包装面粉' },
    (one) => isFlour(one) && one.measRate > 20,
  ],
  [newGoods, { category: '小包装面粉' }, (one) => isFlour(one) && one.measRate < 20],
  [newGoods, { lowPrice: '5', highPrice: '6.4' }, ({ listingPrice: yuan }) => yuan >= 5 && yuan <= 6.4],
  ['/product/v1/goods/historynew', {}, ({ isOrdered }) => isOrdered],
  [tagged, { type: 'history_material', name: '挂面' }, (one) => one.isOrdered && one.name.includes('挂面')],
  [tagged, { type: 'material', keyword: '高筋' }, ({ name }) => name.includes('高筋')],
])('%s with %o', async (path, filters, isWanted) => {
  const standin = createStandin()
  // A pageSize of -1 asks for all rows at once. The filters come last, so a row could replace one
  // of these defaults.
  const rows = await list(standin, path, { factoryCode, pageNo: '1', pageSize: '-1', ...filters })
  const sold = standin.world.goods.filter((goods) => goods.factoryCode === factoryCode)
  expect(rows.map(({ code }) => code)).toEqual(sold.filter(isWanted).map(({ code }) => code))
})

test('the classes lead to goods', async () => {
  const standin = createStandin()
  const { firstLevel } = (await ask(standin, `/product/v1/classify/firstLevelNew?factoryCode=10021`)).res
  // Walks down as a user would: a class without kinds, or a kind without goods, would be a dead
  // end in the app.
  for (const { code } of firstLevel) {
    const query = `factoryCode=10021&oneLevelCode=${code}`
    const { secondMap } = (await ask(standin, `/product/v1/classify/secondLevelNew?${query}`)).res
    expect(secondMap).not.toHaveLength(0)
    for (const kind of secondMap) {
      const rows = await list(standin, newGoods, { factoryCode: '10021', pkMarbasclassCode: kind.code })
      expect(rows).not.toHaveLength(0)
    }
  }
  const { thirdMap } = (await ask(standin, '/product/v1/classify/thirdLevel?secondLevelCode=0201')).res
  expect(thirdMap).not.toHaveLength(0)
})

test('the server remembers favourites, searches and cart lines', async () => {
  const standin = createStandin()
  // Starts from goods that are no favourite yet, so that the first check shows a real change.
  const [goods] = standin.world.goods.filter((one) => one.favoriteGoodsCode === '0')
  const { code: goodsCode } = goods
  const wanted = { customerCode: '1', goodsCode, factoryCode: goods.factoryCode }
  const detail = () => ask(standin, `/product/v1/goods/details?${new URLSearchParams(wanted)}`)

  await ask(standin, '/orderAssistant/v1/favorite/insert', wanted)
  expect((await detail()).res.favoriteGoodsCode).toBe('1')
  await ask(standin, '/orderAssistant/v1/favorite/delete', { ...wanted, goodsCodes: [goodsCode] })
  expect((await detail()).res.favoriteGoodsCode).toBe('0')

  await list(standin, newGoods, { keyword: '荞麦', pageNo: '1' })
  expect((await ask(standin, '/product/v1/goods/record')).res[0]).toBe('荞麦')

  await ask(standin, '/orderAssistant/v1/cart/insert', { ...wanted, goodsNum: 1 })
  // The doubled slash in the path and the number as text are intended: both requests must reach
  // the same cart line, and 1 + '2' has to give 3, not '12'.
  await ask(standin, '/orderAssistant/v1//cart/insert', { ...wanted, goodsNum: '2' })
  const unknown = await ask(standin, '/orderAssistant/v1/cart/insert', {
    ...wanted,
    goodsCode: 'x',
    goodsNum: 1,
  })
  const nothing = await ask(standin, '/orderAssistant/v1/cart/insert', { ...wanted, goodsNum: 0 })
  expect([unknown.msg, nothing.msg]).toEqual(['商品不存在或已下架', '商品数量不正确'])
  // The two refused requests have left no line behind.
  expect(standin.world.cart).toEqual([{ goodsCode, factoryCode: goods.factoryCode, goodsNum: 3 }])
})
