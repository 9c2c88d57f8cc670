import { globalData } from '@/app/globalData'

/**
 * The sale type of one of the dealer's factories, empty when he doesn't have it. Unless it is only asked for, it
 * becomes the current factory's: an order of another factory is copied under that factory's rules.
 */
export function changeFactorySalesType(code: string | number, isOnlyReturn = false): string | number {
  const saleType =
    globalData.factoryList.find((factory) => String(factory.code) === String(code))?.saleType ?? ''
  if (!isOnlyReturn && globalData.factory) globalData.factory.saleType = saleType
  return saleType
}

/** Whether a local order still waits for the salesman's review. */
export const verifyLocalOrderCustomer = (state: string | number) => Number(state) === 0
