/*
 * Checks how conversations are matched, changed by a message and filled by a synchronisation, and
 * how the messages of one chat merge. The functions take lists and return lists; `withMessage`
 * also gets `own`, the dealer's id, to tell sent messages from received ones.
 */
import { expect, test } from 'vitest'
import { isSame, withMessage, withMessages, withSynced } from '@/features/messages/conversations'
import type { ImConversation, ImMessage } from '@/platform/messaging'

const own = 'dealer'
const salesman: ImConversation = {
  key: 'k1',
  type: 3,
  username: 'salesman',
  nickName: '李业务',
  unread_msg_count: 2,
  msg_text: '您好',
}
const group: ImConversation = {
  key: 'k2',
  type: 4,
  gid: 'g1',
  name: '交流群',
  nickName: '',
  unread_msg_count: 0,
  msg_text: '',
}

const message = (content: Partial<ImMessage['content']> = {}, rest: Partial<ImMessage> = {}): ImMessage => ({
  key: 'k1',
  msg_id: 'm1',
  ctime_ms: 1,
  time: '10:00',
  ...rest,
  content: {
    from_id: 'salesman',
    from_name: '李业务',
    target_type: 'single',
    target_id: own,
    msg_type: 'text',
    msg_body: { text: '新品到货了' },
    ...content,
  },
})

// Two keys decide alone, whatever the names say. If one is missing, `gid` or `username` decides,
// and empty or absent values match nothing; otherwise two unrelated entries without names would be
// one.
test.each([
  [{ key: 'k1' }, { key: 'k1', username: 'other' }, true],
  [{ key: 'k1', username: 'salesman' }, { key: 'k3', username: 'salesman' }, false],
  [{ key: '', username: 'salesman' }, { key: 'k1', username: 'salesman' }, true],
  [{ gid: 'g1' }, { key: 'k2', gid: 'g1' }, true],
  [{ username: '' }, { username: '' }, false],
  [{}, {}, false],
])('%o and %o are the same: %s', (one, other, expected) => expect(isSame(one, other)).toBe(expected))

test('a message changes its conversation, which comes first; an unknown one begins with what the message tells', () => {
  const [first, second] = withMessage([group, salesman], message({ msg_type: 'image', msg_body: {} }), own)
  expect(first).toEqual({ ...salesman, time: '10:00', msg_text: '[图片]', unread_msg_count: 3 })
  // `toBe` asks for the same object: a conversation that the message doesn't concern is passed on
  // uncopied.
  expect(second).toBe(group)

  // The chat with the salesman is listed even before the messaging service knows it. Until then it has no key.
  const sent = message({ from_id: own, from_name: '王', target_id: 'salesman', target_name: '李业务' })
  // The receiver is the other side of a sent message, so `target_id` finds the keyless entry,
  // which takes over the key `k1`. Own messages leave the unread count at 0.
  expect(withMessage([{ ...salesman, key: '', unread_msg_count: 0 }], sent, own)).toEqual([
    { ...salesman, time: '10:00', msg_text: '新品到货了', unread_msg_count: 0 },
  ])
  expect(withMessage([], sent, own)).toMatchObject([
    { type: 3, username: 'salesman', nickName: '李业务', unread_msg_count: 0 },
  ])
  const toGroup = message(
    { target_type: 'group', target_id: 'g1', target_name: '交流群' },
    { key: 'k2', from_gid: 'g1' },
  )
  expect(withMessage([], toGroup, own)).toMatchObject([
    { type: 4, gid: 'g1', name: '交流群', unread_msg_count: 1 },
  ])
})

test('a synchronisation brings last texts', () => {
  const synced = [
    { from_username: 'salesman', msgs: [message(), message({ msg_type: 'file', msg_body: {} })] },
    { from_gid: 'g1', msgs: [] },
  ]
  // The later of the two messages gives the text, here a file. An empty batch gives 暂无消息, and a
  // chat absent from the synchronisation keeps 您好.
  const texts = withSynced([salesman, group, { ...salesman, username: 'other' }], synced)
  expect(texts.map((one) => one.msg_text)).toEqual(['[文件]', '暂无消息', '您好'])
})

test('the messages of a chat stand there once, by their time', () => {
  const [first, second, third] = [1, 2, 3].map((at) => message({}, { msg_id: `m${at}`, ctime_ms: at }))
  expect(withMessages([first, third], [third, second])).toEqual([first, second, third])
})
