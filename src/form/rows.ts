import type { MaybeRefOrGetter } from 'vue'
import type { FieldRule } from '@/components/KForm/rules'
import type { ChosenPerson } from '@/components/TkiTree/people'
import type { FileRecord } from '@/store'
import type { Mode } from './modes'

/** Where a row stands: the form's mode, the record's phase and the action that its handler has chosen. */
export interface RowPlace {
  mode: Mode
  phase: string | undefined
  /** `auditStatus` of the approval state: "1" agrees, "" is none yet. */
  action: string
}

/** A value, or what it is for a record and a place. */
export type ForRecord<T, R> = T | ((record: R, place: RowPlace) => T)

type FieldOf<R, Value = unknown> = { [K in keyof R & string]: R[K] extends Value ? K : never }[keyof R & string]

interface RowBase<R> {
  label: string
  /** In place of "while the form is added or edited". */
  editable?: ForRecord<boolean, R>
  shown?: ForRecord<boolean, R>
  required?: ForRecord<boolean, R>
  rules?: readonly FieldRule[]
  placeholder?: string
  /** What a row that is read shows in place of its field; where it gives nothing, the field's value shows. */
  text?: (record: R) => string | number | undefined
  /** What a tap on the read value does. */
  tap?: (record: R) => unknown
  /** The label stands above. */
  wrap?: boolean
}

/** A value that is only read. */
interface TextRow<R> extends RowBase<R> {
  field: FieldOf<R>
  control?: undefined
  money?: boolean
  /** Rich text. */
  rich?: boolean
  /** Shows a project's full name, or a contract's risks. */
  mark?: 'project' | 'contract'
}

interface InputRow<R> extends RowBase<R> {
  field: FieldOf<R>
  control: 'input' | 'textarea'
  /** Offers digits first, for what is too long to be a number. */
  keyboard?: 'tel'
  maxlength?: number
  change?: (record: R) => unknown
}

interface NumberRow<R> extends RowBase<R> {
  field: FieldOf<R>
  control: 'number'
  money?: boolean
  min?: ForRecord<number | undefined, R>
  max?: ForRecord<number | undefined, R>
  precision?: number
  unit?: string
  change?: (record: R) => unknown
}

/** An entry of a code list as selects offer it. */
export interface SelectOption {
  value: string | number
  label: string
}

interface SelectRow<R> extends RowBase<R> {
  field: FieldOf<R>
  control: 'select'
  options: MaybeRefOrGetter<readonly SelectOption[]> | ((record: R) => readonly SelectOption[])
  /** Field that takes the chosen label. */
  name?: FieldOf<R, string | undefined>
  clearable?: boolean
  change?: (record: R, option: SelectOption | undefined) => unknown
}

interface DateRow<R> extends RowBase<R> {
  field: FieldOf<R, string | null | undefined>
  control: 'date'
  type?: 'date' | 'month' | 'year' | 'datetime' | 'time'
  minuteStep?: number
  min?: ForRecord<string | undefined, R>
  max?: ForRecord<string | undefined, R>
  clearable?: boolean
  change?: (record: R) => unknown
}

interface PeopleRow<R> extends RowBase<R> {
  /** Holds the names; `id` holds the ids. */
  field: FieldOf<R, string | null | undefined>
  id: FieldOf<R, string | null | undefined>
  control: 'people'
  multiple?: boolean
  /** Whom to offer, as the people picker's `show` takes it. */
  from?: (record: R) => object
  change?: (record: R, people: ChosenPerson[]) => unknown
}

/** A value that the page's own picker sets. */
interface PickRow<R> extends RowBase<R> {
  field: FieldOf<R>
  control: 'pick'
  pick: (record: R) => unknown
}

interface FilesRow<R> extends RowBase<R> {
  field: FieldOf<R, FileRecord[] | null | undefined>
  control: 'files' | 'photos'
  limit?: number
  /** Photos may be taken here, and this title is stamped on them. */
  stamp?: string
}

/** A row of a form, as pages describe it. `FormCard` draws it. */
export type Row<R> = TextRow<R> | InputRow<R> | NumberRow<R> | SelectRow<R> | DateRow<R> | PeopleRow<R> | PickRow<R> | FilesRow<R>

export const forRecord = <T, R>(value: ForRecord<T, R>, record: R, place: RowPlace) =>
  typeof value === 'function' ? (value as (record: R, place: RowPlace) => T)(record, place) : value
