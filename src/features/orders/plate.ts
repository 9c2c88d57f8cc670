import { noPlate } from '@/settings/plates'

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

/** A known plate in its parts, as they are: a plate that the lists don't know must not turn into another one. */
export const splitPlate = (text: string): Plate => ({
  province: text.slice(0, 1),
  letter: text.slice(1, 2),
  rest: text.slice(2),
})
