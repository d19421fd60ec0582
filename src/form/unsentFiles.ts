import { inject, onUnmounted, provide, shallowRef, watch, type InjectionKey } from 'vue'
import type { KeptFile } from '@/common/keptWork'
import { stampedFile, uploadStamped } from '@/common/upload'
import type { LocalFile } from '@/platform/files'

interface FileField {
  /** Nothing while the field is only read. */
  name: () => string | undefined
  /** What of it is still on the phone. */
  unsent: () => readonly LocalFile[]
  /** Gets that back, when the form had been taken away before it was sent. */
  take: (files: LocalFile[]) => unknown
}
const key: InjectionKey<(field: FileField) => void> = Symbol('unsent files')

/** For what a form keeps of its user's work: the files in it that have not reached the server. */
export function provideUnsentFiles() {
  /** In the order in which they stand in the form. */
  const fields: FileField[] = []
  /** What was found again, until its field is there. */
  const found = shallowRef<readonly KeptFile[]>([])

  /** Which of the fields of its name it is. */
  const indexOf = (field: FileField) => fields.filter(({ name }) => name() === field.name()).indexOf(field)
  const filesOf = (field: FileField) => field.unsent().map((file) => ({ field: field.name() ?? '', index: indexOf(field), file }))

  function join(field: FileField) {
    fields.push(field)
    onUnmounted(() => void fields.splice(fields.indexOf(field), 1))
    watch(
      () => found.value.filter((kept) => kept.field === field.name() && kept.index === indexOf(field)),
      (own) => {
        if (!own.length) return
        found.value = found.value.filter((kept) => !own.includes(kept))
        field.take(own.map(({ file }) => file))
      },
      { immediate: true },
    )
  }
  provide(key, join)

  return {
    all: (): KeptFile[] => [...found.value, ...fields.flatMap(filesOf)],
    giveBack: (files: readonly KeptFile[]) => void (found.value = files),
    /** For the page itself; what stands in it calls `useUnsentFiles`. */
    join,
  }
}

export const useUnsentFiles = (field: FileField) => inject(key, undefined)?.(field)

/** For a field that sends stamped photos before they have a place in the record: gives what to send them through. */
export function useStampedUpload(name: () => string | undefined, take: (path: string) => unknown) {
  const unsent = new Set<string>()
  useUnsentFiles({ name, unsent: () => [...unsent].map(stampedFile), take: (files) => files.forEach(({ path }) => take(path)) })
  return async (path: string) => {
    unsent.add(path)
    const records = await uploadStamped(path)
    // Otherwise the form goes now, and the photo is still to be sent.
    if (records) unsent.delete(path)
    return records ?? []
  }
}
