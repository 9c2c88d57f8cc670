/*
 * Checks the days and hours at which a vehicle may come, as `useArrival` loads, offers and drops
 * them. `arrivalAt` sets the clock, connects the HTTP layer to a simulated server, loads and waits
 * for the hours; tests that need control over the first requests take these steps themselves.
 * Clock and transport are shared state, so a test begins by setting both.
 */
import { createStandin, type Fault } from '@standin/index'
import { afterAll, expect, test } from 'vitest'
import { nextTick } from 'vue'
import { useArrival } from '@/features/orders/pickup/useArrival'
import { followDay, moveClock, resetClock } from '@/platform/clock'
import { setTransport } from '@/platform/http'
import { holdAnswer } from '../support/holdAnswer'

const hoursPath = '/miniprogram/v1/local/getArriveTime'
const daysPath = '/miniprogram/v1/local/getPlantPeriod'
const hoursOfAllDays = '/miniprogram/v1/local/getArriveTimeList'

afterAll(() => {
  resetClock()
  setTransport()
})

/**
 * Sets the clock to this time on 1 March, and loads the days and hours at which a vehicle may come. With `isLocal` the
 * dealer is a local customer of the factory.
 */
async function arrivalAt(time: string, { isLocal = true, faults = {} as Record<string, Fault> } = {}) {
  resetClock(new Date(`2027-03-01T${time}`))
  const standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, 'http://x'), init)))
  for (const [path, fault] of Object.entries(faults)) standin.fail(path, fault)
  const arrival = useArrival()
  arrival.load(isLocal ? '99999' : '10021')
  await expect.poll(() => arrival.state.timeList).not.toHaveLength(0)
  return { standin, ...arrival }
}

// A local customer isn't offered today at all, so today isn't among the greyed days either. From
// 17:00 on, tomorrow is listed but disabled, and the choice moves to the day after.
test.each([
  ['20:00', false, '2027-03-01', []],
  ['16:59:59', true, '2027-03-02', []],
  ['17:00', true, '2027-03-03', ['2027-03-02']],
])('at %s, a local customer: %s, comes on %s at the earliest', async (time, isLocal, first, greyed) => {
  const { date, state } = await arrivalAt(time, { isLocal })
  expect(date.value).toBe(first)
  expect(state.dates.filter(({ disabled }) => disabled).map((one) => one.date)).toEqual(greyed)
  expect(state.chosenTime).toBe('')
})

test.each([
  ['06:59', 0],
  ['07:00', -1],
])('at %s the hours known of today open at %i', async (time, expected) => {
  const { state, chooseDate, isToday } = await arrivalAt(time, { isLocal: false })
  chooseDate(1)
  expect([isToday(), state.timeIndex]).toEqual([false, 0])
  // Going back to a day uses hours that are already known, so the result is there without waiting.
  // An index of -1 points at no hour.
  chooseDate(0)
  expect([isToday(), state.timeIndex]).toEqual([true, expected])
})

test('another day empties the hour, the same day keeps it, and late hours of another day are dropped', async () => {
  // Without the hours of all days, choosing a day asks for the hours of that day.
  const { standin, date, state, chooseDate, chooseTime } = await arrivalAt('10:00', {
    isLocal: false,
    faults: { [hoursOfAllDays]: { code: 1 } },
  })
  chooseTime(2)
  chooseDate(0)
  expect(state.chosenTime).toBe('10:00-11:00')

  // `fail` can also set a good answer: with code 0, `late` is the one hour that the next request
  // gets. That answer is held for index 1 while index 2 gets its 6 hours; when it arrives, it must
  // not replace them.
  standin.fail(hoursPath, { code: 0, res: ['late'], times: 1 })
  const arrive = holdAnswer(standin, hoursPath)
  chooseDate(1)
  chooseDate(2)
  expect(state.chosenTime).toBe('')
  await expect.poll(() => state.timeList).toHaveLength(6)
  await arrive()
  expect([date.value, state.timeList.length]).toEqual(['2027-03-03', 6])
})

