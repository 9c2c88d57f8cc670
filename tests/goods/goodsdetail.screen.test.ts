import type { Goods } from '@standin/goodsData'
import type { Fault, Standin } from '@standin/index'
import { sampleWorld, type World } from '@standin/world'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { watch } from 'vue'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import type { DealerUser } from '@/app/types'
import { feedback } from '@/platform/feedback'
import { closePage, openPage, openPages, topPage, type PageQuery } from '@/platform/pages'
import { screen, startApp } from '../support/startApp'
import { stubPages } from '../support/stubPages'
import { holdAnswer } from '../support/holdAnswer'
import { retry } from '../support/openScreen'

/**
 * These goods are counted in pallets (paper '1'), so a quantity of 1 means 40 bags.
 */
const flourInPallets = '0201019901'
const flourWithRebate = '0201019903'
/**
 * The name of these goods holds % and &, which must reach the heading and the order form
 * unchanged.
 */
const flourWithPercentSign = '0201039916'

/**
 * The doubled slash is part of the path that the page asks for. Failures, held answers and the
 * lookup of requests use this same text, so it has to match exactly.
 */
const cartPath = '/orderAssistant/v1//cart/insert'
// The tab bar under the page may have a button of the same name. The page's own button is the last one.
const button = (name: string) => page.getByRole('button', { name, exact: true }).last()
const quantity = () => page.getByRole('textbox', { name: '数量' })
const text = () => screen().element().textContent!.replace(/\s+/g, ' ')
const notice = () => feedback.notice?.text

/** The order forms and chats that were opened from the goods page. They are stubs here. */
const { opened } = stubPages((path) => /order|chatpage/.test(path))

interface Options {
  code?: string
  goods?: Partial<Goods>
  saleType?: number
  dealer?: Partial<DealerUser>
  world?: Partial<World>
  query?: PageQuery
  /** How the server fails when the page asks for the goods. */
  fault?: Fault
  /**
   * Runs when the app has started but the goods page is not open yet: the place to change global
   * data or to hold an answer.
   */
  before?: (standin: Standin) => unknown
}

/** Opens the page of a goods item for a dealer with a single factory. */
async function openDetail({ code = flourWithRebate, saleType = 2, fault, ...options }: Options = {}) {
  // The notice of the sample world is removed unless a test brings its own.
  const world: World = { ...sampleWorld(), notice: undefined, ...options.world }
  // Changes the goods inside the world, so the server answers with them. For a code that is not in
  // the world the changes go into a throwaway object.
  Object.assign(world.goods.find((goods) => goods.code === code) ?? {}, options.goods)
  const [factory] = world.dealer.factoryAndSale!
  // Emptied in place, because the stubs keep adding to this same array.
  opened.length = 0
  const dealer = { factoryAndSale: [{ ...factory, saleType }], ...options.dealer }
  const standin = await startApp({ world, dealer })
  // The start of the app sets the factory and the salesman chat by itself. Waiting for both keeps
  // it from overwriting what before sets next.
  await expect.poll(() => globalData.factory?.code).toBe('99999')
  await expect.poll(() => globalData.hasSalesmanChat).toBe(Boolean(world.salesman))
  options.before?.(standin)
  // Set after the start, so that a failure limited to one time is not used up before the page
  // opens.
  if (fault) standin.fail('/product/v1/goods/details', fault)
  await openPage('pages/goods/goodsdetail/goodsdetail', { goodsCode: code, ...options.query })
  // Waits for the request, not for its answer. A test can therefore hold the answer and still get
  // here.
  await expect.poll(() => standin.asked('/product/v1/goods/details')).toHaveLength(1)
  // A function, so that a test can poll it while further log entries arrive.
  const logged = () =>
    standin
      .asked('/operation/log/insert')
      .map(({ body }) => body as Record<string, string>)
      .filter(({ clickName }) => clickName === '商品详情')
      .map(({ pageName }) => pageName)
  return { standin, logged }
}

