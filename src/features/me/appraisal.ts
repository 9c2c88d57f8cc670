import { showFailure, visitServer } from '@/app/servers'
import type { Tag } from '@/components/TagChips.vue'
import { ask, toast } from '@/platform/feedback'

const tags = (first: number, ...names: string[]): Tag[] =>
  names.map((name, at) => ({ code: first + at, name }))

/** The tags with which the dealer can describe his salesman: `good` for 4 or 5 stars, `bad` for fewer. */
export const salesmanTags = {
  good: tags(
    1,
    ...['回复及时', '态度专业', '服务态度好', '有经验', '办事效率高', '沟通预期好', '答应的事能办到'],
  ),
  bad: tags(
    8,
    ...['回复不及时', '不够专业', '服务态度差', '没有经验', '沟通语气差', '办事效率低', '答应事情办不到'],
  ),
}

/**
 * Removes the characters that the server for appraisals can't store: emoji, but also arrows, numbers in circles and
 * other signs.
 */
export const plainRemark = (text: string) =>
  text.replace(
    /[\uD83C-\uD83E][\uDC00-\uDFFF][\u200D\uFE0F]?|[\d*#]\uFE0F\u20E3|[\d#]\u20E3|[\u203C-\u3299]\uFE0F\u200D?|[\u2122-\u2B55\u303D\u3030\u00A9\u00AE]/g,
    '',
  )

/** The salesmen and deliveries with an appraisal that may or may not be saved, since the server hasn't answered. */
const doubtful = new Set<unknown>()

/**
 * Sends the dealer's appraisal of his salesman or of a delivery, and tells whether it was saved. If an earlier
 * appraisal got no answer, it may be saved all the same. So the dealer is asked before he sends another, since both
 * would count.
 */
export async function saveAppraisal(name: string, of: unknown, appraisal: object): Promise<boolean> {
  const content = '评价可能已提交，再提交一次吗？'
  const isDoubtful = doubtful.has(of)
  if (isDoubtful && !(await ask({ title: '提示', content }))) return false
  doubtful.add(of)
  const answer = await visitServer.postJson(
    `/dev/my/data/v1/merchant/wechat/salesman/findtruck/${name}`,
    appraisal,
  )
  if (answer.ok) toast('评价成功', { icon: 'success' })
  else showFailure(answer, '请求出错', { lost: '请求超时，评价可能已提交' })
  // A refusal doesn't tell whether an earlier appraisal, which got no answer, was saved.
  if (answer.ok || (answer.why === 'refused' && !isDoubtful)) doubtful.delete(of)
  return answer.ok
}
