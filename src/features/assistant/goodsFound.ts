import { reactive, ref } from 'vue'
import { globalData } from '@/app/globalData'
import { usePagedList } from '@/app/pagedList'
import { listOf, recordOf } from '@/app/records'
import { askForGoods, type GoodsRecord } from '@/features/goods/goods'
import type { Fields } from '@/platform/http'

/**
 * The goods that an answer of the assistant shows. More of them can be loaded from the same factory, even if the dealer
 * has changed to another factory meanwhile.
 */
export function goodsFound(path: string, query: Fields) {
  const hasMore = ref(false)
  const list = usePagedList<GoodsRecord>((pageNo) => askForGoods(path, { ...query, pageNo }), {
    read(res) {
      const { rows, pages, pageNo } = recordOf(res)
      hasMore.value = Number(pages) > Number(pageNo)
      return { rows: listOf(rows), pages: Number(pages) || undefined }
    },
  })
  return reactive({ list, hasMore, seller: globalData.factory })
}

export type GoodsFound = ReturnType<typeof goodsFound>
