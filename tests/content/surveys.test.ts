/*
 * Checks how taps on the options of a survey question become the lines that are sent, and which
 * question is reported first when an answer is missing. tick changes the question in place, so
 * answerLines and surveyChecks then read the same object.
 */
import { expect, test } from 'vitest'
import { firstFault } from '@/app/faults'
import { answerLines, optionsOf, surveyChecks, tick, type SurveyQuestion } from '@/features/content/surveys'

const options = ['a', 'b', 'c'].map((id) => ({ id, optionName: id }))
/**
 * The options are copied for each list, so that a tap in one case can't show in the next.
 */
const question = (quType: number | string, given: Partial<SurveyQuestion> = {}): SurveyQuestion => ({
  id: 'q',
  belongId: 's',
  quType,
  quTitle: '',
  isRequired: 1,
  visibility: 1,
  quRadios: options.map((one) => ({ ...one })),
  quCheckboxs: options.map((one) => ({ ...one })),
  ...given,
})

const missing = (...questions: SurveyQuestion[]) => firstFault(surveyChecks(questions))?.row

// In kind 1 a new choice replaces the old one, and a second tap on the same option clears it. In
// kind 2 each tap switches its option: 0, 2, 1, 0 leaves b and c, in the order of the options, not
// of the taps.
test.each<[number | string, number[], string[]]>([
  [1, [0, 2], ['c']],
  [1, [0, 0], []],
  ['2', [0, 2, 1, 0], ['b', 'c']],
  ['2', [], []],
])('of a question of the kind %s, taps on %j leave %j', (kind, taps, chosen) => {
  const asked = question(kind)
  for (const at of taps) tick(asked, optionsOf(asked)[at])
  expect(answerLines([asked]).map((line) => 'quItemId' in line && line.quItemId)).toEqual(chosen)
  expect(missing(asked)).toBe(chosen.length ? undefined : '问题1')
})

test('a written answer is sent though it may be empty, unless it is needed', () => {
  const line = { quType: 3, visibility: 1, belongId: 's', quId: 'q' }
  expect(missing(question(3, { answer: '好' }), question(1, { isRequired: 0 }), question(3))).toBe('问题3')
  expect(answerLines([question(3, { isRequired: 0 })])).toEqual([{ ...line, answer: undefined }])
  expect(answerLines([question(3, { answer: '好' })])).toEqual([{ ...line, answer: '好' }])
})
