import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import { diningAreas } from '@standin/tours'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, stack, text } from '../support/openScreen'

const tours = 'firstPages/my/industrialTour'
const path = `${tours}/setTour/setTour`
const trips = `${tours}/myTour/myTour`
const save = '/tourism/v1/trip/save'
/**
 * `islive` separates the two kinds: 0 offers slots with free vehicles, 1 asks for a time of day
 * and for beds.
 */
const day = { productcode: 'tour-1', islive: 0, areacode: 'area-2', diningarr: diningAreas }
const night = { productcode: 'tour-3', islive: 1, areacode: 'area-1', diningarr: [] }
const now = new Date(2027, 0, 10, 9)

const submit = () => button('提交').click()
const planOf = ({ body }: { body: unknown }) => JSON.parse((body as { tripJsonStr: string }).tripJsonStr)

/**
 * The day must come first, since the button for the time belongs to a chosen day. It returns once
 * the time sheet has closed.
 */
async function pickSlot(name = '2027年1月20日') {
  await button(name).click()
  await button('请设置具体时间点>>').click()
  await button('10:30-12:30(还可接待3车)').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  moveClock(500)
}

async function fillIn() {
  await pickSlot()
  await page.getByLabelText('手机号').fill('13800001234')
  // Typed with a blank on purpose, and the people with a unit: the form must reduce them to
  // 冀A12345 and 4.
  await page.getByLabelText('车牌号').fill('冀A 12345')
  await page.getByLabelText('乘坐人数').fill('4人')
  await page.getByLabelText('车费').fill('100')
  await page.getByText('面食体验馆').click()
  await page.getByLabelText(/请填写您本次活动/).fill('主推挂面')
}

test('a day trip is booked once, and the dealer goes on to his trips', async () => {
  const standin = await openScreen(path, day, {
    now,
    // The salesman is unknown after the first failure. His name in the saved plan shows that he
    // was asked for again.
    before: ({ fail }) => fail('/salesman/getSalesmanInformation', { network: true, times: 1 }),
  })
  await submit()
  await expect.poll(notice).toBe('请填写手机号')
  await fillIn()
  const arrive = holdAnswer(standin, save)
  await submit()
  await expect.poll(() => standin.asked(save).length).toBe(1)
  await expect.element(page.getByLabelText('车牌号')).toHaveValue('冀A12345')
  // A dispatched event skips the checks that `click` makes first, so this second tap lands while
  // the save is still pending. It must not send another one.
  button('提交')
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  // Going back is refused as well until the answer has come.
  goBack()
  expect(stack()).toEqual([path])
  arrive()
  await expect.poll(stack).toEqual([trips])
  expect(standin.asked(save)).toHaveLength(1)
  expect(standin.asked(save)[0].body).toMatchObject({ customerPk: 'pk-0881230300' })
  const plan = planOf(standin.asked(save)[0])
  // A day trip is saved with the id of its slot, 2 for 10:30-12:30, not with the hours. The dining
  // areas go as codes in JSON text.
  expect(plan).toMatchObject({ arrive_date: '2027-01-20', arrive_time: '2', dining_area: '["D2"]' })
  expect(plan).toMatchObject({ phone: '13800001234', salesman_name: '李业务', salesman_code: 60021 })
  expect(JSON.parse(plan.plan_detail)).toEqual([{ car_name: '冀A12345', people_num: '4', price: '100' }])
})

test('a lost answer leads to the trips, where the dealer sees what stands; the form stays under them', async () => {
  const standin = await openScreen(path, day, { now })
  await fillIn()
  loseAnswer(standin, save)
  await submit()
  await expect.poll(notice).toBe('请求超时,请稍后重试')
  // The page lingers on the notice before it moves on, and the clock is moved instead of waiting.
  moveClock(1500)
  await expect.poll(stack).toEqual([path, trips])
  // The text of the page joins date and time without a blank: 2027-01-20 and 10:30-12:30.
  await expect.poll(text).toContain('2027-01-2010:30-12:30')
  goBack()
  await expect.element(page.getByLabelText('手机号')).toHaveValue('13800001234')
})

test('a day needs its time: nothing else leads back to the form, and another day forgets it', async () => {
  await openScreen(path, day, { now })
  await button('2027年1月20日').click()
  await button('请设置具体时间点>>').click()
  await button('关闭').click()
  goBack()
  expect(stack()).toEqual([path])
  await expect.element(button('请设置具体时间点>>')).toBeVisible()
  moveClock(500)
  await button('请设置具体时间点>>').click()
  await button(/^10:30/).click()
  await expect.poll(text).toContain('出发10:30-12:30')
  moveClock(500)
  await button('2027年1月13日').click()
  await expect.poll(notice).toBe('当前日期已报完，请选择其他日期')
  // The slot was chosen for the 20th. Keeping it after a tap on the 13th would book a time nobody
  // picked for that day.
  expect(text()).not.toContain('10:30-12:30')
})

test('an overnight trip counts its people for the maker; months turn together and never back', async () => {
  const standin = await openScreen(path, night, { now })
  await expect.element(button('上个月')).toBeDisabled()
  await expect.element(button('2027年1月9日')).toBeDisabled()
  await button('2027年5月').click()
  await button('下个月').click()
  // Turning the calendar marks the month in the row of months too, so the two can't drift apart.
  await expect.element(button('2027年6月')).toHaveAttribute('aria-pressed', 'true')
  await button('2027年6月3日').click()
  await button('请设置具体时间点>>').click()
  await button('确定').click()
  await expect.poll(text).toContain('房间：麦香楼102,剩余床位：0')
  moveClock(500)
  // Index 0 adds men, 1 adds women: three and two. One man is taken off again below, which leaves
  // 2 and 2, so `people_num` is 4 without being typed.
  for (const at of [0, 0, 0, 1, 1]) await button('增加').nth(at).click()
  await button('减少').first().click()
  // This tap takes the choice away, so the maker drives and the plan has `is_car` 1.
  await page.getByLabelText('无需派车').click()
  await page.getByLabelText('手机号').fill('13912345678')
  await page.getByLabelText(/请填写您本次活动/).fill('主推挂面')
  await submit()
  await expect.poll(stack).toEqual([trips])
  const plan = planOf(standin.asked(save)[0])
  expect(plan).toMatchObject({ male_bed_num: 2, female_bed_num: 2, arrive_time: '09:00', is_car: 1 })
  expect(JSON.parse(plan.plan_detail)).toEqual([{ car_name: '', people_num: 4 }])
})
