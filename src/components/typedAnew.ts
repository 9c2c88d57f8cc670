import { after } from '@/platform/clock'

/**
 * Listeners for a field whose text is typed anew each time: what is typed takes the place of what stands there. The
 * keyboard's 完成 leaves the field, or the next tap would bring it no focus.
 */
export const typedAnew = {
  focus({ target }: FocusEvent) {
    // Selected at once, the tap that brings the focus would undo it.
    after(0, () => (target as HTMLInputElement).select())
  },
  keydown({ key, target }: KeyboardEvent) {
    if (key === 'Enter') (target as HTMLInputElement).blur()
  },
}
