/*
 * Renders the steps of a drawing as SVG nodes in list order, so that later steps cover earlier
 * ones. `draw` picks the helper for a step and returns a list of nodes, which is empty for a
 * picture without an address; for a clipped group it calls itself on the inner steps. Gradients
 * and clip paths are referred to by id, so each step gets an id built from its position.
 */
import { defineComponent, h, useId, type PropType, type VNode } from 'vue'
import {
  DRAWN_FONT,
  type BoxStep,
  type CircleStep,
  type Drawing,
  type PictureStep,
  type Step,
  type TextStep,
} from '@/app/drawPicture'
import type { PictureName } from '@/features/posters/kinds'
import type { PictureAddresses } from '@/features/posters/posterPictures'

/**
 * The `x` of a text is its left edge, its middle or its right edge, depending on its alignment.
 */
const anchors = { left: 'start', center: 'middle', right: 'end' }
/**
 * How far the middle of a text lies below its `y`, as a share of the font size. A canvas places texts in the same way.
 */
const middles = { top: 0.5, middle: 0, bottom: -0.5 }

/** Hides a picture that can't be loaded: some phones would show an error mark as large as the picture. */
const hideBroken = ({ target }: Event) => (target as SVGElement).setAttribute('visibility', 'hidden')

/** Shows a drawing as SVG. It looks like what `drawPicture` makes, but shows before all pictures have loaded. */
export const PosterDrawing = defineComponent({
  props: {
    drawing: { type: Object as PropType<Drawing>, required: true },
    pictures: { type: Object as PropType<PictureAddresses>, required: true },
  },
  setup(props) {
    // Ids count for the whole page. Without a prefix of its own, a second drawing could pick up
    // the gradients and clip paths of the first.
    const prefix = useId()

    const shape = (step: BoxStep | CircleStep, look: object): VNode => {
      if (step.type === 'circle') return h('circle', { cx: step.x, cy: step.y, r: step.radius, ...look })
      const { x, y, width, height, radius: rx } = step
      return h('rect', { x, y, width, height, rx, ...look })
    }

    function outlined(step: BoxStep | CircleStep, id: string): VNode[] {
      const { fill = 'none', stroke, lineWidth } = step
      if (typeof fill === 'string') return [shape(step, { fill, stroke, 'stroke-width': lineWidth })]
      const ends = { x1: fill.from.x, y1: fill.from.y, x2: fill.to.x, y2: fill.to.y }
      const stops = fill.stops.map(([offset, colour]) => h('stop', { offset, 'stop-color': colour }))
      // With `userSpaceOnUse` the ends are coordinates of the drawing, like those of the shape; by
      // default SVG would take them as shares of the shape's box.
      return [
        h('linearGradient', { id, gradientUnits: 'userSpaceOnUse', ...ends }, stops),
        shape(step, { fill: `url(#${id})` }),
      ]
    }

    function picture({ name, x, y, width, height, isCut }: PictureStep): VNode[] {
      const href = props.pictures[name as PictureName]
      // `slice` keeps the proportions and cuts what juts out: a 200 by 100 picture in a 100 by 100
      // frame loses 50 on each side. `none` stretches it to the frame.
      const preserveAspectRatio = isCut ? 'xMidYMid slice' : 'none'
      const look = { x, y, width, height, preserveAspectRatio, onError: hideBroken }
      // The key makes a new address a new element; a reused one would stay hidden after
      // `hideBroken`.
      return href ? [h('image', { key: href, href, ...look })] : []
    }

    function text({ x, y, size, weight = 'normal', align = 'left', baseline = 'middle', ...step }: TextStep) {
      // The text is centred on `y` and then shifted by `dy`: at size 40, `top` moves it down by
      // 20, so its upper edge lies near `y`.
      const look = {
        fill: step.fill,
        'font-size': size,
        'font-weight': weight.includes('bold') ? 'bold' : undefined,
        'font-style': weight.includes('italic') ? 'italic' : undefined,
        'text-anchor': anchors[align],
        'dominant-baseline': 'central',
        dy: size * middles[baseline],
      }
      const transform = step.angle ? `rotate(${step.angle} ${x} ${y})` : undefined
      return h('text', { x, y, transform, ...look }, step.text)
    }

    function draw(step: Step, at: number, within = prefix): VNode[] {
      const id = `${within}-${at}`
      if (step.type === 'box' || step.type === 'circle') return outlined(step, id)
      if (step.type === 'picture') return picture(step)
      if (step.type === 'text') return [text(step)]
      if (step.type === 'line') {
        const { from, to, stroke } = step
        return [h('line', { x1: from.x, y1: from.y, x2: to.x, y2: to.y, stroke })]
      }
      // Passing `id` on keeps nested ids apart: under a group ending in `-2`, the first inner step
      // ends in `-2-0`.
      const inner = step.steps.flatMap((one, index) => draw(one, index, id))
      return [h('clipPath', { id }, [shape(step.within, {})]), h('g', { 'clip-path': `url(#${id})` }, inner)]
    }

    return () => {
      const { width, height, steps } = props.drawing
      const contents = steps.flatMap((step, at) => draw(step, at))
      return h('svg', { viewBox: `0 0 ${width} ${height}`, 'font-family': DRAWN_FONT }, contents)
    }
  },
})
