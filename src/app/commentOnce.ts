import { lookFirst } from '@/app/arrived'
import { listOf } from '@/app/records'
import { nothing, type Answer } from '@/app/servers'

interface NewComment<Comment> {
  /** What is commented on, and the text of the comment. A second try to send the comment has the same key. */
  key: unknown[]
  /** The comments that the page shows before this one is sent. */
  shown: Comment[]
  /** Asks for the comments that the server has. */
  read(): Promise<Answer<unknown>>
  /** Whether a comment is the dealer's own and says the same as the new one. */
  isSame(one: Comment): boolean
  post(): Promise<Answer<unknown>>
}

/** Sends the dealer's comments. After a try without an answer, a comment is sent again only if the server lacks it. */
export function commentOnce<Comment extends object>() {
  type Sent = NewComment<Comment>
  /**
   * The functions that send failed comments again, by the keys of the comments. Each comment has its own function,
   * since the dealer may send other comments before he tries a failed one again.
   */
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
