import { shallowReactive } from 'vue'
import { after } from '@/platform/clock'
import { appLayers } from '@/platform/layers'

export interface Notice {
  kind: 'toast' | 'loading'
  text: string
  icon?: 'success' | 'fail'
  /** Keeps taps off the page. */
  mask: boolean
}

export interface Question {
  title: string
  content: string
  confirm: string
  /** Empty if the dealer can only confirm. */
  cancel: string
  /** A tap beside the question cancels it. */
  closesOnVeil: boolean
  answer(isConfirmed: boolean): void
}

const empty = () => ({ notices: [] as Notice[], masks: [] as Notice[], questions: [] as Question[] })

/** What `FeedbackLayer` draws. */
export const feedback = shallowReactive({
  /** `notices` holds the open loading signs and the newest toast. Only the last of them shows. */
  ...empty(),
  get notice(): Notice | undefined {
    return this.notices[this.notices.length - 1]
  },
})

/** For tests: removes all notices and questions. */
export const resetFeedback = () => Object.assign(feedback, empty())

/**
 * Shows a notice. If a newer notice takes its place, the older one's `mask` still keeps taps off the page until its
 * time is over.
 */
function put(notice: Notice, ms?: number) {
  const isToast = notice.kind === 'toast'
  const stay = feedback.notices.filter(({ kind }) => !isToast || kind === 'loading')
  feedback.notices = [...stay, notice]
  if (notice.mask) feedback.masks = [...feedback.masks, notice]

  const others = (notices: Notice[]) => notices.filter((one) => one !== notice)
  const close = () => {
    cancelEnd()
    feedback.notices = others(feedback.notices)
    feedback.masks = others(feedback.masks)
  }
  const cancelEnd = ms ? after(ms, close) : () => {}
  return { close }
}

export function toast(text: string, options: { ms?: number; icon?: Notice['icon']; mask?: boolean } = {}) {
  put({ kind: 'toast', text, icon: options.icon, mask: options.mask ?? false }, options.ms ?? 1500)
}

/** Shows a loading sign until `close`, or for `ms` at the most. It keeps taps off the page unless `mask` is false. */
export function loading(text = '', options: { ms?: number; mask?: boolean } = {}) {
  return put({ kind: 'loading', text, mask: options.mask ?? true }, options.ms)
}

/** Shows a loading sign until `work` has ended, for `ms` at the most. */
export async function whileLoading<Result>(
  work: () => Promise<Result>,
  text = '',
  ms?: number,
): Promise<Result> {
  const sign = loading(text, { ms })
  try {
    return await work()
  } finally {
    sign.close()
  }
}

/** Shows a loading sign for 25 s at the most: then the dealer can go on while a long download continues. */
export const whileDownloading = <Result>(work: () => Promise<Result>) => whileLoading(work, '', 25_000)

interface Asked {
  title?: string
  content?: string
  confirm?: string
  cancel?: string
  closesOnVeil?: boolean
}

/** Asks the dealer a question. Answers false if he cancels or goes back. */
export function ask({
  title = '',
  content = '',
  confirm = '确定',
  cancel = '取消',
  closesOnVeil = false,
}: Asked): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isConfirmed: boolean) => {
      feedback.questions = feedback.questions.filter((one) => one !== question)
      removeLayer()
      resolve(isConfirmed)
    }
    const question: Question = { title, content, confirm, cancel, closesOnVeil, answer }
    const removeLayer = appLayers.add({ close: () => answer(false) })
    feedback.questions = [...feedback.questions, question]
  })
}

/** Tells the dealer something that he must acknowledge. */
export const tell = (title: string, content = '', confirm = '确定') =>
  ask({ title, content, confirm, cancel: '' })
