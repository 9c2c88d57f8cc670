/*
 * Keeps the lines in one ref, from which sums and weights are recomputed after a change; the
 * methods edit that same list.
 */
import { computed, ref } from 'vue'
import {
  addGoods,
  classWeights,
  figures,
  totals as totalsOf,
  type GoodsClass,
  type Line,
  type LineRules,
  type SoldGoods,
} from '@/features/orders/lines'

/** The goods lines of an order form, with their sums and weights. */
export function useOrderLines(rules: LineRules, classes: () => GoodsClass[]) {
  const lines = ref<Line[]>([])
  const totals = computed(() => totalsOf(lines.value))
  const weights = computed(() => classWeights(lines.value, classes()))

  return {
    lines,
    totals,
    weights,
    setCount(line: Line, count: Line['count']) {
      Object.assign(line, figures(line, count, rules))
    },
    addGoods(goods: SoldGoods, place: 'first' | 'last') {
      addGoods(lines.value, goods, rules, place)
    },
    removeLine(line: Line) {
      // Compares by identity, so `line` must be the reactive object read from `lines`; a raw
      // object would match nothing.
      lines.value = lines.value.filter((one) => one !== line)
    },
  }
}
