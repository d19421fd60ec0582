/** Rows with the same key, wherever they stand; a group is where its first row was. */
export function groupsOf<Row>(rows: readonly Row[] | null | undefined, keyOf: (row: Row) => unknown): Row[][] {
  const groups = new Map<string, Row[]>()
  for (const row of rows ?? []) {
    const key = JSON.stringify(keyOf(row))
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return [...groups.values()]
}
