/*
 * Checks that `senderOf` picks picture, name, tag and thread name by the message type, which may
 * be a number or text.
 */
import { expect, test } from 'vitest'
import { senderOf } from '@/features/messages/senders'

const sent = { fromUserName: '李会计', fromUserPhoto: '/li.png' }
const images = '/sample/images'

// Type 3 has a fixed picture and name, but its thread keeps the sender's own name.
test.each([
  [1, `${images}/assistant/topImg.png`, '系统消息', '系统', '系统消息'],
  ['3', `${images}/logo.png`, '厂家通知', undefined, '李会计'],
  [4, '/li.png', '李会计', '厂家', '李会计'],
  [undefined, '/li.png', '李会计', undefined, '李会计'],
])('the sender of a message of type %s', (msgType, picture, name, tag, threadName) => {
  expect(senderOf({ ...sent, msgType })).toEqual({ picture, name, tag, threadName })
})

test('a sender without a picture has the default one', () => {
  expect(senderOf({ msgType: 4, fromUserPhoto: null }).picture).toBe(`${images}/nouser.png`)
})
