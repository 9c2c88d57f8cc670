import type { Factory } from '@/app/types'
import type { Goods } from './goodsData'

export const factories: Factory[] = [
  { code: '99999', name: '河北青麦湾面业有限公司', saleType: 2, pkOrg: 'org-99999' },
  { code: '10021', name: '邢台青麦湾食品有限公司', saleType: 1, pkOrg: 'org-10021' },
  { code: '10035', name: '满洲里麦湾粮油有限公司', saleType: 0, pkOrg: 'org-10035' },
  { code: '88888', name: '石家庄青麦湾面业有限公司', saleType: 1, pkOrg: 'org-88888' },
  { code: '88888888', name: '河北青麦湾集团', saleType: 2, pkOrg: 'org-88888888' },
]

/** The codes of the factories that a code stands for: two for the code of the group, else the code itself. */
export const factoriesOf = (code: unknown): string[] =>
  String(code) === '88888888' ? ['99999', '88888'] : [String(code)]

/** Finds a goods item by its code among those that a factory sells. */
export const goodsOf = ({ goods }: { goods: Goods[] }, factory: string, code: string) =>
  goods.find((one) => factoriesOf(factory).includes(one.factoryCode) && one.code === code)
