/*
 * Checks the sums behind the task screens without a browser. mergeTasks joins four separate
 * answers by month and gives rows for each month as well as totals over all of them; rowFacts and
 * totalFacts turn these into labelled values. slicesOf and sumNoodles serve the pie and the list
 * of noodle types. The sample answers mix numbers, numeric strings, null and gaps, because the
 * sums must cope with all of these.
 */
import { expect, test } from 'vitest'
import {
  mergeTasks,
  rowFacts,
  slicesOf,
  sumNoodles,
  totalFacts,
  type TaskAnswers,
} from '@/features/team/tasks'

/**
 * A fact without a value is dropped, so an expected text also proves which facts are absent.
 */
const shown = (facts: ReturnType<typeof totalFacts>) =>
  facts
    .filter(({ value }) => value !== undefined)
    .map(({ label, value }) => label + value)
    .join(' ')

const answers: Required<TaskAnswers> = {
  tasks: [
    {
      month: '2027-01',
      task: [
        { proType: '面粉', quota: 30, ordered: 30 },
        { proType: '挂面', quota: 10, ordered: '6', prepare: 1 },
      ],
    },
    { month: '2027-02', task: [{ proType: '挂面', quota: '5', ordered: 6 }] },
    { month: '2027-03', task: [{ proType: '挂面', quota: 100, ordered: 100 }] },
  ],
  // These months come in another order, and without March.
  flour: [
    { month: '2027-02', task: [{ proType: '大包装面粉', quota: 0, ordered: 11 }] },
    {
      month: '2027-01',
      task: [
        { proType: '大包装面粉', quota: 20, ordered: 10.005 },
        { proType: '小包装面粉', quota: 8, ordered: 0.01 },
      ],
    },
  ],
  special: [
    {
      month: '2027-01',
      task: [
        { proType: '面粉', ordered: 2.5 },
        { proType: '挂面', ordered: 1.5 },
      ],
    },
  ],
  kinds: [
    {
      month: '2027-01',
      task: [
        { proType: '通用粉', ordered: 7 },
        { proType: '专用粉', ordered: '3' },
      ],
    },
    { month: '2027-02', task: [{ proType: '通用粉', ordered: null }] },
  ],
}

test('each month gets its own rows, and flour sold at a special price a third one', () => {
  const months = mergeTasks(answers).months.map(({ month, rows }) => [
    month,
    ...rows.map((row) => `${row.proType} ${shown(rowFacts(row))}`),
  ])
  // The rate is shipped by task: 10.005 / 20 gives 50.03%, and goods only prepared do not count. A
  // task of 0 gives neither a task nor a rate. March stays empty, because the flour answer lacks
  // it, even though its noodles are known.
  expect(months).toEqual([
    [
      '2027-01',
      '大包装面粉 任务量:20吨 预发货:0吨 已发货:10.005吨 完成率:50.03%',
      '小包装面粉 任务量:8吨 预发货:0吨 已发货:0.01吨 完成率:0.13%',
      '面粉 单价大于6.5的销量:2.5吨',
      '挂面 任务量:10吨 预发货:1吨 已发货:6吨 单价大于6.5的销量:1.5吨 完成率:60.00%',
    ],
    ['2027-02', '大包装面粉 预发货:0吨 已发货:11吨', '挂面 任务量:5吨 预发货:0吨 已发货:6吨 完成率:120.00%'],
    ['2027-03'],
  ])
})

/**
 * January and February make 10 + 5 = 15 tonnes of task and 6 + 6 = 12 shipped, hence 80%. The 100
 * tonnes of March are left out here too.
 */
const noodles = '总任务:15.00吨 预发货:1.00吨 已发货:12.00吨'
/**
 * Here the rate follows the rounded tonnes: 10.005 + 11 is shown as 21.01, and 21.01 / 20 is
 * 105.05%.
 */
const bigPacks = '总任务:20.00吨 预发货:0.00吨 已发货:21.01吨 完成率:105.05%'
const smallPacks = '总任务:8.00吨 预发货:0.00吨 已发货:0.01吨 完成率:0.13%'
const kinds = '通用粉：7.00吨 专用粉：3.00吨'
const special = (tonnes: string) => `单价大于6.5的销量:${tonnes}吨`
const flakes = '总任务:0.00吨 预发货:0.00吨 已发货:0.00吨'

test.each<[missing: (keyof TaskAnswers)[], totals: string[]]>([
  [
    [],
    [
      `${bigPacks} ${kinds}`,
      smallPacks,
      special('2.50'),
      `${noodles} ${special('1.50')} 完成率:80.00%`,
      `${flakes} ${special('0.00')}`,
    ],
  ],
  [['tasks'], [`${bigPacks} ${kinds}`, smallPacks, special('2.50'), '', '']],
  [
    ['special', 'kinds'],
    [bigPacks, smallPacks, '', `${noodles} 完成率:80.00%`, flakes],
  ],
  [
    ['tasks', 'flour'],
    [kinds, '', '', '', ''],
  ],
])('without %j what needs it is left out of the totals', (missing, totals) => {
  // The undefined values are spread last, so they replace the real answers.
  const known = { ...answers, ...Object.fromEntries(missing.map((name) => [name, undefined])) }
  expect(mergeTasks(known).totals.map((total) => shown(totalFacts(total)))).toEqual(totals)
})

test.each([
  [
    { ordered: 4, quota: 10 },
    { 完成: 4, 未完成: 6 },
  ],
  [
    { ordered: '10.1', quota: '12' },
    { 完成: 10.1, 未完成: 1.9 },
  ],
  [{ ordered: 12, quota: 10 }, { 完成: 12 }],
  [{ ordered: 3, quota: '0' }, { 完成: 3 }],
])('the pie of %j has the slices %j', (row, slices) => {
  const drawn = slicesOf({ proType: '挂面', ...row }).map(({ name, value }) => [name, value])
  expect(Object.fromEntries(drawn)).toEqual(slices)
})

test('noodles are summed by type and name over the months', () => {
  const months = [
    { task: { 原味类: { 宽面: 2, 细面: null }, 鸡蛋类: {} } },
    { task: { 杂粮类: { 荞麦挂面: 0.5 }, 原味类: { 宽面: '1.5', 龙须面: 1 } } },
    {},
  ]
  // A null counts as 0 but keeps its name, a type without names is dropped, and a month without a
  // task adds nothing. 宽面 is 2 + 1.5 = 3.5.
  expect(sumNoodles(months)).toEqual([
    { type: '原味类', data: { 宽面: 3.5, 细面: 0, 龙须面: 1 }, total: 4.5 },
    { type: '杂粮类', data: { 荞麦挂面: 0.5 }, total: 0.5 },
  ])
})
