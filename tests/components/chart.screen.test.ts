/*
 * Touches a drawn chart in a real browser and reads the tip that appears. The chart is one canvas
 * picture, so its columns can't be found as elements; a touch is placed by its share of the width
 * instead.
 */
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { defineComponent, h, ref } from 'vue'
import ChartCanvas from '@/components/ChartCanvas.vue'
import { showInPage } from '../support/showInPage'

const goods = ['特一粉', '特精粉', '雪花粉', '饺子粉', '龙须面', '荞麦面', '宽面片', '麸皮']
const tonnes = ref([1, 2, 3, 4, 5, null, 7, 8])

/**
 * The inner function reads `tonnes` at each rendering, so new values reach the chart that is
 * already open.
 */
const open = (props: object) =>
  showInPage(
    defineComponent(
      () => () =>
        h(ChartCanvas, {
          kind: 'column',
          labels: goods,
          series: [{ name: '购买量', data: tonnes.value }],
          ...props,
        }),
    ),
  )

const chart = page.getByRole('img', { name: '购买量' })
const touch = (share: number) => {
  const { width } = chart.element().getBoundingClientRect()
  return chart.click({ position: { x: width * share, y: 50 } })
}
const tip = page.getByRole('status')

test('a touch tells the values under the finger, until others come', async () => {
  await open({})
  // Waits for the layout, since the place of a touch is worked out from the chart's width.
  await expect.poll(() => chart.element().clientWidth).toBeGreaterThan(300)
  await touch(0.97)
  await expect.element(tip).toHaveTextContent('麸皮 购买量:8')
  // The old tip would now tell a wrong value, so it has to go.
  tonnes.value = [9, 9, 9, 9, 9, 9, 9, 9]
  await expect.element(tip).not.toBeInTheDocument()
})

test('of many labels the first are in view; the others are dragged there', async () => {
  await open({ inView: 5, tip: (at: number) => [`第${at + 1}个`] })
  await expect.poll(() => document.querySelector('.strip')!.scrollWidth).toBeGreaterThan(500)
  await touch(0.97)
  await expect.element(tip).toHaveTextContent('第5个')
  // The browser limits this to the greatest possible scroll, so the same touch now meets the
  // eighth label, not the fifth.
  document.querySelector('.strip')!.scrollLeft = 1000
  await touch(0.97)
  await expect.element(tip).toHaveTextContent('第8个')
})
