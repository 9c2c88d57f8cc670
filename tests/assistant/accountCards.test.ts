/*
 * Checks the facts that the assistant's cards show by flattening label and value pairs into one
 * string, leaving out facts without a value.
 */
import { expect, test } from 'vitest'
import { rebateCard, taskCard } from '@/features/assistant/accountCards'

const factsOf = ({ facts }: ReturnType<typeof taskCard>) =>
  facts
    .filter(({ value }) => value !== undefined)
    .map(({ label, value }) => `${label}${value}`)
    .join(' ')

// What remains stops at zero: 10 − 12 gives 0. Decimals stay exact: 0.3 − 0.1 gives 0.2.
test.each([
  [{ quota: 10, ordered: 12 }, '任务量：10吨 已完成：12吨 剩余：0吨'],
  [{ quota: 0.3, ordered: '0.1' }, '任务量：0.3吨 已完成：0.1吨 剩余：0.2吨'],
  [{ quota: '12', ordered: null }, '任务量：12吨 已完成：0吨 剩余：12吨'],
])('a task of %j', (task, shown) => expect(factsOf(taskCard(task))).toBe(shown))

test('a rebate has every kind of reward, and no graded one', () => {
  // The five rewards add up to 15.00, and the text '2' counts as a number.
  const rewards = { rewardPlan: 1, rewardMny: '2', rewardRight: 3, rewardHot: 4, rewardDate: 5 }
  // 100 + 50.5 makes 150.50; the 70 of `grad` enters no sum.
  const earned = { unFrozenNum: 100, unFrozenMny: 50.5, grad: 70, turnInMny: 30 }
  expect(factsOf(rebateCard({ ...rewards, ...earned, rebate: 9 }))).toBe(
    '公司： 产品： 类型： 返利部分：150.50元 奖励部分：15.00元 调整部分：30.00元 返利总额：9.00元 返利使用：0.00元 返利余额：0.00元',
  )
})
