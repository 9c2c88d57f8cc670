import { shallowRef } from 'vue'
// The package's plain script: a module that failed to come once is never asked for again by many web views.
import address from 'pinyin-pro/dist/index.js?url'
import type { PosterKind } from '@/features/posters/kinds'

type Converter = typeof import('pinyin-pro')

const converter = shallowRef<Converter>()

const fetchScript = () =>
  new Promise<Converter>((resolve, reject) => {
    const script = Object.assign(document.createElement('script'), { src: address })
    script.onload = () => resolve((window as unknown as { pinyinPro: Converter }).pinyinPro)
    script.onerror = () => reject(new Error(`${address} did not come`))
    document.head.append(script)
  })

/** Makes `pinyinOf` ready for a poster that prints pinyin. It fails when the converter doesn't come. */
export async function preparePinyin({ name }: PosterKind) {
  if (name === '粽香端午') converter.value ??= await fetchScript()
}

/** A text's syllables in capitals, with blanks between them. Empty until the converter has come, which Vue notices. */
export const pinyinOf = (text: string): string =>
  converter.value?.pinyin(text, { toneType: 'none', nonZh: 'consecutive' }).toUpperCase() ?? ''
