import type { MaybeRefOrGetter } from 'vue'
import type { FieldRule } from '@/form/rules'
import type { ChosenPerson } from '@/common/people'
import type { FileRecord } from '@/store'
import type { LoadedOptions } from './dictionaryOptions'
import type { Mode } from './modes'
import type { Setting } from './setting'

/** Where a row stands. */
export interface RowPlace<Form = unknown> {
  mode: Mode
  /** `flowStatus` of the form's record. */
  phase: string | undefined
  /** `auditStatus` of the approval state, the action that the handler has chosen: "1" agrees, "" is none yet. */
  action: string
  /** The form's record. To the rows of its lists, `record` is their own element. */
  form: Form
}

/** A value, or what it is for a record and a place. */
export type RowSetting<T, R, Form = unknown> = Setting<T, [record: R, place: RowPlace<Form>]>
type OfRow<T, R, Form> = (record: R, place: RowPlace<Form>) => T

type KeyOf<R, Value> = { [K in keyof R & string]: R[K] extends Value ? K : never }[keyof R & string]
type Nested = object & { map?: never }
/** A field with such a value, also one of a record within the record: "project.biddingName". */
export type FieldOf<R, Value = unknown> =
  KeyOf<R, Value> | { [K in keyof R & string]: NonNullable<R[K]> extends Nested ? `${K}.${KeyOf<NonNullable<R[K]>, Value>}` : never }[keyof R & string]

interface RowBase<R, Form> {
  label: RowSetting<string, R, Form>
  /** In place of "while the form is added or edited". */
  editable?: RowSetting<boolean, R, Form>
  shown?: RowSetting<boolean, R, Form>
  /** "always": also while the row is only read. The step waits for what somebody else has to fill in. */
  required?: RowSetting<boolean | 'always', R, Form>
  rules?: readonly FieldRule[]
  /** What a row that is read says when there is nothing to show. */
  empty?: string
}

/** A value that reads as a line of text. */
interface LineRow<R, Form> extends RowBase<R, Form> {
  placeholder?: RowSetting<string | undefined, R, Form>
  /** What a row that is read shows in place of its field: `''` is nothing, `undefined` leaves it to the field. */
  text?: OfRow<string | number | null | undefined, R, Form>
  /** What a tap on the read value does, for all records or only some. */
  tap?: OfRow<unknown, R, Form> | { when: OfRow<boolean, R, Form>; run: OfRow<unknown, R, Form> }
  look?: RowSetting<RowLook | undefined, R, Form>
  /** What an icon behind the read value tells. */
  info?: OfRow<readonly { name?: string; value: string | number }[] | undefined, R, Form>
  /** Shows a project's full name, or a contract's risks, where the value is read. */
  mark?: 'project' | 'contract'
  /** The label stands above. */
  wrap?: boolean
}
export type RowLook = 'bold' | 'red' | 'bold red'

/** A value that is only read. */
interface TextRow<R, Form> extends LineRow<R, Form> {
  field: FieldOf<R>
  control?: undefined
  money?: boolean
  /** Rich text. */
  rich?: boolean
  /** Nothing changes a value that is only read. It has a type so that `{ ...sharedRow, change: (record) => … }` knows its record. */
  change?: OfRow<never, R, Form>
}

interface FieldRow<R, Form> extends LineRow<R, Form> {
  /** Why nothing can be entered yet; the field says it, and a tap again. */
  closed?: OfRow<string | false | undefined, R, Form>
  /** The user has changed the value. */
  change?: OfRow<unknown, R, Form>
}

interface InputRow<R, Form> extends FieldRow<R, Form> {
  field: FieldOf<R>
  control: 'input' | 'textarea'
  /** Offers digits first, for what is too long to be a number, and joins the groups in which it was pasted. */
  keyboard?: 'tel'
  maxlength?: number
}

interface NumberRow<R, Form> extends FieldRow<R, Form> {
  field: FieldOf<R>
  control: 'number'
  money?: boolean
  min?: RowSetting<number | undefined, R, Form>
  max?: RowSetting<number | undefined, R, Form>
  precision?: number
  unit?: string
}

/** An entry of a code list as selects offer it. */
export interface SelectOption {
  value: string | number
  label: string
}

