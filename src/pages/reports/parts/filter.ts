import { columnsOf, type Report } from './reports'

/** The bounds of a column; without any it isn't filtered. */
type Bounds = [from: number | null, to: number | null]

/** What the user narrows a report to, and sorts it by. */
export interface Filter {
  dates: string[]
  /** Chosen projects by name and by code, each with what was searched for. */
  names: string[]
  nameSearch: string
  codes: string[]
  codeSearch: string
  bounds: Record<string, Bounds>
  /** The sorted column. What 0 and 1 mean is the server's; -1 is none. */
  sorted: string
  direction: -1 | 0 | 1
}

export const noFilter = (report: Report): Filter => ({
  dates: [],
  names: [],
  nameSearch: '',
  codes: [],
  codeSearch: '',
  bounds: Object.fromEntries(columnsOf(report).map(({ prop }) => [prop, [null, null]])),
  sorted: '',
  direction: -1,
})

/** The next state of a column's sort: none, the two directions, none. */
export function sortBy(filter: Filter, prop: string) {
  const before = filter.sorted === prop ? filter.direction : -1
  filter.direction = before === 1 ? -1 : before === 0 ? 1 : 0
  filter.sorted = filter.direction === -1 ? '' : prop
}

const chosen = (headerSearchFiled: string, headerSearchVagueStringList: string[]) =>
  headerSearchVagueStringList.length ? [{ headerSearchFiled, headerSearchVagueStringList }] : []

/** The server takes both bounds or none, but who looks for a cash flow below 0 names one. No amount lies beyond this. */
const most = 999_999_999_999

/** The filter as the server takes it, with each request for rows. */
export const reportQuery = ({ dates: [searchStartDate, searchEndDate], names, codes, bounds, sorted, direction }: Filter) => ({
  headerSearchParamList: [
    ...chosen('engineeringName', names),
    ...chosen('engineeringCode', codes),
    ...Object.entries(bounds).flatMap(([headerSearchFiled, [from, to]]) =>
      from === null && to === null ? [] : [{ headerSearchFiled, headerSearchStartNumber: from ?? -most, headerSearchEndNumber: to ?? most }],
    ),
  ],
  ...(searchStartDate && searchEndDate && { searchStartDate, searchEndDate }),
  sortFiledName: sorted,
  sortFiledAscending: direction,
})
