import { inject, onUnmounted, provide, toRaw, type InjectionKey } from 'vue'
import type { KeptSheet } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { isSame } from './compare'
import type { Fields } from './lineIds'
import { placeOf } from './linePlace'

export type OpenSheets = ReturnType<typeof provideOpenSheets>
const key: InjectionKey<OpenSheets> = Symbol('open sheets')

/** What is typed into the sheets above a form. It is no part of the record before the user confirms it. */
export function provideOpenSheets(record: () => object) {
  const open = new Set<() => KeptSheet>()
  /** Until the user opens the same sheet again. */
  let waiting: KeptSheet[] = []

  const sheets = {
    join(model: () => object) {
      if (placeOf(model(), record())) return
      const before = deepCopy(toRaw(model())) as Fields
      const found = waiting.find((sheet) => isSame(sheet.before, before))
      if (found) {
        waiting = waiting.filter((sheet) => sheet !== found)
        Object.assign(model(), found.fields)
      }
      const now = () => ({ before, fields: deepCopy(toRaw(model())) as Fields })
      open.add(now)
      onUnmounted(() => void open.delete(now))
    },
    all: () => [...waiting, ...[...open].map((now) => now()).filter(({ before, fields }) => !isSame(before, fields))],
    giveBack: (kept: KeptSheet[] = []) => void (waiting = kept),
  }
  provide(key, sheets)
  return sheets
}

export const useOpenSheets = () => inject(key, undefined)
