import {
  BarController,
  BarElement,
  Chart,
  Filler,
  LinearScale,
  LineController,
  LineElement,
  PointElement,
  type ChartDataset,
} from 'chart.js'
import { axisRange, nameLines } from '@/components/chartAxis'

// Chart.js is large: so this file is loaded only when a chart is drawn, and registers only the parts that our charts
// use.
Chart.register(BarController, BarElement, Filler, LinearScale, LineController, LineElement, PointElement)

/** An `area` is a line with colour below it. It has only one series, so it needs no legend. */
export type ChartKind = 'line' | 'curve' | 'area' | 'column'

export interface ChartSeries {
  name: string
  /** One value for each label. Null if a label has no value. */
  data: (number | null)[]
  /** Replaces the colour that the app would choose. */
  colour?: string
}

interface ChartContents {
  kind: ChartKind
  labels: string[]
  series: ChartSeries[]
  /** One colour for each series. */
  colours: string[]
  /** The second series has an axis of its own, at the right. */
  hasRightAxis: boolean
  /** How many labels are seen at once. */
  inView: number
}

const FONT_SIZE = 11
const MOST_LABELS = 6
/** A chart of the seven days of a week has a label for each day if there is room, in spite of `MOST_LABELS`. */
const WEEK = 7
/** About how wide the numbers of an axis are, in px. */
const AXIS_WIDTH = 42

export function drawChart(canvas: HTMLCanvasElement, contents: ChartContents) {
  const { kind, labels, series, hasRightAxis, inView } = contents
  const style = getComputedStyle(canvas)
  // A canvas doesn't understand CSS variables, so this reads their values.
  const colour = (css: string) =>
    css.replace(/^var\((.+)\)$/, (_, name) => style.getPropertyValue(name).trim())
  const colours = contents.colours.map(colour)
  const ticks = { color: colour('var(--text-soft)'), font: { family: style.fontFamily, size: FONT_SIZE } }

  const view = (first: number) => ({ min: first - 0.5, max: first + inView - 0.5 })

  const width = canvas.parentElement!.clientWidth - AXIS_WIDTH * (hasRightAxis ? 2 : 1)
  const context = canvas.getContext('2d')!
  context.font = `${FONT_SIZE}px ${style.fontFamily}`
  const widest = Math.max(...labels.map((label) => context.measureText(label).width + 4))

  /** If there are many labels, only some are drawn. Labels close to the left or the right edge are left out too. */
  const isShortWeek = inView === WEEK && widest * WEEK <= width
  const step = isShortWeek ? 1 : Math.ceil(inView / MOST_LABELS)
  const drawnBetween = (min: number, max: number) =>
    labels.map((_, at) => at).filter((at) => at % step === 0 && at - min > 0.2 && max - at > 0.2)

  /** The width that each drawn label has for itself, in px. */
  const room = (width * step) / inView
  const isTight = widest > room
  /**
   * Names under columns are broken into lines. All names get the same number of lines, so that the chart keeps its
   * height while it is dragged.
   */
  const names = labels.map((label) => nameLines(label, Math.max(2, Math.floor((room - 4) / FONT_SIZE))))
  const height = Math.max(...names.map((lines) => lines.length))
  const labelOf = (at: number) =>
    kind === 'column' ? [...names[at], ...Array(height).fill('')].slice(0, height) : labels[at]

  const isAtRight = (at: number) => hasRightAxis && at === 1

  function valueAxis(position: 'left' | 'right') {
    const measured = series.filter((_, at) => isAtRight(at) === (position === 'right'))
    const values = measured.flatMap(({ data }) => data.filter((value) => value !== null))
    const { min, max, step: stepSize } = axisRange(values)
    return {
      position,
      min,
      max,
      border: { display: false },
      grid: { color: colour('var(--line)'), drawTicks: false, drawOnChartArea: position === 'left' },
      ticks: { ...ticks, stepSize, autoSkip: false, padding: 6, callback: String },
    }
  }

  const chart = new Chart<'bar' | 'line', (number | null)[], number>(canvas, {
    type: kind === 'column' ? 'bar' : 'line',
    data: {
      labels: labels.map((_, at) => at),
      datasets: series.map(({ data }, at): ChartDataset<'bar' | 'line', (number | null)[]> => ({
        data,
        yAxisID: isAtRight(at) ? 'right' : 'left',
        borderColor: colours[at],
        backgroundColor: colours[at],
        // Leaves room for points at the upper and the lower edge. Otherwise they would be cut off.
        clip: { left: 0, right: 0, top: 4, bottom: 4 },
        ...(kind === 'column'
          ? { maxBarThickness: 14 }
          : {
              borderWidth: 2,
              fill: kind === 'area' && { target: 'origin', above: `${colours[at]}40` },
              pointRadius: inView > 12 ? 0 : 2.5,
              cubicInterpolationMode: kind === 'curve' ? 'monotone' : 'default',
            }),
      })),
    },
    options: {
      animation: false,
      maintainAspectRatio: false,
      events: [],
      scales: {
        x: {
          type: 'linear',
          ...view(0),
          offset: false,
          border: { color: colour('var(--line)') },
          grid: { display: false },
          ticks: {
            ...ticks,
            autoSkip: false,
            minRotation: kind !== 'column' && isTight ? 30 : 0,
            maxRotation: 30,
            callback: (value) => labelOf(Number(value)),
          },
          afterBuildTicks(axis) {
            axis.ticks = drawnBetween(axis.min, axis.max).map((value) => ({ value }))
          },
        },
        left: valueAxis('left'),
        ...(hasRightAxis && { right: valueAxis('right') }),
      },
    },
  })

  return {
    /** The distance between two labels, in px. */
    distance: () => chart.chartArea.width / inView,
    /**
     * Shows the labels from the index `first` on. If the index has a fraction, the first label is partly out of view.
     */
    show(first: number) {
      Object.assign(chart.options.scales!.x!, view(first))
      chart.update('none')
    },
    /** The index of the label that is closest to a place on the canvas. */
    labelAt(left: number) {
      const at = Math.round(chart.scales.x.getValueForPixel(left) ?? 0)
      return Math.min(labels.length - 1, Math.max(0, at))
    },
    /** Where to draw a line through the values of a label. Undefined while the label is out of view. */
    placeOf(at: number) {
      const { left, right, top, height } = chart.chartArea
      const middle = chart.scales.x.getPixelForValue(at)
      if (middle < left || middle > right) return undefined
      return { left: middle, top, height, isAtRight: middle > (left + right) / 2 }
    },
    end: () => chart.destroy(),
  }
}

export type DrawnChart = ReturnType<typeof drawChart>
