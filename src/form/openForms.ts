import { nextTick } from 'vue'

interface OpenForm {
  /** The key of its page: later ones lie above. */
  page: number
  /** Names its record, once the server has it. The pages of a scan have the same receipt, but other work. */
  record(): string | undefined
  /** Whether a row of a list stands for its record. */
  isIn(row: object): boolean
  /** Something can be typed. */
  isOpen(): boolean
  /** Keeps what was typed. */
  write(): void
  /** The record has gone on without it. */
  beginAnew(): void
}

/**
 * Those on top last: the draft that a new record was saved as is open under 发起, and may be opened from the list as well.
 * Meanwhile 发起 may begin anew, and is still below.
 */
const forms: OpenForm[] = []

/** Tells a form of the others that have its record. */
export function joinOpenForms(form: OpenForm) {
  forms.push(form)
  forms.sort((one, other) => one.page - other.page)
  const others = (...range: [from: number, to?: number]) => {
    const record = form.record()
    return record ? forms.slice(...range).filter((other) => other.record() === record) : []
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
export const recordDeleted = (row: object) => forms.filter((form) => form.isIn(row)).forEach((form) => form.beginAnew())
