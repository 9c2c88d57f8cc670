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
  /** Empty: there is nothing to choose. */
  cancel: string
  answer(isConfirmed: boolean): void
}

/** What `FeedbackLayer` draws. There is one slot for toasts and loading signs: the newest takes it. */
export const feedback = shallowReactive({
  notice: undefined as Notice | undefined,
  questions: [] as Question[],
})

let cancelEnd = () => {}

function put(notice: Notice, ms?: number) {
  const clear = () => {
    if (feedback.notice === notice) feedback.notice = undefined
  }
  cancelEnd()
  cancelEnd = ms ? after(ms, clear) : () => {}
  feedback.notice = notice
  return { close: clear }
}

export function toast(text: string, options: { ms?: number; icon?: Notice['icon']; mask?: boolean } = {}) {
  put({ kind: 'toast', text, icon: options.icon, mask: options.mask ?? false }, options.ms ?? 1500)
}

/** A loading sign that keeps taps off the page. `close` ends only this one, never what has come after it. */
export function loading(text = '', options: { ms?: number; mask?: boolean } = {}) {
  return put({ kind: 'loading', text, mask: options.mask ?? true }, options.ms)
}

interface Asked {
  title?: string
  content?: string
  confirm?: string
  cancel?: string
}

/** Asks the dealer; false when he cancels or goes back. */
export function ask({
  title = '',
  content = '',
  confirm = '确定',
  cancel = '取消',
}: Asked): Promise<boolean> {
  return new Promise((resolve) => {
    const answer = (isConfirmed: boolean) => {
      feedback.questions = feedback.questions.filter((one) => one !== question)
      removeLayer()
      resolve(isConfirmed)
    }
    const question: Question = { title, content, confirm, cancel, answer }
    const removeLayer = appLayers.add({ close: () => answer(false) })
    feedback.questions = [...feedback.questions, question]
  })
}

/** Tells the dealer something that he must acknowledge. */
export const tell = (title: string, content = '', confirm = '确定') =>
  ask({ title, content, confirm, cancel: '' })
