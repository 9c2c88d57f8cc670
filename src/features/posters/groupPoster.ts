import { drawPicture, loadPictures } from '@/app/drawPicture'
import { globalData } from '@/app/globalData'
import { mainServer, showFailure } from '@/app/servers'
import type { GroupGoods, GroupKind } from '@/features/posters/layouts/group'
import { posterFile } from '@/features/posters/posterPictures'
import { qrCode } from '@/features/posters/usePosterRun'
import { toast, whileLoading } from '@/platform/feedback'
import { settings } from '@/settings'

/** The record of one goods item on the poster, as it is sent to the server. */
function groupItem({ name, code }: GroupKind, goods: GroupGoods) {
  const { dealerUser } = globalData
  return {
    customerCode: dealerUser.code,
    userId: dealerUser.staffUser,
    userName: dealerUser.loginUserName,
    customerName: dealerUser.name,
    templateName: name,
    price: goods.posterPrice,
    originalPrice: 0,
    goodCode: goods.code,
    goodName: goods.name,
    materialSpec: goods.materialSpec,
    pkMaterial: goods.pkMaterial,
    giftName: '',
    salesType: code,
    pkCustomer: dealerUser.pkCustomer,
  }
}

/** Whether the poster must have this picture. If an ornament can't be loaded, the poster is drawn without it. */
const isNeeded = (name: string) => /^(goods\d+|topUrl|codeUrl)$/.test(name)

async function draw(
  { pictures: files, hasCode, layout }: GroupKind,
  goods: readonly GroupGoods[],
  def1: string | number,
): Promise<string | undefined> {
  const addresses: Record<string, string> = {}
  for (const [name, file] of Object.entries(files)) addresses[name] = posterFile(file)
  goods.forEach(({ imgUrl }, at) => (addresses[`goods${at}`] = imgUrl || settings.defaultImg))
  if (hasCode) addresses.codeUrl = qrCode({ def1 })

  const pictures = await loadPictures(addresses)
  const isComplete = Object.keys(addresses).every((name) => pictures[name] || !isNeeded(name))
  return isComplete ? drawPicture(layout(goods), pictures).catch(() => undefined) : undefined
}

/** Makes a poster of several goods and gives its address, or tells the dealer why there is none. */
export const makeGroupPoster = (kind: GroupKind, goods: readonly GroupGoods[]) =>
  whileLoading(
    async () => {
      const records = goods.map((one) => groupItem(kind, one))
      const answer = await mainServer.postJson<string | number>('/poster/informationlist', records)
      if (!answer.ok) return void showFailure(answer)
      if (!answer.res) return void toast('请求出错')
      const picture = await draw(kind, goods, answer.res)
      if (!picture) toast('图片加载失败')
      return picture
    },
    '努力生成中...',
    600_000,
  )
