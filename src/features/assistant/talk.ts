import { textsOf } from '@/app/records'
import type { Fact } from '@/components/RecordCard.vue'
import type { GoodsFound } from '@/features/assistant/goodsFound'
import type { Knowledge } from '@/features/assistant/useKnowledge'

/** A value as the services write it: a text, a number, or the pieces of a text. */
export const textOf = (value: unknown) => textsOf(Array.isArray(value) ? value : [value]).join('')

/** A question of the dealer, with what the service made of it. */
export interface Question {
  /** The service's id of the question. It is sent with the dealer's review of the answer. */
  id: string
  /** Without white space. */
  text: string
  /** What the question is about: a word to search goods by, a class of goods or a phone number. */
  keyword: string
  answer: string
}

/** Stands in the place of a question where the dealer has tapped the menu instead of asking. */
export const noQuestion: Question = { id: '', text: '', keyword: '', answer: '' }

/** A record that 小麦 shows. */
export interface TalkCard {
  title?: string
  facts: Fact[]
  /** Stands under the facts. */
  text?: string
}

/** A button under an answer: it makes 小麦 say something, or leads to a page. */
export interface Choice {
  text: string
  /** Text of the operation log. */
  log?: string
  says?: Reaction
  open?: () => unknown
}

/** Whether the answer helped, once the dealer has said so. */
export interface Review {
  kind: 'review'
  isRight?: boolean
}

/** What stands under a text. */
export type Block =
  /** Accounts are headed by their billing unit. A tap on a card opens the page of the same data. */
  | { kind: 'accounts' | 'records' | 'order'; cards: TalkCard[]; page?: string }
  | { kind: 'goods'; goods: GoodsFound }
  /** Passing choices disappear once the dealer's next question is answered. */
  | { kind: 'choices'; choices: Choice[]; isPassing?: boolean }
  | { kind: 'menu' }
  | Review

export interface Saying {
  text: string
  blocks?: Block[]
  /** What a tap on the text does. */
  open?: () => unknown
}

/** How 小麦 answers. Gives undefined if something couldn't be loaded. */
export type Reaction = (question: Question, knowledge: Knowledge) => Saying | Promise<Saying | undefined>

export interface Entry {
  who: 'dealer' | '小麦'
  text: string
  blocks: Block[]
  open?: () => unknown
  /** The question that 小麦 answers with this entry. */
  question: Question
}
