import { onScopeDispose } from 'vue'
import { globalData, isIos, thisDealerOnly } from '@/app/globalData'
import { messages } from '@/app/messages'
import { isRecord } from '@/app/records'
import { insertLogInfo } from '@/app/remoteLog'
import { now } from '@/platform/clock'
import {
  findRoute,
  openPage,
  prefetchPage,
  replacePage,
  topPage,
  whenFree,
  type PageQuery,
} from '@/platform/pages'
import { phone, type PushNotice } from '@/platform/phone'

/** The data of a push. `num` tells what kind of push it is. What `parameter` holds depends on the kind. */
interface PushPayload {
  num: number | string
  parameter?: unknown
}

/** A push with number 0. It opens no page: goods pages show its text for `countDown` seconds. */
export interface PosterNotice extends PushPayload {
  id: number | string
  msg: string
  countDown: number
}

interface Target {
  path: string
  query: PageQuery
}

const to = (path: string, query: PageQuery = {}): Target => ({ path, query })
const messagesTab = 'pages/tabMessage/chatindex/chatindex'
const chat = 'pages/tabMessage/chatpage/chatpage'

/**
 * The page that each kind of push opens, by its `num`. The query for the page is made from the push's `parameter`. The
 * first member of the query must name the record that the page shows: `isRecordOnTop` looks at this member only.
 */
const targets = new Map<string, (parameter: PageQuery) => Target | undefined>([
  ['-1', () => to('secondPages/reportQrcode/reportQrcode')],
  ['0', () => undefined],
  ['1', () => to('pages/user/user')],
  ['2', () => to('firstPages/my/mycheck/mycheck')],
  [
    '3',
    (orderCode) =>
      typeof orderCode === 'object' ? undefined : to('pages/order/orderdetail/orderdetail', { orderCode }),
  ],
  ['4', () => to('firstPages/service/reportinventory/reportinventory')],
  ['5', contentPage],
  ['6', () => to('secondPages/workcircle/circleindex/circleindex')],
  ['7', () => to('pages/goods/goodstype/goodstype')],
  ['8', () => to('firstPages/assistant/assistant')],
  ['9', ({ code, text, name }) => to('firstPages/messageinfo/messageinfo', { code, text, name })],
  ['10', () => to('pages/order/orderlist/orderlist', { typeSelected: -2 })],
  ['11', () => to('pages/order/orderlist/orderlist', { typeSelected: -1 })],
  ['12', chatPage],
  [
    '13',
    ({ userId, name, tel, address }) =>
      to('firstPages/my/myclientorder/myclientorder', { userId, name, tel, address }),
  ],
  ['14', ({ goodsCode }) => to('pages/goods/goodsdetail/goodsdetail', { goodsCode })],
  ['15', ({ orderNo }) => to('firstPages/visitorder/visitordertocust/visitordertocust', { orderNo })],
  ['16', ({ policyId }) => to('firstPages/my/policy/policydetail/policydetail', { policyId })],
  ['17', () => to('firstPages/my/mycomplaint/mycomplaint')],
  ['18', () => to('firstPages/my/industrialTour/myTour/myTour')],
  ['19', () => to('firstPages/my/smallTicket/smallTicket')],
])

function contentPage({ contentType, videoInfo, contentId: contentid, arrindex, userId }: PageQuery) {
  const pages = new Map([
    ['1', to('firstPages/content/videoinfo/videoinfo', { videoInfo, arrindex })],
    ['2', to('firstPages/content/imageText/imageText', { contentid, arrindex })],
    ['3', to('firstPages/content/contentinfo/contentinfo', { contentid, arrindex, userId })],
  ])
  return pages.get(String(contentType))
}

/**
 * Leads to the conversation to which a message belongs. Until the conversations are loaded, it leads to the messages
 * tab.
 */
function chatPage({ type, username, gid }: PageQuery) {
  const { conversations } = messages
  if (!conversations.length) return to(messagesTab)
  const info = conversations.find(
    (one) =>
      (Number(type) === 3 && one.username && String(one.username) === String(username)) ||
      (Number(type) === 4 && one.gid && String(one.gid) === String(gid)),
  )
  return info && to(chat, { info })
}

/** The page to which a push leads. A push with an unknown `num` leads to none. */
export const targetOf = ({ num, parameter }: PushPayload): Target | undefined =>
  targets.get(String(num))?.((parameter ?? {}) as PageQuery)

type PosterListener = (notice: PosterNotice) => void
const posterListeners = new Set<PosterListener>()

/** Calls `listener` with each poster notice, until the page or component that has called this is closed. */
export function onPosterNotice(listener: PosterListener) {
  posterListeners.add(listener)
  onScopeDispose(() => posterListeners.delete(listener))
}

/**
 * Reads a push from a payload, which may be a text or a record. After a tap, the record has the push in its
 * `parameter`.
 */
function read(payload: unknown, isTapped = false): PushPayload | undefined {
  try {
    const push = isTapped && isRecord(payload) ? payload.parameter : payload
    const record = typeof push === 'string' ? JSON.parse(push) : push
    return isRecord(record) ? (record as unknown as PushPayload) : undefined
  } catch (error) {
    console.warn('A push could not be read', error)
    return undefined
  }
}