test('goods counted in pallets: the sums follow the quantity, which goes into the cart once', async () => {
  const { standin, logged } = await openDetail({ code: flourInPallets })
  await expect.poll(text).toContain('￥3.28/公斤￥82/袋')
  expect(text()).toContain('40袋(40袋/托)')

  // The typed text replaces the 1 in the field, and the point is dropped. Three pallets are 3 × 40
  // = 120 bags, 120 × 82 = 9840 yuan and 120 × 25 = 3000 kg.
  await quantity().click()
  await userEvent.keyboard('3.')
  await expect.poll(text).toMatch(/120袋\(40袋\/托\).*¥9840\.00元.*3000\.000公斤/)

  // Holding the answer keeps the first request open during the second tap of the double tap.
  const arrive = holdAnswer(standin, cartPath)
  await button('加入购物车').dblClick()
  // One more tap right after the answer still counts as the second of a double tap.
  const add = button('加入购物车').element() as HTMLElement
  watch(notice, () => setTimeout(() => add.click()), { once: true })
  await arrive()
  await expect.poll(notice).toBe('已加入购物车')
  expect(standin.asked(cartPath).map(({ body }) => body)).toEqual([
    { customerCode: '0881230300', factoryCode: '99999', goodsCode: flourInPallets, goodsNum: 3, paper: '1' },
  ])
  // The log has several entries for the cart button although a single request went out: what is
  // logged does not depend on what is sent.
  await expect.poll(logged).toEqual(['输入框修改时', ...Array<string>(4).fill('加入购物车')])
})

test('a field with 0 is emptied, and nothing can be ordered then', async () => {
  const { standin } = await openDetail()
  await expect.poll(text).toContain('0.025托(40袋/托)')
  await quantity().fill('0')
  // The tap makes the page check the field: 0 is refused and the field becomes empty, which then
  // counts as 0.
  await button('加入购物车').click()
  await expect.element(quantity()).toHaveValue('')
  expect(notice()).toBe('商品信息不正确')
  await button('立即购买').click()
  expect(notice()).toBe('商品数量不允许为0')
  expect(text()).toMatch(/\+0托.*¥0\.00元/)

  // From the empty field two taps give 2. Two bags of 90.5 are 181; 3% of that is 5.43, which
  // leaves 175.57.
  for (const name of ['增加', '增加']) await button(name).click()
  await expect.poll(text).toContain('返利金额：5.43元返点后金额175.57元')
  await button('减少').click()
  await expect.element(quantity()).toHaveValue('1')
  expect([standin.asked(cartPath), opened]).toEqual([[], []])
})

// One bag of 3000 is 0.00033 pallets, shown as 0.000. Buying at once refuses such an amount, while
// the cart takes the bag.
test('less than a thousandth of a pallet goes into the cart, but into no order form', async () => {
  await openDetail({ goods: { thsl: 3000 } })
  await expect.poll(text).toContain('0.000托(3000袋/托)')
  await button('立即购买').click()
  expect(notice()).toBe('商品数量不允许为0')
  await button('加入购物车').click()
  await expect.poll(notice).toBe('已加入购物车')
  expect(opened).toEqual([])
})

// Sale types 0 and 2 share a form that gets the whole factory as seller. The form of type 1 gets
// just its code and name.
test.each([
  [0, 'pages/order/nonlocalconfirm/nonlocalconfirm', { seller: expect.objectContaining({ code: '99999' }) }],
  [
    1,
    'pages/order/confirmorder/confirmorder',
    { factoryCode: '99999', factoryName: '河北青麦湾面业有限公司' },
  ],
  [2, 'pages/order/nonlocalconfirm/nonlocalconfirm', { seller: expect.objectContaining({ code: '99999' }) }],
])('buying at once with sale type %i opens %s', async (saleType, path, factory) => {
  await openDetail({ code: flourWithPercentSign, saleType })
  await expect.element(page.getByRole('heading', { name: '青麦湾100%全麦粉&麦胚' })).toBeVisible()
  await quantity().fill('12')
  // A double tap must open a single order form. The sums it gets are 12 × 16 = 192.00 and 12 × 2.5
  // = 30.000 kg, as texts with fixed decimals.
  await button('立即购买').dblClick({ delay: 40 })
  await expect.poll(() => opened).toHaveLength(1)
  expect(opened[0]).toEqual({
    path,
    query: {
      ...factory,
      goodslist: [
        {
          material: expect.objectContaining({
            pkMaterial: `pk-${flourWithPercentSign}`,
            name: '青麦湾100%全麦粉&麦胚',
            bigCount: '0.030',
            rebateAfterMoney: '0.00',
          }),
          materialCode: flourWithPercentSign,
          isSelect: true,
          count: 12,
          paper: '0',
          price: 16,
          totalMeasRate: '30.000',
          money: '192.00',
        },
      ],
    },
  })
})

