import type { Answer } from '@/app/servers'

/** The addresses of the pictures that are stored. */
export const addressesOf = (answers: Answer<string>[]) =>
  answers.flatMap((answer) => (answer.ok && answer.res ? [answer.res] : []))

/**
 * Sends pictures one after the other, and gives one answer a picture. `send` gets the answers to the earlier pictures.
 * The first picture that is answered with status 400 is sent once more.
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
