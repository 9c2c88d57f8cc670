import { computed, reactive, ref, watch } from 'vue'
import { listOf } from '@/app/records'
import { mainServer } from '@/app/servers'
import { unitsOf, type Line } from '@/features/orders/lines'

/** Cubic metres of an order's lines, with three decimals. The server is asked for the volumes of new goods. */
export function useVolume(lines: () => Line[]) {
  /** Cubic metres of one unit, by the `pkMaterial` of the goods. */
  const unitVolumes = reactive<Record<string, number>>({})
  /** The first volumes are still on their way. */
  const isToCome = ref(false)
  const gotLost = ref(false)
  const volume = computed(() =>
    lines()
      .reduce((sum, line) => sum + unitsOf(line, line.count || 0) * (unitVolumes[line.pkMaterial!] ?? 0), 0)
      .toFixed(3),
  )

  const goods = () => lines().flatMap(({ pkMaterial }) => pkMaterial ?? [])
  const unknownGoods = () => goods().filter((key) => !(key in unitVolumes))
  /** Some volumes are unknown since a request got lost. A later answer may have brought them all the same. */
  const isLost = computed(() => gotLost.value && unknownGoods().length > 0)

  /** Asks for the volumes that aren't known yet. If that fails, they are asked for again when the goods change. */
  async function load() {
    gotLost.value = false
    const unknown = unknownGoods()
    if (!unknown.length) return
    isToCome.value = !Object.keys(unitVolumes).length
    const answer = await mainServer.postForm('/AssistantToOrder/v1/order/getUnitvolume', {
      pkMaterial: unknown,
    })
    isToCome.value = false
    if (!answer.ok && answer.why === 'network') gotLost.value = true
    if (!answer.ok) return
    for (const key of unknown) unitVolumes[key] = 0
    for (const entry of listOf<Record<string, unknown>>(answer.res)) {
      for (const [key, unitVolume] of Object.entries(entry)) unitVolumes[key] ||= Number(unitVolume) || 0
    }
  }
  watch(() => goods().join(), load, { immediate: true })

  return { volume, isToCome, isLost, load }
}
