import { inject, onUnmounted, provide, toRaw, type InjectionKey } from 'vue'
import type { KeptSheet } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { differing, isSame, pick } from './compare'
import type { Fields } from './lineIds'
import { placeOf } from './linePlace'

export type OpenSheets = ReturnType<typeof provideOpenSheets>
const key: InjectionKey<OpenSheets> = Symbol('open sheets')

/** What is typed into the sheets above a form. It is no part of the record before the user confirms it. */
export function provideOpenSheets(record: () => object) {
  const open = new Set<() => KeptSheet[]>()
  /** Until the user opens the same sheet again. */
  let waiting: KeptSheet[] = []

  const sheets = {
    join(model: () => object) {
      // Once it is confirmed the record may have what the sheet still shows.
      const isInRecord = () => Boolean(placeOf(model(), record()))
      if (isInRecord()) return
      const before = deepCopy(toRaw(model())) as Fields
      const found = waiting.find((sheet) => isSame(sheet.before, before))
      if (found) {
        waiting = waiting.filter((sheet) => sheet !== found)
        Object.assign(model(), found.fields)
      }
      const typed = () => {
        const now = deepCopy(toRaw(model())) as Fields
        const changed = differing(before, now)
        return changed.length && !isInRecord() ? [{ before, fields: pick(now, changed) }] : []
      }
      open.add(typed)
      onUnmounted(() => void open.delete(typed))
    },
    all: () => [...waiting, ...[...open].flatMap((typed) => typed())],
    giveBack: (kept: KeptSheet[] = []) => void (waiting = kept),
  }
  provide(key, sheets)
  return sheets
}

export const useOpenSheets = () => inject(key, undefined)
