import { usePageLog } from '@/app/reports'
import { mainServer, type Answer } from '@/app/servers'
import { isOvernight, showTourFailure, tourLeader, type Trip } from '@/features/tours/tours'
import { editPlan, tripFingerprint } from '@/features/tours/tripPlan'
import { useTripSalesman } from '@/features/tours/useTripSalesman'
import { toast } from '@/platform/feedback'

const copyOf = (trip: Trip): Trip => JSON.parse(JSON.stringify(trip))

/** What a stored trip brings up to date on its card. The rest stays as it was when the list was loaded. */
const editable = [
  'plan_detail',
  'is_car',
  'remark',
  'reach_time',
  'leave_time',
  'dining_arr',
  'date',
] as const
const beds = ['male_bed_num', 'female_bed_num'] as const

function takeStored(trip: Trip, stored: Trip) {
  for (const name of isOvernight(trip) ? [...editable, ...beds] : editable) {
    Object.assign(trip, { [name]: stored[name] })
  }
  if (stored.time?.length) trip.time = stored.time
}

/**
 * Changes a booked trip: the whole of it is sent, and then read back. The card shows a change only once the server has
 * taken it.
 */
export function useTripEdits() {
  const { hideExample } = usePageLog('工业旅游我的行程', 'noSignType')
  const salesman = useTripSalesman()
  /** The trips whose last change hasn't been read back: their new vehicles have no ids yet, and would be stored twice. */
  const unread = new Map<string, Promise<boolean>>()

  function read(trip: Trip): Promise<boolean> {
    const reading = readBack(trip)
    unread.set(trip.tripplan_code, reading)
    return reading
  }

  async function readBack(trip: Trip): Promise<boolean> {
    const { tripplan_code } = trip
    const answer = await mainServer.get<Trip>('/tourism/v1/trip/detail', { tripplan_code, ...tourLeader() })
    if (answer.ok && answer.res) {
      takeStored(trip, answer.res)
      unread.delete(tripplan_code)
      return true
    }
    showTourFailure(answer)
    return false
  }

  /** Reads the trip again where that is still to be done. */
  async function isUpToDate(trip: Trip): Promise<boolean> {
    const reading = unread.get(trip.tripplan_code)
    return !reading || (await reading) || read(trip)
  }

  /** Answers whether the server has taken the change. What went wrong is told. */
  async function edit(trip: Trip, change: (copy: Trip) => void): Promise<boolean> {
    if (!(await isUpToDate(trip))) return false
    const changed = copyOf(trip)
    change(changed)
    const plan = editPlan(trip, changed, await salesman())
    hideExample('修改行程')
    const answer: Answer<unknown> = await mainServer.postForm('/tourism/v1/trip/edit', {
      tripJsonStr: JSON.stringify(plan),
      ...tourLeader(),
    })
    if (answer.ok) {
      Object.assign(trip, changed)
      toast('修改成功')
      void read(trip)
      return true
    }
    showTourFailure(answer)
    if (answer.why !== 'network') {
      void read(trip)
      return false
    }
    // The answer got lost, not necessarily the change: a second one would store a new vehicle twice.
    const isTaken = (await read(trip)) && tripFingerprint(trip) === tripFingerprint(changed)
    if (isTaken) toast('修改成功')
    return isTaken
  }

  return { edit }
}
