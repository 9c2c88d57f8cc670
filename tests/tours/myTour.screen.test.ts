import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { noteChange } from '@/app/changes'
import { moveClock } from '@/platform/clock'
import { goBack } from '@/platform/pages'
import type { Standin } from '@standin/index'
import { holdAnswer, loseAnswer } from '../support/holdAnswer'
import { button, notice, openScreen, question, retry, retryButton, stack, text } from '../support/openScreen'

const path = 'firstPages/my/industrialTour/myTour/myTour'
const edit = '/tourism/v1/trip/edit'
const detail = '/tourism/v1/trip/detail'
const lost = '请求超时,请稍后重试'
const busy = { code: 1, msg: '系统繁忙', times: 1 }

const dialog = () => page.getByRole('dialog')
const card = (number: number) => page.getByRole('article').nth(number - 1)
/** Taps 确定 in the dialog. A sheet over the dialog has a button of the same name, and takes a moment to close. */
async function confirm() {
  // A click on a locator that matches two buttons throws, hence the wait for exactly one.
  await expect.poll(() => button('确定').elements().length).toBe(1)
  await button('确定').click()
}
/**
 * Reads the server's trips, not the page, so it shows what was really stored. Trips count from 1
 * here, as in `card`.
 */
const plates = ({ world }: Standin, number = 1) =>
  world.trips[number - 1].plan_detail!.map(({ car_name }) => car_name)
/**
 * Takes the latest edit, so at least one must have been sent. The trip travels as JSON text in the
 * body, and its `plan_detail` and `delete_detail` are JSON text once more, which callers parse
 * themselves.
 */
const planOf = ({ asked }: Standin) => {
  const { body } = asked(edit)[asked(edit).length - 1]
  return JSON.parse((body as { tripJsonStr: string }).tripJsonStr)
}

async function openTrips(options?: Parameters<typeof openScreen>[2]) {
  const standin = await openScreen(path, {}, options)
  // The button appears with the loaded trips. Failures and held answers that a test sets up after
  // this can't be used up by the first load.
  await expect.element(button('添加车辆')).toBeVisible()
  return standin
}

/**
 * Leaves the dialog open and unsent, so that a test can choose when to confirm.
 */
async function enterVehicle(plate: string) {
  await button('添加车辆').click()
  await page.getByLabelText('车牌号：').fill(plate)
  await page.getByLabelText('乘坐人数：').fill('4')
}

test('a trip is sent whole and read back; a new plate is taken as it is typed, an edited one without blanks', async () => {
  const standin = await openTrips()
  await enterVehicle('冀A 11111')
  await confirm()
  await expect.poll(notice).toBe('车牌号格式不正确')
  await page.getByLabelText('车牌号：').fill('冀A11111')
  await confirm()
  await expect.poll(notice).toBe('修改成功')
  const { plan_detail, ...plan } = planOf(standin)
  // Adding a vehicle removes none, so `delete_detail` is an empty list, while `plan_detail`
  // carries the two stored vehicles along with the new one.
  expect(plan).toMatchObject({ delete_detail: '[]', salesman_name: '李业务', arrive_time: '1', is_car: 0 })
  expect(JSON.parse(plan_detail)).toHaveLength(3)

  // The vehicle has just been added, so the page may not know its id yet.
  await button(/^车辆信息/)
    .nth(2)
    .click()
  await page.getByLabelText('车牌号：').fill('冀A 22222')
  await confirm()
  // Still three plates: the edit changed the new vehicle in place and did not store a fourth. The
  // blank typed into 冀A 22222 is gone.
  await expect.poll(() => plates(standin)).toEqual(['冀A12345', '冀A67890', '冀A22222'])
  await expect.poll(text).toContain('冀A22222')
})