interface SelectRow<R, Form> extends FieldRow<R, Form> {
  field: FieldOf<R>
  control: 'select'
  options: MaybeRefOrGetter<readonly SelectOption[]> | OfRow<readonly SelectOption[] | LoadedOptions, R, Form>
  /** Field that takes the chosen label. */
  name?: FieldOf<R, string | null | undefined>
  clearable?: boolean
}

/**
 * What is still to be done has `min: currentTime`, and what somebody has done `max: currentTime`: around a month's or a year's end
 * many turn only some of the wheels.
 */
interface DateLimits<R, Form> {
  min?: RowSetting<string | undefined, R, Form>
  max?: RowSetting<string | undefined, R, Form>
  minuteStep?: number
  clearable?: boolean
}

interface DateRow<R, Form> extends FieldRow<R, Form>, DateLimits<R, Form> {
  field: FieldOf<R, string | null | undefined>
  control: 'date'
  type?: 'date' | 'month' | 'year' | 'datetime' | 'time'
  /** Where the choice opens as long as the field is empty: an end at its start. */
  start?: OfRow<string | null | undefined, R, Form>
}

/** From one date to another, each in its field. */
interface PeriodRow<R, Form> extends FieldRow<R, Form>, DateLimits<R, Form> {
  field: FieldOf<R, string | null | undefined>
  end: FieldOf<R, string | null | undefined>
  control: 'period'
  type?: 'date' | 'month' | 'datetime'
}

/** A half hour, such as "08:30". */
interface SlotRow<R, Form> extends FieldRow<R, Form> {
  field: FieldOf<R, string | null | undefined>
  control: 'slot'
  /** The times that are offered, such as "08:30 - 12:00". */
  within?: OfRow<readonly string[], R, Form>
}

interface RegionLevel<R> {
  /** Holds the code. */
  field: FieldOf<R, string | null | undefined>
  name: FieldOf<R, string | null | undefined>
}

/** A region: its province and, where the record has them, the levels below. */
interface RegionRow<R, Form> extends FieldRow<R, Form>, RegionLevel<R> {
  below?: readonly RegionLevel<R>[]
  control: 'region'
}

interface PeopleRow<R, Form> extends FieldRow<R, Form> {
  /** Holds the names; `id` holds the ids. */
  field: FieldOf<R, string | null | undefined>
  id: FieldOf<R, string | null | undefined>
  control: 'people'
  multiple?: boolean
  /** Whom to offer, as the people picker's `show` takes it. */
  from?: OfRow<object, R, Form>
  /** Takes over what else there is to the chosen people. */
  chosen?: (record: R, people: ChosenPerson[], place: RowPlace<Form>) => unknown
}

/** A value that the page's own picker sets. */
interface PickRow<R, Form> extends Omit<FieldRow<R, Form>, 'change'> {
  field: FieldOf<R>
  control: 'pick'
  pick: OfRow<unknown, R, Form>
}

interface FilesRow<R, Form> extends RowBase<R, Form> {
  field: FieldOf<R, FileRecord[] | null | undefined>
  control: 'files'
  limit?: number
  change?: OfRow<unknown, R, Form>
}

interface PhotosRow<R, Form> extends RowBase<R, Form> {
  field: FieldOf<R, FileRecord[] | null | undefined>
  control: 'photos'
  limit?: number
  /** Photos may be taken here, and this title is stamped on them. */
  stamp?: RowSetting<string | undefined, R, Form>
  /** What a handler opens the form for: it is in view once the record has loaded. */
  opensHere?: true
  change?: OfRow<unknown, R, Form>
}

type AnyRow<R, Form> =
  | InputRow<R, Form>
  | NumberRow<R, Form>
  | SelectRow<R, Form>
  | DateRow<R, Form>
  | PeriodRow<R, Form>
  | SlotRow<R, Form>
  | RegionRow<R, Form>
  | PeopleRow<R, Form>
  | PickRow<R, Form>
  | FilesRow<R, Form>
  | PhotosRow<R, Form>
  | TextRow<R, Form>

type KeysOf<Union> = Union extends unknown ? keyof Union : never
/** Rows that can't be told by their `control` would take each other's settings. */
type Strict<Union, Keys extends PropertyKey = KeysOf<Union>> = Union extends unknown ? Union & { [K in Exclude<Keys, keyof Union>]?: never } : never

/**
 * A row of a form, as pages describe it. `FormCard` draws it.
 * The rows of a record's list name the form's record too, if they look at it: `Row<Line, Order>`.
 */
export type Row<R, Form = unknown> = Strict<AnyRow<R, Form>>
