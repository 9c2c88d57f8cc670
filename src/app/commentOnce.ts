import { lookFirst } from '@/app/arrived'
import { listOf } from '@/app/records'
import { nothing, type Answer } from '@/app/servers'

interface NewComment<Comment> {
  /** What it is written to, and its text: the same when it is sent again. */
  key: unknown[]
  /** The comments that show before it is sent. */
  shown: Comment[]
  /** Those that the server has. */
  read(): Promise<Answer<unknown>>
  /** Whether one of them is the dealer's own and says the same. */
  isSame(one: Comment): boolean
  post(): Promise<Answer<unknown>>
}

/** Sends the dealer's comments. One without an answer is sent again only if it doesn't stand there newly. */
export function commentOnce<Comment extends object>() {
  type Sent = NewComment<Comment>
  /** Each has a look-up of its own: the dealer may write another one first. */
  const unanswered = new Map<string, (sent: Sent) => Promise<Answer<unknown>>>()

  async function find({ shown, read, isSame }: Sent): Promise<Answer<true | undefined>> {
    const answer = await read()
    if (!answer.ok) return answer
    const isNew = listOf<Comment>(answer.res).filter(isSame).length > shown.filter(isSame).length
    return { ...answer, res: isNew || undefined }
  }

  return async (sent: Sent): Promise<Answer<unknown>> => {
    const key = JSON.stringify(sent.key)
    const save =
      unanswered.get(key) ?? lookFirst(find, async (one, isThere) => (isThere ? nothing : one.post()))
    const answer = await save(sent)
    if (answer.ok) unanswered.delete(key)
    else unanswered.set(key, save)
    return answer
  }
}
