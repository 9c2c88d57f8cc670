/** So soon after a tap, and so near to it, the next one is the second of a double tap. */
const SOON = 400
const NEAR = 20

/** What a tap meets: a label counts as its field, whatever lies in a button as the button. */
function controlAt(target: Element): Element {
  const label = target.closest('label')
  return label?.control ?? target.closest('button, a, [role]') ?? target
}

/** Whether a tap ticks a checkbox. One on its label comes first, and again on the box, which has changed by then. */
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
 * Dealers double-tap out of habit. The second tap counts only where it meets what the first one met, and that still says
 * the same: nobody meant what has come to that place meanwhile, be it a question, a page or the next row, nor to take
 * back at once what he has just switched on.
 */
export function ignoreStrayTaps() {
  let last: { control: Element; words: string; x: number; y: number; time: number } | undefined

  const judge = (event: MouseEvent) => {
    const { clientX: x, clientY: y, timeStamp: time, target } = event
    // A keyboard or a screen reader taps no place.
    if (event.detail === 0 || !(target instanceof Element)) return
    const control = controlAt(target)
    const words = wordsOf(control, target)
    const isSecond = last && time - last.time < SOON && Math.hypot(x - last.x, y - last.y) < NEAR
    if (!isSecond || (control === last!.control && words === last!.words)) {
      last = { control, words, x, y, time }
      return
    }
    // A third one must not count either.
    last!.time = time
    event.preventDefault()
    event.stopImmediatePropagation()
  }
  addEventListener('click', judge, true)
  return () => removeEventListener('click', judge, true)
}
