import { toast } from '@/platform/feedback'
import { usePage } from '@/platform/pages'

/** What stands in the way of a form: what the dealer reads, for how long, and the row that he must see to. */
export interface Fault {
  text: string
  ms?: number
  /** The `data-row` of that row: a `LabelRow` has its label. */
  row?: string
}

type Check = Fault | false | '' | null | undefined

/** The first check that fails. Those given as functions are asked only when their turn comes. */
export function firstFault(checks: (Check | (() => Check))[]): Fault | undefined {
  for (const check of checks) {
    const fault = typeof check === 'function' ? check() : check
    if (fault) return fault
  }
  return undefined
}

/** Before a form is checked: what is being typed counts once its field is left, and a tap elsewhere needn't leave it. */
export function leaveField() {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Tells a fault, brings its row into view and marks it until the dealer sees to it. */
export function useFaults() {
  const page = usePage()
  return {
    tellFault({ text, ms, row }: Fault) {
      toast(text, { ms })
      // A form may lie over its page.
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