test('the favourite mark changes with the answer alone', async () => {
  const { standin } = await openDetail()
  const insertPath = '/orderAssistant/v1/favorite/insert'
  await expect.element(button('收藏')).toBeEnabled()
  // The refusal must leave the mark off. As it fails one time, the next tap goes through.
  standin.fail(insertPath, { code: 5, msg: '收藏已满', times: 1 })
  await button('收藏').click()
  await expect.poll(notice).toBe('收藏已满')
  await expect.element(button('收藏')).toHaveAttribute('aria-pressed', 'false')
  await button('收藏').click()
  await expect.element(button('收藏')).toHaveAttribute('aria-pressed', 'true')
  await button('收藏').click()
  await expect.element(button('收藏')).toHaveAttribute('aria-pressed', 'false')
  // The deletion takes a list of codes, even for a single item.
  expect(standin.asked('/orderAssistant/v1/favorite/delete')[0].body).toEqual({
    customerCode: '0881230300',
    factoryCode: '99999',
    goodsCodes: [flourWithRebate],
  })
})

test('the cart tells a refusal and a lost request, takes the next one, and is a tap away', async () => {
  const { standin } = await openDetail()
  await expect.element(button('收藏')).toBeEnabled()
  // A lost request may still have reached the server, so the notice leaves the result open. A
  // status of 500 is an answer, and the notice says plainly that it failed.
  standin.fail(cartPath, { network: true, times: 1 })
  await button('加入购物车').click()
  await expect.poll(notice).toBe('请求超时，可能已加入购物车')
  standin.fail(cartPath, { status: 500, times: 1 })
  await button('加入购物车').click()
  await expect.poll(notice).toBe('请求出错')
  await button('加入购物车').click()
  await expect.poll(notice).toBe('已加入购物车')
  // One entry with the quantity 1 shows that the two failed attempts added nothing and did not
  // block the third.
  expect(standin.world.cart).toEqual([{ goodsCode: flourWithRebate, factoryCode: '99999', goodsNum: 1 }])

  // The tab pages that are open now must still be open after the change to the cart: going there
  // may not close them.
  const tabs = openPages.value.filter(({ route }) => route.isTab)
  await button('购物车').click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/shopcart/shopcart')
  expect(openPages.value).toEqual(expect.arrayContaining(tabs))
})

test('the goods stay those of their factory, at its prices of today', async () => {
  const { standin } = await openDetail()
  await expect.poll(text).toContain('￥3.62/公斤')
  // On a page above, the dealer has copied an order of another factory, which is the current one now. The server has
  // refused this order, since prices had changed.
  globalData.factory = { code: '10035', name: '满洲里麦湾粮油有限公司', saleType: 0 }
  standin.world.goods.find(({ code }) => code === flourWithRebate)!.listingPrice = 3.7
  // Makes the page ask for its goods again. It must do so for the factory it was opened with, not
  // for the current one.
  noteChange('orders')
  await expect.poll(text).toContain('￥3.7/公斤')
  await button('加入购物车').click()
  await button('收藏').click()
  await expect.element(button('收藏')).toHaveAttribute('aria-pressed', 'true')
  const asked = ['/product/v1/goods/details', cartPath, '/orderAssistant/v1/favorite/insert']
    .flatMap((path) => standin.asked(path))
    .map(({ query, body }) => ({ ...query, ...(body as object) }))
  // The four requests are two for the goods, at the opening and after the change, one for the cart
  // and one for the favourite.
  expect(asked.map(({ factoryCode }) => factoryCode)).toEqual(Array(4).fill('99999'))
})

test.each(['加入购物车', '收藏', '立即购买'])(
  'who has chosen no factory yet chooses one before %s, and sees what the goods cost there',
  async (name) => {
    // The app has chosen its single factory during the start, so it is taken away again before the
    // page opens.
    const { standin } = await openDetail({ before: () => (globalData.factory = null) })
    await expect.element(button('收藏')).toBeEnabled()
    await button(name).click()
    await button('河北青麦湾面业有限公司 (麦湾)').click()
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    // The first request goes out with an empty factory code. The choice must bring a second one,
    // since prices belong to a factory.
    await expect
      .poll(() => standin.asked('/product/v1/goods/details').map(({ query }) => query.factoryCode))
      .toEqual(['', '99999'])
    await expect.element(button('收藏')).toBeEnabled()
    await button('加入购物车').click()
    await expect.poll(notice).toBe('已加入购物车')
    expect(standin.world.cart).toMatchObject([{ factoryCode: '99999' }])
    // The tap that led to the choice is not carried out afterwards: the dealer sees the new price
    // first and taps again. So 立即购买 opens no order form here.
    expect(opened).toEqual([])
  },
)

