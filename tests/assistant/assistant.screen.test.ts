import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import type { World } from '@standin/world'
import { holdAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, stack, tapIn, text } from '../support/openScreen'
import { screen } from '../support/startApp'

const path = 'firstPages/assistant/assistant'
const service = '/dev/my/data/v1/merchant/wechat/salesman'
/** The dealer's name is left empty. As a watermark it would stand among the texts that the tests read. */
const dealer = { now: new Date(2027, 0, 20), dealer: { loginUserName: '' } }
const sells = (saleType: string) => (world: World) =>
  (world.dealer.factoryAndSale![0].saleType = saleType) && undefined

const field = () => page.getByPlaceholder('请输入...')

async function ask(question: string) {
  await field().fill(question)
  await userEvent.keyboard('{Enter}')
}

/**
 * Reads the log anew at each call, so that polling sees entries that were added or replaced since.
 */
const items = () => [...screen().element().querySelectorAll('[role=log] > *')]

/** The texts of the talk with the assistant, one for each question and each answer. */
const entries = () => items().map((item) => item.textContent!.replace(/\s+/g, ''))
/**
 * Right after a question this may still be the question itself, so tests poll it and don't read it
 * once.
 */
const latest = () => entries().pop()
/**
 * Looks only in the last entry, since earlier answers may have buttons of the same name. The entry
 * is passed as a function, so it is looked up when `tapIn` asks for it.
 */
const inLatest = (name: string) => tapIn(() => items().pop()!, name)

const helped = '小麦帮到您了吗？'
const menu = '证照返利任务余额发票订单'
const classes = '面粉挂面面片副产品预拌粉促销品'

test('each type of answer has its text, its cards and its way on', async () => {
  await openScreen(path, {}, { ...dealer, adjust: sells('0') })
  const answers: [question: string, shown: RegExp | string][] = [
    [
      '1',
      /^快看看本月余额吧~石家庄裕丰粮油商行上月余额：.*本月使用金额：48040\.00元本月余额：[\d.]+元看历史小麦帮到您了吗？$/,
    ],
    ['2', /^快看看上个月的返利情况吧.*类型：销售返利返利部分：.*返利余额：.*看历史小麦帮/],
    ['3', '点击我跳转到购物车'],
    ['4', /^快来看看收藏了哪些好东西吧!青麦湾特一粉25kg\/袋￥3.24\/公斤.*小麦帮/],
    ['5挂面', '您是否想买和5挂面相关的商品？是的不是'],
    ['6', /^小麦已为您查询到最新的订单信息单号：DD\d+日期：2027-.*单看其他小麦帮/],
    ['7', `小麦已为您查询出所有商品分类~${classes}`],
    ['8', `小麦查询到您当前排名为12已超过86%的合伙人!${helped}`],
    ['9', /^快来看看本月的任务吧！面粉任务量：30吨已完成：21吨剩余：9吨.*看历史小麦帮/],
    ['10', '您是否想买和10相关的商品？是的不是'],
    ['11', /^快来看看小麦为您挑选的新品吧!/],
    ['13', /^快来看看本月的发票信息吧!.*车号：.*看历史/],
    ['14', /^快看看您本月的对账单吧.*金额（元）：.*业务日期：2027-01-\d\d.*看历史/],
    ['15', /^小麦已为您查询出地址信息!王裕丰13912345678石家庄市长安区粮食市场12号/],
    ['16挂面', '小麦已为您查询出此分类下的子分类全部原味挂面鸡蛋挂面'],
    ['17', /^快来看看我为您查询出的历史购买商品吧!/],
    ['18', /^您的业务员是李业务/],
    ['19', '点击我查看证照详细信息,还可以预览和下载哦~'],
    ['20', /^您好，我是小麦/],
  ]
  // The next question waits until the answer to this one has come; otherwise `latest` could show
  // the answer to another question.
  for (const [question, shown] of answers) {
    await ask(question)
    await expect.poll(latest).toMatch(shown)
  }
  // Each new answer takes these buttons away from the answer before it.
  expect(text().match(/看历史|看其他|是的/g)).toBeNull()
})

test('choices lead on: from the tasks to those of a year, from a class to its goods, page by page', async () => {
  const standin = await openScreen(path, {}, { ...dealer, factory: '99999', adjust: sells('0') })
  await button('任务').click()
  await expect.poll(latest).toContain('看历史')
  await inLatest('看历史')
  await inLatest('^全年$')
  await expect.poll(latest).toMatch(/^快来看看全年月的任务吧！/)

  await ask('7')
  await inLatest('^面粉$')
  await inLatest('^子分类$')
  await inLatest('^全部$')
  await expect.poll(latest).toMatch(/特一粉.*查看更多>>/)
  // Only the first request for the second page fails. The button for more then offers the retry,
  // which must ask for the same page again.
  standin.fail('/product/v1/newgoods/list', { network: true, times: 1 })
  await inLatest('查 看 更 多 >>')
  await inLatest('加载失败，点此重试')
  await expect.poll(latest).toMatch(/黑全麦粉5kg\/袋￥6.8\/公斤小麦帮/)
  // The last three requests are page 1, the failed page 2 and its repetition. A retry that counted
  // on would end with 3.
  expect(
    standin
      .asked('/product/v1/newgoods/list')
      .map(({ query }) => query.pageNo)
      .slice(-3),
  ).toEqual(['1', '2', '2'])
})

