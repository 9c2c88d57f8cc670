import { after } from '@/platform/clock'

/**
 * Listeners for a field in which typing replaces the old text: the text is selected when the field gets the focus. The
 * keyboard's 完成 takes the focus away, so that the next tap brings it back and selects the text again.
 */
export const typedAnew = {
  focus({ target }: FocusEvent) {
    // The text is selected a moment later: the tap that brings the focus would undo the selection. By then the dealer
    // may be in another field, from which `select` would take the focus back.
    after(0, () => {
      if (target === document.activeElement) (target as HTMLInputElement).select()
    })
  },
  keydown({ key, target }: KeyboardEvent) {
    if (key === 'Enter') (target as HTMLInputElement).blur()
  },
}
