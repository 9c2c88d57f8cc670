import { computed, reactive } from 'vue'
import { globalData } from '@/app/globalData'
import { latestOnly } from '@/app/latestOnly'
import { recordOf, textsOf } from '@/app/records'
import { formType, jsonType, mainServer, showFailure } from '@/app/servers'
import { store } from '@/app/storage'
import type { Factory } from '@/app/types'
import { useWaiting } from '@/app/waiting'
import { hasPlate, isDriverPhone, isPlate, plateText, splitPlate, type Plate } from '@/features/orders/plate'
import { ask, toast } from '@/platform/feedback'
import { onShow, openPage, usePage } from '@/platform/pages'
import { factoriesWithoutCheck, noPlate, plateLetters, proposedPlates, provinces } from '@/settings/plates'

const unknownVehicle = '您所选的司机车牌号未查询到车辆环保资料,请前往完善资料或选择其他车牌'
const refusedVehicle = '邢台厂区没有维护车辆档案或国五以下车辆不允许进厂拉货'

interface PlateOptions {
  /** The factory where the vehicle fetches the goods. */
  seller: () => Factory
  /** The form of a new order checks the typed plate or phone number before it asks the server. */
  isNewOrder: boolean
}

/** Offers the page where the dealer enters a vehicle's data. The order's factory decides which data are needed. */
export async function offerVehiclePage(
  seller: Pick<Factory, 'code'>,
  content = unknownVehicle,
  buttons = { confirm: '前往添加', cancel: '选择其他' },
) {
  const isAgreed = await ask({ title: '温馨提示', content, ...buttons })
  if (isAgreed) await openPage('firstPages/my/carnoManage/carnoAdd/carnoAdd', { seller })
}

export interface VehicleRule {
  factoryCar?: string
  customerCar?: string
  customerStartCar?: string
}

/**
 * Whether a factory admits only vehicles whose data are on file. The rule lists these factories, and the dealers to
 * whom it doesn't apply.
 */
export function isRestricted(rule: VehicleRule, seller: Factory | null, dealer = ''): boolean {
  const entries = (text?: string) => (text ? String(text).split(',') : [])
  return (
    String(seller?.saleType) === '1' &&
    entries(rule.factoryCar).includes(String(seller?.code)) &&
    !entries(rule.customerCar).includes(dealer) &&
    !entries(rule.customerStartCar).some((beginning) => dealer.startsWith(beginning))
  )
}

/** If the server doesn't answer, every vehicle is admitted. */
export async function askForVehicleRule(): Promise<VehicleRule> {
  const answer = await mainServer.postForm('/driver/restrictions', { type: 1 })
  return recordOf(answer.ok ? answer.res : undefined)
}

