import { openDocument } from '@/app/documents'
import { globalData } from '@/app/globalData'
import { halfUp } from '@/app/money'
import { numberOf } from '@/app/numbers'
import { listOf } from '@/app/records'
import { logisticsServer, mainServer, showFailure } from '@/app/servers'
import { useSubmit } from '@/app/submit'
import { useWaiting } from '@/app/waiting'
import type { Fact } from '@/components/RecordCard.vue'
import { toast, whileLoading } from '@/platform/feedback'

/** A shipment of an order that the dealer has to sign for. */
export interface ShipmentRecord {
  orderCode: string
  /** The freight for a tonne, in yuan. */
  price: number
  /** The weight in tonnes. The server's name for it is misleading. */
  totalPrice: number
  driverName: string
  driverTel: string
  carNo: string
  leaveTime: string
  toFactoryTime: string
  wayBillCode?: string
}

/** What a shipment cost and who brought it. Pages name the freight differently. */
export function shipmentFacts(shipment: ShipmentRecord, freightLabel: string): Fact[] {
  const { price, totalPrice: tonnes } = shipment
  const freight = halfUp(numberOf(price) * numberOf(tonnes), 2)
  return [
    { label: '单号:', value: shipment.orderCode },
    { label: freightLabel, value: `${freight}元` },
    { label: '总重:', value: `${tonnes ?? ''}吨` },
    { label: '司机:', value: shipment.driverName },
    { label: '司机电话:', value: shipment.driverTel },
    { label: '车牌号:', value: shipment.carNo },
    { label: '出厂时间:', value: shipment.leaveTime },
  ]
}

/**
 * Signs for the delivery of an order, one at a time. `onSigned` gets the shipment, or nothing if it was signed for
 * before. The list must not reload afterwards: rows would move, and the next tap could sign for another order.
 */
export function useDeliverySigning() {
  const { submit: sign } = useSubmit(
    async (orderCode: string, onSigned: (shipment?: ShipmentRecord) => unknown) => {
      const { code: custmoreCode, loginUserName: dealerName } = globalData.dealerUser
      const order = { custmoreCode, orderCode }
      const findLeft = () => mainServer.postForm('/logistics/getAllLogistics', order)

      const found = await whileLoading(findLeft)
      if (!found.ok) return showFailure(found)
      const [shipment] = listOf<ShipmentRecord>(found.res)
      if (!shipment) {
        toast('此订单已签收')
        return onSigned()
      }
      const answer = await whileLoading(async () => {
        const signed = await mainServer.postForm('/logistics/delLogistics', { ...order, dealerName })
        if (signed.ok || signed.why !== 'network') return signed
        // The answer got lost. If nothing is left to sign for, the request had arrived.
        const left = await findLeft()
        return left.ok && !listOf(left.res).length ? left : signed
      })
      if (answer.ok) return onSigned(shipment)
      showFailure(answer)
    },
  )
  return { sign }
}

/** Shows the transport agreement of a waybill. `canOpen` tells whether the page can open the address of the document. */
export function useAgreement(canOpen = (_url: string) => true) {
  const waitFor = useWaiting()
  return async (code: string) => {
    const answer = await waitFor(() =>
      logisticsServer.postForm('/v1_gisp8q/api/assistant/viewProtocol', { code }),
    )
    if (!answer) return
    if (!answer.ok) return showFailure(answer)
    const url = String(answer.res ?? '').replace(/\\/g, '/')
    if (!canOpen(url)) return toast('请下载后查看', { ms: 2000, mask: true })
    await openDocument(url)
  }
}
