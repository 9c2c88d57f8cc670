/*
 * Checks two judgements on complaints: what the dealer must still fill in before sending, and
 * which lines tell him the verdict afterwards.
 */
import { expect, test } from 'vitest'
import { blankRow, missingField, verdictOf, type QualityObjection } from '@/features/logistics/objections'

const goods = {
  materialName: '特一粉',
  materialCode: '1',
  materialSpec: '',
  materialBarcode: '',
  materialImageUrl: '',
}
/**
 * A complete row, from which each case spoils a copy. A companyIndex of 0 is a real choice; -1
 * means none.
 */
const filled = {
  ...blankRow(goods),
  materialNum: '0.5',
  problemDesc: '受潮',
  materialProbatch: '20251101',
  companyIndex: 0,
}

test.each([
  [{}, undefined],
  [{ materialNum: '' }, '请输入特一粉的数量'],
  [{ materialNum: '0.0', problemDesc: '' }, '请输入特一粉的数量'],
  [{ problemDesc: '' }, '请输入特一粉的问题描述'],
  [{ materialProbatch: '', companyIndex: -1 }, '请输入特一粉的生产批号'],
  [{ companyIndex: -1 }, '请选择特一粉的批次号后缀'],
])('a complaint with %o lacks %s', (change, text) => {
  // The complete row in front makes sure that the check goes on to later rows.
  expect(missingField([filled, { ...filled, ...change }])?.text).toBe(text)
})

test.each<[QualityObjection, string]>([
  [{ status: 5, salesmanRejectInfo: '退回' }, ''],
  [{ status: '3', qualityManagerRemark: '照片不清', salesmanRejectInfo: '退回' }, '驳回原因：照片不清'],
  [{ status: 4, qualityManagerRemark: '', salesmanRejectInfo: '退回' }, '驳回原因：退回'],
  [{ status: 4 }, ''],
  [{ status: 1, dingApproveResult: 'refuse', processResult: '不补' }, '审批状态：驳回 处理结果：不补'],
  [{ status: 1, dingApproveRemark: '属实' }, '审批备注：属实 审批状态： 处理结果：'],
])('the verdict on %o', (objection, text) => {
  // Only undefined drops a line. An empty value keeps its label, so the last case ends with a bare
  // 处理结果：.
  const shown = verdictOf(objection).filter(({ value }) => value !== undefined)
  expect(shown.map(({ label, value }) => label + value).join(' ')).toBe(text)
})
