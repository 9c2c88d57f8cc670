import { shallowRef } from 'vue'
// The package comes as a plain script. If it came as a module and failed once, many web views would never ask for it
// again.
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

/** Loads the converter for `pinyinOf` if this kind of poster prints pinyin. Fails if the converter can't be loaded. */
export async function preparePinyin({ name }: PosterKind) {
  if (name === '粽香端午') converter.value ??= await fetchScript()
}

/** The pinyin of a text, in capitals. Empty until the converter has loaded, then Vue draws the pinyin by itself. */
export const pinyinOf = (text: string): string =>
  converter.value?.pinyin(text, { toneType: 'none', nonZh: 'consecutive' }).toUpperCase() ?? ''
