import type { Factory } from '@/app/types'

const isSaleType = (factory: Pick<Factory, 'saleType'>, saleType: number) =>
  String(factory.saleType) === String(saleType)

/** The short name of a factory, for the button at the top of the home tab. */
export function factoryLabel(factory: Pick<Factory, 'name' | 'saleType'>): string {
  const name = String(factory.name ?? '')
  if (name.indexOf('集团') > 0) return '集团'
  if (name.includes('阿拉山')) return '山口'
  if (name.includes('青麦湾')) {
    const place = name.slice(0, name.indexOf('青麦湾'))
    if (place === '河北') return isSaleType(factory, 0) ? '集团' : '麦湾'
    if (place === '邢台') return isSaleType(factory, 0) ? '集团' : 'zu'
    return place
  }
  if (name.includes('满洲里')) return '满洲里'
  return name.slice(0, 2)
}

/** The sales statistics are for dealers of by-products (09…), and for codes such as 0881xx03 or 0882xx03. */
export const hasSalesStatistics = (code = '') =>
  code.startsWith('09') || (/^088[12]/.test(code) && code.slice(6, 8) === '03')

/** The maker has not given the dealer a factory yet. */
export const hasNoFactoryYet = (factories: Factory[] = []) =>
  factories.length === 1 && String(factories[0].code) === '-1'
