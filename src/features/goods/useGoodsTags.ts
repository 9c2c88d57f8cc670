import { ref, shallowRef } from 'vue'
import { latestOnly } from '@/app/latestOnly'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer, showRefusal } from '@/app/servers'
import type { GoodsTag } from '@/features/goods/categoryQuery'
import { dealerFields } from '@/features/goods/goods'
import { all, type GoodsClasses } from '@/features/goods/useGoodsClasses'

interface TagsAnswer {
  thirdMap?: GoodsTag[]
  thirdMapLeval?: GoodsTag[]
}

/** The codes of flour, noodles and noodle sheets. Only these classes have tags. */
const taggedClasses = ['0201', '0202', '0203']

/** The tags of the chosen class, in two rows, and the tag that the dealer has chosen. */
export function useGoodsTags(classes: GoodsClasses) {
  const requests = latestOnly()
  const tagRows = shallowRef<GoodsTag[][]>([])
  const areTagsToCome = ref(false)
  const chosenTag = shallowRef<GoodsTag>()

  /** Loads the tags of the chosen class, and forgets the chosen tag. Call this after every choice of a class. */
  async function loadTags() {
    const isCurrent = requests.begin()
    tagRows.value = []
    chosenTag.value = undefined
    const { firstTypeCode, secondTypeCode, secondTypeName } = classes
    areTagsToCome.value = taggedClasses.includes(firstTypeCode)
    if (!areTagsToCome.value) return

    const { customerCode, factoryCode } = dealerFields()
    const level =
      secondTypeName === all
        ? { oneLevelCode: firstTypeCode, secondLevelCode: '' }
        : { secondLevelCode: secondTypeCode }
    const answer = await mainServer.get<TagsAnswer>(
      '/product/v1/classify/thirdLevel',
      { customerCode, factoryCode, ...level },
      bareJsonType,
    )
    if (!isCurrent()) return
    areTagsToCome.value = false
    if (!answer.ok) return showRefusal(answer)
    tagRows.value = [listOf(answer.res?.thirdMap), listOf(answer.res?.thirdMapLeval)]
  }
  return { tagRows, areTagsToCome, chosenTag, loadTags }
}
