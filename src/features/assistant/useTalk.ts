import { reactive, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { recordOf } from '@/app/records'
import { usePageLog } from '@/app/remoteLog'
import { visitServer } from '@/app/servers'
import { retryText } from '@/app/texts'
import { replyTo, type Topic } from '@/features/assistant/replies'
import {
  noQuestion,
  textOf,
  type Choice,
  type Entry,
  type Question,
  type Reply,
  type Review,
  type Saying,
} from '@/features/assistant/talk'
import type { Knowledge } from '@/features/assistant/useKnowledge'
import { after } from '@/platform/clock'
import { DOUBLE_TAP } from '@/platform/strayTaps'

const path = (request: string) => `/dev/my/data/v1/merchant/wechat/salesman/${request}`

interface AssistantAnswer {
  answertype?: unknown
  answer?: unknown
  /** A text, or a list of its pieces. */
  answervalue?: unknown
  questionId?: unknown
}

const notUnderstood: Saying = {
  text: '小麦没有听懂您在说什么,小麦可以帮您做这些~',
  blocks: [{ kind: 'menu' }],
}

/**
 * The dealer's talk with the assistant 小麦. Each question gets an entry for its answer at once. So a late answer still
 * stands below its question.
 */
export function useTalk(knowledge: Knowledge) {
  const log = usePageLog('智能助理')
  const entries = reactive<Entry[]>([])
  const lastTopic = ref('')

  function add(who: Entry['who'], text: string): Entry {
    entries.push({ who, text, blocks: [], question: noQuestion })
    return entries[entries.length - 1]
  }
  const addWaiting = () => add('小麦', '......')

  async function reply(says: Reply, question = noQuestion, entry = addWaiting()) {
    const again = () => {
      Object.assign(entry, { text: '......', open: undefined })
      return reply(says, question, entry)
    }
    const saying = await says(question, knowledge)
    fill(entry, saying ?? { text: retryText, open: again }, question)
  }

  const fill = (entry: Entry, { text, blocks = [], open }: Saying, question: Question) =>
    Object.assign(entry, { text, blocks, open, question })

  /**
   * The answers that the dealer has asked for by a tap. They stay here until shortly after they have come, so that a
   * double tap asks only once.
   */
  const asked = new Set<Reply>()
  async function replyOnce(says: Reply, question?: Question) {
    if (asked.has(says)) return
    asked.add(says)
    await reply(says, question).finally(() => after(DOUBLE_TAP, () => asked.delete(says)))
  }

  /** Takes away those buttons of an earlier answer that make no sense any more after a new answer. */
  function dropPassingChoices(entry?: Entry) {
    log('恢复看其他看历史默认状态')
    if (entry) entry.blocks = entry.blocks.filter((block) => !(block.kind === 'choices' && block.isPassing))
  }

  async function ask(typed: string) {
    const above = entries[entries.length - 1]
    add('dealer', typed)
    const entry = addWaiting()
    const text = typed.replace(/\s/g, '')
    const { staffUser, loginUserName, contractor, code } = globalData.dealerUser
    const answer = await visitServer.postForm<AssistantAnswer>(path('cusroobtQuestion'), {
      question: text,
      openId: staffUser,
      userName: loginUserName,
      userId: contractor ?? '',
      customerCode: code,
    })
    if (!answer.ok) return fill(entry, notUnderstood, noQuestion)
    const res = recordOf(answer.res)
    const question = {
      id: textOf(res.questionId),
      text,
      keyword: textOf(res.answervalue),
      answer: textOf(res.answer),
    }
    void reply(replyTo(res.answertype), question, entry)
    dropPassingChoices(above)
  }

  function pickTopic({ label, says }: Topic) {
    log('菜单选项')
    lastTopic.value = label
    void replyOnce(says)
  }

  function choose({ log: action, says, open }: Choice, { question }: Entry) {
    log(action)
    if (says) void replyOnce(says, question)
    else open?.()
  }

  /** Tells the service whether an answer has helped the dealer. The app doesn't wait for the reply. */
  function review({ question }: Entry, block: Review, isRight: boolean) {
    log('点赞')
    block.isRight = isRight
    void visitServer.postForm(path('cusroobtReview'), {
      questionId: question.id,
      isRight: isRight ? '1' : '0',
    })
  }

  return reactive({ entries, lastTopic, ask, pickTopic, choose, review })
}

export type Talk = ReturnType<typeof useTalk>
