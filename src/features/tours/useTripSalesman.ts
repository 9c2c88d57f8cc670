import { askForSalesman } from '@/features/finance/policyRequests'
import { whenSignedIn } from '@/features/signin/linkLogin'
import type { TripSalesman } from '@/features/tours/tripPlan'

const nobody = { salesman_name: '', salesman_code: '' }

/**
 * The dealer's salesman, whose name is saved with each trip. A save waits until the name is known, and asks again if
 * the request got lost. The reason: an empty name may overwrite the stored one.
 */
export function useTripSalesman() {
  async function ask(): Promise<TripSalesman | undefined> {
    await whenSignedIn()
    const answer = await askForSalesman()
    if (!answer.ok) return answer.why === 'refused' ? nobody : undefined
    const { userName = '', userId = '' } = answer.res
    return { salesman_name: userName, salesman_code: userId }
  }

  let salesman = ask()
  return async (): Promise<TripSalesman> => {
    if (!(await salesman)) salesman = ask()
    return (await salesman) ?? nobody
  }
}
