import { inject, onUnmounted, provide, shallowRef, toRaw, type InjectionKey } from 'vue'
import type { KeptSheet } from '@/common/keptWork'
import { deepCopy } from '@/common/records'
import { differing, hasAll, isSame, pick } from './compare'
import { allLines, idTextsOf, type Fields } from './lineIds'
import { placeOf } from './linePlace'

export type OpenSheets = ReturnType<typeof provideOpenSheets>
const key: InjectionKey<OpenSheets> = Symbol('open sheets')

/** What is typed into the sheets above a form. It is no part of the record before the user confirms it. */
export function provideOpenSheets(record: () => object) {
  const open = new Set<() => KeptSheet[]>()
  /** Until the user opens the same sheet again. */
  const waiting = shallowRef<KeptSheet[]>([])

  /** Ids that no other line of the record has. */
  function ownIds(line: Fields) {
    const ids = allLines(record()).flatMap(idTextsOf)
    return idTextsOf(line).filter((id) => ids.indexOf(id) === ids.lastIndexOf(id))
  }
  /** Whoever has saved the record meanwhile may have changed something else in the line, such as the time of its last change. */
  function isOfLine(line: Fields, { before, fields }: KeptSheet) {
    const ids = ownIds(line)
    return ids.length > 0 && ids.every((id) => idTextsOf(before).includes(id)) && hasAll(line, pick(before, Object.keys(fields)))
  }

  const sheets = {
    join(model: () => object) {
      // Once it is confirmed the record may have what the sheet still shows.
      const isInRecord = () => Boolean(placeOf(model(), record()))
      if (isInRecord()) return
      const before = deepCopy(toRaw(model())) as Fields
      const found = waiting.value.find((sheet) => isSame(sheet.before, before) || isOfLine(before, sheet))
      if (found) {
        waiting.value = waiting.value.filter((sheet) => sheet !== found)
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
    areWaiting: () => waiting.value.length > 0,
    all: () => [...waiting.value, ...[...open].flatMap((typed) => typed())],
    giveBack: (kept: KeptSheet[] = []) => void (waiting.value = kept),
  }
  provide(key, sheets)
  return sheets
}

export const useOpenSheets = () => inject(key, undefined)
