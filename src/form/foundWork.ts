import { ref, type Ref } from 'vue'
import { openKeptFiles, type KeptFile, type KeptWork } from '@/common/keptWork'
import { RequestError, SignInEnded, type ResponseEnvelope } from '@/common/request'
import { usePage, type Query } from '@/platform/pages'
import { keep } from '@/store'
import type { Changes } from './changes'
import { hasAll } from './compare'
import { allLines, idTextsOf, nameLines, type Fields } from './lineIds'
import type { UnsentFiles } from './unsentFiles'

const outdated = '记录已有更新，上次未保存的内容没有恢复'

export interface FindingOptions<R> {
  record: Ref<R>
  /** A new record belongs to the project in the header, which comes back with it. */
  isNew: boolean
  /** Asks for a record that the server has. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** How far a record has come in its flow: what was typed for one step is nothing for the next. */
  stepOf: (record: R) => string
  /** A new record begins with what the user has brought along, such as a photo: that is his work as well. */
  isBegun?: boolean
  /**
   * Brings the record as it was typed together with what the server has by now; `false`, when nothing of the work is left.
   * Without it a new record takes its work back always, a stored one while the server still has what the user had changed.
   */
  rejoin?: (typed: R) => Promise<boolean>
}

/** The work of a form as it waits on the phone. */
interface Kept {
  read(): KeptWork | undefined
  forget(): void
}

/** Finds the typed work of a form again, and gives it back where the record hasn't gone on without it. */
export function useFoundWork<R extends object, Beside>(
  { record, isNew, load, stepOf, isBegun, rejoin }: FindingOptions<R>,
  kept: Kept,
  changes: Changes<R>,
  files: UnsentFiles,
) {
  const { query } = usePage()
  /** What the user reads when the form is there again. */
  const notice = ref('')
  /** What stood beside the record, until the form has taken it. */
  let besideIt: Beside | undefined
  /** The server may have it, whatever the phone knows, until it is sent. Who leaves it has looked. */
  let isUnsure = false

  /** A draft can be asked for anew, unless it began with what the server never had. */
  const canAsk = load && !rejoin && !isBegun
  /** The draft that a new record was saved as. Somebody may have gone on with it elsewhere: then the next one begins anew. */
  async function savedDraft(): Promise<R | undefined> {
    const work = kept.read()
    if (!work?.id || !canAsk) return
    const draft = await load({ ...query, id: String(work.id) }).then(
      ({ data }) => (Array.isArray(data) ? undefined : data),
      (error: unknown) => {
        // Refused again after its user had left, it is gone: no new record could be made otherwise.
        if (error instanceof SignInEnded || !(error instanceof RequestError && error.answer) || work.page) throw error
      },
    )
    if (draft && stepOf(draft) === work.step) return draft
    if (!draft || !hasAll(draft as Fields, work.fields)) notice.value = outdated
    kept.forget()
  }

  /** `isRead`: the record can only be read by now, and must not show what the server doesn't have. */
  async function opened(isRead = false) {
    const work = kept.read()
    // Whatever ends the form meanwhile leaves the work where it is.
    changes.end()
    const isLeft = work && rejoin && (await rejoin(work.fields as R))
    const there = work ? await openKeptFiles(work) : []
    changes.opened()
    if (work && !isRead && (isLeft ?? belongs(work))) giveBack(work, there)
    else if (work) {
      // Where only the answer was lost, the server has it all.
      if (!changes.isAsOpened(work.fields)) notice.value = outdated
      kept.forget()
    }
    // What comes in late is not typed.
    if (isRead) changes.end()
  }

  /** Only the answer to the last save was lost. */
  const isSent = ({ sent }: KeptWork) => Boolean(sent && changes.isAsOpened(sent))
  /** Whether the record is still the one that it was typed for. */
  const belongs = (work: KeptWork) =>
    (isNew && !(canAsk && work.id)) || (work.step === stepOf(record.value) && (isSent(work) || changes.isAsOpened(work.before)))

  function giveBack(work: KeptWork, there: readonly KeptFile[]) {
    isUnsure = Boolean(isNew && !work.id && work.mayBeStored)
    notice.value = isUnsure ? '已恢复上次的内容，可能已保存或提交，请先到列表查看' : '已恢复上次未保存的内容'
    if (isNew && work.project?.engineeringId) keep('engineerInfo', work.project)
    changes.touch()
    const fields = record.value as Fields
    // The server has taken in its new lines, and would store them once more.
    if (isSent(work)) nameLines(work.fields, fields, new Set(allLines(work.before).flatMap(idTextsOf)))
    // What a new record was opened for, such as the item of a report, its page may not know a second time.
    if (isNew) for (const [name, value] of Object.entries(work.before)) fields[name] ??= value
    Object.assign(fields, work.fields)
    besideIt = work.beside as Beside
    const placed = files.giveBack(there)
    const lost = (work.files?.length ?? 0) - placed
    if (placed) notice.value += `，有${placed}个文件上次未上传成功`
    if (lost) notice.value += `，有${lost}个文件没能恢复，请重新添加`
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
    notice.value = ''
    isUnsure = false
  }

  return { notice, canAsk: Boolean(canAsk), savedDraft, opened, takeBeside, settle, beside: () => besideIt, isUnsure: () => isUnsure }
}
