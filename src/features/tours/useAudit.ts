import { computed, ref } from 'vue'
import { mainServer } from '@/app/servers'
import { showTourFailure, type TripRegistrant } from '@/features/tours/tours'
import { whileLoading } from '@/platform/feedback'

const decisions = [
  { label: '通过', state: 2 },
  { label: '驳回', state: 3 },
]

/**
 * Lets the dealer accept or reject the shops that want to come along on a trip. `candidate` is the shop about which he
 * decides, and an `ActionMenu` shows the `actions` for it.
 */
export function useAudit(onAudited: (person: TripRegistrant) => void = () => {}) {
  const candidate = ref<TripRegistrant>()

  async function decide(person: TripRegistrant, state: number) {
    const form = { id: person.id, state }
    const answer = await whileLoading(() =>
      mainServer.postForm('/tourism/v1/storetripReports/updatestate', form),
    )
    if (!answer.ok) return showTourFailure(answer)
    person.state = state
    candidate.value = undefined
    onAudited(person)
  }

  const actions = computed(() => {
    const person = candidate.value
    if (!person) return []
    return decisions
      .filter(({ state }) => state !== Number(person.state))
      .map(({ label, state }) => ({ label, run: () => decide(person, state) }))
  })

  return { candidate, actions }
}
