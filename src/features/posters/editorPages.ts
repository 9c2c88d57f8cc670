import type { GoodsRecord } from '@/features/goods/goods'

interface EditorPage {
  /** Of the log's records, and what stands before the actions of the share sheet. */
  logName: string
  shareLog: string
  /** The goods picture with which a poster begins. */
  pictureOf: (goods: GoodsRecord) => string | undefined
  /** The gift search names a factory that sells in this way. */
  giftSaleType: number
}

/** Where the pages differ from which goods are made into posters. */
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