// The last column tells what the dialog does after the first confirm. Where it stays, the user
// confirms a second time, and the vehicle must still be stored once.
test.each<[string, (standin: Standin) => void, 'stays' | 'closes']>([
  ['is refused', ({ fail }) => fail(edit, { code: 1, msg: '请稍后', times: 1 }), 'stays'],
  ['gets lost on its way', ({ fail }) => fail(edit, { network: true, times: 1 }), 'stays'],
  ['is taken, but its answer gets lost', (standin) => loseAnswer(standin, edit), 'closes'],
  [
    'is taken, but neither its answer nor the trip comes',
    (standin) => {
      // After a lost answer the page reads the trip to learn whether the save went through. With
      // that request failing too it can't know, so the dialog has to stay.
      standin.fail(detail, { network: true, times: 1 })
      loseAnswer(standin, edit)
    },
    'stays',
  ],
])('a vehicle is stored once though its save %s', async (_, trouble, outcome) => {
  const standin = await openTrips()
  trouble(standin)
  await enterVehicle('冀A11111')
  await confirm()
  if (outcome === 'stays') {
    // Matches the refusal 请稍后 as well as the timeout notice 请求超时,请稍后重试, so one check serves each
    // row that stays.
    await expect.poll(notice).toMatch(/请稍后/)
    await expect.element(page.getByLabelText('车牌号：')).toHaveValue('冀A11111')
    await expect.element(button('确定')).toBeEnabled()
    await confirm()
  }
  await expect.element(dialog()).not.toBeInTheDocument()
  expect(notice()).toBe('修改成功')
  // Three plates in every row. A repeated save that added the vehicle blindly would make it four
  // in the row where the server had already stored it.
  expect(plates(standin)).toEqual(['冀A12345', '冀A67890', '冀A11111'])
})

test('a dialog closed halfway neither loses its change nor closes the next one, which waits', async () => {
  const standin = await openTrips()
  const arrive = holdAnswer(standin, edit)
  await enterVehicle('冀A11111')
  await confirm()
  // The request must be on its way before the dialog is closed, or the test would not meet a
  // pending save.
  await expect.poll(() => standin.asked(edit).length).toBe(1)
  await expect.element(page.getByLabelText('车牌号：')).toBeDisabled()
  goBack()
  await expect.element(dialog()).not.toBeInTheDocument()
  moveClock(500)
  await button('备注信息').click()
  await page.getByRole('textbox').fill('带二十位客户')
  await confirm()
  // The remark is confirmed, but not sent while the first edit is unanswered. Both edits carry the
  // whole trip, so one built before the first answer could leave out the new vehicle.
  expect(standin.asked(edit)).toHaveLength(1)
  arrive()
  // The late answer belongs to the dialog that was left. The open one may close only after its own
  // save, which the stored remark below proves.
  await expect.element(dialog()).not.toBeInTheDocument()
  expect(standin.world.trips[0].remark).toBe('带二十位客户')
  expect(plates(standin)).toEqual(['冀A12345', '冀A67890', '冀A11111'])
})

test('a list that comes anew under an open dialog undoes nothing', async () => {
  const standin = await openTrips()
  await button('备注信息').click()
  // Held only now, after the first list has come, so it catches the reload that `noteChange`
  // starts.
  const arrive = holdAnswer(standin, '/tourism/v1/trip/list')
  noteChange('trips')
  await expect.poll(() => standin.asked('/tourism/v1/trip/list').length).toBe(2)
  await page.getByRole('textbox').fill('带二十位客户')
  await confirm()
  // This list was asked for before the remark was sent and arrives after the confirm. The page
  // must end up with the remark all the same.
  arrive()
  await expect.element(dialog()).not.toBeInTheDocument()
  await expect.poll(text).toContain('带二十位客户')
  moveClock(500)
  // A second change shows which trip the page works from: built on one without the remark, this
  // edit would wipe the remark on the server.
  await enterVehicle('冀A11111')
  await confirm()
  await expect.poll(() => plates(standin)).toHaveLength(3)
  expect(standin.world.trips[0].remark).toBe('带二十位客户')
})

