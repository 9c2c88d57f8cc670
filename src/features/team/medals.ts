import { sendOnce } from '@/app/arrived'
import { noteChange } from '@/app/changes'
import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { nothing, showFailure, wenqueServer, type Answer } from '@/app/servers'

/** A message that a salesman has sold more than in the week before. The dealer can give him a medal for this. */
export interface RewardMsg {
  medalId: string
  patrolCustomerId: string
  userId: string
  userNames: string
  userImg?: string
  medalImg?: string
  sumMoney?: number | string
}

export interface MedalGrant {
  medal_id: string
  patrol_id: string
  user_id: string
  /** What the dealer writes to the salesman. */
  remark: string
}

interface RawMedal {
  user_id: string
  user_name: string
  medal_id: string
  /** "0": not handed over yet. */
  is_grant?: number | string | null
}
interface SalesRankRow extends RawMedal {
  patrol_customer_id: string
  last_sum_money?: number | string
  this_sum_money?: number | string
}
interface MedalGrantRow extends RawMedal {
  id: string
  sales_money?: number | string
  /** When the medal was handed over. Until then, the table shows `create_date`, when the medal's record was made. */
  date?: string
  create_date?: string
}

/** A row of a medal table: a salesman and his medal. */
export interface MedalRow {
  name: string
  cells: [string | number | undefined, string | number | undefined]
  /** Whether the salesman's sales have risen. Only set if the table compares two weeks. */
  isRising?: boolean
  isGranted: boolean
  grant: MedalGrant
}

/** Rows without a medal don't show. The text "0" means a medal to hand over, the number 0 means no medal. */
const hasMedal = ({ is_grant }: RawMedal) => ![0, '', null, undefined].includes(is_grant)

const rowOf = ({ user_id, user_name, medal_id, is_grant }: RawMedal, patrol_id: string) => ({
  name: user_name,
  isGranted: Number(is_grant) !== 0,
  grant: { medal_id, patrol_id, user_id, remark: '' },
})

export const medalTables = {
  ranking: {
    title: '销售排行',
    heading: '销售排行榜',
    columns: ['上周', '本周'],
    path: '/user/achievementAndMedal',
    read: (value: unknown): MedalRow[] =>
      listOf<SalesRankRow>(value)
        .filter(hasMedal)
        .map((raw) => ({
          ...rowOf(raw, raw.patrol_customer_id),
          cells: [raw.last_sum_money, raw.this_sum_money],
          isRising: Number(raw.last_sum_money) < Number(raw.this_sum_money),
        })),
  },
  history: {
    title: '勋章发放历史',
    heading: '勋章发放历史',
    columns: ['时间', '销售额'],
    path: '/user/medal/grant/history',
    read: (value: unknown): MedalRow[] =>
      listOf<MedalGrantRow>(value)
        .filter(hasMedal)
        .map((raw) => {
          const row = rowOf(raw, raw.id)
          return { ...row, cells: [row.isGranted ? raw.date : raw.create_date, raw.sales_money] }
        }),
  },
}

export type MedalTableKind = (typeof medalTables)[keyof typeof medalTables]

export const askForMedals = ({ path }: MedalTableKind) =>
  wenqueServer.get(path, { code: globalData.dealerUser.code })

const keyOf = ({ medal_id, user_id }: MedalGrant) => [medal_id, user_id].join()

/**
 * Brings the rows of a table up to date. Each row keeps its place, so that the dealer's next tap doesn't hand over
 * another medal. New rows come at the end. A medal that was handed over here still counts as handed over if the server
 * doesn't know it yet.
 */
export function inPlace(rows: MedalRow[], latest: MedalRow[]): MedalRow[] {
  const idOf = ({ grant }: MedalRow) => Object.values(grant).join()
  const isSame = (one: MedalRow) => (other: MedalRow) => idOf(one) === idOf(other)
  for (const row of rows) Object.assign(row, latest.find(isSame(row)), row.isGranted && { isGranted: true })
  return [...rows, ...latest.filter((one) => !rows.some(isSame(one)))]
}

/**
 * Finds the medals that have been handed over already. It needs both tables: the ranking lacks the medals of earlier
 * weeks, and the history has them under other ids.
 */
async function findGranted(grants: MedalGrant[]): Promise<Answer<MedalGrant[]>> {
  const { ranking, history } = medalTables
  const [ranked, past] = await Promise.all([askForMedals(ranking), askForMedals(history)])
  if (!ranked.ok) return ranked
  if (!past.ok) return past
  const rows = [...ranking.read(ranked.res), ...history.read(past.res)]
  const isGranted = (grant: MedalGrant) => {
    const same = rows.filter((row) => keyOf(row.grant) === keyOf(grant))
    return (same.find((row) => row.grant.patrol_id === grant.patrol_id) ?? same[0])?.isGranted
  }
  return { ...ranked, res: grants.filter(isGranted) }
}

const handOver = sendOnce(keyOf, findGranted, async (grants) => {
  const answer = await wenqueServer.putJson('/boss/task/saveMedalUser', grants)
  if (answer.ok) return answer
  // The status 200 means success, whatever code the answer has. An empty answer means success, too: it comes without a
  // status and with an empty body. After a lost connection the body isn't empty, since it has the reason.
  const isEmpty = answer.status === undefined && answer.body === ''
  return answer.status === 200 || isEmpty ? nothing : answer
})

/** Hands over medals, except those that have been handed over before. Returns whether this has succeeded. */
export async function grantMedals(grants: MedalGrant[]): Promise<boolean> {
  const answer = await handOver(grants)
  showFailure(answer)
  // Also after a failure: the medals may have been handed over though the answer got lost.
  noteChange('medals')
  return answer.ok
}
