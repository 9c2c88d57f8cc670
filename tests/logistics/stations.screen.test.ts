import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { pagesToBackground, pagesToForeground } from '@/platform/pages'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, retryButton, stack, text } from '../support/openScreen'

const list = 'firstPages/my/smallTicket/smallTicket'
const form = 'firstPages/my/addStation/addStation'
const picker = 'firstPages/my/selectStation/selectStation'
const listPath = '/customersite/v1/railwaysite/list'
const savePath = '/customersite/v1/site/save/1'

/**
 * A form can hold several fields of one name, such as one 姓名 for each consignee. The position
 * counts from 0.
 */
const field = (name: string, at = 0) => page.getByRole('textbox', { name }).nth(at)

test('a new station is searched for, filled in and filed', async () => {
  const { asked, world } = await openScreen(list)
  await button('+ 添加站点').click()
  await button('保存').click()
  await expect.poll(notice).toBe('请选择车站')

  // Waiting for 安州站 makes sure that the stations have loaded before the search. The last check
  // shows that the picker closes itself and uncovers the form.
  const choose = async (word: string, name: string) => {
    await button(/^站点：/).click()
    await expect.poll(text).toContain('安州站')
    await page.getByRole('searchbox').fill(word)
    await button(name).click()
    await expect.poll(stack).toEqual([list, form])
  }
  await choose('石家', '石家庄南站')
  await field('姓名').fill('王裕丰')
  await field('电话').fill('13912345678')
  await button('+ 添加收货人').click()
  await button('删除收货人').click()
  await page.getByRole('region', { name: '后程物流' }).getByText('有').click()
  await button('保存').click()
  // The form itself is satisfied here. That the dealer already has this station comes out only on
  // saving.
  await expect.poll(notice).toBe('该站点已存在')

  await choose('泰州', '泰州东站')
  // Choosing another station replaces only the station; the consignee typed before has to stay.
  await expect.element(field('姓名')).toHaveValue('王裕丰')
  await button('+ 添加后程物流').click()
  await field('物流公司').fill('顺达物流')
  await button('保存').click()
  await expect.poll(notice).toBe('添加成功')
  await expect.poll(stack).toEqual([list])
  await expect.poll(text).toContain('站点：泰州东站待审核收货人:王裕丰')
  // The lengths of the lists are compared too, so an empty company beside 顺达物流 would fail this
  // check.
  await expect
    .poll(() => asked(savePath).pop()!.body)
    .toMatchObject({ companyList: [{ logisticsCompany: '顺达物流' }] })
  // The server puts the new station first, and its approve_status of 0 shows on the list as 待审核.
  expect(world.stations[0]).toMatchObject({ siteName: '泰州东站', approve_status: 0 })
})

test('the focus goes through the long list of stations in their order, also after it has scrolled', async () => {
  await openScreen(picker)
  // Read anew each time, because scrolling exchanges the rows: only a part of the long list is in
  // the document.
  const rows = () => [...document.querySelectorAll<HTMLElement>('.stations button')]
  await expect.poll(text).toContain('安州站')
  // Scrolls to the ninth row there is, twice, and each time waits until another row has become the
  // first.
  for (const at of [8, 8]) {
    const [before] = rows()
    rows()[at].scrollIntoView()
    await expect.poll(() => rows()[0]).not.toBe(before)
  }
  // The focus follows the order of the document, so the distances from the top must rise in that
  // order. A row that is moved on screen only would break this. The sorting works on a copy, since
  // sort changes its array.
  const places = rows().map((row) => row.getBoundingClientRect().top)
  expect(places).toEqual([...places].sort((one, other) => one - other))
})

test('a deleted station makes room for the first one of the next page', async () => {
  const standin = await openScreen(list)
  const { fail, asked, world } = standin
  // The first three are skipped because the first 删除 button on the list belongs to the fourth
  // station.
  const [, , , fourth, fifth] = world.stations
  const ninth = world.stations[8]
  await expect.poll(text).toContain(fourth.siteName)
  expect(text()).not.toContain(ninth.siteName)
  fail('/customersite/v1/site/del', { code: 1, msg: '系统繁忙', times: 1 })
  // The same steps run twice: the single refusal meets the first round, and the second goes
  // through.
  for (const told of ['删除失败', '删除成功']) {
    await button('删除').first().click()
    await button('确定').click()
    await expect.poll(notice).toBe(told)
  }
  await expect.poll(text).toContain(ninth.siteName)
  expect(text()).not.toContain(fourth.siteName)
  // The ninth station comes from loading page 1 again. Asking for page 2 after a deletion would
  // skip it, since it has moved up to the eighth place.
  expect(asked(listPath).map(({ query }) => query.pageNo)).toEqual(['1', '1', '1'])

  loseAnswer(standin, '/customersite/v1/site/del')
  await button('删除').first().click()
  expect(question()).toBe(`您确定要删除${fifth.siteName}吗？`)
  await button('确定').click()
  // The server did delete the station, so the page has to find this out and report success
  // although the answer was lost.
  await expect.poll(text).not.toContain(fifth.siteName)
  await expect.poll(notice).toBe('删除成功')
})

