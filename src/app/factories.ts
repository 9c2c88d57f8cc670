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

/** Marks that tell apart two factories of the same name. */
const marks: Record<string, string> = { 99999: ' (麦湾)', 88888: ' (zu)' }

export const markedFactories = (factories: unknown): Factory[] =>
  listOf<Factory>(factories).map((factory) => ({
    ...factory,
    name: factory.name && factory.name + (marks[factory.code] ?? ''),
  }))

/** Asks for the factories that the dealer buys from, with their marks. */
export async function askForFactories(): Promise<Answer<Factory[]>> {
  const { pkCustomer, code: customerCode } = globalData.dealerUser
  const answer = await mainServer.get('/product/v1/factorysAndSaleType', { pkCustomer, customerCode })
  return answer.ok ? { ...answer, res: markedFactories(answer.res) } : answer
}

/** Two of the factories sell as one group. */
export const isInGroup = (code: unknown) => ['88888', '99999'].includes(String(code))

/** The dealer's factory of this code; nothing when he doesn't have it. */
export const ownFactory = (code: Factory['code']) =>
  listOf<Factory>(globalData.factoryList).find((one) => String(one.code) === String(code))

const group = { code: '88888888', name: '河北青麦湾集团' }

/** The factory to which an order is copied: the group in place of its factories, if the dealer buys from the group. */
export const groupOf = ({ code, name }: NamedFactory): NamedFactory =>
  isInGroup(code) && ownFactory(group.code) ? group : { code, name }

/** To plan and price deliveries, the server wants the code of one of the group's factories, not the group's own. */
export const shippingFactory = (code: Factory['code']) => (String(code) === '88888888' ? '88888' : code)

/** Whether the dealer has several factories and has chosen none of them yet. */
export const lacksFactory = () => !globalData.factory && listOf<Factory>(globalData.factoryList).length > 1

/** The page over which the dealer chooses a factory, since something there needs one. */
export const choosingPage = shallowRef<Page>()

/** Lets a dealer of several factories choose one, over the page that needs it. The page goes on with his choice. */
export const askForChoice = () => {
  choosingPage.value = topPage.value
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