test('a refused time is not booked with the next change', async () => {
  const standin = await openTrips({
    now: new Date(2027, 2, 1, 9),
    // Moves the fourth trip to the date of the first and gives it two vehicles, both the same
    // object.
    adjust: ({ trips }) => {
      const [first, , , other] = trips
      Object.assign(other, { date: first.date, plan_detail: [{}, {}].map(() => other.plan_detail![0]) })
    },
  })
  await button(/^2027.*›$|^20.*10:30 ›$/)
    .first()
    .click()
  await expect.element(dialog().getByText('08:30-10:30')).toBeVisible()
  // The calendar lies over the dialog and both have a 确定, so `last()` takes the one of the
  // calendar.
  const pickDay = async (day: string) => {
    await button(/^日期：/).click()
    await button(day).click()
    await button('确定').last().click()
    moveClock(500)
  }
  await pickDay('2027年3月4日')
  await expect.poll(notice).toBe('当前日期已报完，请选择其他日期')
  // Choosing a day that is booked out also drops the old time, so confirming asks for one instead
  // of sending the former slot with a new date.
  await confirm()
  await expect.poll(notice).toBe('请选择时间')
  await pickDay('2027年3月9日')
  await button(/^时间：/).click()
  // The slot can still be tapped with room for one vehicle. It is refused on confirming, as the
  // trip has two.
  await button(/^14:00-16:00\(还可接待1车\)$/).click()
  await confirm()
  await expect.poll(notice).toBe('该时间段已约满，请选择其他时间')
  await button('关闭').click()
  moveClock(500)
  await button('备注信息').click()
  await page.getByRole('textbox').fill('改备注')
  await confirm()
  await expect.poll(notice).toBe('修改成功')
  // Slot 1 is the time the trip had before. The choices made in the closed dialog must not slip
  // into the edit that the remark sends.
  expect(planOf(standin)).toMatchObject({ arrive_time: '1', remark: '改备注' })
})

test('an overnight trip takes any time from today on, and somebody must come', async () => {
  // One o'clock at night on 1 March: the day before is already closed, while today can still be
  // chosen.
  const standin = await openTrips({ now: new Date(2027, 2, 1, 1) })
  await button(/15:30 ›/, card(3)).click()
  await button(/^日期：/).click()
  await expect.element(button('2027年2月28日')).toBeDisabled()
  await button('2027年3月1日').click()
  await button('确定').last().click()
  moveClock(500)
  await confirm()
  await expect.poll(notice).toBe('请选择时间')
  await button(/^时间：/).click()
  await button('确定').last().click()
  moveClock(500)
  await confirm()
  // The time sheet was confirmed untouched, so it stands at the present time of the moved clock,
  // 01:00.
  await expect.poll(() => standin.world.trips[2].reach_time).toBe('2027-03-01 01:00')
  await expect.element(dialog()).not.toBeInTheDocument()
  moveClock(500)

  await button(/^预约5人/).click()
  // Zero men and a blank for the women add up to nobody, which is refused before anything is sent.
  await page.getByLabelText('男士：').fill('0')
  await page.getByLabelText('女士：').fill('')
  await confirm()
  await expect.poll(notice).toBe('请填入人数')
  await page.getByLabelText('男士：').fill('12')
  await confirm()
  await expect.poll(text).toContain('预约12人(男12人)')
  // The blank field is sent as 0, and `arrive_time` repeats the hour stored by the change before,
  // because the edit carries the whole trip.
  expect(planOf(standin)).toMatchObject({ male_bed_num: '12', female_bed_num: '0', arrive_time: '01:00' })
})

