import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer, type Answer } from '@/app/servers'
import type { Factory } from '@/app/types'

/**
 * The sale type of one of the dealer's factories, empty when he doesn't have it. Unless it is only asked for, it
 * becomes the current factory's: an order of another factory is copied under that factory's rules.
 */
export function changeFactorySalesType(code: string | number, isOnlyReturn = false): string | number {
  const factories = listOf<Factory>(globalData.factoryList)
  const saleType = factories.find((factory) => String(factory.code) === String(code))?.saleType ?? ''
  if (!isOnlyReturn && globalData.factory) globalData.factory.saleType = saleType
  return saleType
}

let saving: Promise<unknown> = Promise.resolve()

/** Tells the server which factory is the current one. Two quick choices reach it in their order. */
export async function saveFactory(): Promise<Answer<unknown> | undefined> {
  const factoryCode = globalData.factory?.code
  if (!factoryCode) return undefined
  const query = { customerCode: globalData.dealerUser.code, factoryCode }
  const save = saving.then(() => mainServer.get('/product/v1/set/factorycode', query, bareJsonType))
  saving = save
  return save
}

/** Whether a local order still waits for the salesman's review. An order without a state doesn't. */
export const verifyLocalOrderCustomer = (state: unknown) => state === 0 || state === '0'
