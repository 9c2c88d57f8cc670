import type { Fields } from '@/platform/http'
import phoneIcon from '@/static/images/icon/phone_icon.png'

/** What a shop has ordered of a goods item. */
export interface ShopOrder {
  goodName?: string
  materialSpec?: string
  imgUrl?: string
  /** "1" marks a gift. */
  giftFlag?: string | number
  /** In yuan: the price of one unit, and the price of all units together. */
  price?: string | number
  totalPrice?: string | number
  assistUnitName?: string
  assistNum?: string | number
  purchaseDate?: string
  memo?: string
  myStoresUserName?: string
  wxPhoto?: string
  tel?: string
  address?: string
}

interface Shop {
  id?: string | number
  name?: string
  tel?: string
  address?: string
}

interface ActivityGoods {
  goodCode?: string
  goodName?: string
  imgUrl?: string
  materialspec?: string
  materialbarcode?: string
}

/** What a tap does: it calls a number, or shows a picture. */
export interface Lead {
  tel?: string
  picture?: string
}

/** A shop or a goods item whose orders the dealer can ask for. */
export interface Choice {
  id: string
  text: string
  facts: { label: string; value?: string; icon?: string }[]
  lead: Lead
  /** The shop's name, telephone and address, or the name of the goods: sent when the dealer asks for a spreadsheet. */
  exported: Fields
}

/** What the card of an order shows beside its figures: the goods, or the shop. */
interface OrderPart {
  picture?: string
  isGift: boolean
  name?: string
  spec?: string
  /** Lines below the figures. */
  shop?: string
  address?: string
  lead: Lead
}

/** Where two pages differ: the orders of one shop, and the orders of one goods item. */
export interface OrdersKind {
  title: string
  /** The page's name in the operation log. */
  label: string
  logs: { query: string; choice: string; start: string; end: string; call: string }
  /** Each scroll to the bottom is logged, even if there are no more orders to load. */
  logsEachReach: boolean
  /** The label of the choice, the path that lists the choices, and the name under which the chosen id is sent. */
  choice: string
  path: string
  sentAs: string
  toChoice(record: Shop & ActivityGoods): Choice
  toPart(order: ShopOrder): OrderPart
  sheet: { path: string; pageSize: number }
  emptyText: string
  /** Whether `emptyText` shows if the chosen shop or goods item has no orders. If none is chosen, it always shows. */
  showsEmptyText: boolean
}

const advice = '哦，赶紧去商品详情页生成宣传图，并分享给好友吧~'
export const emptyText = (what: string) => `您还没有${what}${advice}`

const idOf = (id?: string | number) => String(id ?? '')
/** If the name or the telephone is missing, the slash stays. */
const nameAndTel = (name?: string, tel?: string) => [name, tel].join('/')

export const ordersOfShop: OrdersKind = {
  title: '门店订单',
  label: '门店小助手-门店订单',
  logs: {
    query: '加载门店订单栏目列表',
    choice: '切换门店:',
    start: '切换开始时间为',
    end: '切换结束时间为',
    call: '拨打电话:',
  },
  logsEachReach: false,
  choice: '门店',
  path: '/storeorder/user',
  sentAs: 'myserStoresId',
  toChoice: ({ id, name, tel, address }) => ({
    id: idOf(id),
    text: nameAndTel(name, tel),
    facts: [
      { label: '电话：', value: tel, icon: phoneIcon },
      { label: '地址：', value: address },
    ],
    lead: { tel },
    exported: { storeName: name ?? '', storeTel: tel ?? '', storeAddr: address ?? '' },
  }),
  toPart: ({ imgUrl, giftFlag, goodName, materialSpec, myStoresUserName, tel, address }) => ({
    picture: imgUrl,
    isGift: String(giftFlag) === '1',
    name: goodName,
    spec: materialSpec,
    shop: nameAndTel(myStoresUserName, tel),
    address,
    lead: { picture: imgUrl },
  }),
  sheet: { path: '/poster/exportPosterInfoStore', pageSize: 3000 },
  emptyText: emptyText('门店订单'),
  showsEmptyText: true,
}

export const ordersOfGoods: OrdersKind = {
  title: '活动商品',
  label: '门店小助手-活动商品',
  logs: {
    query: '加载活动商品栏目列表',
    choice: '切换活动商品:',
    start: '切换开始日期为',
    end: '切换结束日期为',
    call: '拨打电话：',
  },
  logsEachReach: true,
  choice: '商品',
  path: '/storeorder/goods',
  sentAs: 'materialCode',
  toChoice: ({ goodCode, goodName, imgUrl, materialspec, materialbarcode }) => ({
    id: idOf(goodCode),
    text: goodName ?? '',
    facts: [
      { label: '规格：', value: materialspec },
      { label: '条形码：', value: materialbarcode },
    ],
    lead: { picture: imgUrl },
    exported: { goodsName: goodName ?? '' },
  }),
  toPart: ({ wxPhoto, myStoresUserName, tel, address }) => ({
    picture: wxPhoto,
    isGift: false,
    name: nameAndTel(myStoresUserName, tel),
    spec: address,
    lead: { tel },
  }),
  sheet: { path: '/poster/exportPosterInfoGoods', pageSize: 5000 },
  emptyText: emptyText('活动商品'),
  showsEmptyText: false,
}
