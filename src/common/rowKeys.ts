const keys = new WeakMap<object, number>()
let last = 0

/** For the `key` of rows that come and go: it stays with the row, so that a removed one doesn't take its neighbour's typing along. */
export function keyOf(row: object) {
  if (!keys.has(row)) keys.set(row, ++last)
  return keys.get(row)!
}
