import { reactive } from 'vue'
import { deepCopy } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { mainServer } from '@/app/servers'
import { isOvernight, showTourFailure, tourLeader, type Trip } from '@/features/tours/tours'
import { editPlan, tripFingerprint } from '@/features/tours/tripPlan'
import { loadTrip } from '@/features/tours/tripRequests'
import { useTripSalesman } from '@/features/tours/useTripSalesman'
import { toast } from '@/platform/feedback'

/** Changes a copy of a trip and sends it. Answers whether the server has taken the change. */
export type EditTrip = (trip: Trip, change: (copy: Trip) => void) => Promise<boolean>

/** The members of a trip that `take` always copies. What it doesn't copy stays as it was in the list. */
const editedFields = [
  'plan_detail',
  'is_car',
  'remark',
  'reach_time',
  'leave_time',
  'dining_arr',
  'date',
] as const
const bedFields = ['male_bed_num', 'female_bed_num'] as const

function take(trip: Trip, newer: Trip) {
  for (const name of isOvernight(trip) ? [...editedFields, ...bedFields] : editedFields) {
    Object.assign(trip, { [name]: newer[name] })
  }
  if (newer.time?.length) trip.time = newer.time
}

/**
 * Changes booked trips. Each change sends the whole trip, and then reads it back from the server. The card shows a
 * change only once the server has taken it.
 */
export function useTripEdits(trips: { refresh(): Promise<void> }) {
  const log = usePageLog('工业旅游我的行程', 'noSignType')
  const salesman = useTripSalesman()
  /** The last change of each trip, by the trip's code. The next change waits for it. */
  const turns = new Map<string, Promise<boolean>>()
  let refreshing = Promise.resolve()
  /**
   * Trips that haven't been read back since their last change. Their new vehicles have no ids here yet, so another
   * change would store these vehicles twice.
   */
  const unread = new Map<string, Promise<boolean>>()

  /** The codes of trips whose card may differ from what the server holds. */
  const doubtful = reactive(new Set<string>())

  function read(trip: Trip): Promise<boolean> {
    const reading = loadTrip(trip).then((stored) => {
      if (!stored) {
        doubtful.add(trip.tripplan_code)
        return false
      }
      take(trip, stored)
      doubtful.delete(trip.tripplan_code)
      unread.delete(trip.tripplan_code)
      return true
    })
    unread.set(trip.tripplan_code, reading)
    return reading
  }

  /** Reads a trip back after a change, if that isn't done yet. If it fails, the dealer is told. */
  async function readBack(trip: Trip): Promise<boolean> {
    const reading = unread.get(trip.tripplan_code)
    if (!reading || (await reading)) return true
    // Another waiting change may have begun to read the trip again.
    const newer = unread.get(trip.tripplan_code)
    return newer === reading ? read(trip) : (newer ?? true)
  }

  const send: EditTrip = async (trip, change) => {
    const { salesman_name, salesman_code } = await salesman()
    if (!(await readBack(trip))) return false
    const changed = deepCopy(trip)
    change(changed)
    log('修改行程')
    const plan = editPlan(trip, changed, { salesman_name, salesman_code })
    const form = { tripJsonStr: JSON.stringify(plan), ...tourLeader() }
    const answer = await mainServer.postForm('/tourism/v1/trip/edit', form)
    const reading = read(trip)
    if (answer.ok) {
      take(trip, changed)
      toast('修改成功')
      return true
    }
    showTourFailure(answer)
    if (answer.why !== 'network') return false
    // The answer got lost, but the change may have arrived.
    const isTaken = (await reading) && tripFingerprint(trip) === tripFingerprint(changed)
    if (isTaken) toast('修改成功')
    return isTaken
  }

  /** The dealer may close a dialog while its change is on its way. His next change of the trip waits for that one. */
  const edit: EditTrip = (trip, change) => {
    const before = Promise.allSettled([turns.get(trip.tripplan_code), refreshing])
    const turn = before.then(() => send(trip, change))
    turns.set(trip.tripplan_code, turn)
    return turn
  }

  /** Reloads the list once no change is on its way. Later changes wait, since the list's answer would undo them. */
  function refresh() {
    refreshing = Promise.allSettled(turns.values()).then(() => trips.refresh())
  }

  /** Waits for the changes of a trip and reads it back. Answers whether the card then shows what the server holds. */
  async function catchUp(trip: Trip): Promise<boolean> {
    await turns.get(trip.tripplan_code)?.catch(() => {})
    return readBack(trip)
  }

  return { edit, refresh, catchUp, doubtful }
}
