import type { GoodsRecord } from '@/features/goods/goods'

interface EditorPage {
  /** The page's name in the operation log. When the dealer shares a poster, the log's text begins with `shareLog`. */
  logName: string
  shareLog: string
  /** The goods picture with which a poster begins. */
  pictureOf: (goods: GoodsRecord) => string | undefined
  /** If the current factory has this `saleType`, the dealer can search gifts only among this factory's goods. */
  giftSaleType: number
}

/** The pages on which the dealer makes posters, and how they differ. */
export const editorPages = {
  goods: { logName: '产品宣传', shareLog: '', pictureOf: ({ imgUrl }) => imgUrl, giftSaleType: 2 },
  detail: {
    logName: '商品详情',
    shareLog: '商品详情-',
    pictureOf: ({ imgUrls = [] }) => imgUrls[0],
    giftSaleType: 1,
  },
} satisfies Record<string, EditorPage>

export type PosterPage = keyof typeof editorPages
