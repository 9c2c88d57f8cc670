import { phone } from '@/platform/phone'

/** Calls the number in a text. Other characters are left out: a phone could take them for a command to the network. */
export function dial(number: string | number) {
  const text = String(number)
  const digits = text.replace(/\D/g, '')
  if (digits) phone.call((text.trim().startsWith('+') ? '+' : '') + digits)
}
