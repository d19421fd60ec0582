import { nextTick } from 'vue'

interface OpenForm {
  /** Names its record by that's own id, once the server has it. */
  record(): { key: string; id: unknown } | undefined
  /** Something can be typed. */
  isOpen(): boolean
  /** Keeps what was typed. */
  write(): void
  /** The record has gone on without it. */
  beginAnew(): void
}

/** In the order of opening: the draft that a new record was saved as is open under 发起, and may be opened from the list as well. */
const forms: OpenForm[] = []

const holds = (form: OpenForm, row: object) => {
  const record = form.record()
  return Boolean(record) && String(record!.id) === String(Reflect.get(row, record!.key))
}

/** Tells a form of the others that have its record. */
export function joinOpenForms(form: OpenForm) {
  forms.push(form)
  const others = (...range: [from: number, to?: number]) => {
    const { key, id } = form.record() ?? {}
    return key ? forms.slice(...range).filter((other) => other.record()?.key === key && holds(other, { [key]: id })) : []
  }
  return {
    below: () => others(0, forms.indexOf(form)),
    /** What was typed is in the form above as well, which decides what becomes of it. */
    isCovered: () => others(forms.indexOf(form) + 1).some((other) => other.isOpen()),
    /** Forms that end together still find each other. */
    leave: () => void nextTick(() => forms.splice(forms.indexOf(form), 1)),
  }
}

/** For a row that was deleted in a list: no form may offer it once more. */
export const recordDeleted = (row: object) => forms.filter((form) => holds(form, row)).forEach((form) => form.beginAnew())
