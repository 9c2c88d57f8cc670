import { askToChooseFactory } from '@/app/factories'
import { globalData } from '@/app/globalData'
import { usePageLog } from '@/app/remoteLog'
import { mainServer, showFailure } from '@/app/servers'
import type { Factory } from '@/app/types'
import { isFavourite, type GoodsRecord } from '@/features/goods/goods'
import type { GoodsPage } from '@/features/goods/goodsPages'
import { useCartMark } from '@/features/goods/useCartMark'
import { after } from '@/platform/clock'
import { toast } from '@/platform/feedback'
import { openPage } from '@/platform/pages'

/** If the answer got lost, the goods may be in the cart. A second try would add them again, so the dealer must look. */
export const maybeInCart = '请求超时，可能已加入购物车'

/**
 * A tap within this many milliseconds after goods got into the cart is the second of a double tap, and adds nothing.
 */
export const DOUBLE_TAP = 700

/**
 * What the dealer does with the goods of a page: mark them as favourites, put them into the cart, open their detail
 * page. `seller` is the factory that sells them.
 */
export function useGoodsActions(options: GoodsPage, seller: () => Factory | null) {
  const log = usePageLog(options.label)

  const { mark, fly } = useCartMark({ offset: options.markOffset, endsEarly: options.markEndsEarly })

  const common = () => ({ customerCode: globalData.dealerUser.code, factoryCode: seller()?.code })

  /** Codes of the goods whose favourite mark is being changed. Until the answer has come, more taps do nothing. */
  const marking = new Set<string>()

  async function switchFavourite(goods: GoodsRecord) {
    if (!seller()) return askToChooseFactory()
    if (marking.has(goods.code)) return
    marking.add(goods.code)
    log('切换收藏状态')
    const wasFavourite = isFavourite(goods)
    log(wasFavourite ? '删除收藏夹' : '添加收藏夹')
    const answer = wasFavourite
      ? await mainServer.postJson('/orderAssistant/v1/favorite/delete', {
          ...common(),
          goodsCodes: [goods.code],
        })
      : await mainServer.postJson('/orderAssistant/v1/favorite/insert', {
          ...common(),
          goodsCode: goods.code,
        })
    marking.delete(goods.code)
    if (answer.ok) goods.favoriteGoodsCode = wasFavourite ? '0' : '1'
    else showFailure(answer)
  }

  /** The goods that are on their way into the cart, or have just got there. */
  const adding = new Set<string>()

  /** Puts one unit into the cart. Once this has worked, the "+1" flies. Other goods can be added meanwhile. */
  async function addToCart(event: MouseEvent, { code }: GoodsRecord) {
    if (!seller()) return askToChooseFactory()
    if (adding.has(code)) return
    adding.add(code)
    for (let record = 0; record < options.cartLogs; record++) log('加入购物车')
    const answer = await mainServer.postJson(options.cartPath, { ...common(), goodsCode: code, goodsNum: 1 })
    after(answer.ok ? DOUBLE_TAP : 0, () => adding.delete(code))
    if (!answer.ok) showFailure(answer, undefined, { lost: maybeInCart })
    else if (!fly(event)) toast('已加入购物车')
  }

  /** If the dealer changes the favourite mark on the detail page, the row shows it too. */
  const toGoodsDetail = (goods: GoodsRecord) =>
    openPage(
      'pages/goods/goodsdetail/goodsdetail',
      { goodsCode: goods.code, seller: seller() },
      { favorite: (mark: GoodsRecord['favoriteGoodsCode']) => (goods.favoriteGoodsCode = mark) },
    )

  return { mark, log, switchFavourite, addToCart, toGoodsDetail }
}
