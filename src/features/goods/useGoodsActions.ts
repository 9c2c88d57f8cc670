import { reactive } from 'vue'
import { columY, type Point } from '@/app/drawing'
import { globalData } from '@/app/globalData'
import { insertLogInfo } from '@/app/reports'
import { mainServer, type Answer } from '@/app/servers'
import type { GoodsRecord } from '@/features/goods/goods'
import type { GoodsPage } from '@/features/goods/goodsPages'
import { after } from '@/platform/clock'
import { toast } from '@/platform/feedback'
import { openPage, usePage } from '@/platform/pages'

const STEP = 60

/** What a refused goods request tells; one that got lost tells nothing. */
export function showRefusal(answer: Answer<unknown>) {
  if (!answer.ok && answer.why !== 'network') toast(answer.msg || '请求出错')
}

/** The page's own corner: on a wide screen the app stands in the middle. */
const pageCorner = (page: ReturnType<typeof usePage>) => page.scroller()?.getBoundingClientRect().left ?? 0

/** What the dealer does with the goods of a list: keep a favourite, put one into the cart, open the detail. */
export function useGoodsActions(options: GoodsPage) {
  const page = usePage()
  const log = (action: string) => insertLogInfo(options.label, action)

  /** The "+1" that rises from the cart button. */
  const mark = reactive({ isFlying: false, x: 0, y: 0, size: 30 })

  const common = () => ({
    customerCode: globalData.dealerUser.code,
    factoryCode: globalData.factory?.code ?? '',
  })

  async function catchSwitchFavorite(goods: GoodsRecord) {
    log('切换收藏状态')
    const isFavorite = goods.favoriteGoodsCode === '1'
    log(isFavorite ? '删除收藏夹' : '添加收藏夹')
    const answer = isFavorite
      ? await mainServer.postJson('/orderAssistant/v1/favorite/delete', {
          ...common(),
          goodsCodes: [goods.code],
        })
      : await mainServer.postJson('/orderAssistant/v1/favorite/insert', {
          ...common(),
          goodsCode: goods.code,
        })
    if (answer.ok) goods.favoriteGoodsCode = isFavorite ? '0' : '1'
    else showRefusal(answer)
  }

  function fly(start: Point) {
    const points = columY(start).bezier_points
    Object.assign(mark, start, { isFlying: true })
    let size = 12
    const move = (index: number) =>
      after(STEP, () => {
        size++
        if (index >= 0) Object.assign(mark, points[index], { size })
        if (index < 0 || (options.markEndsEarly && index === 0)) mark.isFlying = false
        else move(index - 1)
      })
    move(points.length - 1)
  }

  /** Puts one unit into the cart. Nothing happens while the mark of an earlier tap is flying. */
  async function touchOnGoods({ clientX, clientY }: MouseEvent, { code }: GoodsRecord) {
    if (mark.isFlying) return
    fly({ x: clientX - pageCorner(page) - options.markOffset, y: clientY - options.markOffset })
    for (let record = 0; record < options.cartLogs; record++) log('加入购物车')
    showRefusal(await mainServer.postJson(options.cartPath, { ...common(), goodsCode: code, goodsNum: 1 }))
  }

  const toGoodsDetail = ({ code }: GoodsRecord) =>
    openPage('pages/goods/goodsdetail/goodsdetail', { goodsCode: code })

  return { mark, log, catchSwitchFavorite, touchOnGoods, toGoodsDetail }
}
