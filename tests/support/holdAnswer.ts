import type { Standin } from '@standin/index'

/**
 * Holds back the next answer to a path, or its failure, so that the dealer can do something else first. Returns a
 * function that lets the answer arrive and waits until the app has read it.
 */
export function holdAnswer(standin: Standin, path: string) {
  const { answer } = standin
  let release = () => {}
  const held = new Promise<void>((resolve) => (release = resolve))
  let isTaken = false
  standin.answer = async (request) => {
    const response = answer(request)
    if (isTaken || !request.url.includes(path)) return response
    isTaken = true
    await Promise.allSettled([response, held])
    return response
  }
  return async () => {
    release()
    await new Promise((done) => setTimeout(done, 50))
  }
}

/** Loses the next answer to a path: the server does what it is asked, but the app hears nothing of it. */
export function loseAnswer(standin: Standin, path: string) {
  const { answer } = standin
  standin.answer = async (request) => {
    const response = await answer(request)
    if (!request.url.includes(path)) return response
    standin.answer = answer
    throw new TypeError('Failed to fetch')
  }
}
