import { noPlate } from '@/settings/plates'

/** A vehicle's plate in its three parts. For a vehicle without a plate, `rest` is the driver's phone. */
export interface Plate {
  province: string
  letter: string
  rest: string
}

export const hasPlate = ({ province }: Plate) => province !== noPlate

export const plateText = ({ province, letter, rest }: Plate) => province + letter + rest

/** Whether a text is a mobile number, by the rule of the order forms. */
export const isDriverPhone = (text: string) => /^1[2-9]\d{9}$/.test(text)

export const isPlate = (text: string) => /^[\u4e00-\u9fa5][A-Z][A-Z0-9_]{5,6}$/.test(text)

export const splitPlate = (text: string): Plate => ({
  province: text.slice(0, 1),
  letter: text.slice(1, 2),
  rest: text.slice(2),
})
