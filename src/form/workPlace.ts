import type { Ref } from 'vue'
import { forgetKept, ownerOf, readKept, setKeptAside, writeKept, type KeptWork } from '@/common/keptWork'
import { usePage, type Query } from '@/platform/pages'
import { store } from '@/store'

/**
 * What tells the records of a page apart while the server doesn't have them: a delivery may be opened by its code, and a
 * delivery note begun from any order. A notice comes with its whole record, as `query`; safety and quality have forms in common.
 */
const namesOfRecord = ['id', 'dataId', 'materialReceiveId', 'receiptNo', 'materialSetId', 'dataType', 'query', 'businessCode']
const formAt = (route: string, query: Query) => [route, ...namesOfRecord.map((name) => query[name])].join(' ')

export const hasTypedWork = (route: string, query: Query) => Boolean(readKept(ownerOf(store.user), formAt(route, query)))
/** For a record that has gone on from another page, while the phone had ended the form that it was begun in. */
export const forgetTypedWork = (route: string, query: Query) => forgetKept(ownerOf(store.user), formAt(route, query))

export interface RecordOptions<R> {
  record: Ref<R>
  idKey: keyof R & string
  /** The flow code of a record: one of another kind may have the same id. */
  kindOf: (record: R) => string | undefined
  /** How far a record has come in its flow: what was typed for one step is nothing for the next. */
  stepOf: (record: R) => string
  /** The form makes new records. */
  isNew: boolean
}

/** Where the work of a form waits on the phone: with its record, whichever form that is opened in; with the form until the server has the record. */
export function useWorkPlace<R extends object>({ record, idKey, kindOf, stepOf, isNew }: RecordOptions<R>) {
  const { entry, query } = usePage()
  const owner = ownerOf(store.user)
  const form = formAt(entry.route, query)
  let isKnown = !isNew
  let kind: string | undefined

  const id = (): unknown => (isKnown ? record.value[idKey] : undefined)
  /** The teams that have to put something right each have a flow of their own over the same record. */
  const flow = () => stepOf(record.value) && Reflect.get(record.value, 'dataId')
  const nameOf = (id: unknown) => (id ? [kind, idKey, id, flow()].join(' ') : undefined)
  const ofRecord = () => nameOf(id())
  /** What is made of a stored record, such as the receipt of a scanned delivery, may have been saved with it before. */
  const places = () => [ofRecord() ?? form, form, nameOf(record.value[idKey]) ?? form]

  return {
    owner,
    form,
    /** Of the record, once the server has it. */
    id,
    ofRecord,
    /** The server has it, not only what it was made of. */
    know: () => void (isKnown = true),
    /** The record is as the server has it. Later the user may choose another kind for it. */
    noteKind: () => void (kind = kindOf(record.value)),
    read: () => readKept(owner, ...places()),
    write: (work: KeptWork) => writeKept(places()[0]!, work),
    forget: () => forgetKept(owner, ...places()),
    setAside: () => setKeptAside(owner, ...places()),
  }
}

export type WorkPlace = ReturnType<typeof useWorkPlace>
