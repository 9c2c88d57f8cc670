import { ref } from 'vue'
import { latestOnly } from '@/app/latestOnly'
import { listOf, recordOf } from '@/app/records'
import { mainServer } from '@/app/servers'
import { showTourFailure, tourLeader } from '@/features/tours/tours'
import type { TimeSlot } from '@/features/tours/tripPlan'
import { toast } from '@/platform/feedback'

export const slotLabel = ({ time, num }: TimeSlot) => (num === undefined ? time : `${time}(还可接待${num}车)`)

/** The first and the last day on which the maker receives groups. Both are empty if they couldn't be loaded. */
export async function askForOpenPeriod() {
  const answer = await mainServer.get('/tourism/v1/product/getOpenDate', tourLeader())
  const { open_date, close_date } = recordOf(answer.ok ? answer.res : undefined)
  return { answer, least: String(open_date ?? ''), most: String(close_date ?? '') }
}

/** The reception slots of a factory area on a day. */
export function useSlots() {
  const slots = ref<TimeSlot[]>([])
  const requests = latestOnly()

  /** Answers whether there are any slots. If the day is full, the dealer is told. */
  async function load(area_code: string, date: string): Promise<boolean> {
    const isCurrent = requests.begin()
    slots.value = []
    const query = { area_code, date, ...tourLeader() }
    const answer = await mainServer.get('/tourism/v1/product/getOpenDateTime', query)
    if (!isCurrent()) return false
    if (!answer.ok) {
      showTourFailure(answer)
      return false
    }
    slots.value = listOf<TimeSlot>(answer.res).filter(({ id, time }) => id !== undefined && time)
    if (!slots.value.length) toast('当前日期已报完，请选择其他日期', { ms: 2000, mask: true })
    return slots.value.length > 0
  }

  return { slots, load }
}
