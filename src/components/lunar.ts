export interface LunarDay {
  /** The day's name in the lunar month: "初一" to "三十". */
  IDayCn: string
}

const dayNames = [
  ...['初一', '初二', '初三', '初四', '初五', '初六', '初七', '初八', '初九', '初十'],
  ...['十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八', '十九', '二十'],
  ...['廿一', '廿二', '廿三', '廿四', '廿五', '廿六', '廿七', '廿八', '廿九', '三十'],
]

let calendar: Intl.DateTimeFormat | undefined

export function solar2lunar(year: number, month: number, day: number): LunarDay {
  // Made at the first use: that takes longer than drawing a month.
  calendar ??= new Intl.DateTimeFormat('zh-CN-u-ca-chinese-nu-latn', { day: 'numeric' })
  const lunarDay = parseInt(calendar.format(new Date(year, month - 1, day)), 10)
  return { IDayCn: dayNames[lunarDay - 1] }
}
