import { phone } from '@/platform/phone'

/** Calls the number in a text. Of what else stands there, a phone could make a command to the network. */
export function dial(number: string | number) {
  const text = String(number)
  const digits = text.replace(/\D/g, '')
  if (digits) phone.call((text.trim().startsWith('+') ? '+' : '') + digits)
}
