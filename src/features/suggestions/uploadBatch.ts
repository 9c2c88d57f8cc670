import type { Answer } from '@/app/servers'

/** The addresses of those pictures that the server has stored. */
export const addressesOf = (answers: Answer<string>[]) =>
  answers.flatMap((answer) => (answer.ok && answer.res ? [answer.res] : []))

/**
 * Sends pictures one after the other, and gives an answer for each. `send` also gets the answers to the earlier
 * pictures. If a picture gets the status 400, it is sent once more, but only the first such picture.
 */
export async function uploadBatch(
  pictures: Blob[],
  send: (picture: Blob, earlier: Answer<string>[]) => Promise<Answer<string>>,
): Promise<Answer<string>[]> {
  const answers: Answer<string>[] = []
  let mayRepeat = true
  for (const picture of pictures) {
    let answer = await send(picture, answers)
    if (mayRepeat && !answer.ok && answer.status === 400) {
      mayRepeat = false
      answer = await send(picture, answers)
    }
    answers.push(answer)
  }
  return answers
}
