import { globalData } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { mainServer } from '@/app/servers'
import { readTrip, showTourFailure, tourLeader, type Trip } from '@/features/tours/tours'
import { isCancelled } from '@/features/tours/tripTexts'
import { toast } from '@/platform/feedback'

// If an answer gets lost, the change may have arrived all the same. The trip is then read again to find out.

/** Reads a trip from the server. If that fails, the dealer is told. */
export async function loadTrip({ tripplan_code }: Trip): Promise<Trip | undefined> {
  const answer = await mainServer.get('/tourism/v1/trip/detail', { tripplan_code, ...tourLeader() })
  if (answer.ok && isRecord(answer.res)) return readTrip(answer.res as unknown as Trip)
  if (answer.ok) toast('请求出错')
  else showTourFailure(answer)
  return undefined
}

/** Cancels a trip. Answers whether it is cancelled now. */
export async function cancelTrip(trip: Trip, why_text: string): Promise<boolean> {
  const { tripplan_code } = trip
  const form = { tripplan_code, why_text, ...tourLeader() }
  const answer = await mainServer.postForm('/tourism/v1/trip/canl', form)
  if (!answer.ok) {
    showTourFailure(answer)
    // The trip may be cancelled even after a refusal: if an earlier answer got lost, the server refuses the second try.
    const stored = await loadTrip(trip)
    if (!stored || !isCancelled(stored)) return false
  }
  toast((answer.ok && answer.msg) || '取消成功')
  return true
}

type Gathering = NonNullable<Trip['tripgroupinfo']>

/** Whether the place and the time are the same. Seconds don't count, since the server may leave them out. */
const isSamePoint = (one: Trip['tripgroupinfo'], other: Gathering) =>
  one?.signAddress === other.signAddress && one?.signDate?.slice(0, 16) === other.signDate?.slice(0, 16)

/** Sets where and when the group of a trip meets. Answers whether that has worked. */
export async function setGathering(trip: Trip, point: Gathering) {
  const answer = await mainServer.postJson('/tourism/v1/storetrip/set', {
    pkCustomer: globalData.dealerUser.pkCustomer,
    productCode: trip.product_code,
    tripCode: trip.tripplan_code,
    ...point,
  })
  if (answer.ok) {
    trip.tripgroupinfo = point
    void readGathering(trip, point, answer.res)
    return true
  }
  showTourFailure(answer)
  const stored = answer.why === 'network' ? await loadTrip(trip) : undefined
  if (!stored) return false
  trip.tripgroupinfo = stored.tripgroupinfo
  const isTaken = isSamePoint(stored.tripgroupinfo, point)
  if (isTaken) toast('修改成功')
  return isTaken
}

async function readGathering(trip: Trip, point: Gathering, id: unknown) {
  const answer = await mainServer.get('/tourism/v1/storetripset/detail', { id: String(id) })
  // The dealer may have set another place or time meanwhile.
  const isCurrent = isSamePoint(trip.tripgroupinfo, point)
  if (isCurrent && answer.ok && isRecord(answer.res)) trip.tripgroupinfo = answer.res
}