test("own vehicles are exchanged for the maker's and back; what isn't confirmed changes nothing", async () => {
  const standin = await openTrips()
  await button('删除车辆').first().click()
  await expect.poll(question).toBe('您确定要删除冀A12345吗？')
  await confirm()
  await expect.poll(() => plates(standin)).toEqual(['冀A67890'])
  expect(JSON.parse(planOf(standin).delete_detail)).toHaveLength(1)
  // Wait until the page has dropped the first vehicle. With two buttons of this name the next
  // click would be ambiguous.
  await expect.poll(() => button('删除车辆').elements().length).toBe(1)
  moveClock(500)

  await button('删除车辆').click()
  // This was the last own vehicle. Removing it means that the maker sends one, so the page asks a
  // different question and then needs the number of people.
  await expect.poll(question).toBe('删除此车辆将从无需派车修改为派车,您确定要删除吗？')
  await confirm()
  await expect.element(page.getByLabelText('乘坐人数：')).toBeVisible()
  goBack()
  await expect.element(button('关闭')).not.toBeInTheDocument()
  standin.fail(edit, { code: 1, msg: '请稍后', times: 1 })
  await page.getByLabelText('乘坐人数：').fill('12人')
  moveClock(500)
  await confirm()
  await expect.element(button('关闭')).toBeVisible()
  // The refused switch leaves the server untouched: the own vehicle goes only together with the
  // arrival of its replacement.
  expect(plates(standin)).toEqual(['冀A67890'])
  await confirm()
  await expect.element(dialog()).not.toBeInTheDocument()
  // Of 12人 only the digits are kept, and the own vehicle has given way to a single entry with the
  // head count.
  expect(standin.world.trips[0]).toMatchObject({
    is_car: 1,
    plan_detail: [{ car_name: '', people_num: '12' }],
  })
  await expect.poll(text).toContain('车辆信息(厂家派车)')
  moveClock(500)

  await button('删除车辆').click()
  await expect.poll(question).toBe('确定要将厂家派车切换为自己找车吗？')
  await confirm()
  await page.getByLabelText('车牌号：').fill('冀A33333')
  await page.getByLabelText('乘坐人数：').fill('4')
  moveClock(500)
  await confirm()
  // Back again: the maker's entry is replaced, not kept beside the new plate, and `is_car` returns
  // to 0.
  await expect.poll(() => plates(standin)).toEqual(['冀A33333'])
  expect(standin.world.trips[0].is_car).toBe(0)
})

test('a deletion of which nothing is known says so on the card, until the trip is read again', async () => {
  const standin = await openTrips()
  // The server carries out the deletion, but neither its answer nor the trip read afterwards
  // reaches the page. The card can then only offer to try again.
  loseAnswer(standin, edit)
  standin.fail(detail, { network: true, times: 1 })
  await button('删除车辆').first().click()
  await confirm()
  await expect.poll(() => plates(standin)).toEqual(['冀A67890'])
  await retry()
  await expect.poll(text).not.toContain('冀A12345')
  await expect.element(retryButton()).not.toBeInTheDocument()
})

test('a trip whose cancelling got lost twice over is gone at the next try, and no further page brings it back', async () => {
  const standin = await openTrips()
  loseAnswer(standin, '/tourism/v1/trip/canl')
  // Without the trip the page can't tell that the cancelling went through, so the dialog stays
  // open with a notice.
  standin.fail(detail, { network: true, times: 1 })
  await button('取消', card(1)).click()
  await confirm()
  await expect.poll(notice).toBe(lost)
  // Scrolling to the end asks for a further page, whose answer is held until the trip has gone
  // from the list.
  const arrive = holdAnswer(standin, '/tourism/v1/trip/list')
  const scroller = card(1).element().closest('.page-scroll')!
  scroller.scrollTop = scroller.scrollHeight
  await expect.element(button('确定')).toBeEnabled()
  await confirm()
  await expect.element(dialog()).not.toBeInTheDocument()
  arrive()
  // The late page is added to the list, yet must not bring back the trip removed in the meantime.
  await expect.poll(() => page.getByRole('article').elements().length).toBe(6)
  expect(text()).not.toContain('冀A12345')
})

