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

/** The next request to a path arrives, but not its answer. */
export function loseAnswer(standin: Standin, path: string) {
  const { answer } = standin
  standin.answer = async (request) => {
    const response = await answer(request)
    if (!request.url.includes(path)) return response
    standin.answer = answer
    throw new TypeError('Failed to fetch')
  }
}
