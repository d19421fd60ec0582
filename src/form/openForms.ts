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

const forms: OpenForm[] = []

/** Tells a form of the others that have its record: the draft that was saved under 发起 may be opened from the list as well. */
export function joinOpenForms(form: OpenForm) {
  forms.push(form)
  const others = (where: (other: OpenForm) => boolean) => {
    const record = form.record()
    return record ? forms.filter((other) => where(other) && other.record() === record) : []
  }
  return {
    below: () => others(({ page }) => page < form.page),
    /** What was typed is in the form above as well, which decides what becomes of it. */
    isCovered: () => others(({ page }) => page > form.page).some((other) => other.isOpen()),
    /** Forms that end together still find each other. */
    leave: () => void nextTick(() => forms.splice(forms.indexOf(form), 1)),
  }
}

/** For a row that was deleted in a list: no form may offer it once more. */
export const recordDeleted = (row: object) => forms.filter((form) => form.isIn(row)).forEach((form) => form.beginAnew())