test('a cancelled trip goes, also when the answer got lost, and opens nothing on another', async () => {
  const standin = await openTrips()
  const { world } = standin
  standin.fail('/tourism/v1/trip/canl', busy)
  await button('取消', card(1)).click()
  await expect.element(dialog()).toHaveTextContent(/挂面工厂一日游\s*[-\d]+ 08:30 - 10:30/)
  await confirm()
  await expect.poll(notice).toBe('系统繁忙')
  await expect.element(button('确定')).toBeEnabled()
  loseAnswer(standin, '/tourism/v1/trip/canl')
  await confirm()
  await expect.element(dialog()).not.toBeInTheDocument()
  // The cancelling had reached the server though its answer was lost, so the dialog may close
  // without another tap.
  expect(world.trips[0].status).toBe(-2)
  // `card` goes by position, so the first card is now the next trip. Its sections must be closed:
  // what is open belongs to a trip, not to a place in the list.
  await expect.element(card(1)).toHaveTextContent('集合信息设置')
  await expect.element(button('行程信息设置', card(1))).toHaveAttribute('aria-expanded', 'false')
})

test('registrants are audited on their page, and the group is told where to meet', async () => {
  const standin = await openTrips()
  const { world, asked, fail } = standin
  await button('行程信息设置', card(2)).click()
  await button('更多 ›').click()
  await expect.poll(stack).toEqual([path, 'firstPages/my/industrialTour/morePerson/morePerson'])
  const row = page.getByRole('listitem').filter({ hasText: '王五粮油店' }).last()
  await expect.element(row).toBeVisible()
  // Sends bare pointer events. Moving the clock by 500 ms between press and release makes a long
  // press without real waiting.
  const hold = (type: string) =>
    row.element().dispatchEvent(new PointerEvent(type, { isPrimary: true, bubbles: true }))
  hold('pointerdown')
  moveClock(500)
  hold('pointerup')
  fail('/tourism/v1/storetripReports/updatestate', busy)
  await button('通过').click()
  await expect.poll(notice).toBe('系统繁忙')
  await button('通过').click()
  await expect.poll(() => world.trips[1].report_list![0].state).toBe(2)
  await expect.element(dialog()).not.toBeInTheDocument()
  goBack()
  // `exact` is needed because names match by part otherwise, and a longer name containing 通过 would
  // be counted too.
  await expect.poll(() => card(2).getByRole('img', { name: '通过', exact: true }).elements().length).toBe(2)

  moveClock(500)
  await button(/^集合时间/).click()
  await page.getByLabelText('集合地点：').fill('工厂北门')
  fail('/tourism/v1/storetrip/set', { network: true, times: 1 })
  await confirm()
  await expect.poll(notice).toBe(lost)
  await expect.element(button('确定')).toBeEnabled()
  await confirm()
  await expect.element(dialog()).not.toBeInTheDocument()
  // Index 0 is the request that got lost, as failed ones are recorded too. The time was never
  // typed in, so 07:30 is what the dialog proposes.
  const { signDate } = asked('/tourism/v1/storetrip/set')[0].body as { signDate: string }
  expect(signDate).toMatch(/^\d{4}-\d\d-\d\d 07:30:00$/)
  await expect.element(card(2)).toHaveTextContent('工厂北门')
})

test('what could not be loaded is no empty list', async () => {
  // Opened without `openTrips`, which would wait for a button that can't appear. The failure has
  // no `times`, so it lasts until `heal`, and it is set before the first load.
  const { heal } = await openScreen(
    path,
    {},
    { before: ({ fail }) => fail('/tourism/v1/trip/list', { network: true }) },
  )
  await expect.poll(notice).toBe(lost)
  expect(text()).not.toContain('暂无行程')
  heal()
  await button(/重试/).click()
  await expect.poll(text).toContain('挂面工厂一日游')
})
