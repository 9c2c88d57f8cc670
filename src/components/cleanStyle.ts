/** What a style from a server may not do: leave its place and lie over the app's own controls. */
export function keepInPlace(style: CSSStyleDeclaration) {
  for (const property of ['position', 'z-index', 'transform']) style.removeProperty(property)
}

/** The text of such a style without that. */
export function cleanStyle(text: unknown): string {
  const { style } = document.createElement('i')
  style.cssText = String(text ?? '')
  keepInPlace(style)
  return style.cssText
}
