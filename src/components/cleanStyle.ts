/** Removes from a server's style what could move its element over the app's own controls. */
export function keepInPlace(style: CSSStyleDeclaration) {
  for (const property of ['position', 'z-index', 'transform']) style.removeProperty(property)
}

/** The same for a style that comes as a text. */
export function cleanStyle(text: unknown): string {
  const { style } = document.createElement('i')
  style.cssText = String(text ?? '')
  keepInPlace(style)
  return style.cssText
}
