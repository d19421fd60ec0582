import { computed, onUnmounted, shallowRef, watch, type Ref } from 'vue'
import { hasStuckFile, unsentFile } from '@/common/unsentFiles'
import { letGo, sendFiles } from '@/common/upload'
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
  const add = (chosen: readonly LocalFile[]) => void (chosen.length && change([...files(), ...chosen.map(unsentFile)], false))
  watch(
    () => (editable.value ? files().filter(({ unsent }) => unsent === 'new') : []),
    (now, before = []) => void upload(now.filter((file) => !before.includes(file))),
    { immediate: true },
  )

  async function upload(items: readonly FileRecord[]) {
    if (!items.length) return
    removed.value = undefined
    // What was taken out on its way, or went with its form, has nothing to tell any more.
    const sent = await sendFiles(items, (item) => Boolean(element.value) && files().includes(item))
    if (sent.length) change([...files()], true)
  }
  /** All of them: after a dead spot that would else be a tap for each photo. */
  const retry = () => files().forEach((file) => file.unsent && (file.unsent = 'new'))

  const removedInForm = useRemoved()
  let timer: ReturnType<typeof setTimeout>
  function remove(file: FileRecord) {
    const { fileId, unsent } = file
    removed.value = { file, index: files().indexOf(file) }
    change(
      files().filter((other) => other !== file),
      !unsent,
    )
    if (!unsent) removedInForm?.set(fileId, () => removed.value?.file === file && (removed.value = undefined))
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
    const { fileId, unsent } = removed.value!.file
    removedInForm?.delete(fileId)
    removed.value = undefined
    change(all, !unsent)
  }

  // Whoever submits the form would miss a file that is still on the phone. A save may leave it out.
  useCheckedRow({
    name: '',
    files,
    get element() {
      return element.value
    },
    check: () => (hasStuckFile(files()) ? '有文件没有上传' : ''),
    clear() {},
  })
  onUnmounted(() => {
    clearTimeout(timer)
    files().forEach(letGo)
  })

  return { removed, shown, add, retry, remove, restore }
}