// Sale types 1 and 2 both leave out 返利 and 任务, but only type 1 is also refused the balance. The
// empty type gets the whole menu.
test.each([
  ['1', '证照余额发票订单', '小麦没有给您查询出余额信息,小麦还可以为您做这些~证照余额发票订单'],
  ['2', '证照余额发票订单', /^快看看本月余额吧~/],
  ['', menu, /^快看看本月余额吧~/],
])('with sale type "%s" 小麦 offers %s', async (saleType, topics, balance) => {
  const standin = await openScreen(path, {}, { ...dealer, adjust: sells(saleType) })
  const refused = saleType === '1'
  await expect.poll(text).toContain(`${topics}问：`)
  await ask('余额')
  await expect.poll(latest).toMatch(balance)
  // For a refused sale type, these subjects too are answered with the topics that are left. The
  // other types skip the loop.
  for (const subject of refused ? ['返利', '对账单', '任务', '地址'] : []) {
    await ask(subject)
    await expect.poll(latest).toBe(`小麦没有给您查询出${subject}信息,小麦还可以为您做这些~${topics}`)
  }
  // A refusal is decided without asking the server, so no balance request may be found.
  expect(standin.asked('/orderAssistant/v1/balance/query')).toHaveLength(refused ? 0 : 1)
})

test('a late answer stays with its question, and what is typed meanwhile stays in the field', async () => {
  const standin = await openScreen(path, {}, dealer)
  // Keeps back the answer to the first question until `arrive` is called, so that the second
  // question is answered first.
  const arrive = holdAnswer(standin, `${service}/cusroobtQuestion`)
  await ask('想买 挂面')
  await ask('你好')
  await expect.poll(latest).toContain(helped)
  await field().fill('还有')
  arrive()
  const late = '您是否想买和想买挂面相关的商品？是的不是'
  // The late answer stands directly below its own question, not at the end. The blank in 想买 挂面 is
  // missing here because `entries` removes all white space.
  await expect.poll(entries).toEqual(['想买挂面', late, '你好', expect.stringContaining('小麦')])
  await expect.element(field()).toHaveValue('还有')

  await button('是的').click()
  await expect.poll(latest).toMatch(/^快看看小麦为您查询的与想买挂面相关的商品吧青麦湾清水挂面/)
  // The answer repeats the whole question, but the search gets only 挂面, the part after 想买.
  expect(standin.asked('/product/v1/newgoods/list').pop()!.query.keyword).toBe('挂面')
  await inLatest('^没有帮助$')
  await button('发票').click()
  await expect.poll(latest).toContain(helped)
  // The name is anchored because 没有帮助 contains 有帮助.
  await inLatest('^有帮助$')
  // Each review carries the id of its own question: q-1 for the typed one, and an empty id for 发票,
  // which was asked with a button. 没有帮助 is sent as 0 and 有帮助 as 1.
  await expect
    .poll(() => standin.asked(`${service}/cusroobtReview`).map(({ body }) => body))
    .toEqual([
      { questionId: 'q-1', isRight: '0' },
      { questionId: '', isRight: '1' },
    ])
})

test('what could not be loaded can be asked for again, and never reads as nothing', async () => {
  const standin = await openScreen(path, {}, dealer)
  await button('发送').click()
  expect(notice()).toBe('您还没有问问题呢')

  // If the question itself fails, the assistant says that it didn't understand and offers its
  // topics. If the data for an understood question fails, as below, the entry offers a retry
  // instead.
  standin.fail(`${service}/cusroobtQuestion`, { network: true, times: 1 })
  await ask('余额')
  await expect.poll(latest).toMatch(/^小麦没有听懂您在说什么,小麦可以帮您做这些~证照/)

  standin.fail('/orderAssistant/v1/balance/getInvoice', { status: 500, times: 1 })
  await ask('发票')
  await expect.poll(latest).toBe('加载失败，点此重试')
  await page.getByText('加载失败，点此重试').click()
  // The retry puts the invoices where the failure stood, as the last entry.
  await expect.poll(latest).toMatch(/^快来看看本月的发票信息吧!/)
  await inLatest('看历史')
  await expect.poll(stack).toEqual([path, 'firstPages/my/myinvoice/myinvoice'])
})
