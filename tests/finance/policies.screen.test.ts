import type { Fault, Standin } from '@standin/index'
import { queries } from '@standin/queries'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack, openPage } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, pick, question, retry, stack, text } from '../support/openScreen'

const list = 'firstPages/my/policy/policylist/policylist'
const form = 'firstPages/my/policy/addpolicy/addpolicy'
const confirmation = 'firstPages/my/policy/confirmpolicy/confirmpolicy'
const detail = 'firstPages/my/policy/policydetail/policydetail'

const service = '/dev/my/data/v1/merchant/wechat/policy'
const templatePath = `${service}/inquireDataPolicy`
const submitPath = `${service}/inquireSubmitPolicy`
const storedPath = '/dev/my/data/v1/merchant//wechat/policy/inquirePolicy'
const savePath = '/dev/my/data/v1/merchant//wechat/policy/savePolicy'
const salesmanPath = '/salesman/getSalesmanInformation'

/**
 * A request with this fault gets no answer at all, whereas a fault with a `code` is an answer that
 * refuses. The app words the two differently: a loss is told as 请求超时, a refusal by a message about
 * the step that failed. Spread `times: 1` into it if a later try has to succeed.
 */
const lost = { network: true } as const
/**
 * Holds characters with a meaning in URLs and in JSON, and a line break. The text travels from the
 * form to the server, the confirmation and back, so a step that passes it on unescaped would cut
 * or change it.
 */
const reason = '50% & "a=b"#\n降价'
/**
 * Without `exact` a name would also match longer names that contain it. If several fields share
 * the name, as the prices of several rows do, the one latest in the document is taken.
 */
const field = (name: string) => page.getByRole('textbox', { name, exact: true }).last()
const save = () => button('保存并提交').click()
const confirm = () => button('确认').click()

/**
 * Chooses goods for one row, counted from 1. Without a name it just accepts the goods that the
 * list proposes, which are those chosen last.
 */
async function chooseGoods(row: number, name?: string) {
  await button(/^产品名称/, page.getByRole('group', { name: `产品${row}` })).click()
  if (name) {
    // Types all but the first character, such as 麦湾雪花粉 for 青麦湾雪花粉, so the search has to find goods
    // by a part of their name that is not its beginning.
    await page.getByPlaceholder('请输入产品名称').fill(name.slice(1))
    await button(name).first().click()
    // The choice has closed the list of goods. The search button opens the list again, and the goods stay chosen.
    await button('搜索').click()
  }
  await button('确定').click()
}

/** Opens the application form over the list of applications, and fills in everything except the reason. */
async function openForm() {
  const standin = await openScreen(list)
  await openPage(form)
  await field('联系电话').fill('13912345678')
  // This tap unfolds the rows of goods, which `chooseGoods` needs to reach. Another tap folds them
  // again, as the first test does on purpose.
  await button('申请政策').click()
  await chooseGoods(1, '青麦湾雪花粉')
  await field('申请价').fill('3.05')
  await pick('开始日期')
  return standin
}

/** Opens the page that confirms an application, with the query that the form would give it. */
async function openConfirmation(before: (standin: Standin) => unknown) {
  const standin = await openScreen(list)
  await openPage(form)
  // Waits until the home tab has asked for the salesman. `before` may let the next request for him fail.
  await expect.poll(() => standin.asked(salesmanPath)).toHaveLength(1)
  before(standin)
  await openPage(confirmation, queries[confirmation])
  return standin
}

/**
 * A policy without a `state` has been saved but not submitted. Counting these on the server shows
 * whether saving again made a second application.
 */
const drafts = ({ world }: Standin) => world.policies.filter(({ ncPolicy }) => !ncPolicy.state)

