/** A text's syllables in capitals, with blanks between them. Nothing when the converter can't be fetched. */
export async function pinyinOf(text: string): Promise<string> {
  try {
    const { pinyin } = await import('pinyin-pro')
    return pinyin(text, { toneType: 'none', nonZh: 'consecutive' }).toUpperCase()
  } catch (error) {
    console.warn(error)
    return ''
  }
}
