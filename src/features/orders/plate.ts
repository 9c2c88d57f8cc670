import { noPlate, plateLetters, provinces } from '@/settings/plates'

/** A vehicle's plate in its three parts, or the driver's phone as `rest` of a vehicle without one. */
export interface Plate {
  province: string
  letter: string
  rest: string
}

export const hasPlate = ({ province }: Plate) => province !== noPlate

export const plateText = ({ province, letter, rest }: Plate) => province + letter + rest

/** A mobile number, as the order forms test it. */
export const isDriverPhone = (text: string) => /^1[2-9]\d{9}$/.test(text)

export const isPlate = (text: string) => /^[\u4e00-\u9fa5][A-Z][A-Z0-9_]{5,6}$/.test(text)

/** A known plate in its parts. What isn't in the lists becomes their first entry, for the dealer to correct. */
export function splitPlate(text: string): Plate {
  const [province, letter] = text
  return {
    province: provinces.includes(province) ? province : provinces[0],
    letter: plateLetters.includes(letter) ? letter : plateLetters[0],
    rest: text.slice(2, text.length === 8 ? 8 : 7),
  }
}
