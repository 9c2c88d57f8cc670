import { after } from '@/platform/clock'

/** A tap within so many milliseconds and pixels of the last one is the second of a double tap. */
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

/** What a tap meets: a label counts as its field, whatever lies in a button as the button. */
function controlAt(target: Element): Element {
  const label = target.closest('label')
  return label?.control ?? target.closest('button, a, [role]') ?? target
}

/**
 * Whether a tap ticks a checkbox. When the label gets the click, the box hasn't changed yet. When the box itself gets
 * the click, it has.
 */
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
 * Dealers double-tap out of habit. The second tap counts only where it meets the same control as the first, and that
 * still says the same. Otherwise it would hit a question, a page or a row that has just come to that place, or switch
 * off what the first tap has switched on.
 */
export function ignoreStrayTaps() {
  let last: { control: Element; words: string; x: number; y: number; time: number } | undefined

  /** What an event meets, and whether it belongs to a second tap that doesn't count. */
  function look({ clientX: x, clientY: y, timeStamp: time, detail, target }: MouseEvent) {
    // A click by a keyboard or a screen reader has no place.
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
    // A third tap must not count either.
    last!.time = event.timeStamp
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  /** A second tap that doesn't count leaves the focus in the field that the first one has opened. */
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
