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
  /** The first levels couldn't be loaded. */
  isFailed: boolean
  goodstypes: GoodsCategory[]
  /** "全部", then the second levels of the chosen first level. */
  goodstypesSecondes: GoodsCategory[]
  leftTypeSelect: string
  firstTypeName: string
  rightTypeSelect: string
  secondTypeName: string
}

/** The paths from which a page loads its classes. */
interface ClassPaths {
  first: string
  second: string
  /** Flour is also sorted by its package. */
  packages?: string
  /** The first levels are those of all factories. */
  isFirstOfAll?: true
}

const catalogPaths: ClassPaths = {
  first: '/product/v1/classify/firstLevelNew',
  second: '/product/v1/classify/secondLevelNew',
  packages: '/product/v1/classify/secondLevelBigOrSmallPackage',
}

export const all = '全部'

/** What a goods request sends as `category` while a package class of flour is chosen. */
export const packageCategory = (secondTypeName: string) =>
  ['大包装', '小包装'].includes(secondTypeName) ? `${secondTypeName}面粉` : undefined

interface Asker {
  customerCode?: string
  factoryCode: string | number
}

/**
 * For `ClassBrowser`: the classes of a factory, which is the current one unless `asker` names another. The page itself
 * loads the goods of the chosen class.
 */
export function useGoodsClasses(paths = catalogPaths, asker: () => Asker = dealerFields) {
  const firstRequests = latestOnly()
  const secondRequests = latestOnly()
  const classes = reactive<GoodsClasses>({
    isLoading: false,
    isFailed: false,
    goodstypes: [],
    goodstypesSecondes: [],
    leftTypeSelect: '',
    firstTypeName: '',
    rightTypeSelect: '',
    secondTypeName: '',
  })

  const common = () => {
    const { customerCode, factoryCode } = asker()
    return { customerCode, factoryCode }
  }

  /** Loads the first levels and chooses one, unless the dealer has already done so. Answers whether it chose. */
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
    classes.goodstypes = answer.ok ? listOf(answer.res?.firstLevel) : []
    if (!classes.goodstypes.length || classes.leftTypeSelect) return false
    selectLeftType(classes.goodstypes[0])
    return true
  }

  /** Chooses a first level, with "全部" as its only second level. */
  function selectAlone({ code, name }: GoodsCategory, allCode = code) {
    secondRequests.drop()
    classes.leftTypeSelect = code
    classes.firstTypeName = name
    classes.goodstypesSecondes = [{ code: allCode, name: all }]
    selectRightType(classes.goodstypesSecondes[0])
  }

  function selectLeftType(chosen: GoodsCategory) {
    selectAlone(chosen)
    void loadSecondLevels(chosen)
  }

  function selectRightType({ code, name }: GoodsCategory) {
    classes.rightTypeSelect = code
    classes.secondTypeName = name
  }

  async function loadSecondLevels({ code: oneLevelCode, name }: GoodsCategory) {
    const isCurrent = secondRequests.begin()
    const fields = { ...common(), oneLevelCode }
    const answer = await mainServer.get<{ secondMap?: GoodsCategory[] }>(paths.second, fields, bareJsonType)
    if (!isCurrent()) return
    if (!answer.ok) return showRefusal(answer)
    classes.goodstypesSecondes.push(...listOf<GoodsCategory>(answer.res?.secondMap))

    if (!paths.packages || name !== '面粉') return
    const packages = await mainServer.postJson<GoodsCategory[]>(paths.packages, fields)
    if (isCurrent() && packages.ok) classes.goodstypesSecondes.push(...listOf<GoodsCategory>(packages.res))
  }

  return { classes, loadClasses, selectLeftType, selectRightType, selectAlone }
}
