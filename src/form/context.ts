import { computed, inject, onBeforeUpdate, onUnmounted, provide, type InjectionKey } from 'vue'
import { isPhotoWaiting } from '@/platform/rescuedPhoto'
import type { FileRecord } from '@/store'
import { pathKeys, type ValuePath } from './rules'

/** A row that the form checks. */
export interface CheckedRow {
  readonly name: string
  /** Marks the row; the message, when something is wrong. */
  check(): string
  clear(): void
  /** Of a row with files, which may still be on their way. Its check says whether some are on the phone: a draft may be saved without them. */
  files?(): readonly FileRecord[]
  /** Of a card whose rows aren't drawn yet: they say what is wrong once they are. */
  draw?(): void
  readonly element: HTMLElement | null
}

interface FormContext {
  readonly model: object
  /** Of a form in a sheet: the record of the page's form, of which its own may be a part. */
  readonly whole?: object
  readonly type: string
  readonly rows: Set<CheckedRow>
}

const formKey: InjectionKey<FormContext> = Symbol('form')
export const provideForm = (form: FormContext) => provide(formKey, form)
export const useForm = () => inject(formKey, undefined)

/** Has the form check the row for as long as that is there. */
export function useCheckedRow(row: CheckedRow) {
  const form = useForm()
  form?.rows.add(row)
  onUnmounted(() => form?.rows.delete(row))
}

interface LateCards {
  /** Whether the card that is being made can be drawn later. */
  isNext(): boolean
  /** About how high a card is. */
  height: number
  /** What scrolls around the list. */
  scroller?: Element | null
}
const laterKey: InjectionKey<LateCards> = Symbol('later')
/** Of the cards that a list makes at a time, the first few are drawn at once: an order may have 200 lines, which would hold up a phone for seconds. */
export function provideLater() {
  let made = 0
  onBeforeUpdate(() => (made = 0))
  provide(laterKey, { isNext: () => ++made > 4 && !isPhotoWaiting(), height: 0 })
}
export const useLater = () => inject(laterKey, undefined)

export const isEditable = (type: string | undefined) => type === 'add' || type === 'edit'

/** Whether a part edits: it says so itself, or the row or form around it does. */
export function useEditable(own: () => string | undefined) {
  const form = useForm()
  const row = useRow()
  return computed(() => isEditable(own() ?? row?.type ?? form?.type))
}

export const nameOf = (path: ValuePath) => pathKeys(path).join('.')

/** The row around a control. A tap on its label reaches the control that carries the id. */
interface RowContext {
  readonly id: string
  /** Where its value is in the record. */
  readonly name?: string
  /** The record, when it isn't the form's own: such as an element of a list. */
  readonly record?: object
  readonly label?: string
  readonly type?: string
}

const rowKey: InjectionKey<RowContext> = Symbol('form row')
export const provideRow = (row: RowContext) => provide(rowKey, row)
export const useRow = () => inject(rowKey, undefined)

/** The keys that lead from a record to one inside it. */
function keysTo(part: object, record: object): string[] | undefined {
  if (part === record) return []
  for (const [key, value] of Object.entries(record)) {
    const keys = value && typeof value === 'object' && keysTo(part, value)
    if (keys) return [key, ...keys]
  }
}
/** Tells where the value of the row around a control is in the page's record, such as "problemList.1.photos"; nothing when it isn't there. */
export function useRowPath() {
  const form = useForm()
  const row = useRow()
  return () => {
    const keys = form ? keysTo(row?.record ?? form.model, form.whole ?? form.model) : []
    return keys && [...keys, row?.name].join('.')
  }
}

const unfoldKey: InjectionKey<() => void> = Symbol('unfold')

/** Opens the folded cards around the caller, so that what is wrong in them can be seen. */
export const useUnfold = () => inject(unfoldKey, () => {}, false)

export function provideUnfold(unfold: () => void) {
  const unfoldOuter = useUnfold()
  provide(unfoldKey, () => {
    unfold()
    unfoldOuter()
  })
}
