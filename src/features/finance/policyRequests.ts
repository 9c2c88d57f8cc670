import { sendOnce } from '@/app/arrived'
import { globalData } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { formType, mainServer, showFailure, visitServer, type Answer, type Refusal } from '@/app/servers'
import type { PolicyApplication, PolicyId } from '@/features/finance/policies'

/** The form for applications and the steps of their approval, both as JSON text. */
interface PolicyTemplate {
  data?: string
  approval?: string
}

/** Asks for the application form. To show a submitted application, pass the code of the customer who has made it. */
export const askForTemplate = (customerCode?: string) =>
  visitServer.get<PolicyTemplate | null>(
    '/dev/my/data/v1/merchant/wechat/policy/inquireDataPolicy',
    { customerCode },
    formType,
  )

/** Asks for the application that the dealer has saved, but not submitted yet. */
export async function askForStored() {
  const query = { customerCode: globalData.dealerUser.code }
  const answer = await visitServer.get(
    '/dev/my/data/v1/merchant//wechat/policy/inquirePolicy',
    query,
    formType,
  )
  return answer.ok ? { ...answer, res: applicationOf(answer.res) } : answer
}

export const applicationOf = (res: unknown) =>
  isRecord(res) && isRecord(res.ncPolicy) ? (res as PolicyApplication) : undefined

/** Saves an application and returns its id. An answer without an id counts as a failure: submitting needs the id. */
export async function savePolicy(application: PolicyApplication): Promise<Answer<PolicyId>> {
  const path = '/dev/my/data/v1/merchant//wechat/policy/savePolicy'
  const answer = await visitServer.postJson<PolicyId>(path, application)
  return answer.ok && !answer.res ? { ...answer, ok: false, why: 'status', code: '' } : answer
}

interface Submission {
  submitCode?: string
  submitName?: string
  id?: PolicyId
  /** The steps of the approval, as JSON text. */
  auditList: string
}

/**
 * Submits a saved application. If a submission got no answer, the next try first looks whether the application still
 * waits to be submitted.
 */
const submitAll = sendOnce<Submission>(
  ({ id }) => String(id),
  async ([sent]) => {
    const stored = await askForStored()
    if (!stored.ok) return stored
    const isWaiting = String(stored.res?.ncPolicy.id) === String(sent.id)
    return { ...stored, res: isWaiting ? [] : [sent] }
  },
  ([sent]) =>
    visitServer.get('/dev/my/data/v1/merchant/wechat/policy/inquireSubmitPolicy', { ...sent }, formType),
)
export const submitPolicy = (submission: Submission) => submitAll([submission])

/** The dealer's salesman. If there is none, `unSalesmanInfo` has the server's message. */
export interface PolicySalesman {
  userId?: string
  userName?: string
  unSalesmanInfo?: string
}

export async function askForSalesman(): Promise<Refusal | { ok: true; res: PolicySalesman }> {
  const query = { customerCode: globalData.dealerUser.code }
  const answer = await mainServer.get<PolicySalesman>('/salesman/getSalesmanInformation', query, formType)
  if (answer.ok) {
    const { userId, userName } = answer.res ?? {}
    return userId
      ? { ok: true, res: { userId, userName } }
      : { ...answer, ok: false, why: 'refused', code: '' }
  }
  return answer.code === '1002' ? { ok: true, res: { unSalesmanInfo: answer.msg } } : answer
}

/**
 * Tells the dealer about a failure with the page's own text. `lost` is false where the page itself shows that the
 * server wasn't reached.
 */
export const tellFailure = (answer: Answer<unknown>, text: string, lost?: false) =>
  showFailure(answer.ok ? answer : { ...answer, msg: '' }, text, { ms: 2000, lost })
