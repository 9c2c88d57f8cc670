import { globalData } from '@/app/globalData'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** Opens the page on which this dealer reports his stock, if his level allows it. */
export function openStockReport(serveName: string) {
  const { isAbleHtml, showHtml } = globalData.dealerUser
  if (!isAbleHtml) toast('当前等级不够，请联系业务员处理', { ms: 2000 })
  else if (showHtml === 'oldHtml')
    void openPage('firstPages/service/reportinventory/reportinventory', { serveName })
  else void openPage('secondPages/reportQrcode/reportQrcode')
}
