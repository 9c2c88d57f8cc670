import { textsOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'
import type { GoodsFound } from '@/features/assistant/goodsFound'
import type { Knowledge } from '@/features/assistant/useKnowledge'

/** The text of a value. The service may write it as a text, a number, or a list of pieces. */
export const textOf = (value: unknown) => textsOf(Array.isArray(value) ? value : [value]).join('')

/** A question of the dealer, with what the service has found out about it. */
export interface Question {
  /** The service's id of the question. It is sent with the dealer's review of the answer. */
  id: string
  /** Without white space. */
  text: string
  /** What the question is about: a word to search goods by, a class of goods or a phone number. */
  keyword: string
  answer: string
}

/** Used where the service knows of no question, for instance after a tap on the menu. */
export const noQuestion: Question = { id: '', text: '', keyword: '', answer: '' }

/** The contents of a card in an answer of the assistant 小麦. */
export interface TalkCard {
  title?: string
  facts: Fact[]
  /** A text below the facts. */
  text?: string
}

/** A button under an answer. A tap makes the assistant 小麦 say something, or opens a page. */
export interface Choice {
  text: string
  /** The text with which a tap on the button is logged. */
  log?: string
  says?: Reply
  open?: () => unknown
}

/** Asks the dealer whether the answer has helped. `isRight` is missing until he has answered. */
export interface Review {
  kind: 'review'
  isRight?: boolean
}

/** What can stand below a text of the talk. */
export type Block =
  /** Cards. Those of `accounts` have a billing unit as their title. A tap opens `page`, which has the same data. */
  | { kind: 'accounts' | 'records' | 'order'; cards: TalkCard[]; page?: string }
  | { kind: 'goods'; goods: GoodsFound }
  /** Passing choices disappear once a question that the dealer has typed right below them is answered. */
  | { kind: 'choices'; choices: Choice[]; isPassing?: boolean }
  | { kind: 'menu' }
  | Review

export interface Saying {
  text: string
  blocks?: Block[]
  /** What a tap on the text does. */
  open?: () => unknown
}

/** Makes an answer of the assistant 小麦. It is undefined if something couldn't be loaded. */
export type Reply = (question: Question, knowledge: Knowledge) => Saying | Promise<Saying | undefined>

export interface Entry {
  who: 'dealer' | '小麦'
  text: string
  blocks: Block[]
  open?: () => unknown
  /** The question that 小麦 answers with this entry. */
  question: Question
}
