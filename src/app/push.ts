import { onScopeDispose } from 'vue'
import { globalData, isIos, thisDealerOnly } from '@/app/globalData'
import { messages } from '@/app/messages'
import { isRecord } from '@/app/records'
import { insertLogInfo } from '@/app/reports'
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

/** What the server says with a push. Which members the parameter has depends on the number. */
interface PushPayload {
  num: number | string
  parameter?: unknown
}

/** A push with number 0: goods pages show its text for `countDown` seconds instead of opening a page. */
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

/** The page that each message number opens, with what that page is given of the parameter. */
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

/** The conversation that the message belongs to. Until the conversations are known, the list of them. */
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

/** Where a push leads; an unknown number leads nowhere. */
export const targetOf = ({ num, parameter }: PushPayload): Target | undefined =>
  targets.get(String(num))?.((parameter ?? {}) as PageQuery)

type PosterListener = (notice: PosterNotice) => void
const posterListeners = new Set<PosterListener>()

/** Hears of poster notices for as long as the page, or what it uses, lives. */
export function onPosterNotice(listener: PosterListener) {
  posterListeners.add(listener)
  onScopeDispose(() => posterListeners.delete(listener))
}

/** The push in a payload, as text or as a record. After a tap it stands in the `parameter` of the payload. */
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

const log = (content = '') => insertLogInfo('推送', content.slice(0, 1000))

const isKindOnTop = ({ path }: Target) => path === topPage.value?.route.path

/** Records are compared by their ids, since the rest may change, such as the last text of a conversation. */
const idOf = (value: unknown) => String(isRecord(value) ? value.username || value.gid || value.id : value)

/** Whether the page on top shows the target's record. In all targets the first member of the query names the record. */
function isRecordOnTop({ query }: Target) {
  const [name] = Object.keys(query)
  return idOf(topPage.value!.query[name]) === idOf(query[name])
}

const isLastOrder = ({ num, parameter }: PushPayload) =>
  String(num) === '3' && String(parameter) === globalData.orderNo

/** Opens the push's page, but waits while an order is being sent or a question is open. */
function openPush(push: PushPayload, open: (target: Target) => void, isSameDealer = thisDealerOnly()) {
  whenFree(() => {
    const target = isSameDealer() ? targetOf(push) : undefined
    if (target) open(target)
  })
}

/** The page and the query that a tap on a push opened last, as text. */
let lastOpened = ''

/** Pushes that opened nothing when they came, since a page of their kind was on top. */
const heldBack = new Set<string>()
const nameOf = ({ num, parameter }: PushPayload) => JSON.stringify([String(num), parameter])

/** Whether a page opens without closing others. A tab closes the pages over the tabs, perhaps with a filled-in form. */
const closesNothing = ({ path }: Target) => !findRoute(path)?.isTab || Boolean(topPage.value?.route.isTab)

/** Opens the push's page once its code has come. Until then the dealer can go on, and sees no loading sign. */
async function openUnasked(push: PushPayload) {
  const expected = targetOf(push)
  if (!expected) return
  const isSameDealer = thisDealerOnly()
  const left = topPage.value?.left.signal
  await prefetchPage(expected.path)
  if (left?.aborted) return
  const open = (target: Target) => {
    if (isKindOnTop(target)) heldBack.add(nameOf(push))
    else if (!isLastOrder(push) && closesNothing(target)) void openPage(target.path, target.query)
  }
  openPush(push, open, isSameDealer)
}

/** On Android the page opened when the push came, unless it was held back. On iOS it opens now. */
function pushTapped({ content, payload }: PushNotice) {
  log(content)
  if (isIos())
    Object.assign(globalData, { wasPushTapped: true, alias: globalData.dealerUser.staffUser ?? '' })
  const push = read(payload, true)
  if (!push || !(isIos() || heldBack.has(nameOf(push)))) return
  openPush(push, (target) => {
    const isSameKind = isKindOnTop(target)
    const isLast = isLastOrder(push) || JSON.stringify(target) === lastOpened
    if (isSameKind ? isRecordOnTop(target) : isIos() && isLast) return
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

/** Binds the dealer's phone and listens to its pushes. However often it is called, each push is handled once. */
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
