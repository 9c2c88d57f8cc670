import { after } from '@/platform/clock'

/** For a field that gets the focus: what is typed takes the place of what stands there. */
export function selectText({ target }: FocusEvent) {
  // Selected at once, the tap that brings the focus would undo it.
  after(0, () => (target as HTMLInputElement).select())
}
