import { computed, onUnmounted, shallowRef, watch, type Ref } from 'vue'
import { hasStuckFile, unsentFile } from '@/common/unsentFiles'
import { letGo, sendFiles } from '@/common/upload'
import { useRemoved } from '@/form/removedFiles'
import type { LocalFile } from '@/platform/files'
import type { FileRecord } from '@/store'
import { useCheckedRow, useEditable, useRowPath } from '@/form/context'

/**
 * The files of a record's list while the user changes them: new ones are sent, and wait there for another try when that fails;
 * the last one removed can be taken back for a moment.
 */
export function useFiles(
  props: () => { value: readonly FileRecord[] | null | undefined; type?: string },
  element: Ref<HTMLElement | null>,
  emit: { (event: 'update:value', files: FileRecord[]): void; (event: 'change', files: FileRecord[]): void },
) {
  const files = computed(() => props().value ?? [])
  const editable = useEditable(() => props().type)
  const path = useRowPath()
  function change(changed: FileRecord[], isStored: boolean) {
    emit('update:value', changed)
    // Once the server has what has changed.
    if (isStored) emit('change', changed)
  }

  const removed = shallowRef<{ file: FileRecord; index: number }>()
  const add = (chosen: readonly LocalFile[]) => void (chosen.length && change([...files.value, ...chosen.map(unsentFile)], false))
  watch(
    () => (editable.value ? files.value.filter(({ unsent }) => unsent === 'new') : []),
    (now, before = []) => void upload(now.filter((file) => !before.includes(file))),
    { immediate: true },
  )

  async function upload(items: readonly FileRecord[]) {
    if (!items.length) return
    removed.value = undefined
    // What was taken out on its way, or went with its form, has nothing to tell any more.
    const sent = await sendFiles(items, (item) => Boolean(element.value) && files.value.includes(item))
    if (sent.length) change([...files.value], true)
  }
  /** All of them: after a dead spot that would else be a tap for each photo. */
  const retry = () => files.value.forEach((file) => file.unsent && (file.unsent = 'new'))

  const removedInForm = useRemoved()
  let timer: ReturnType<typeof setTimeout>
  function remove(file: FileRecord) {
    const { fileId, unsent } = file
    removed.value = { file, index: files.value.indexOf(file) }
    change(
      files.value.filter((other) => other !== file),
      !unsent,
    )
    if (!unsent) removedInForm?.set(fileId, () => removed.value?.file === file && (removed.value = undefined))
    clearTimeout(timer)
    timer = setTimeout(() => (removed.value = undefined), 6000)
  }
  /** All files; a removed one keeps its place until it is gone for good. */
  const shown = computed(() => {
    const all = [...files.value]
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
    files: () => files.value,
    get element() {
      return element.value
    },
    check: () => (hasStuckFile(files.value) ? '有文件没有上传' : ''),
    clear() {},
  })
  onUnmounted(() => {
    clearTimeout(timer)
    files.value.forEach(letGo)
  })

  /** For a photo that is asked for here. */
  const place = () => (editable.value ? path() : undefined)
  return { files, editable, place, removed, shown, add, retry, remove, restore }
}
