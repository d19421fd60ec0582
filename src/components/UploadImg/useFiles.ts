import { computed, onUnmounted, reactive, shallowRef, watch, type Ref } from 'vue'
import { assign } from '@/common/assign'
import { fileAddress } from '@/common/files'
import { localOf, unsentFile } from '@/common/unsentFiles'
import { uploadFiles } from '@/common/upload'
import { useRemoved } from '@/form/removedFiles'
import type { LocalFile } from '@/platform/files'
import type { FileRecord } from '@/store'
import { useCheckedRow } from '@/form/context'

/**
 * The files of a record's list while the user changes them: new ones are sent, and wait there for another try when that fails;
 * the last one removed can be taken back for a moment.
 */
export function useFiles(
  files: () => readonly FileRecord[],
  /** `isStored` when the server has what has changed. */
  change: (files: FileRecord[], isStored: boolean) => void,
  element: Ref<HTMLElement | null>,
  editable: Ref<boolean>,
) {
  const removed = shallowRef<{ file: FileRecord; index: number }>()
  /** How much of a file has gone, from 0 to 1; 0 where it isn't known on the way. */
  const shares = reactive(new Map<string, number>())
  /** Where files that were sent from here still are: nobody has to fetch them back over a poor network. */
  const local = new Map<string, string>()
  const addressOf = (file: FileRecord) => local.get(file.fileId) ?? fileAddress(file)

  const add = (chosen: readonly LocalFile[]) => void (chosen.length && change([...files(), ...chosen.map(unsentFile)], false))
  watch(
    () => (editable.value ? files().filter(({ unsent }) => unsent === 'new') : []),
    (fresh) => fresh.length && void upload(fresh),
    { immediate: true },
  )

  /** Changes the entries themselves, so that they are right wherever the list is when the answer comes. */
  async function upload(items: readonly FileRecord[]) {
    removed.value = undefined
    for (const item of items) item.unsent = 'sending'
    const records = await uploadFiles(items.map(localOf), (index, share) => shares.set(items[index]!.fileId, share))
    for (const [index, item] of items.entries()) {
      const record = records[index]
      shares.delete(item.fileId)
      if (!record) {
        item.unsent = 'failed'
        continue
      }
      local.set(record.fileId, item.fileUrl)
      for (const field of Object.keys(item)) Reflect.deleteProperty(item, field)
      assign(item, record)
    }
    if (records.some(Boolean)) change([...files()], true)
  }
  /** All of them: after a dead spot that would else be a tap for each photo. */
  const retry = () => upload(files().filter(({ unsent }) => unsent === 'failed'))

  const removedInForm = useRemoved()
  let timer: ReturnType<typeof setTimeout>
  function remove(file: FileRecord) {
    const others = files().filter((other) => other !== file)
    if (file.unsent) {
      URL.revokeObjectURL(file.fileUrl)
      return change(others, false)
    }
    removed.value = { file, index: files().indexOf(file) }
    change(others, true)
    removedInForm?.set(file.fileId, () => removed.value?.file === file && (removed.value = undefined))
    clearTimeout(timer)
    timer = setTimeout(() => (removed.value = undefined), 6000)
  }
  /** All files; a removed one keeps its place until it is gone for good. */
  const shown = computed(() => {
    const all = [...files()]
    if (removed.value) all.splice(removed.value.index, 0, removed.value.file)
    return all
  })
  function restore() {
    const all = shown.value
    removedInForm?.delete(removed.value!.file.fileId)
    removed.value = undefined
    change(all, true)
  }

  // Whoever submits the form would miss a file that is still on the phone. A save may leave it out.
  useCheckedRow({
    name: '',
    isFiles: true,
    get element() {
      return element.value
    },
    check: () => (files().some(({ unsent }) => unsent) ? '有文件没有上传' : ''),
    clear() {},
  })
  onUnmounted(() => {
    clearTimeout(timer)
    for (const path of local.values()) URL.revokeObjectURL(path)
  })

  return { shares, removed, shown, add, retry, remove, restore, addressOf }
}
