import { watch } from 'vue'
import { globalData, thisDealerOnly } from '@/app/globalData'
import { loadOnce } from '@/app/loadOnce'
import { countUnread, countUnreadOnce, messages, type MakerSender } from '@/app/messages'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer } from '@/app/servers'
import { protectedStore } from '@/app/storage'
import { markTab } from '@/platform/tabBar'

const MESSAGES_TAB = 1
const CONTENT_TAB = 2
const NO_SALESMAN = '1002'

/** Marks the content tab with the number of items that the dealer has not seen, or with a dot for more than 99. */
export async function markUnseenContent() {
  const isSameDealer = thisDealerOnly()
  const { staffUser, code } = globalData.dealerUser
  const answer = await mainServer.get('/content/nonLookCount', { userTel: staffUser, dealerCode: code })
  if (!answer.ok || !isSameDealer()) return
  const count = Number(answer.res) || 0
  markTab(CONTENT_TAB, count > 99 ? 'dot' : count > 0 ? String(count) : '')
}

/** Marks the messages tab with the number of unread messages. */
export function useUnreadMessages() {
  // `immediate`, since the messages may have been counted before the page was drawn.
  watch(countUnread, (count) => markTab(MESSAGES_TAB, count > 0 ? String(count) : ''), { immediate: true })

  async function loadMakerNews() {
    const isSameDealer = thisDealerOnly()
    const { staffUser, code } = globalData.dealerUser
    const answer = await mainServer.get(
      '/msg/getContentNow',
      { toUser: staffUser, msgId: code, isFactoryMsg: 1 },
      bareJsonType,
    )
    if (!answer.ok || !isSameDealer()) return
    const entries = listOf<MakerSender>(answer.res)
    messages.newsFrom = entries.length === 1 && !Number(entries[0].countNum) ? [] : entries
  }
  return { loadMakerNews }
}

interface Salesman {
  userName?: string
  userId?: string | number
}

async function askForSalesman() {
  const { code: customerCode } = globalData.dealerUser
  const answer = await mainServer.get<Salesman | null>('/salesman/getSalesmanInformation', { customerCode })
  if (answer.ok) return { ok: true as const, res: answer.res ?? {} }
  return answer.code === NO_SALESMAN ? { ok: true as const, res: {} } : answer
}

/** Lets the dealer chat with his salesman, and counts the dealer's unread messages. */
async function takeSalesman({ userId, userName = '' }: Salesman, isSameDealer: () => boolean) {
  globalData.hasSalesmanChat = Boolean(userId)
  if (!userId) return

  const { dealerUser, msgUser } = globalData
  // The messaging service takes the salesman's id as a text.
  const username = String(userId)
  const key = messages.conversations.find((one) => one.username === username)?.key ?? ''
  const salesman = { key, username, nickName: userName, type: 3 }
  globalData.salesmanChat = salesman
  const { name = '', password = '' } = msgUser
  const userInfo = { username: name, password, nickname: dealerUser.loginUserName ?? '' }
  await protectedStore.set('jjimInfo', { userInfo, salesman })
  if (isSameDealer()) await countUnreadOnce({ userInfo })
}

function newLookup() {
  const isSameDealer = thisDealerOnly()
  const find = loadOnce(askForSalesman, (salesman) => {
    if (isSameDealer()) void takeSalesman(salesman, isSameDealer)
  })
  return { isSameDealer, find }
}
let lookup: ReturnType<typeof newLookup> | undefined

/** Finds the dealer's salesman. Answers the refusal if that fails: then the next call asks the server again. */
export function findSalesman() {
  if (!lookup?.isSameDealer()) lookup = newLookup()
  return lookup.find()
}
