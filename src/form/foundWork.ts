import { computed, ref } from 'vue'
import { fileType } from '@/common/files'
import { openKeptFiles, type KeptFile, type KeptWork } from '@/common/keptWork'
import type { ResponseEnvelope } from '@/common/request'
import { saveToAlbum } from '@/platform/files'
import { usePage, type Query } from '@/platform/pages'
import { keep } from '@/store'
import type { Changes } from './changes'
import { hasAll } from './compare'
import { allLines, idTextsOf, nameLines, type Fields } from './lineIds'
import { isSure } from './linePlace'
import type { OpenSheets } from './openSheets'
import type { UnsentFiles } from './unsentFiles'
import type { RecordOptions, WorkPlace } from './workPlace'

const outdated = '记录已有更新，上次未保存的内容没有恢复'
const unfinished = '没填完的明细请重新打开继续填写'

export interface FindingOptions<R> extends RecordOptions<R> {
  /** Asks for a record that the server has. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** A new record begins with what the user has brought along, such as a photo: that is his work as well. */
  isBegun?: boolean
  /**
   * Brings the record as it was typed together with what the server has by now; `false`, when nothing of the work is left.
   * Without it a new record takes its work back always, a stored one while the server still has what the user had changed.
   */
  rejoin?: (typed: R) => Promise<boolean>
}

/** Finds the typed work of a form again, and gives it back where the record hasn't gone on without it. */
export function useFoundWork<R extends object, Beside>(
  { record, isNew, load, stepOf, rejoin }: FindingOptions<R>,
  place: WorkPlace,
  changes: Changes<R>,
  files: UnsentFiles,
  sheets: OpenSheets,
) {
  const { query } = usePage()
  const told = ref<string[]>([])
  /** What the user reads when the form is there again. Who has opened the last sheet again needn't look for another. */
  const notice = computed(() => told.value.filter((text) => text !== unfinished || sheets.areWaiting()).join('，'))
  /** What stood beside the record, until the form has taken it. */
  let besideIt: Beside | undefined
  /** The server may have it, whatever the phone knows, until it is sent. Who leaves it has looked. */
  let isUnsure = false

  /** A form may find its work a second time, such as when its project is known late. */
  function tell(text: string) {
    if (!told.value.includes(text)) told.value.push(text)
  }

  /** The draft that a new record was saved as. Somebody may have gone on with it elsewhere: then the next one begins anew. */
  async function savedDraft(): Promise<R | undefined> {
    const work = place.read()
    if (!work?.id || !load || rejoin) return
    const { data } = await load({ ...query, id: String(work.id) })
    const draft = Array.isArray(data) ? undefined : data
    if (draft && stepOf(draft) === work.step) {
      place.know()
      return draft
    }
    if (!draft || !hasAll(draft as Fields, work.fields)) tell(outdated)
    const there = await openKeptFiles(work)
    void seeToFiles(work, there, there)
    place.forget()
  }

  /** Says whether the record has gone on without the work. */
  async function opened(isRead: boolean) {
    const work = place.read()
    // Whatever ends the form meanwhile leaves the work where it is.
    changes.end()
    const isRejoined = work && rejoin && (await rejoin(work.fields as R))
    const there = work ? await openKeptFiles(work) : []
    changes.opened()
    const isBack = Boolean(work && !isRead && (isRejoined ?? belongs(work)))
    if (work) {
      if (isBack) giveBack(work)
      // Where only the answer was lost, the server has it all.
      else if (work.sheets?.length || !changes.isAsOpened(work.fields)) tell(outdated)
      // What somebody else has written takes nothing from a photo, as long as its line is known.
      const isOpen = !isRead && work.step === stepOf(record.value)
      const placed = there.filter(({ place }) => isBack || (isOpen && place && isSure(place)))
      void seeToFiles(work, there, [...files.giveBack(placed), ...there.filter((file) => !placed.includes(file))])
      if (!isBack) place.forget()
    }
    // What comes in late is not typed.
    if (isRead) changes.end()
    return Boolean(work) && !isBack
  }

  /** Only the answer to the last save was lost. */
  const isSent = ({ sent }: KeptWork) => Boolean(sent && changes.isAsOpened(sent))
  /** Whether the record is still the one that it was typed for. */
  const belongs = (work: KeptWork) => (isNew && !work.id) || (work.step === stepOf(record.value) && (isSent(work) || changes.isAsOpened(work.before)))

  function giveBack(work: KeptWork) {
    isUnsure = Boolean(isNew && !work.id && work.mayBeStored)
    tell(isUnsure ? '已恢复上次的内容，可能已保存或提交，请先到列表查看' : '已恢复上次未保存的内容')
    // A new record belongs to the project in the header.
    if (isNew && work.project?.engineeringId) keep('engineerInfo', work.project)
    changes.touch()
    const fields = record.value as Fields
    // The server may have taken in its new lines without the phone learning their ids, and would store them once more.
    nameLines(work.fields, fields, new Set(allLines(work.before).flatMap(idTextsOf)))
    // What a new record was opened for, such as the item of a report, its page may not know a second time.
    if (isNew) for (const [name, value] of Object.entries(work.before)) fields[name] ??= value
    Object.assign(fields, work.fields)
    besideIt = work.beside as Beside
    sheets.giveBack(work.sheets)
    if (work.sheets?.length) tell(unfinished)
  }

  /** `homeless` have no place in the record any more. Photos of a site are nowhere else: the album takes them. */
  async function seeToFiles({ files: kept = [] }: KeptWork, there: readonly KeptFile[], homeless: readonly KeptFile[]) {
    const placed = there.length - homeless.length
    if (placed) tell(`有${placed}个文件上次未上传成功`)
    const photos = homeless.filter(({ file }) => fileType(file.name) === 1)
    const saved = (await Promise.allSettled(photos.map(({ file }) => saveToAlbum(file)))).filter(({ status }) => status === 'fulfilled').length
    if (saved) tell(`有${saved}张照片已存入手机相册`)
    const lost = kept.length - placed - saved
    if (lost) tell(`有${lost}个文件没能恢复，请重新添加`)
  }

  /** Once there is a place for it. */
  function takeBeside() {
    const taken = besideIt
    besideIt = undefined
    if (!taken) changes.settleBeside()
    return taken
  }

  /** The server has the record as it is: nothing is left to find. */
  function settle() {
    told.value = []
    isUnsure = false
  }

  return { notice, savedDraft, opened, takeBeside, settle, beside: () => besideIt, isUnsure: () => isUnsure }
}
