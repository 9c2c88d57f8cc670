import type { Standin } from '@standin/index'

/**
 * The next answer to a path stays on its way, as the server gave it, until the dealer has done something else. Returns
 * what lets it arrive.
 */
export function holdAnswer(standin: Standin, path: string) {
  const { answer } = standin
  let arrive = () => {}
  const held = new Promise<void>((resolve) => (arrive = resolve))
  standin.answer = async (request) => {
    if (!request.url.includes(path)) return answer(request)
    standin.answer = answer
    const response = await answer(request)
    await held
    return response
  }
  return arrive
}
