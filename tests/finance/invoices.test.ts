/*
 * Checks how the lines of an invoice are merged and how the note of a tax receipt is put together.
 */
import { expect, test } from 'vitest'
import { mergeLines, receiptNote } from '@/features/finance/invoices'

/** Makes an invoice line: "特一粉 25kg 82 N 10" gives 10 pieces that were sold at 82 each. With Y they are gifts. */
function line(text: string) {
  const [name, spec, price, blargessflag, count] = text.split(' ')
  const pieces = Number(count)
  const money = (blargessflag === 'N' ? pieces * Number(price) : 0).toFixed(2)
  return { name, spec, price, blargessflag, assistNum: count, masterNum: pieces / 10, money }
}

const [sold, gift, dearer] = ['粉 25kg 82.1 N 1', '粉 25kg 82.1 Y 2', '粉 25kg 90 N 2']

// A gift joins a sold line that came before it: gift, sold, gift gives 2 free pieces, then 1 + 2 =
// 3 pieces for 82.10. The sum of masterNum needs rounding, as 0.1 + 0.2 isn't exactly 0.3 in
// binary. With hidden prices, lines of different prices merge too, and the money stays that of the
// first line.
test.each([
  ['sold lines of one price', '1', [sold, sold, sold], ['N 3 0.3 246.30']],
  ['a gift before and one after', '1', [gift, sold, gift], ['Y 2 0.2 0.00', 'N 3 0.3 82.10']],
  ['gifts alone', '1', [gift, gift], ['Y 2 0.2 0.00', 'Y 2 0.2 0.00']],
  ['two prices', '1', [sold, dearer], ['N 1 0.1 82.10', 'N 2 0.2 180.00']],
  ['two prices that nobody sees', '0', [sold, dearer], ['N 3 0.3 82.10']],
  ['prices that nothing is known about', undefined, [sold, sold], ['N 1 0.1 82.10', 'N 1 0.1 82.10']],
  ['goods whose texts join to the same', '1', ['AB 1 5 N 1', 'A B1 5 N 1'], ['N 1 0.1 5.00', 'N 1 0.1 5.00']],
])('lines of an invoice: %s', (_, isShowPrice, lines, merged) => {
  expect(
    mergeLines(lines.map(line), isShowPrice).map(
      ({ blargessflag, assistNum, masterNum, money }) => `${blargessflag} ${assistNum} ${masterNum} ${money}`,
    ),
  ).toEqual(merged)
})

test('the note of a receipt keeps the place of an empty remark', () => {
  // The day loses its century, and the empty remark leaves two commas in a row.
  const note = receiptNote({ day: '2025-03-07', kind: '普通税票', remark: '', operator: '王裕丰' })
  expect(note).toBe('25-03-07开税票,普通税票,,操作人王裕丰')
})
