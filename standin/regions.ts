/** The cities of a province with their districts. A municipality has only districts. Some provinces have no regions. */
type Province = Record<string, string> | string

const provinces: Record<string, Province> = {
  北京市: '东城区 西城区 朝阳区 丰台区 石景山区 海淀区 通州区 顺义区 大兴区',
  天津市: '和平区 河东区 河西区 南开区 滨海新区 武清区',
  河北省: {
    石家庄市: '长安区 桥西区 新华区 裕华区 藁城区 鹿泉区 正定县 赵县',
    保定市: '竞秀区 莲池区 定州市 高碑店市',
    邯郸市: '丛台区 邯山区 大名县',
  },
  山西省: { 太原市: '小店区 迎泽区 万柏林区', 大同市: '平城区 云冈区' },
  辽宁省: { 沈阳市: '和平区 沈河区 铁西区', 大连市: '中山区 甘井子区' },
  上海市: '黄浦区 徐汇区 浦东新区 松江区',
  江苏省: { 南京市: '玄武区 秦淮区 江宁区', 徐州市: '云龙区 铜山区' },
  山东省: { 济南市: '历下区 历城区 章丘区', 德州市: '德城区 齐河县', 青岛市: '市南区 黄岛区' },
  河南省: { 郑州市: '金水区 中原区 新郑市', 安阳市: '文峰区 汤阴县' },
  广东省: { 广州市: '越秀区 天河区 白云区', 深圳市: '南山区 宝安区' },
  重庆市: '渝中区 江北区 万州区',
  四川省: { 成都市: '锦江区 青羊区 青白江区' },
  台湾省: '',
  香港特别行政区: '',
  澳门特别行政区: '',
}

interface Region {
  pkRegion: number
  regionName: string
  parent: string
}

const numbered = (names: string[], parent: number | '' = '') =>
  names.map((regionName, at) => ({
    pkRegion: Number(`${parent}${at + 11}`),
    regionName,
    parent: String(parent || '~'),
  }))

const districts = (names: string, parent: number) => numbered(names.split(' ').filter(Boolean), parent)

const below = ({ regionName, pkRegion }: Region) => {
  const province = provinces[regionName]
  if (typeof province === 'string') return districts(province, pkRegion)
  return numbered(Object.keys(province), pkRegion).flatMap((city) => [
    city,
    ...districts(province[city.regionName], city.pkRegion),
  ])
}

const regions: Region[] = numbered(Object.keys(provinces)).flatMap((one) => [one, ...below(one)])

export const regionsBelow = (key: string | number) =>
  regions
    .filter(({ parent }) => parent === String(key))
    .map(({ pkRegion, regionName }) => ({ pkRegion, regionName }))

export const regionName = (key: string | number) =>
  regions.find(({ pkRegion }) => String(pkRegion) === String(key))?.regionName ?? ''

/** The keys of a province, a city and a district, found by their names. */
export const regionKeys = (...names: string[]) =>
  names.reduce<number[]>((keys, name, at) => {
    const [above = '~'] = keys.slice(-1)
    const found = regions.find(({ parent, regionName }) => parent === String(above) && regionName === name)
    // Where a region lacks a level, as municipalities lack cities, the key of the level above is repeated.
    return [...keys, found?.pkRegion ?? keys[at - 1]]
  }, [])
