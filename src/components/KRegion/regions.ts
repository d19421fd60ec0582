export interface Region {
  value: string
  text: string
  /** Missing where a choice ends. */
  children?: Region[]
}

export interface ChosenRegion {
  code: string
  name: string
}

const upTo = (regions: readonly Region[], level: number): Region[] =>
  regions.map(({ value, text, children = [] }) => ({ value, text, ...(level > 1 && children.length && { children: upTo(children, level - 1) }) }))

/** Provinces with their cities and districts, fetched when somebody chooses one. */
export async function regionTree(level: number) {
  const { useCascaderAreaData: readTree } = await import('@vant/area-data')
  return upTo(readTree(), level)
}