test('a list that comes late brings no deleted station back', async () => {
  // Only seven stations are left, so the first page holds all of them and none can move up.
  const standin = await openScreen(list, {}, { adjust: ({ stations }) => stations.splice(7) })
  const [, , , fourth] = standin.world.stations
  await expect.poll(text).toContain(fourth.siteName)
  const arrive = holdAnswer(standin, listPath)
  // Coming back to the foreground loads the list again. That answer is held, so it is still on its
  // way when the station is deleted.
  pagesToBackground()
  pagesToForeground()
  await button('删除').first().click()
  await button('确定').click()
  await expect.poll(notice).toBe('删除成功')
  // Waits for the late list to arrive; checking earlier would prove nothing.
  await arrive()
  expect(text()).not.toContain(fourth.siteName)
})

test('an approved station opens with all that it has; one card at a time shows everything', async () => {
  await openScreen(list)
  await button('详情>>').click()
  await expect.poll(text).toContain('李建国')
  await button('收起>>').click()
  await expect.poll(text).not.toContain('李建国')
  await button('修改').first().click()
  await expect.poll(text).toContain('修改站点站点：石家庄南站')
  expect(field('姓名', 1).element()).toHaveValue('李建国')
  expect(field('专用线').element()).toHaveValue('石家庄粮食储备库专用线')
  // A click must leave the text as it is, with nothing selected, so that the typed letter is added
  // at its end.
  await field('姓名').click()
  await userEvent.keyboard('a')
  expect(field('姓名').element()).toHaveValue('王裕丰a')
  await button('保存').click()
  await expect.poll(notice).toBe('修改成功')
  // A change sends an approved station back to waiting for approval.
  await expect.poll(text).toContain('石家庄南站待审核')
})

test('a search without a hit leaves what shows; a finger on the letters jumps to their stations', async () => {
  const { heal } = await openScreen(
    picker,
    {},
    {
      // Set before the page opens and without a number of times, so loading fails until heal is
      // called.
      before: ({ fail }) => fail('/customersite/v1/basesite/list', { network: true }),
    },
  )
  await expect.element(retryButton()).toBeVisible()
  heal()
  // The dealer types before the list has come. The list then shows what he looks for, and after 清空 all stations.
  const search = page.getByRole('searchbox')
  await search.fill('泰州')
  await retry()
  await expect.element(button('泰州东站')).toBeVisible()
  await button('清空').click()
  await expect.element(button('安州站')).toBeVisible()

  // Without a hit in the full list the stations simply stay, and no 暂无 appears.
  await search.fill('没有')
  await expect.element(button('安州站')).toBeVisible()
  expect(text()).not.toContain('暂无')
  await search.fill('泰州')
  await expect.element(button('泰州东站')).toBeVisible()
  // After a search with hits it is different: this miss does show 暂无站点信息, until the search is
  // cleared.
  await search.fill('泰州没有')
  await expect.poll(text).toContain('暂无站点信息')
  await button('清空').click()
  await expect.poll(text).not.toContain('暂无站点信息')

  const letters = page.getByText('ABCDE').element()
  const { top, left, height } = letters.getBoundingClientRect()
  const touch = (type: string, clientY: number) =>
    letters.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX: left + 5, clientY, bubbles: true }))
  // The browser knows no active pointer behind an event made by script, and the real method would
  // throw for its id.
  letters.setPointerCapture = () => {}
  // Five pixels inside the upper edge lies on the first letter, five inside the lower edge on the
  // last.
  touch('pointerdown', top + 5)
  touch('pointermove', top + height - 5)
  // If the finger slides below the last letter, this letter still counts.
  touch('pointermove', top + height + 50)
  touch('pointerup', top + height + 50)
  await expect.element(button('郑州站')).toBeVisible()
})
