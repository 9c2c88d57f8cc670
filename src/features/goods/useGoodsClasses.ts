import { reactive } from 'vue'
import { latestOnly } from '@/app/latestOnly'
import { listOf } from '@/app/records'
import { bareJsonType, mainServer, showRefusal } from '@/app/servers'
import { dealerFields } from '@/features/goods/goods'

export interface GoodsCategory {
  code: string
  name: string
}

/** The classes of a factory's goods, and what the dealer has chosen of them. */
export interface GoodsClasses {
  isLoading: boolean
  /** The classes of the first level couldn't be loaded. */
  isFailed: boolean
  firstLevel: GoodsCategory[]
  /** "全部", then the classes below the chosen class of the first level. */
  secondLevel: GoodsCategory[]
  firstTypeCode: string
  firstTypeName: string
  secondTypeCode: string
  secondTypeName: string
}

/** The paths from which a page loads its classes. */
interface ClassPaths {
  first: string
  second: string
  /** Flour is also divided by the size of its packages. This path gives the classes for that. */
  packages?: string
  /** The first level shows the classes of all factories. */
  isFirstOfAll?: true
}

const catalogPaths: ClassPaths = {
  first: '/product/v1/classify/firstLevelNew',
  second: '/product/v1/classify/secondLevelNew',
  packages: '/product/v1/classify/secondLevelBigOrSmallPackage',
}

export const all = '全部'

/** What a request for goods sends as `category` if the dealer has chosen large or small packages of flour. */
export const packageCategory = (secondTypeName: string) =>
  ['大包装', '小包装'].includes(secondTypeName) ? `${secondTypeName}面粉` : undefined

interface Asker {
  customerCode?: string
  factoryCode: string | number
}

/**
 * The classes of a factory's goods, for `ClassBrowser`. `requestFields` names the factory; by default it is the current
 * one. The page itself loads the goods of the chosen class.
 */
export function useGoodsClasses(paths = catalogPaths, requestFields: () => Asker = dealerFields) {
  const firstRequests = latestOnly()
  const secondRequests = latestOnly()
  const classes = reactive<GoodsClasses>({
    isLoading: false,
    isFailed: false,
    firstLevel: [],
    secondLevel: [],
    firstTypeCode: '',
    firstTypeName: '',
    secondTypeCode: '',
    secondTypeName: '',
  })

  const common = () => {
    const { customerCode, factoryCode } = requestFields()
    return { customerCode, factoryCode }
  }

  /**
   * Loads the classes of the first level. Chooses the first of them, unless a class is chosen already. Answers whether
   * it has chosen one.
   */
  async function loadClasses(): Promise<boolean> {
    const isCurrent = firstRequests.begin()
    classes.isLoading = true
    const { customerCode, factoryCode } = common()
    const fields = { customerCode, factoryCode: paths.isFirstOfAll ? undefined : factoryCode }
    const answer = await mainServer.get<{ firstLevel?: GoodsCategory[] }>(paths.first, fields, bareJsonType)
    if (!isCurrent()) return false
    classes.isLoading = false
    classes.isFailed = !answer.ok
    showRefusal(answer)
    classes.firstLevel = answer.ok ? listOf(answer.res?.firstLevel) : []
    if (!classes.firstLevel.length || classes.firstTypeCode) return false
    selectFirstType(classes.firstLevel[0])
    return true
  }

  /** Chooses a class of the first level, with "全部" as the only class below it. */
  function selectAlone({ code, name }: GoodsCategory, allCode = code) {
    secondRequests.drop()
    classes.firstTypeCode = code
    classes.firstTypeName = name
    classes.secondLevel = [{ code: allCode, name: all }]
    selectSecondType(classes.secondLevel[0])
  }

  function selectFirstType(chosen: GoodsCategory) {
    selectAlone(chosen)
    void loadSecondLevels(chosen)
  }

  function selectSecondType({ code, name }: GoodsCategory) {
    classes.secondTypeCode = code
    classes.secondTypeName = name
  }

  async function loadSecondLevels({ code: oneLevelCode, name }: GoodsCategory) {
    const isCurrent = secondRequests.begin()
    const fields = { ...common(), oneLevelCode }
    const answer = await mainServer.get<{ secondMap?: GoodsCategory[] }>(paths.second, fields, bareJsonType)
    if (!isCurrent()) return
    if (!answer.ok) return showRefusal(answer)
    classes.secondLevel.push(...listOf<GoodsCategory>(answer.res?.secondMap))

    if (!paths.packages || name !== '面粉') return
    const packages = await mainServer.postJson<GoodsCategory[]>(paths.packages, fields)
    if (isCurrent() && packages.ok) classes.secondLevel.push(...listOf<GoodsCategory>(packages.res))
  }

  return { classes, loadClasses, selectFirstType, selectSecondType, selectAlone }
}
