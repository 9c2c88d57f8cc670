/** Removes everything from a server's style that could move the element over the app's own controls. */
export function keepInPlace(style: CSSStyleDeclaration) {
  for (const property of ['position', 'z-index', 'transform']) style.removeProperty(property)
}

/** Does the same as `keepInPlace` for a style that comes as a text. */
export function cleanStyle(text: unknown): string {
  const { style } = document.createElement('i')
  style.cssText = String(text ?? '')
  keepInPlace(style)
  return style.cssText
}
