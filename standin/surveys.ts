/*
 * Invents surveys and lets the dealer list them, answer each one once and look at his answers.
 * Questions, options and answers are tied together by ids that grow from the survey's id, so the
 * stored answers can be matched to options without further tables. Answering changes the survey
 * object in `world.surveys`, and later requests see the change.
 */
import type { Hono } from 'hono'
import type { SurveyRow, SurveyQuestion } from '@/features/content/surveys'
import type { World } from './world'

/** A survey with its questions and the dealer's answers. */
export interface Survey extends SurveyRow {
  questions: SurveyQuestion[]
  answers?: { quId: string; quItemId?: string; answer?: string }[]
}

/**
 * Made to be passed to `map`, which supplies the name and the index. The first option of question
 * `survey-3-1` gets the id `survey-3-1-0`.
 */
const option = (id: string) => (optionName: string, at: number) => ({ id: `${id}-${at}`, optionName })

const questionsOf = (belongId: string): SurveyQuestion[] => [
  {
    id: `${belongId}-1`,
    belongId,
    quType: 1,
    quTitle: '您店里卖得最好的是哪一类？',
    isRequired: 1,
    visibility: 1,
    quRadios: ['挂面', '面粉', '手擀面'].map(option(`${belongId}-1`)),
  },
  {
    id: `${belongId}-2`,
    belongId,
    quType: 2,
    quTitle: '您希望新品在哪些方面改进？',
    isRequired: 1,
    visibility: 1,
    quCheckboxs: ['口味', '包装', '价格', '规格'].map(option(`${belongId}-2`)),
  },
  {
    id: `${belongId}-3`,
    belongId,
    quType: 3,
    quTitle: '还有什么想对我们说的？',
    isRequired: 0,
    visibility: 1,
  },
]

/** Surveys for two pages of the list. One is closed, one is answered, the others are open. */
export const sampleSurveys = (): Survey[] =>
  Array.from({ length: 10 }, (_, at) => {
    // Survey 3 is the answered one. Its answers below name 挂面 for the first question, then 包装 and
    // 价格, one entry for each ticked option. Survey 4 has no questions, to show the empty case.
    const id = `survey-${at + 1}`
    return {
      id,
      surveyName: ['新品口味大调查', '包装规格意见征集', '春季活动您来定', '配送服务满意度'][at % 4],
      surveyDescribe: '花两分钟说说您的想法，被选中的建议会投入生产。',
      surveyState: at === 1 ? 0 : 1,
      answerFlag: at === 2,
      answerNum: 26 - at,
      hot_flag: at === 0 ? 1 : 0,
      questions: at === 3 ? [] : questionsOf(id),
      answers:
        at === 2
          ? [
              { quId: `${id}-1`, quItemId: `${id}-1-0` },
              { quId: `${id}-2`, quItemId: `${id}-2-1` },
              { quId: `${id}-2`, quItemId: `${id}-2-2` },
              { quId: `${id}-3`, answer: '希望多一些小包装' },
            ]
          : undefined,
    }
  })

/** The surveys. For them, the server's code for success is 200, and the payload stands in `data`. */
export function surveyRoutes(main: Hono, world: World) {
  const find = (id: unknown) => world.surveys.find((one) => one.id === id)

  main.post('/investigate/getSurveyDirectoryList', async (context) => {
    const { page, pageCount } = await context.req.json()
    // `page` counts from 1, so page 2 with a `pageCount` of 8 gives the last two sample surveys.
    const shown = world.surveys.slice((page - 1) * pageCount, page * pageCount)
    // Leaves out questions and answers, which have their own requests.
    const content = shown.map(({ questions: _, answers: __, ...survey }) => survey)
    return context.json({ code: 200, msg: '', data: { content } })
  })
  main.post('/investigate/getQuestion', async (context) => {
    const { belongId } = await context.req.json()
    return context.json({ code: 200, msg: '', data: find(belongId)?.questions ?? [] })
  })
  main.post('/investigate/addQuestionAnswer', async (context) => {
    const { surveyId, questionAnswerJson } = await context.req.json()
    const survey = find(surveyId)
    // An unknown survey gets the same refusal as one already answered.
    if (!survey || survey.answerFlag) return context.json({ code: 500, msg: '您已经参与过此调研' })
    // The answers arrive as JSON text inside the JSON body, hence the second parse. It comes
    // before the flag and the count change, so text that cannot be parsed leaves the survey
    // unanswered.
    survey.answers = JSON.parse(questionAnswerJson)
    Object.assign(survey, { answerFlag: true, answerNum: survey.answerNum! + 1 })
    return context.json({ code: 200, msg: '' })
  })
  main.post('/investigate/getUserQuestionAndOptionByUserId', async (context) => {
    const { surveyId } = await context.req.json()
    // The defaults cover an unknown survey and one without answers, so both still give a regular
    // reply.
    const { questions = [], answers = [] } = find(surveyId) ?? {}
    // Looks at the option id alone, which is enough because it contains the question's id.
    const isChosen = (id: string) => answers.some(({ quItemId }) => quItemId === id)
    const marked = (options?: { id: string; optionName: string }[]) =>
      options?.map((one) => ({ ...one, checkedFlag: isChosen(one.id) }))
    // A text question has no options, so both lists stay undefined. A choice question has no text,
    // so its `anAnswer.answer` is undefined.
    const surveyAnswer = questions.map(({ quRadios, quCheckboxs, ...question }) => ({
      ...question,
      quRadios: marked(quRadios),
      quCheckboxs: marked(quCheckboxs),
      anAnswer: { answer: answers.find(({ quId, answer }) => quId === question.id && answer)?.answer },
    }))
    const surveyReply = [
      {
        userName: '产品研发中心',
        userType: '官方',
        replyDate: new Date('2026-12-20T10:00:00').getTime(),
        replyInfo: '感谢您的建议，小包装正在试产，春节后上市。',
      },
    ]
    return context.json({ code: 200, msg: '', data: { surveyAnswer, surveyReply } })
  })
}
