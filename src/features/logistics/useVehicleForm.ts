import { shallowRef } from 'vue'
import { noteChange } from '@/app/changes'
import { leaveField, useFaults, type Fault } from '@/app/faults'
import { globalData } from '@/app/globalData'
import { mainServer, showFailure } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import type { Factory } from '@/app/types'
import { emissionsOf, toLicence, vehicleFault, withPlainDays } from '@/features/logistics/vehicles'
import { ask, toast, whileLoading } from '@/platform/feedback'
import { closePage, onLoad, usePage } from '@/platform/pages'

const warning =
  '邢台厂区目前国五以下车辆不允许进厂拉货，请确认您填写的车辆档案是否正确，车辆档案不正确可能导致无法提货'

interface Options {
  path: string
  saved: string
  failed: string
  /** Further values to send. They override the form's own fields of the same names. */
  more?: () => object
  /** Checks what the page has beside the form's own fields. */
  fault?: () => Fault | false
  /** Runs before the page closes. */
  onSaved?: () => void
}

/** The form of a vehicle's data, and how it is saved. `VehicleRows` draws its fields. */
export function useVehicleForm({ path, saved, failed, more, fault, onSaved }: Options) {
  const licence = shallowRef(toLicence())
  /** The factory where the vehicle fetches goods, and the emission standards from which the dealer can choose there. */
  let seller: Pick<Factory, 'code'> | null = null
  const emissionList = shallowRef<string[]>([])
  const { isOnTop, leaveAfter } = usePage()
  const { tellFault } = useFaults()

  onLoad((query: { seller?: Pick<Factory, 'code'> }) => {
    seller = query.seller ?? globalData.factory
    void loadEmissionList()
  })

  async function loadEmissionList() {
    const answer = await mainServer.postForm('/driver/restrictions', { type: 2, param: seller?.code })
    if (answer.ok) emissionList.value = emissionsOf(answer.res)
    return answer
  }

  const { submit, isBusy } = useSubmit(async () => {
    leaveField()
    const found = vehicleFault(licence.value, emissionList.value) || fault?.()
    if (found) return tellFault(found)
    licence.value = withPlainDays(licence.value)
    if (!(await ask({ title: '温馨提示', content: warning }))) return
    const record = { ...licence.value, customerCode: globalData.dealerUser.code, ...more?.() }
    const answer = await whileLoading(() => mainServer.postJson(path, record), '保存中...')
    // If the dealer has gone back meanwhile, the list loads again. The vehicle may be stored even if no answer came.
    if (!isOnTop()) noteChange('vehicles')
    if (!answer.ok) return showFailure(answer, failed, { ms: 2000, lost: failed })
    toast(saved, { ms: 2000 })
    leaveAfter(0, () => {
      onSaved?.()
      closePage()
    })
  })

  return { licence, emissionList, loadEmissionList, submit, isBusy }
}
