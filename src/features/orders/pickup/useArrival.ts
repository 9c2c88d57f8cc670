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

/** From 17:00 on, a local customer can no longer order goods for the next day. */
const isTooLateForTomorrow = () => today().getHours() >= 17

/** The day and the time at which the dealer's vehicle comes to the factory. */
export function useArrival() {
  const state = reactive({
    /** The dealer is a local customer of the factory: he can't come on the day of ordering. */
    isLocalCustomer: false,
    dates: [] as { date: string; disabled: boolean }[],
    dateIndex: 0,
    timeList: [] as string[],
    /** The position in `timeList` at which the picker opens. */
    timeIndex: -1,
    /** The time slot that the dealer picked. */
    chosenTime: '',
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
    void loadSlotsByDate()
    void loadDates()
  }

  async function loadSlotsByDate() {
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
    // If midnight has passed since the request, the answer begins with a past day. So the days are asked for again.
    if (day !== dayText()) return askForDates()
    if (!answer.ok) return answer
    state.isLocalCustomer = isLocalCustomer
    return offer(textsOf(answer.res).slice(isLocalCustomer ? 1 : 0))
  }
  const loadDates = shareAnswer(askForDates)

  /**
   * Offers these days. On a new form the first possible day is chosen. Later the dealer's day stays if it is still
   * offered; otherwise he must choose again.
   */
  async function offer(days: string[]) {
    const chosen = date.value
    const isFirstTooSoon = state.isLocalCustomer && isTooLateForTomorrow()
    state.dates = days.map((day, index) => ({ date: day, disabled: isFirstTooSoon && index === 0 }))
    state.dateIndex = state.dates.findIndex((one) => !one.disabled && (isNew || one.date === chosen))
    isNew &&= !days.length
    return date.value === chosen ? undefined : changeDay()
  }

  // The form may stay open past midnight. Then the past day is removed at once, and the new days are loaded.
  watch(
    () => dayText(),
    (day) => {
      if (!state.dates.length) return
      const days = state.dates.map((one) => one.date)
      void offer(days.filter((one) => (state.isLocalCustomer ? one > day : one >= day)))
      void loadDates()
    },
  )

  /** Loads the time slots of the chosen day. If the dealer chooses another day meanwhile, the answer is dropped. */
  async function askForSlots(): Promise<Answer<unknown> | undefined> {
    const isCurrent = requests.begin()
    state.timeIndex = -1
    state.chosenTime = ''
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

  let loadSlots = shareAnswer(askForSlots)
  /** Loads the slots of another day at once, even if those of the old day are still on their way. */
  function changeDay() {
    loadSlots = shareAnswer(askForSlots)
    return loadSlots()
  }

  function takeSlots(slots: unknown, isUsualOffered: boolean) {
    state.timeList = textsOf(slots)
    if (isUsualOffered) state.timeIndex = state.timeList.lastIndexOf(usualSlot)
  }

  /** Asks again for the days or, if these are known, for the time slots. */
  const reload = () => (state.dates.length ? loadSlots() : loadDates())

  function chooseDate(index: number) {
    if (index === state.dateIndex || !state.dates[index] || state.dates[index].disabled) return
    state.dateIndex = index
    void changeDay()
  }

  function chooseTime(index: number) {
    state.timeIndex = index
    state.chosenTime = state.timeList[index] ?? ''
  }

  /** Whether it has become too late for the chosen day: the form may have stayed open past 17:00. */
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
