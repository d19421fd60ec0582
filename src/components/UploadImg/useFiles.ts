import { computed, onUnmounted, reactive, ref, shallowRef, type Ref } from 'vue'
import { fileAddress } from '@/common/files'
import { uploadFiles } from '@/common/upload'
import { useRemoved } from '@/form/removedFiles'
import { useUnsentFiles } from '@/form/unsentFiles'
import type { LocalFile } from '@/platform/files'
import type { FileRecord } from '@/store'
import { useForm, useRow } from '../KForm/form'

/** A file on its way to the server, or one that did not get there. */
interface Sending {
  file: LocalFile
  /** From 0 to 1; 0 where it isn't known on the way. */
  share: number
  failed: boolean
}

/**
 * The files of a field while the user changes them: new ones are sent, and kept for another try when that fails;
 * the last one removed can be taken back for a moment. A field has no name while it is only read.
 */
export function useFiles(
  files: () => readonly FileRecord[],
  change: (files: FileRecord[]) => void,
  element: Ref<HTMLElement | null>,
  name: () => string | undefined,
) {
  const sending = ref<Sending[]>([])
  /** Where files that were sent from here still are: nobody has to fetch them back over a poor network. */
  const local = new Map<string, string>()
  const addressOf = (file: FileRecord) => local.get(file.fileId) ?? fileAddress(file)

  async function send(chosen: readonly LocalFile[]) {
    const items = chosen.map((file) => reactive({ file, share: 0, failed: false }))
    sending.value.push(...items)
    await upload(items)
  }

  async function upload(items: readonly Sending[]) {
    removed.value = undefined
    for (const item of items) Object.assign(item, { share: 0, failed: false })
    const records = await uploadFiles(
      items.map(({ file }) => file),
      (index, share) => (items[index]!.share = share),
    )
    for (const [index, item] of items.entries()) {
      const record = records[index]
      item.failed = !record
      if (record) local.set(record.fileId, item.file.path)
    }
    sending.value = sending.value.filter(({ failed }) => failed)
    const arrived = records.filter((record) => record !== undefined)
    if (arrived.length) change([...files(), ...arrived])
  }

  function drop(item: Sending) {
    sending.value = sending.value.filter((other) => other !== item)
    URL.revokeObjectURL(item.file.path)
  }

  const removedInForm = useRemoved()
  const removed = shallowRef<{ file: FileRecord; index: number }>()
  let timer: ReturnType<typeof setTimeout>
  function remove(file: FileRecord) {
    removed.value = { file, index: files().indexOf(file) }
    change(files().filter((other) => other !== file))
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
    change(all)
  }

  const row = useRow()
  useUnsentFiles()?.join({
    name,
    line: () => row?.record,
    unsent: () => sending.value.map(({ file }) => file),
    take: (files, areNew) => (areNew ? send(files) : sending.value.push(...files.map((file) => ({ file, share: 0, failed: true })))),
  })

  // Whoever submits the form would miss a file that is still on the phone.
  const form = useForm()
  const checked = {
    name: '',
    get element() {
      return element.value
    },
    check: () => (sending.value.length ? '有文件没有上传' : ''),
    hasUnsentFiles: () => sending.value.length > 0,
    clear() {},
  }
  form?.rows.add(checked)

  onUnmounted(() => {
    form?.rows.delete(checked)
    clearTimeout(timer)
    for (const path of local.values()) URL.revokeObjectURL(path)
  })

  /** All of them: after a dead spot that would else be a tap for each photo. */
  const retry = () => upload(sending.value.filter(({ failed }) => failed))

  return { sending, removed, shown, send, retry, drop, remove, restore, addressOf }
}
