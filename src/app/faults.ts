import { toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** Why a form can't be sent: what the dealer reads, for how long, and the row that he must correct. */
export interface Fault {
  text: string
  ms?: number
  /** The `data-row` of the row. In a `LabelRow` that is its label. */
  row?: string
}

type Check = Fault | false | '' | null | undefined

/** The first check that fails. Checks given as functions run only when their turn comes. */
export function firstFault(checks: (Check | (() => Check))[]): Fault | undefined {
  for (const check of checks) {
    const fault = typeof check === 'function' ? check() : check
    if (fault) return fault
  }
  return undefined
}

/**
 * Takes the focus from the field in which the dealer types. Some texts get into the form only then, such as a word that
 * he is still composing on a Chinese keyboard. Call this before a form is checked: a tap on a button doesn't always
 * take the focus.
 */
export function leaveField() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/**
 * `tellFault` tells the dealer what is wrong and scrolls to the row. The row is marked until he taps it or types there.
 */
export function useFaults() {
  const page = usePage()
  return {
    tellFault({ text, ms, row }: Fault) {
      toast(text, { ms })
      // The form stands on the page or in a layer over it.
      const places = [document.getElementById(`layers-${page.id}`), page.scroller()]
      const rows = places.flatMap((place) => [...(place?.querySelectorAll<HTMLElement>('[data-row]') ?? [])])
      for (const { dataset } of rows) delete dataset.faulty
      const faulty = rows.find(({ dataset }) => row !== undefined && dataset.row === row)
      if (!faulty) return
      faulty.dataset.faulty = ''
      faulty.scrollIntoView({ block: 'center' })
      const settle = () => delete faulty.dataset.faulty
      for (const event of ['click', 'input']) faulty.addEventListener(event, settle, { once: true })
    },
  }
}