test('the salesman gets a card of the goods', async () => {
  const salesman = { ...sampleWorld().salesman!, salesmanName: '欧阳业务员' }
  await openDetail({ world: { salesman } })
  await expect.element(button('收藏')).toBeEnabled()
  // The button bears the first three characters of the salesman's name, while the chat gets the
  // full name.
  await button('欧阳业').click()
  await expect.poll(() => opened).toHaveLength(1)
  expect(opened[0].query).toEqual({
    info: expect.objectContaining({ username: '60021', nickName: '欧阳业务员', type: 3 }),
    messageGoods: {
      type: 'goods',
      name: '青麦湾雪花粉',
      materialSpec: '25kg/袋',
      imgUrl: `/sample/images/goods/${flourWithRebate}.png`,
      price: '¥3.62/公斤',
    },
  })
})

test('a dealer without prices sees rebates; without a salesman the way home stands first', async () => {
  await openDetail({
    dealer: { isShowPrice: '0' },
    world: { salesman: undefined },
    query: { hidefavorite: 'true' },
  })
  // One bag costs 3.62 × 25 = 90.5, and 3% of it is 2.715. The price of a kilogram after the
  // rebate is 3.62 × 0.97 = 3.511.
  await expect.poll(text).toContain('返点3%返利金额 2.715元返后单价3.511/公斤')
  expect(text()).not.toMatch(/[￥¥]|返点后金额/)
  await expect.element(button('收藏')).not.toBeInTheDocument()
  await button('首页').click()
  await expect.poll(() => topPage.value?.route.path).toBe('pages/indexproduct/indexproduct')
})

test('goods that did not come can neither be ordered nor sent to the salesman, but asked for again', async () => {
  const { standin } = await openDetail({ fault: { code: 1, msg: '商品不存在或已下架', times: 1 } })
  await expect.poll(notice).toBe('商品不存在或已下架')
  expect(text()).not.toMatch(/[￥¥]/)
  // The taps run in this order, so the notice checked below comes from 立即购买. The tap on the
  // salesman must neither open a chat nor put up a notice of its own.
  for (const name of ['加入购物车', '立即购买', '李业务']) await button(name).click()
  expect(notice()).toBe('商品数量不允许为0')
  await expect.element(button('收藏')).toBeDisabled()
  expect([standin.asked(cartPath), opened]).toEqual([[], []])

  await retry()
  await expect.element(page.getByRole('heading', { name: '青麦湾雪花粉' })).toBeVisible()
})

test('a tap on a picture shows it in full, a broken one as the default picture', async () => {
  const { logged } = await openDetail({ goods: { imgUrls: ['data:image/png,broken', ''] } })
  const picture = () => button('放大图 1').element().querySelector('img')!
  // The broken address is replaced after the picture fails to load, hence the polling.
  await expect.poll(() => picture().getAttribute('src')).toContain('default_goods.png')
  await button('放大图 1').click()
  await expect.element(page.getByRole('dialog', { name: '图片预览' })).toBeVisible()
  await expect.poll(logged).toEqual(['放大图'])
})

test('分享 opens the poster editor on the goods; a page opened for a poster waits for them', async () => {
  const editor = page.getByText('点击相应信息位置即可修改')
  // Filled in by before, because the server exists only once openDetail has started the app.
  let arrive = async () => {}
  const { standin } = await openDetail({
    query: { isShowPoster: 1 },
    before: (server) => (arrive = holdAnswer(server, '/product/v1/goods/details')),
  })
  // While the goods are on their way the loading notice stays. It must be gone when the editor
  // opens.
  await expect.poll(notice).toBe('加载中...')
  await arrive()
  await expect.element(editor).toBeVisible()
  expect(notice()).toBeUndefined()

  await closePage()
  await openPage('pages/goods/goodsdetail/goodsdetail', { goodsCode: flourInPallets })
  await button('分享').click()
  await expect.element(editor).toBeVisible()
  await expect
    .poll(() =>
      standin.asked('/operation/log/insert').map(({ body }) => (body as { pageName: string }).pageName),
    )
    .toContain(`点击生成宣传图按钮-pk-${flourInPallets}`)
})
