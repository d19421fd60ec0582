import { inject, onUnmounted, provide, shallowRef, toRaw, watch, type InjectionKey } from 'vue'
import type { KeptFile } from '@/common/keptWork'
import { stampedFile } from '@/common/upload'
import type { LocalFile } from '@/platform/files'
import { lineAt, placeOf } from './linePlace'

interface FileField {
  /** Nothing while the field is only read. */
  name: () => string | undefined
  /** The line that it belongs to; without one it is the record's own. */
  line?: () => object | undefined
  /** What of it is still on the phone. */
  unsent: () => readonly LocalFile[]
  /** Gets what is for it: files that have not been sent before go at once. */
  take: (files: LocalFile[], areNew: boolean) => unknown
}

interface Waiting {
  field: string
  line: () => object | undefined
  file: LocalFile
  isNew: boolean
}

export type UnsentFiles = ReturnType<typeof provideUnsentFiles>
const key: InjectionKey<UnsentFiles> = Symbol('unsent files')

/** The files of a record that have not reached the server: each is with the field that it is for, or waits until that is there. */
export function provideUnsentFiles(record: () => object) {
  const fields = new Set<FileField>()
  const waiting = shallowRef<readonly Waiting[]>([])
  const lineOf = (field: FileField) => field.line?.() ?? record()
  const add = (files: readonly Waiting[]) => void (waiting.value = [...waiting.value, ...files])

  function join(field: FileField) {
    fields.add(field)
    onUnmounted(() => void fields.delete(field))
    watch(
      () => waiting.value.filter((file) => file.field === field.name() && toRaw(file.line()) === toRaw(lineOf(field))),
      (own) => {
        if (!own.length) return
        waiting.value = waiting.value.filter((file) => !own.includes(file))
        for (const isNew of [false, true]) {
          const files = own.filter((file) => file.isNew === isNew).map(({ file }) => file)
          if (files.length) field.take(files, isNew)
        }
      },
      { immediate: true },
    )
  }

  /** A file of a sheet that isn't confirmed yet has no place in the record. */
  const keptAs = (field: string, line: object | undefined, file: LocalFile): KeptFile => ({ field, file, place: line && placeOf(line, record()) })

  const unsentFiles = {
    join,
    /** Gives a photo that was taken elsewhere to the field of a line, which sends it. */
    bringPhoto: (path: string, field: string, line: Waiting['line']) => add([{ field, line, file: stampedFile(path), isNew: true }]),
    all: (): KeptFile[] => [
      ...waiting.value.map(({ field, line, file }) => keptAs(field, line(), file)),
      ...[...fields].flatMap((field) => field.unsent().map((file) => keptAs(field.name() ?? '', lineOf(field), file))),
    ],
    /** Gives back what was kept, and tells what has no place any more. */
    giveBack(kept: readonly KeptFile[]) {
      const files = kept.map(({ field, file, place }) => ({ field, file, line: () => place && lineAt(place, record()), isNew: false }))
      add(files.filter(({ line }) => line()))
      return kept.filter((_, index) => !files[index]!.line())
    },
  }
  provide(key, unsentFiles)
  return unsentFiles
}

export const useUnsentFiles = () => inject(key, undefined)