/** The vehicle that fetches the goods. */
export function usePlate({ seller, isNewOrder }: PlateOptions) {
  const { isOnTop } = usePage()
  const waitFor = useWaiting()
  const plate = reactive<Plate>({ province: provinces[0], letter: plateLetters[0], rest: '' })
  const state = reactive({ history: [] as string[], isRestricted: false })
  const historyRequests = latestOnly()
  const vehicleRequests = latestOnly()
  /** The dealer fetches his goods with three-wheelers. He chooses one from a list, and its plate isn't checked. */
  const isThreeWheeler = computed(() => globalData.fetchesByTricycle)

  /** What the dealer reads if the server refuses his vehicle: on leaving the field, and on submitting the order. */
  const [refusedOnLeaving, refusedOnSubmit] = isNewOrder
    ? [unknownVehicle, refusedVehicle]
    : [refusedVehicle, unknownVehicle]

  const factory = () => String(seller().code)
  const isChecked = () => !isThreeWheeler.value && !factoriesWithoutCheck.includes(factory())

  function load() {
    Object.assign(plate, proposedPlates[factory()])
    void loadHistoryCarNo(true)
    void askForVehicleRule().then(
      (rule) => (state.isRestricted = isRestricted(rule, seller(), globalData.dealerUser.code)),
    )
  }

  async function loadHistoryCarNo(isOpening = false) {
    const isCurrent = historyRequests.begin()
    state.history = []
    const answer = isThreeWheeler.value
      ? await mainServer.get('/certificate/querySanLunCarListFromApp', { corpId: factory() }, jsonType)
      : await mainServer.get(
          '/miniprogram/v1/local/getHistoryCar',
          { customerCode: globalData.dealerUser.code, carPre: '', factoryCode: factory() },
          jsonType,
        )
    if (!isCurrent() || !answer.ok) return answer
    state.history = textsOf(answer.res)
    if (isThreeWheeler.value && isOpening && state.history.length) takeHistory(0)
    return answer
  }

  /** Loads the list of vehicles again. A dealer with three-wheelers can't go on without it. */
  async function reloadHistory() {
    const answer = await waitFor(() => loadHistoryCarNo(true))
    if (!answer) return
    if (!answer.ok) showFailure(answer)
    else if (!state.history.length) toast('暂无可选车辆')
  }

  /** A new province or letter empties the rest of the plate. */
  function setStart(part: Partial<Plate>) {
    const isOther = Object.entries(part).some(([name, value]) => plate[name as keyof Plate] !== value)
    Object.assign(plate, part, isOther && { rest: '' })
    state.history = []
    if (part.province !== noPlate) void loadHistoryCarNo()
  }

  function takeHistory(index: number) {
    const text = state.history[index]
    if (!text) return
    Object.assign(plate, splitPlate(text))
    if (state.isRestricted) void checkVehicle()
  }

  /** Checks whether the vehicle's data are on file. If not, the dealer is offered to add them. */
  async function checkVehicle() {
    if (isThreeWheeler.value) return
    const text = plateText(plate)
    if (isNewOrder) {
      if (hasPlate(plate) && !isPlate(text)) return toast('请输入正确车牌号码', { ms: 3500 })
      if (!hasPlate(plate) && !isDriverPhone(plate.rest)) return toast('请输入正确手机号码', { ms: 3500 })
    }
    if (!isChecked()) return
    const isCurrent = vehicleRequests.begin()
    const answer = await mainServer.get('/miniprogram/v1/local/checkCarNo', { carNo: text }, formType)
    if (answer.ok || answer.why === 'network' || !isCurrent() || !isOnTop()) return
    if (text === plateText(plate) && hasPlate(plate) && text.length > 3)
      await offerVehiclePage(seller(), refusedOnLeaving)
  }

  const leavePlate = () => (state.isRestricted ? checkVehicle() : undefined)

  /**
   * Asks the server whether the factory admits the vehicle, before the order is posted. An empty field passes, since
   * the form has its own check for that. If no answer comes, the dealer may try again.
   */
  async function passesGate(): Promise<boolean> {
    // The request below replaces the one that was sent when the dealer left the field.
    vehicleRequests.drop()
    if (!state.isRestricted || !isChecked() || !plate.rest) return true
    const { code: customerCode, pkCustomer } = globalData.dealerUser
    // The loading sign keeps the dealer from typing another plate meanwhile, which nobody would check.
    const query = {
      customerCode,
      factoryCode: factory(),
      carNo: plateText(plate),
      ...(isNewOrder && { customerPK: pkCustomer }),
    }
    const answer = await waitFor(() => mainServer.get('/driver/carno/detection', query, formType))
    // The dealer may have left the form with the back key.
    if (!answer || !isOnTop()) return false
    if (answer.ok) return true
    if (answer.why === 'network') showFailure(answer)
    else await offerVehiclePage(seller(), refusedOnSubmit)
    return false
  }

  // The page where the dealer enters a vehicle's data has stored the new plate for this form.
  onShow(() => {
    const filed = store.get('carNo')
    if (!filed) return
    store.set('carNo', '')
    state.history = [filed, ...state.history]
    Object.assign(plate, splitPlate(filed))
    void checkVehicle()
  })

  return { plate, state, isThreeWheeler, load, setStart, takeHistory, reloadHistory, leavePlate, passesGate }
}
