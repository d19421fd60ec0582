import { cal, type Amount } from '@/common/cal'

/** The table's columns. Each declaration says whose figures are in which. */
export type Column = 'C' | 'D' | 'E' | 'F'

/** An amount of a declaration, with its figure in each column. The server knows these names. */
export interface AmountRow extends Partial<Record<Column, Amount>> {
  /** 0 is what earlier declarations came to, 1 what this one declares, 2 what follows for all of them together. */
  category: 0 | 1 | 2
  /** The label. */
  B: string
  /** The formula, such as "A = A1 + A2". */
  b?: string
  /** The field of an entry that holds this amount. */
  prop: string
  /** The field in the entries of the last declaration, where it has another name there. */
  preProp?: string
  placeholder?: string
}

/** The figures of one column and category, as the server stores them. */
export interface AmountEntry {
  id?: string
  businessId?: string
  businessType?: string
  category: string
  type: string | number
  [amount: string]: unknown
}

type Figures = (row: number) => number

export interface Formula {
  row: number
  /** Rows whose change makes it worked out anew. */
  after: readonly number[]
  /** From the figures of the same column, and from the last declaration's in column D. */
  value: (now: Figures, before: Figures) => number
  /** Keeps all its decimals. */
  isExact?: boolean
}

export interface AmountRules<Row extends AmountRow = AmountRow> {
  rows: readonly Row[]
  /** In the order in which they build on each other. */
  formulas: readonly Formula[]
  /** Leaves a result two decimals. Some declarations round it, others cut it off. */
  shorten: (value: number) => Amount
  /** The `type` of a column's entries. */
  types: Partial<Record<Column, string | number>>
  /** Stands for an amount that the step before has left empty. */
  missing?: Amount
}

export const rowsFrom = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index)
export const percentOf = (amount: number, percent: number) => cal.accDiv(cal.accMul(amount, percent), 100)

export const newTable = <R extends AmountRow>(rows: readonly R[]): R[] => rows.map((row) => ({ C: '', D: '', E: '', F: '', ...row }))

/** What nobody types, since it only follows. */
const isDerived = ({ category }: AmountRow) => category === 2

function compute({ formulas, shorten }: AmountRules, table: AmountRow[], column: Column, isDue: (formula: Formula) => boolean) {
  const figures =
    (of: Column): Figures =>
    (row) =>
      Number(table[row]![of] || 0)
  for (const formula of formulas.filter(isDue)) {
    const value = formula.value(figures(column), figures('D'))
    table[formula.row]![column] = formula.isExact ? value : shorten(value)
  }
}

/** Recomputes what follows from a row that was edited. */
export const follow = (rules: AmountRules, table: AmountRow[], column: Column, edited: number) =>
  compute(rules, table, column, ({ after }) => after.includes(edited))

/** Computes what is missing in a column. A result that somebody has typed over stays. */
export const complete = (rules: AmountRules, table: AmountRow[], column: Column) =>
  compute(rules, table, column, ({ row }) => isDerived(table[row]!) || (table[row]![column] ?? '') === '')

const isType = ({ type }: AmountEntry, wanted: string | number | undefined) => wanted !== undefined && String(type) === String(wanted)

/** Puts the figures of entries into their columns. Of entries for the same place, the last one counts. */
export function place(table: AmountRow[], entries: readonly AmountEntry[], types: AmountRules['types'], fieldOf = ({ prop }: AmountRow) => prop) {
  for (const [column, type] of Object.entries(types) as [Column, string | number][]) {
    for (const entry of entries.filter((each) => isType(each, type))) {
      for (const row of table) if (fieldOf(row) && String(row.category) === String(entry.category)) row[column] = entry[fieldOf(row)] as Amount
    }
  }
}

/** Puts in what is stored of the declaration. A step that has nothing yet starts from the figures of the step before. */
export function placeOwn({ types, missing = '' }: AmountRules, table: AmountRow[], entries: readonly AmountEntry[], due: readonly Column[]) {
  place(table, entries, types)
  const filled = (Object.keys(types) as Column[]).filter((column) => entries.some((entry) => isType(entry, types[column])))
  const source = filled.filter((column) => column < (due[0] ?? '')).at(-1)
  if (!source) return
  for (const column of due.filter((column) => !filled.includes(column)))
    for (const row of table) if (row.category && row.prop) row[column] = (row[source] ?? '') === '' ? missing : row[source]
}

/** Kept amounts go on from the last declaration as it is `now`: it may have been audited since they were typed. */
export function goOnFromLast(rules: AmountRules, kept: AmountRow[] = [], now: readonly AmountRow[] = []) {
  // Before the form fills itself in there are none.
  if (kept.length !== now.length) return
  for (const column of ['C', 'D', 'E', 'F'] as const) {
    const isTyped = column in rules.types && kept.some((row, index) => row.category === 1 && row[column] !== now[index]![column])
    for (const [index, row] of kept.entries()) if (!isTyped || !row.category) row[column] = now[index]![column]
    if (isTyped) complete(rules, kept, column)
  }
}

/**
 * The entries of a step's columns: one for each category. Those that are stored already keep their ids. If the declaration has come
 * back from a later step, the columns of that step take over these figures: its own belonged to the former ones.
 */
export function entriesOf({ types }: AmountRules, table: readonly AmountRow[], columns: readonly Column[], stored: readonly AmountEntry[]): AmountEntry[] {
  const declared = table.filter(({ category, prop }) => category && prop)
  const blank = Object.fromEntries(declared.map(({ prop }) => [prop, '']))
  const categories = [...new Set(declared.map(({ category }) => String(category)))]
  const later = (Object.keys(types) as Column[]).filter((column) => column > columns.at(-1)! && stored.some((entry) => isType(entry, types[column])))
  return [...columns, ...later].flatMap((column) =>
    categories.map((category) => {
      const source = later.includes(column) ? columns.at(-1)! : column
      const known = stored.find((entry) => isType(entry, types[column]) && String(entry.category) === category)
      const figures = declared.filter((row) => String(row.category) === category).map((row) => [row.prop, row[source] ?? ''])
      return {
        ...blank,
        ...(known && { id: known.id, businessId: known.businessId, businessType: known.businessType }),
        category,
        type: types[column]!,
        ...Object.fromEntries(figures),
      }
    }),
  )
}
