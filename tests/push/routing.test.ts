/*
 * Checks how targetOf turns the number and parameter of a push into a page path and query. It
 * needs no phone and no open pages, but reads messages.conversations for chats, so the tests set
 * that list before they call it. The targets are also held against the route table, which ties the
 * two together.
 */
import { expect, test } from 'vitest'
import { messages } from '@/app/messages'
import { targetOf } from '@/app/push'
import type { ImConversation } from '@/platform/messaging'
import { routes } from '@/settings/routes'

const single = { type: 3, username: '60021' } as ImConversation
const group = { type: 4, gid: 'g100' } as ImConversation
/**
 * The signs % and & would be damaged by a careless trip through a link; here the query is an
 * object and has to keep them as they are.
 */
const video = { id: 'v1', title: '50% & 更多' }
const shop = { userId: 'u1', name: '张记面馆', tel: '13711112222', address: '和平路1号' }

// Numbers may come as text, as with '3' and contentType '2'. Number 5 is split further by its
// contentType, and its contentId is renamed to contentid. For number 12 the query holds the stored
// conversation, so type '3' and username 60021 still give 3 and '60021'.
test.each([
  [-1, undefined, 'secondPages/reportQrcode/reportQrcode', {}],
  [1, undefined, 'pages/user/user', {}],
  [2, undefined, 'firstPages/my/mycheck/mycheck', {}],
  ['3', 'D001', 'pages/order/orderdetail/orderdetail', { orderCode: 'D001' }],
  [4, undefined, 'firstPages/service/reportinventory/reportinventory', {}],
  [
    5,
    { contentType: 1, videoInfo: video, arrindex: 2 },
    'firstPages/content/videoinfo/videoinfo',
    { videoInfo: video, arrindex: 2 },
  ],
  [
    5,
    { contentType: '2', contentId: 'c1', arrindex: 0 },
    'firstPages/content/imageText/imageText',
    { contentid: 'c1', arrindex: 0 },
  ],
  [
    5,
    { contentType: '3', contentId: 'c1', arrindex: 0, userId: 'u1' },
    'firstPages/content/contentinfo/contentinfo',
    { contentid: 'c1', arrindex: 0, userId: 'u1' },
  ],
  [6, undefined, 'secondPages/workcircle/circleindex/circleindex', {}],
  [7, undefined, 'pages/goods/goodstype/goodstype', {}],
  [8, undefined, 'firstPages/assistant/assistant', {}],
  [
    9,
    { code: 'm1', text: '13711112222', name: '对账' },
    'firstPages/messageinfo/messageinfo',
    { code: 'm1', text: '13711112222', name: '对账' },
  ],
  [10, undefined, 'pages/order/orderlist/orderlist', { typeSelected: -2 }],
  [11, undefined, 'pages/order/orderlist/orderlist', { typeSelected: -1 }],
  [12, { type: '3', username: 60021 }, 'pages/tabMessage/chatpage/chatpage', { info: single }],
  [12, { type: 4, gid: 'g100' }, 'pages/tabMessage/chatpage/chatpage', { info: group }],
  [13, shop, 'firstPages/my/myclientorder/myclientorder', shop],
  [14, { goodsCode: '02010001' }, 'pages/goods/goodsdetail/goodsdetail', { goodsCode: '02010001' }],
  [15, { orderNo: 'V1' }, 'firstPages/visitorder/visitordertocust/visitordertocust', { orderNo: 'V1' }],
  [16, { policyId: 'p1' }, 'firstPages/my/policy/policydetail/policydetail', { policyId: 'p1' }],
  [17, undefined, 'firstPages/my/mycomplaint/mycomplaint', {}],
  [18, undefined, 'firstPages/my/industrialTour/myTour/myTour', {}],
  [19, undefined, 'firstPages/my/smallTicket/smallTicket', {}],
])('number %s with %o leads to %s', (num, parameter, path, query) => {
  // The group comes first, so the single chat has to be found by its type and name and not by its
  // position.
  messages.conversations = [group, single]
  expect(targetOf({ num, parameter })).toEqual({ path, query })
  // Links in the maker's messages may open the same pages as a push, except the chat, which sends what its query holds.
  const route = routes.find((one) => one.path === path)!
  expect(Boolean(route.opensFromMessages)).toBe(path !== 'pages/tabMessage/chatpage/chatpage')
})

test('a push without a place to lead to leads nowhere; a chat leads to the list until the chats are known', () => {
  messages.conversations = [group]
  for (const num of [0, '', 20]) expect(targetOf({ num })).toBeUndefined()
  // Number 3 is known, but without an order code there is nothing to show.
  expect(targetOf({ num: 3 })).toBeUndefined()
  expect(targetOf({ num: 5, parameter: { contentType: 4 } })).toBeUndefined()
  // A chat that is missing from a filled list leads nowhere. With an empty list, as below, the
  // chats may still be on their way, and the list page opens instead.
  expect(targetOf({ num: 12, parameter: { type: 3, username: 'nobody' } })).toBeUndefined()
  expect(targetOf({ num: 12, parameter: { type: 3 } })).toBeUndefined()
  messages.conversations = []
  expect(targetOf({ num: 12, parameter: { type: 3, username: '60021' } })?.path).toBe(
    'pages/tabMessage/chatindex/chatindex',
  )
})
