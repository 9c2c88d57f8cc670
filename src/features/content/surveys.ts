import type { PagedRows } from '@/app/pagedList'

/** A survey that the maker puts to its dealers. */
export interface SurveyDirectory {
  id: string
  surveyName: string
  surveyDescribe?: string
  /** 1: it takes answers. */
  surveyState?: number
  answerFlag?: boolean
  answerNum?: number
  hot_flag?: number
}

interface SurveyOption {
  id: string
  optionName: string
  /** Ticked by the dealer now, or when he answered the survey. */
  selected?: boolean
  checkedFlag?: boolean
}

export interface SurveyQuestion {
  id: string
  belongId: string
  /** 1: one option, 2: several, else a written answer. */
  quType: number | string
  quTitle: string
  isRequired?: number
  visibility?: unknown
  quRadios?: SurveyOption[]
  quCheckboxs?: SurveyOption[]
  answer?: string
  /** What the dealer once wrote. */
  anAnswer?: { answer?: string }
}

/** The survey service has an envelope of its own. */
export const surveyAnswer = { success: '200', payload: 'data' }

const SINGLE = 1
const SEVERAL = 2

export const takesSeveral = ({ quType }: SurveyQuestion) => Number(quType) === SEVERAL
export const isWritten = ({ quType }: SurveyQuestion) => ![SINGLE, SEVERAL].includes(Number(quType))

export const optionsOf = (question: SurveyQuestion): SurveyOption[] =>
  (isWritten(question) ? [] : takesSeveral(question) ? question.quCheckboxs : question.quRadios) ?? []

/** A tap on an option: of one that is ticked it takes the tick away. */
export function tick(question: SurveyQuestion, option: SurveyOption) {
  const isTicked = !option.selected
  if (!takesSeveral(question)) for (const other of optionsOf(question)) other.selected = false
  option.selected = isTicked
}

/** The answers as the server wants them, a line for each tick or text; nothing while one that it needs is missing. */
export function answerLines(questions: SurveyQuestion[]) {
  const lines = []
  for (const question of questions) {
    const { quType, visibility, belongId, id: quId, answer } = question
    const line = { quType, visibility, belongId, quId }
    const answers = isWritten(question)
      ? [{ ...line, answer }]
      : optionsOf(question)
          .filter(({ selected }) => selected)
          .map(({ id }) => ({ ...line, quItemId: id }))
    const isMissing = isWritten(question) ? !answer : !answers.length
    if (Number(question.isRequired) === 1 && isMissing) return undefined
    lines.push(...answers)
  }
  return lines
}

/** The dealer has answered a survey of this list. */
export function markAnswered({ rows }: PagedRows<SurveyDirectory>, id: string) {
  const survey = rows.find((one) => one.id === id)
  if (survey) Object.assign(survey, { answerFlag: true, answerNum: (Number(survey.answerNum) || 0) + 1 })
}
