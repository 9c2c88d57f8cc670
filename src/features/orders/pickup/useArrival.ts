import { computed, reactive, watch } from 'vue'
import { addDays, dayText } from '@/app/dates'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { listOf, textsOf } from '@/app/records'
import { formType, mainServer, type Answer } from '@/app/servers'
import { shareAnswer } from '@/app/shareAnswer'
import { today } from '@/platform/clock'

const usualSlot = '08:00-09:00'
const isTrue = (value: unknown) => ['1', 'true'].includes(String(value))

/** From 17:00 on, a local customer can no longer come on the next day. */
const isTooLateForTomorrow = () => today().getHours() >= 17

/** The day and the hours in which the dealer's vehicle comes to the plant. */
export function useArrival() {
  const state = reactive({
    /** The dealer is a local customer of the factory: he can't come on the day of ordering. */
    isLocalCustomer: false,
    dates: [] as { date: string; disabled: boolean }[],
    dateIndex: 0,
    timeList: [] as string[],
    /** Where the slot picker opens. */
    timeIndex: -1,
    /** The slot that the dealer picked. */
    arrivedTime: '',
  })
  const date = computed(() => state.dates[state.dateIndex]?.date ?? '')
  const requests = latestOnly()
  let factoryCode = ''
  let isNew = true
  let slotsByDate: { key: string; value: unknown }[] = []

  const common = () => ({ customerCode: globalData.dealerUser.code, factoryCode })

  /** Asks for the days on which a vehicle can come, and for their time slots. */
  function load(factory: string) {
    factoryCode = factory
    void loadTimeTotalList()
    void loadDates()
  }

  async function loadTimeTotalList() {
    const answer = await mainServer.get('/miniprogram/v1/local/getArriveTimeList', common(), formType)
    if (answer.ok) slotsByDate = listOf(answer.res)
  }

  async function askForDates(): Promise<Answer<unknown> | undefined> {
    const day = dayText()
    const test = await mainServer.postForm('/AssistantToOrder/v1/isLocalCustomerOrder', {
      corpCode: factoryCode,
      customerCode: globalData.dealerUser.code,
    })
    const isLocalCustomer = test.ok ? isTrue(test.res) : state.isLocalCustomer
    const { pkCustomer: customerPK } = globalData.dealerUser
    const answer = await mainServer.get(
      '/miniprogram/v1/local/getPlantPeriod',
      { ...common(), customerPK },
      formType,
    )
    // What was asked for before midnight begins with a day that is past.
    if (day !== dayText()) return askForDates()
    if (!answer.ok) return answer
    state.isLocalCustomer = isLocalCustomer
    return offer(textsOf(answer.res).slice(isLocalCustomer ? 1 : 0))
  }
  const loadDates = shareAnswer(askForDates)

  /** Offers these days. A new form begins with the first; later a chosen day stays if offered, else none is chosen. */
  async function offer(days: string[]) {
    const chosen = date.value
    const isFirstTooSoon = state.isLocalCustomer && isTooLateForTomorrow()
    state.dates = days.map((day, index) => ({ date: day, disabled: isFirstTooSoon && index === 0 }))
    state.dateIndex = state.dates.findIndex((one) => !one.disabled && (isNew || one.date === chosen))
    isNew &&= !days.length
    return date.value === chosen ? undefined : changeDay()
  }

  // The form may stay open past midnight. Then a day that is past goes at once, before the plant has answered.
  watch(
    () => dayText(),
    (day) => {
      if (!state.dates.length) return
      const days = state.dates.map((one) => one.date)
      void offer(days.filter((one) => (state.isLocalCustomer ? one > day : one >= day)))
      void loadDates()
    },
  )

  /** The slots of the chosen day. An answer for another day than the one chosen meanwhile is dropped. */
  async function loadTimeList(): Promise<Answer<unknown> | undefined> {
    const isCurrent = requests.begin()
    state.timeIndex = -1
    state.arrivedTime = ''
    state.timeList = []
    if (!date.value) return undefined
    const known = slotsByDate.find(({ key }) => key === date.value)
    if (known) {
      const isPast = date.value === dayText() && today().getHours() >= 7
      takeSlots(known.value, !isPast)
      return undefined
    }
    const answer = await mainServer.get(
      '/miniprogram/v1/local/getArriveTime',
      { ...common(), arriveDate: date.value },
      formType,
    )
    if (isCurrent() && answer.ok) takeSlots(answer.res, true)
    return answer
  }

  let loadSlots = shareAnswer(loadTimeList)
  /** Loads the slots of another day at once, even if those of the old day are still on their way. */
  function changeDay() {
    loadSlots = shareAnswer(loadTimeList)
    return loadSlots()
  }

  function takeSlots(slots: unknown, isUsualOffered: boolean) {
    state.timeList = textsOf(slots)
    if (isUsualOffered) state.timeIndex = state.timeList.lastIndexOf(usualSlot)
  }

  /** Asks again for the days, or for the slots where only those are missing. */
  const reload = () => (state.dates.length ? loadSlots() : loadDates())

  function chooseDate(index: number) {
    if (index === state.dateIndex || !state.dates[index] || state.dates[index].disabled) return
    state.dateIndex = index
    void changeDay()
  }

  function chooseTime(index: number) {
    state.timeIndex = index
    state.arrivedTime = state.timeList[index] ?? ''
  }

  /** The form may have stayed open past 17:00. */
  const isTooLate = () =>
    state.isLocalCustomer && isTooLateForTomorrow() && date.value === dayText(addDays(today(), 1))

  return {
    state,
    date,
    load,
    reload,
    chooseDate,
    chooseTime,
    isTooLate,
    isToday: () => date.value === dayText(),
  }
}