test('an application goes through its approvers and stands in the list', async () => {
  const standin = await openForm()
  // A new row proposes the goods that were chosen last. Typing a name drops this choice, so the row stays empty.
  await button('添加产品').click()
  await button(/^产品名称/, page.getByRole('group', { name: '产品2' })).click()
  await page.getByPlaceholder('请输入产品名称').fill('没有的')
  await button('确定').click()
  await save()
  await expect.poll(notice).toBe('请输入申请政策的产品名称')
  // No name is given, so the second row takes the proposed goods and both rows now hold the same
  // ones. The list price 3.62 comes with the choice.
  await chooseGoods(2)
  await expect.poll(text).toMatch(/产品名称\*青麦湾雪花粉.*产品名称\*青麦湾雪花粉挂牌价3\.62/)
  await button('删除产品2').click()
  await expect.poll(question).toBe('您确定要删除这个产品吗？')
  await button('确定').click()
  // The second row is gone, so this is the only one left. An application needs at least one row,
  // hence a notice instead of the question.
  await button('删除产品1').click()
  await expect.poll(notice).toBe('产品就一个了哟')

  // The tap on 申请政策 folds the rows of goods, in which the price is missing. The failed save unfolds them.
  await field('申请价').fill('')
  await field('申请原因').fill(reason)
  await button('申请政策').click()
  await save()
  await expect.poll(notice).toBe('请输入申请政策的申请价')
  await field('申请价').fill('3.05')

  // The second click of the pair must not open the confirmation again, which would show as a
  // fourth entry in the stack.
  await button('保存并提交').dblClick()
  await expect.poll(stack).toEqual([list, form, confirmation])
  await expect.poll(text).toContain('申请原因：50%&"a=b"#降价')
  expect(text()).not.toContain('原有政策')
  await button('确认').dblClick()
  // A successful submission closes the confirmation and the form together, so going back from the
  // list can't lead into an application that has already been sent.
  await expect.poll(stack).toEqual([list])
  expect(notice()).toBe('提交成功')
  await expect.element(page.getByRole('article').first()).toHaveTextContent(/^青麦湾雪花粉审核中/)

  // `toMatchObject` compares the length of arrays, so this also proves that the double click on
  // the save button sent a single request.
  expect(standin.asked(savePath).map(({ body }) => body)).toMatchObject([
    {
      ncPolicy: { customerCode: '0881230300' },
      newList: [{ goodsName: '青麦湾雪花粉', goodsCode: '0201019903', normalPrice: 3.62 }],
    },
  ])
  const [{ query }] = standin.asked(submitPath)
  // Arrays are compared in order, so this fixes the order of the parameters too. The value of `id`
  // is not checked.
  expect(Object.keys(query)).toEqual(['submitCode', 'submitName', 'id', 'auditList'])
  expect(query).toMatchObject({ submitCode: '0881230300', submitName: '石家庄裕丰粮油商行' })
  // The chain of approvers travels as JSON text inside the query. Of each step only the people
  // matter here.
  const steps = JSON.parse(query.auditList).map(({ peoList }: { peoList: object[] }) => peoList)
  // The dealer and his salesman stand in front of the approvers. The salesman keeps his numeric id
  // while the others have strings, and `toEqual` tells these apart.
  expect(steps).toEqual([
    [{ id: '0881230300', name: '石家庄裕丰粮油商行' }],
    [{ id: 60021, name: '李业务' }],
    [{ id: '60100', name: '周经理' }],
    [{ id: '60200', name: '吴会计' }],
  ])
})

test('however often it is saved, it stays one application', async () => {
  const standin = await openForm()
  await field('申请原因').fill(reason)
  // A refused save comes first: the server stores nothing, so the next try may simply save again.
  standin.fail(savePath, { code: 1, msg: '系统繁忙', times: 1 })
  await save()
  await expect.poll(notice).toBe('保存政策信息异常')

  // The server saves the application, but its answer gets lost.
  const { answer } = standin
  // Lets the real handler store the application, then throws what `fetch` throws when the network
  // fails. The original handler is put back before the throw, so just this one save loses its
  // answer; other requests pass through meanwhile.
  standin.answer = async (request) => {
    const response = await answer(request)
    if (!request.url.endsWith('savePolicy')) return response
    standin.answer = answer
    throw new TypeError('Failed to fetch')
  }
  await save()
  await expect.poll(notice).toBe('请求超时')
  expect(drafts(standin)).toHaveLength(1)
  // After a lost answer the app has to ask what is stored before it saves again. That question
  // fails here, so it can't know, and must not save.
  standin.fail(storedPath, { ...lost, times: 1 })
  await save()
  // The form asked for the stored application once when it opened, and now a second time. The two
  // saves are the refused one and the one whose answer was lost.
  await expect.poll(() => standin.asked(storedPath)).toHaveLength(2)
  expect(standin.asked(savePath)).toHaveLength(2)

  const arrive = holdAnswer(standin, 'savePolicy')
  await save()
  await expect.poll(() => standin.asked(savePath)).toHaveLength(3)
  // Going back while the save is under way must leave the form open, or the confirmation would
  // later open above the wrong page.
  goBack()
  expect(stack()).toEqual([list, form])
  arrive()
  await button('返回修改').click()
  await expect.poll(stack).toEqual([list, form])
  await expect.element(field('申请原因')).toHaveValue(reason)
  // Changing the price and saving once more has to update the stored draft. The count of drafts
  // below stays at 1 after all these saves.
  await field('申请价').fill('2.95')
  await save()
  await expect.poll(text).toContain('申请价:2.95')
  expect(drafts(standin)).toHaveLength(1)

  // If the dealer comes back later, the form still has his application.
  await openPage(list)
  await openPage(form)
  await expect.element(field('申请原因')).toHaveValue(reason)
})

// The form needs both its template and the stored application. Showing it with only one of them
// would let the dealer fill in a form that is incomplete, or that hides what he saved before.
test.each([[templatePath], [storedPath]])('the form waits for %s', async (path) => {
  // The fault is registered in `before`, since the form sends its requests as soon as it opens.
  const standin = await openScreen(form, {}, { before: (server) => server.fail(path, { code: 1, times: 1 }) })
  await expect.poll(notice).toBe('查询政策信息异常')
  expect(text()).not.toContain('保存并提交')
  const arrive = holdAnswer(standin, path)
  await retry()
  // The failed request and its repetition make two. With the second answer held, the form must
  // still be hidden.
  await expect.poll(() => standin.asked(path)).toHaveLength(2)
  expect(text()).not.toContain('申请原因')
  arrive()
  await expect.element(field('申请原因')).toBeVisible()
})

