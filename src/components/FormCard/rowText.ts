import { isRef, toValue } from 'vue'
import type { LoadedOptions } from '@/form/dictionaryOptions'
import type { Row, RowPlace, SelectOption } from '@/form/rows'
import { shownDate } from '../KDate/dates'
import { isEmpty, valueAt } from '@/form/rules'

/** A row of any record, in whatever form. */
export type AnyRow<R> = Row<R, never>
type RowOf<R, Control> = Extract<AnyRow<R>, { control: Control }>

type Offer = readonly SelectOption[] | LoadedOptions
/** What a row offers: a list, or what will bring it. */
export function offerOf<R>({ options }: RowOf<R, 'select'>, record: R, place: RowPlace<never>) {
  if (typeof options !== 'function' || isRef(options)) return toValue(options as Offer)
  return 'retry' in options ? (options as LoadedOptions) : (options as (record: R, place: RowPlace<never>) => Offer)(record, place)
}

/** The levels of a region that the record has, from the province down. */
export const levelsOf = <R>({ field, name, below = [] }: RowOf<R, 'region'>) => [{ field, name }, ...below]

/** What a row reads in place of the value in its field: its own text, or the label of a code. */
export function textOf<R>(row: AnyRow<R>, record: R, place: RowPlace<never>): string | number | null | undefined {
  const own = row.text?.(record, place)
  if (own !== undefined) return own
  const at = (field: string) => valueAt(record, field) as string | null | undefined
  const dateAt = (field: string, type: Parameters<typeof shownDate>[1] = 'date') => shownDate(at(field), type) || at(field)
  switch (row.control) {
    case 'date':
      return dateAt(row.field, row.type)
    case 'period':
      // Two times are too long for a line, which would break off in the middle of a date.
      return [dateAt(row.field, row.type), dateAt(row.end, row.type)].filter(Boolean).join(row.type === 'datetime' ? '至\n' : '至')
    case 'region':
      return levelsOf(row)
        .map(({ name }) => at(name) ?? '')
        .join('')
    case 'select': {
      const code = at(row.field)
      const name = row.name && at(row.name)
      if (name) return name
      const offer = offerOf(row, record, place)
      const label = toValue(offer).find(({ value }) => String(value) === String(code))?.label
      if (label !== undefined || isEmpty(code)) return label
      // Until the list has come there is a blank: for an empty text the row would say "/", as if nothing had been chosen.
      if ('state' in offer && offer.state.value !== 'done') return offer.state.value === 'error' ? '加载失败' : ' '
      // A code that is no longer offered tells nobody anything.
      return row.empty
    }
  }
}
