/*
 * Checks the single slot for notices and the pile of questions, both kept in the shared `feedback`
 * state.
 */
import { beforeEach, expect, test } from 'vitest'
import { moveClock, resetClock } from '@/platform/clock'
import { ask, feedback, loading, toast } from '@/platform/feedback'
import { goBack } from '@/platform/pages'

beforeEach(() => resetClock())

test('the newest notice takes the slot, and a loading ends only itself', () => {
  const sign = loading('提交中')
  toast('请求超时', { ms: 2000 })
  sign.close()
  expect(feedback.notice?.text).toBe('请求超时')
  moveClock(1000)
  toast('成功')
  // The first notice would end now, after 2000 ms, but must not take the newer one with it. That
  // one lasts until 1500 ms after its own start.
  moveClock(1000)
  expect(feedback.notice?.text).toBe('成功')
  moveClock(500)
  expect(feedback.notice).toBeUndefined()
})

test('the back key answers the topmost question with no', async () => {
  const answers = [ask({ title: '一' }), ask({ title: '二' })]
  expect(goBack()).toBe(true)
  // The question asked last lies on top.
  expect(await answers[1]).toBe(false)
  feedback.questions[0].answer(true)
  expect(await answers[0]).toBe(true)
  expect(feedback.questions).toHaveLength(0)
})
