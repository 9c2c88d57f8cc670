import { after } from '@/platform/clock'

/** Two taps are a double tap if fewer than `DOUBLE_TAP` milliseconds and `NEAR` pixels lie between them. */
export const DOUBLE_TAP = 400
const NEAR = 20

/** Runs `action` only once for a double tap: a second call with the same arguments is ignored. */
export function oncePerTap<Args extends unknown[]>(action: (...args: Args) => unknown) {
  let last: Args | undefined
  return (...args: Args) => {
    if (last?.every((one, at) => one === args[at])) return
    last = args
    after(DOUBLE_TAP, () => {
      if (last === args) last = undefined
    })
    void action(...args)
  }
}

/**
 * The control that a tap meets. A tap on a label counts for its field, and a tap on an icon in a button for the button.
 */
function controlAt(target: Element): Element {
  const label = target.closest('label')
  return label?.control ?? target.closest('button, a, [role]') ?? target
}

/** Whether a tap ticks a checkbox. A click on the box comes after the box has changed, a click on its label before. */
const ticks = (control: Element, target: Element) =>
  control instanceof HTMLInputElement &&
  control.type === 'checkbox' &&
  control.checked === (target === control)

/** What a control says: its name, and whether it is on or open. */
const wordsOf = (control: Element, target: Element) =>
  [
    control.getAttribute('aria-label') ?? control.textContent,
    control.getAttribute('aria-pressed'),
    control.getAttribute('aria-expanded'),
    ticks(control, target),
  ].join()

/**
 * Ignores the second tap of a double tap, unless it meets the same control with the same words. Dealers double-tap out
 * of habit: the second tap could hit a question, a page or a row that has just appeared under the finger, or switch off
 * what the first tap has switched on.
 */
export function ignoreStrayTaps() {
  let last: { control: Element; words: string; x: number; y: number; time: number } | undefined

  /** The control that an event meets, and whether the event belongs to a second tap that must be ignored. */
  function look({ clientX: x, clientY: y, timeStamp: time, detail, target }: MouseEvent) {
    // A click from a keyboard or a screen reader has no position, and is never ignored.
    if (detail === 0 || !(target instanceof Element)) return undefined
    const control = controlAt(target)
    const words = wordsOf(control, target)
    const isSecond = last && time - last.time < DOUBLE_TAP && Math.hypot(x - last.x, y - last.y) < NEAR
    const isStray = isSecond && (control !== last!.control || words !== last!.words)
    return { isStray, tap: { control, words, x, y, time } }
  }

  const judge = (event: MouseEvent) => {
    const seen = look(event)
    if (!seen?.isStray) {
      last = seen?.tap ?? last
      return
    }
    // The time starts anew, so that a third tap is ignored too.
    last!.time = event.timeStamp
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  /** An ignored second tap mustn't take the focus from the field that the first tap has opened. */
  const keepFocus = (event: MouseEvent) => {
    if (look(event)?.isStray) event.preventDefault()
  }

  addEventListener('click', judge, true)
  addEventListener('mousedown', keepFocus, true)
  return () => {
    removeEventListener('click', judge, true)
    removeEventListener('mousedown', keepFocus, true)
  }
}
