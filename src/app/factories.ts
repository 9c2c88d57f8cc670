import { shallowRef } from 'vue'
import { globalData } from '@/app/globalData'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer, type Answer } from '@/app/servers'
import type { Factory } from '@/app/types'
import { toast } from '@/platform/feedback'
import { topPage, type Page } from '@/platform/pages'

type NamedFactory = Pick<Factory, 'code' | 'name'>

export const isCurrentFactory = ({ code }: Pick<Factory, 'code'>) =>
  String(code) === String(globalData.factory?.code)

/** Added to the names of two factories that are called the same, by their codes. */
const marks: Record<string, string> = { 99999: ' (麦湾)', 88888: ' (zu)' }

export const markedFactories = (factories: unknown): Factory[] =>
  listOf<Factory>(factories).map((factory) => ({
    ...factory,
    name: factory.name && factory.name + (marks[factory.code] ?? ''),
  }))

/** Asks the server for the factories that the dealer buys from, and adds the `marks` to their names. */
export async function askForFactories(): Promise<Answer<Factory[]>> {
  const { pkCustomer, code: customerCode } = globalData.dealerUser
  const answer = await mainServer.get('/product/v1/factorysAndSaleType', { pkCustomer, customerCode })
  return answer.ok ? { ...answer, res: markedFactories(answer.res) } : answer
}

/** Whether the factory with this code is one of the two that sell as one group. */
export const isInGroup = (code: unknown) => ['88888', '99999'].includes(String(code))

/** The dealer's factory of this code; nothing when he doesn't have it. */
export const ownFactory = (code: Factory['code']) =>
  listOf<Factory>(globalData.factoryList).find((one) => String(one.code) === String(code))

const group = { code: '88888888', name: '河北青麦湾集团' }

/**
 * Where the copy of an order goes: to the group, if the order's factory belongs to the group and the dealer buys from
 * the group. Otherwise to the order's own factory.
 */
export const groupOf = ({ code, name }: NamedFactory): NamedFactory =>
  isInGroup(code) && ownFactory(group.code) ? group : { code, name }

/**
 * The code under which a delivery is planned or priced. For the group it is the code of one of its factories, since the
 * server doesn't take the group's own code.
 */
export const shippingFactory = (code: Factory['code']) => (String(code) === '88888888' ? '88888' : code)

/** Whether the dealer has several factories and has chosen none of them yet. */
export const mustChooseFactory = () =>
  !globalData.factory && listOf<Factory>(globalData.factoryList).length > 1

/** The page on which something needs a factory. The dealer chooses one in a dialog over this page. */
export const pageLackingFactory = shallowRef<Page>()

/** Shows a dialog in which a dealer with several factories chooses one. `globalData.factory` then has his choice. */
export const askToChooseFactory = () => {
  pageLackingFactory.value = topPage.value
}

let saving: Promise<unknown> = Promise.resolve()

/**
 * Tells the server which factory is the current one. If the dealer chooses twice quickly, the second request waits for
 * the first.
 */
export async function saveFactory(): Promise<Answer<unknown> | undefined> {
  const factoryCode = globalData.factory?.code
  if (!factoryCode) return undefined
  const query = { customerCode: globalData.dealerUser.code, factoryCode }
  const save = saving.then(() => mainServer.get('/product/v1/set/factorycode', query, bareJsonType))
  saving = save
  return save
}

/**
 * Makes a factory the current one, under the given name, so that an order can be copied to it. Answers whether that
 * worked: the dealer must have the factory, and it must sell in the same way as the order was sold.
 */
export function switchFactory({ code, name }: NamedFactory, saleType: Factory['saleType']): boolean {
  const isCurrent = isCurrentFactory({ code })
  const factory = isCurrent ? globalData.factory : ownFactory(code)
  const ownType = String(factory?.saleType ?? '')
  const isKnown = isCurrent || ownType !== ''
  if (!isKnown || ownType !== String(saleType)) {
    toast(isKnown ? '此公司销售模式已更改，暂不允许切换' : '该销售公司未维护！', { ms: 3000 })
    return false
  }
  if (isCurrent) return true
  // A copy, so that the factory keeps its own name in the list from which the dealer chooses.
  globalData.factory = { ...factory!, name }
  void saveFactory()
  return true
}
