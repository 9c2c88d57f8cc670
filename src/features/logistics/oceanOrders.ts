import type { Fact } from '@/components/RecordCard.vue'

/** A container that goes by sea. The server writes "~" where it has no value. */
export interface OceanOrder {
  customername?: string
  ordercode?: string
  containercode?: string
  /** The number of the container's seal. */
  packagecode?: string
  fleetname?: string
  scustfreight?: string
  portname?: string
  /** When the container reaches the port of transfer. */
  onewayarrdate?: string
  oneexparrdate?: string
  arrdate?: string
  plandate?: string
  /** "N" until the dealer has confirmed the payment of the freight. */
  dopaysail?: string
  containerId?: string
}

/** The state in which the freight is shown and can be paid. */
export const atSea = '2'

export const oceanStates = [
  { value: '1', text: '待发船' },
  { value: atSea, text: '已开船' },
  { value: '3', text: '待付款' },
  { value: '4', text: '待提箱' },
  { value: '5', text: '已提箱' },
]

export const known = (value?: string) => (!value || value === '~' ? '' : value)

export function factsOf(order: OceanOrder, type: string): Fact[] {
  const whileAtSea = (value?: string) => (type === atSea ? known(value) : undefined)
  return [
    { label: '客户：', value: known(order.customername) },
    { label: '箱号：', value: known(order.containercode) },
    { label: '封号：', value: known(order.packagecode) },
    { label: '车队：', value: known(order.fleetname) },
    { label: '总运费：', value: whileAtSea(order.scustfreight) },
    { label: '港口：', value: known(order.portname) },
    { label: '到中转港时间：', value: known(order.onewayarrdate) },
    { label: '预计到港时间：', value: whileAtSea(order.oneexparrdate) },
    { label: '到港时间：', value: known(order.arrdate) },
    { label: '计划日期：', value: known(order.plandate) },
  ]
}