// Each case names the request that fails, how it fails and the notice expected. A chain that
// arrives empty counts as a failure, although its `code` is 0. The server's own message is shown
// for the missing salesman, but not for the refused chain.
test.each<[string, string, Fault, string]>([
  ['a refused chain', templatePath, { code: 1, msg: '系统繁忙' }, '修改政策信息异常'],
  ['a chain without approvers', templatePath, { code: 0, res: { approval: '[]' } }, '修改政策信息异常'],
  ['a lost chain', templatePath, lost, '请求超时'],
  ['an unknown salesman', salesmanPath, lost, '请求超时'],
  ['no salesman', salesmanPath, { code: 1002, msg: '没有对应的业务员' }, '没有对应的业务员'],
])('%s: nothing is submitted', async (_, path, fault, told) => {
  const standin = await openConfirmation((server) => server.fail(path, fault))
  await confirm()
  await expect.poll(notice).toBe(told)
  // The button has to be usable again after the failure, so that the dealer can retry without
  // leaving the page.
  await expect.element(button('确认')).toBeEnabled()
  expect(standin.asked(submitPath)).toEqual([])
})

test('the submission waits for a late salesman, and can be tried again until it has arrived', async () => {
  // The hold is set up inside the callback, while the test releases it later, so the variable
  // lives out here and starts with a function that does nothing.
  let arrive = () => {}
  const standin = await openConfirmation((server) => {
    // Without its state the first policy counts as not yet submitted, which the confirmation needs
    // in order to submit it.
    delete server.world.policies[0].ncPolicy.state
    server.fail(submitPath, { ...lost, times: 1 })
    arrive = holdAnswer(server, salesmanPath)
  })
  await confirm()
  goBack()
  expect(stack()).toContain(confirmation)
  expect(standin.asked(submitPath)).toEqual([])
  arrive()
  await expect.poll(notice).toBe('请求超时')
  // If the app can't find out whether the submission has arrived, it doesn't submit again yet.
  moveClock(2000)
  standin.fail(storedPath, { ...lost, times: 1 })
  await confirm()
  await expect.poll(notice).toBe('请求超时')
  // Now the server does receive the submission and only the answer is lost, unlike the first try,
  // which failed before it was handled.
  loseAnswer(standin, submitPath)
  await confirm()
  // The first submission and this one make two. The tap in between sent none, because the question
  // about the stored application had failed.
  await expect.poll(() => standin.asked(submitPath)).toHaveLength(2)
  await expect.element(button('确认')).toBeEnabled()
  // This time the app learns that the submission has arrived. It closes the page as after a
  // success, and the count stays at 2.
  await confirm()
  await expect.poll(stack).toEqual([list])
  expect(standin.asked(submitPath)).toHaveLength(2)
})

test('the list follows its state, and leads to an application', async () => {
  const standin = await openScreen(list)
  const listPath = `${service}/inquireListPolicyNew`
  await expect.poll(text).toContain('青麦湾特一粉/青麦湾荞麦挂面审核中申请日期：2026-02-20')
  expect(standin.asked(listPath)).toHaveLength(1)

  // Holds the answer for 已通过 while the one for 被驳回 arrives. When the older answer is released, it
  // belongs to a tab that is no longer chosen.
  const arrive = holdAnswer(standin, listPath)
  await button('已通过').click()
  await button('被驳回').click()
  await expect.poll(text).toContain('青麦湾饺子专用粉被驳回')
  arrive()
  await expect
    .poll(() => standin.asked(listPath).pop()!.body)
    .toEqual({
      customerCode: '0,0881230300',
      state: '1',
      userId: '0881230300',
    })

  // The detail page asks for the template too. Losing that request once shows that the page can
  // recover by its retry button.
  standin.fail(templatePath, { ...lost, times: 1 })
  await button('青麦湾饺子专用粉').click()
  await retry()
  await expect.poll(text).toContain('申请政策：青麦湾饺子专用粉挂牌价:3.28申请价:3.10')
  expect(stack()).toEqual([list, detail])
  // The page leaves out the dealer's old policies, to which 现政策价 belongs.
  expect(text()).not.toContain('现政策价')
  await expect.poll(() => standin.asked(templatePath).pop()!.query).toEqual({ customerCode: '0881230300' })
})

test('no line leaves its place, whatever its style says', async () => {
  // `position: fixed` would lift the line out of the page's flow. Only this declaration is
  // dropped; the others must survive unchanged, as the exact comparison at the end shows.
  const style = 'position: fixed; top: 0px; color: red;'
  const elementList = [{ title: '申请原因', type: 'word', value: '降价', style }]
  await openScreen(confirmation, { formData: { ncPolicy: {} }, elementList })
  const line = page.getByText('申请原因：')
  await expect.element(line).toBeVisible()
  expect(line.element().parentElement!.getAttribute('style')).toBe('top: 0px; color: red;')
})