const log = (content?: string | null) => insertLogInfo('推送', (content ?? '').slice(0, 1000))

const pathOnTop = () => topPage.value?.route.path ?? ''
const isKindOnTop = ({ path }: Target) => path === pathOnTop()

/**
 * Whether the page on top asks about gifts or new goods. The order is posted only after the answer: if another page
 * covered the question, the dealer would think that he has ordered.
 */
const asksAboutOrder = () => /freegift|newgoods/.test(pathOnTop())

/** Records are compared by their ids, since the rest may change, such as the last text of a conversation. */
const idOf = (value: unknown) => String(isRecord(value) ? value.username || value.gid || value.id : value)

/** Whether the page on top shows the target's record. */
function isRecordOnTop({ query }: Target) {
  const [name] = Object.keys(query)
  return idOf(topPage.value!.query[name]) === idOf(query[name])
}

const isLastOrder = ({ num, parameter }: PushPayload) =>
  String(num) === '3' && String(parameter) === globalData.lastOpenedOrder

/** Opens the push's page, but waits while an order is being sent or a question is open. */
function openPush(push: PushPayload, open: (target: Target) => void, isSameDealer = thisDealerOnly()) {
  whenFree(() => {
    const target = isSameDealer() ? targetOf(push) : undefined
    if (target) open(target)
  })
}

/** The page and the query that a tap on a push opened last, as text. */
let lastOpened = ''

/**
 * Pushes that opened no page when they came, since the dealer was on a page of the same kind, or was asked something
 * about his order. A tap opens their page.
 */
const heldBack = new Set<string>()
const nameOf = ({ num, parameter }: PushPayload) => JSON.stringify([String(num), parameter])

/**
 * Whether a page opens without closing others. A tab closes all pages that lie over the tabs, and one of them may have
 * a filled-in form.
 */
const closesNothing = ({ path }: Target) => !findRoute(path)?.isTab || Boolean(topPage.value?.route.isTab)

/**
 * Opens a push's page without a tap, as soon as the page's code has come. Until then the dealer can go on, and sees no
 * loading sign.
 */
async function openUnasked(push: PushPayload) {
  const expected = targetOf(push)
  if (!expected) return
  const isSameDealer = thisDealerOnly()
  const left = topPage.value?.left.signal
  await prefetchPage(expected.path)
  if (left?.aborted) return
  const open = (target: Target) => {
    if (isKindOnTop(target) || asksAboutOrder()) heldBack.add(nameOf(push))
    else if (!isLastOrder(push) && closesNothing(target)) void openPage(target.path, target.query)
  }
  openPush(push, open, isSameDealer)
}

/**
 * On an iPhone a tap opens the push's page. On Android `openUnasked` deals with each push as soon as it comes, so a tap
 * opens the page only if the push is in `heldBack`.
 */
function pushTapped({ content, payload }: PushNotice) {
  log(content)
  if (isIos())
    Object.assign(globalData, { wasPushTapped: true, pushAlias: globalData.dealerUser.staffUser ?? '' })
  const push = read(payload, true)
  if (!push || !(isIos() || heldBack.has(nameOf(push)))) return
  openPush(push, (target) => {
    const isSameKind = isKindOnTop(target)
    const isLast = isLastOrder(push) || JSON.stringify(target) === lastOpened
    if (isSameKind && isRecordOnTop(target)) return
    if (!isSameKind && isIos() && isLast) return
    if (!isIos() && !closesNothing(target)) return
    lastOpened = JSON.stringify(target)
    const open = isSameKind && target.path === chat ? replacePage : openPage
    void open(target.path, target.query)
  })
}

function pushReceived({ content, payload }: PushNotice) {
  const push = read(payload)
  if (!push) return
  if (String(push.num) === '0') return posterListeners.forEach((listener) => listener(push as PosterNotice))
  if (isIos()) return
  log(content)
  openUnasked(push).catch((error) => console.warn('The page of a push did not come', error))
}

/** From now on the push service reaches this phone under the dealer's phone number. */
async function bindAliasAndTag() {
  const clientId = await phone.pushClientId()
  const { staffUser } = globalData.dealerUser
  if (!staffUser) return
  phone.bindPushAlias(staffUser, clientId)
  phone.setPushTags([], String(now()))
}

let stopListening = () => {}

/**
 * Registers this phone for the dealer's pushes and handles them. If it is called again, each push is still handled
 * once.
 */
export function startPush() {
  stopListening()
  const ends = [phone.on('pushTap', pushTapped), phone.on('pushReceive', pushReceived)]
  stopListening = () => ends.forEach((end) => end())
  bindAliasAndTag().catch((error) => console.warn('The push alias could not be bound', error))
}

/** From now on the dealer's pushes reach this phone no more. */
export function stopPush() {
  stopListening()
  lastOpened = ''
  heldBack.clear()
  const { staffUser } = globalData.dealerUser
  if (staffUser) phone.unbindPushAlias(staffUser)
}