test.each([
  ['a day that has passed is chosen again', false, 0, 1, '', ''],
  ['a later one stays, with its hour', false, 1, 1, '2027-03-02', '09:00-10:00'],
  ['a local customer never comes today', true, 0, 1, '', ''],
  ['nor on the next day after 17:00', true, 1, 19, '', ''],
])('a form that stays open until the next day: %s', async (_, isLocal, index, hours, day, hour) => {
  const { date, state, chooseDate, chooseTime, standin } = await arrivalAt('16:00', { isLocal })
  followDay()
  chooseDate(index)
  await expect.poll(() => state.timeList).not.toHaveLength(0)
  chooseTime(1)
  // Past days disappear even if the request for new days fails.
  standin.fail(daysPath, { network: true, times: 1 })
  // From 16:00, 7 + 1 hours lead to midnight, and 7 + 19 to 18:00 on 2 March, past the limit of
  // 17:00.
  moveClock((7 + hours) * 3_600_000)
  await nextTick()
  expect([date.value, state.chosenTime]).toEqual([day, hour])
  moveClock(24 * 3_600_000)
  await expect.poll(() => state.dates[0].date).toBe(isLocal ? '2027-03-04' : '2027-03-03')
})

test('of new days none is chosen for the dealer, though all those that he saw are past', async () => {
  resetClock(new Date('2027-03-01T16:00'))
  followDay()
  const standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, 'http://x'), init)))
  standin.fail(daysPath, { code: 0, res: ['2027-03-01'] })
  const { date, state, load } = useArrival()
  load('10021')
  await expect.poll(() => date.value).toBe('2027-03-01')
  // At midnight the one known day is past and the server has a new one. It is listed, but choosing
  // it is left to the dealer, unlike at the first load.
  standin.fail(daysPath, { code: 0, res: ['2027-03-02'] })
  moveClock(8 * 3_600_000)
  await expect.poll(() => state.dates[0]?.date).toBe('2027-03-02')
  expect(date.value).toBe('')
})

test('who asks for days or hours that are on their way gets them', async () => {
  resetClock(new Date('2027-03-01T10:00'))
  const standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, 'http://x'), init)))
  const { state, load, reload, chooseDate } = useArrival()
  for (const [path, begin, came] of [
    [daysPath, () => load('10021'), () => state.dates],
    [hoursPath, () => chooseDate(6), () => state.timeList],
  ] as const) {
    const arrive = holdAnswer(standin, path)
    begin()
    await expect.poll(() => standin.asked(path)).toHaveLength(1)
    // From here on a new request would fail, so `reload` can succeed only by joining the one that
    // is held.
    standin.fail(path, { network: true })
    const answer = reload()
    await arrive()
    expect(await answer).not.toMatchObject({ ok: false })
    expect(came()).not.toHaveLength(0)
  }
})

test('days that come after midnight are not those of the day before', async () => {
  resetClock(new Date('2027-03-01T23:59'))
  const standin = createStandin()
  setTransport((url, init) => standin.answer(new Request(new URL(url, 'http://x'), init)))
  const { date, load } = useArrival()
  const arrive = holdAnswer(standin, daysPath)
  load('10021')
  await expect.poll(() => standin.asked(daysPath)).toHaveLength(1)
  // One minute after 23:59 it is 2 March while the request is still out, so its answer must not
  // leave 1 March chosen.
  moveClock(60_000)
  await arrive()
  await expect.poll(() => date.value).toBe('2027-03-02')
})

test('a form that stays open past 17:00 knows that tomorrow is too soon', async () => {
  const { isTooLate, chooseDate } = await arrivalAt('16:59')
  expect(isTooLate()).toBe(false)
  moveClock(60_000)
  expect(isTooLate()).toBe(true)
  // Index 1 is 3 March, two days ahead, so the limit doesn't touch it.
  chooseDate(1)
  expect(isTooLate()).toBe(false)
})
