import { sendOnce } from '@/app/arrived'
import { globalData } from '@/app/globalData'
import { isRecord } from '@/app/records'
import { formType, mainServer, showFailure, visitServer, type Answer, type Refusal } from '@/app/servers'
import type { PolicyApplication, PolicyId } from '@/features/finance/policies'

/** The form for applications and the chain of their approvers, each as JSON text. */
interface PolicyTemplate {
  data?: string
  approval?: string
}

/** The form for a new application, or with `customerCode` the form for an application that this customer has made. */
export const askForTemplate = (customerCode?: string) =>
  visitServer.get<PolicyTemplate | null>(
    '/dev/my/data/v1/merchant/wechat/policy/inquireDataPolicy',
    { customerCode },
    formType,
  )

/** The application that the dealer has saved and not submitted yet. */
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

/** Saves an application and returns its id. An answer without an id is a failure: submitting needs it. */
export async function savePolicy(application: PolicyApplication): Promise<Answer<PolicyId>> {
  const path = '/dev/my/data/v1/merchant//wechat/policy/savePolicy'
  const answer = await visitServer.postJson<PolicyId>(path, application)
  return answer.ok && !answer.res ? { ...answer, ok: false, why: 'status', code: '' } : answer
}

interface Submission {
  submitCode?: string
  submitName?: string
  id?: PolicyId
  /** The chain of its approvers, as JSON text. */
  auditList: string
}

/** Submits a saved application. If it isn't stored any more, an earlier try has arrived though its answer got lost. */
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

/** The dealer's salesman, or what the server says to a dealer without one. */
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

/** Shows the page's own text for a failure. `lost` is false where the page itself shows that a request got lost. */
export const tellFailure = (answer: Answer<unknown>, text: string, lost?: false) =>
  showFailure(answer.ok ? answer : { ...answer, msg: '' }, text, { ms: 2000, lost })
