import { shallowReactive, watch, type Ref } from 'vue'

/**
 * The rows of a list that the user has ticked. They are known by key, since a search or a longer page
 * brings the same rows anew, and they stay ticked while the list shows others.
 */
export function useTicks<Row extends object>(rows: Readonly<Ref<readonly Row[]>>, keyOf: (row: Row) => unknown) {
  const keys = shallowReactive(new Set<unknown>())
  const has = (row: Row) => keys.has(keyOf(row))

  /** Ticked rows that the list doesn't show. */
  let away: readonly Row[] = []
  function tickedOf(shown: readonly Row[]) {
    const here = shown.filter(has)
    const found = new Set(here.map(keyOf))
    return [...away.filter((row) => has(row) && !found.has(keyOf(row))), ...here]
  }
  watch(rows, (_, before) => (away = tickedOf(before)), { flush: 'sync' })

  /** Begins with rows that are ticked already. */
  function start(ticked: readonly Row[] = []) {
    away = ticked
    keys.clear()
    for (const row of ticked) keys.add(keyOf(row))
  }
  const toggle = (row: Row) => void (keys.delete(keyOf(row)) || keys.add(keyOf(row)))

  return { keys, has, start, toggle, ticked: () => tickedOf(rows.value) }
}
