import { globalData } from '@/app/globalData'
import type { PagedRows } from '@/app/pagedList'
import { listOf, recordOf } from '@/app/records'
import { mainServer } from '@/app/servers'

/** A survey of the maker, as a row in the list of surveys. Its questions are loaded when it opens. */
export interface SurveyRow {
  id: string
  surveyName: string
  surveyDescribe?: string
  /** 1: the survey takes answers. */
  surveyState?: number
  answerFlag?: boolean
  answerNum?: number
  hot_flag?: number
}

interface SurveyOption {
  id: string
  optionName: string
  /** `selected`: the dealer has ticked the option now. `checkedFlag`: he ticked it when he answered the survey. */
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
  /** The text that the dealer wrote when he answered the survey. */
  anAnswer?: { answer?: string }
}

/** When asked about surveys, the server answers with another success code and payload member than elsewhere. */
export const surveyEnvelope = { success: '200', payload: 'data' }

const SINGLE = 1
const SEVERAL = 2

export const takesSeveral = ({ quType }: SurveyQuestion) => Number(quType) === SEVERAL
export const isWritten = ({ quType }: SurveyQuestion) => ![SINGLE, SEVERAL].includes(Number(quType))

export const optionsOf = (question: SurveyQuestion): SurveyOption[] =>
  (isWritten(question) ? [] : takesSeveral(question) ? question.quCheckboxs : question.quRadios) ?? []

/** Ticks an option, or takes its tick away. If only one option can be chosen, the others lose their ticks. */
export function tick(question: SurveyQuestion, option: SurveyOption) {
  const isTicked = !option.selected
  if (!takesSeveral(question)) for (const other of optionsOf(question)) other.selected = false
  option.selected = isTicked
}

export const isRequired = (question: SurveyQuestion) => Number(question.isRequired) === 1

const ticked = (question: SurveyQuestion) => optionsOf(question).filter(({ selected }) => selected)
const isAnswered = (question: SurveyQuestion) =>
  isWritten(question) ? Boolean(question.answer) : ticked(question).length > 0

/** The `data-row` mark of a question, by which a failed check finds it. */
export const rowOf = (at: number) => `问题${at + 1}`

/** The checks of the dealer's answers. `firstFault` finds the first one that fails. */
export const surveyChecks = (questions: SurveyQuestion[]) =>
  questions.map(
    (question, at) => isRequired(question) && !isAnswered(question) && { text: '请填写完整', row: rowOf(at) },
  )

/** The answers in the form that the server needs: one record for each tick or text. */
export const answerLines = (questions: SurveyQuestion[]) =>
  questions.flatMap((question) => {
    const { quType, visibility, belongId, id: quId, answer } = question
    const answers = isWritten(question) ? [{ answer }] : ticked(question).map(({ id }) => ({ quItemId: id }))
    return answers.map((one) => ({ quType, visibility, belongId, quId, ...one }))
  })

/** Loads a survey with the dealer's answers. */
export const askForAnswered = (surveyId: string) =>
  mainServer.postJson(
    '/investigate/getUserQuestionAndOptionByUserId',
    { userId: globalData.dealerUser.pkCustomer, surveyId },
    surveyEnvelope,
  )

/** Whether the server has the dealer's answers to this survey. */
export async function hasAnswered(surveyId: string): Promise<boolean> {
  const answer = await askForAnswered(surveyId)
  const questions = answer.ok ? listOf<SurveyQuestion>(recordOf(answer.res).surveyAnswer) : []
  return questions.some(
    (question) => question.anAnswer?.answer || optionsOf(question).some(({ checkedFlag }) => checkedFlag),
  )
}

/** Shows in the list that the dealer has answered a survey, and counts his answer. */
export function markAnswered({ rows }: PagedRows<SurveyRow>, id: string) {
  const survey = rows.find((one) => one.id === id)
  if (survey) Object.assign(survey, { answerFlag: true, answerNum: (Number(survey.answerNum) || 0) + 1 })
}
