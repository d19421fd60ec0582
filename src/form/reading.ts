import { computed, ref, shallowRef, toRaw, watch, type Ref } from 'vue'
import { deepCopy } from '@/common/records'
import type { ResponseEnvelope } from '@/common/request'
import { usePage, type Query } from '@/platform/pages'
import { openDialog } from '@/platform/ui'
import { store, type Engineering } from '@/store'
import { useFormHost, type FormHost } from './host'
import type { Answer, KeptWork } from './keepWork'
import { openingOf, type Mode, type ModeRule } from './modes'
import type { Flow } from './recordForm'
import { moveUnsent, textsOf, type Fields } from './recordTexts'

export interface ReadingOptions<R extends object> {
  /** The record's own id. */
  idKey: keyof R & string
  /** Asks for the record; a form without it only makes new ones. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** A new record, where the page is opened without an id; nothing, when what it would be made of is missing. */
  create?: (query: Query) => Partial<R> | undefined | Promise<Partial<R> | undefined>
  /** Whether the page is opened for a new record; otherwise where there is no id. */
  isNew?: (query: Query) => boolean
  /** What a new record takes from the current project, also when the user changes it: with empty values for what belonged to the former one. */
  ofProject?: (project: Engineering, record: R) => Partial<R>
  /** A draft that is edited goes to the project in the header too, once the user changes that at the form. */
  draftsMove?: boolean
  /** What of a record tells that somebody has changed it, when not all does. Work that was kept takes the rest from the record as it is `now`. */
  told?: (record: R) => object
  join?: (kept: R, now: R) => unknown
  /** Others work on the record too, and several ways lead to it. Each send looks first at what the server has by now. */
  shared?: {
    /** The id that kept work goes by. */
    by(record: R): unknown
    /** Asked where somebody else has changed what is to be sent: without a yes, his is shown. */
    insists(found: R): unknown
  }
  /** Puts a loaded record in order before anything looks at it. What is only proposed belongs into `opened`: a refusal leaves that out. */
  prepare?: (record: R, query: Query) => unknown
  mode: ModeRule<R>
  /** What depends on the mode: proposed values, choices to load. Nothing shows before it has ended. */
  opened?: (record: R, mode: Mode, query: Query) => unknown
}

export const makesNew = <R extends object>({ create, isNew }: ReadingOptions<R>, query: Query) => Boolean(create) && (isNew?.(query) ?? !query.id)

export type Reading<R extends object> = ReturnType<typeof useReading<R>>

/** A form's record, and what its user may do with it. */
export function useReading<R extends object>(
  record: Ref<R>,
  kept: KeptWork<R>,
  { isRead, flowOf }: { isRead(record: R, mode: Mode): boolean; flowOf(record: R): Flow },
  options: ReadingOptions<R>,
) {
  const { idKey, load, create, ofProject, draftsMove = false, told = (record: R) => record, shared, prepare, opened } = options
  const { query } = usePage()
  const host = useFormHost()

  /** Nothing can be changed or sent before the record is in. */
  const mode = ref<Mode>('detail')
  const state = ref<'loading' | 'done' | 'error' | 'gone'>('loading')
  const isNew = makesNew(options, query)
  /** The server knows the record by now. */
  const isStored = computed(() => !isNew || Boolean(record.value[idKey]))

  function takeProject() {
    if (!ofProject) return
    const { engineeringFullName } = store.engineerInfo
    const taken = { ...('engineeringFullName' in record.value && { engineeringFullName }), ...ofProject(store.engineerInfo, record.value) }
    Object.assign(record.value, taken)
    // A stored draft that is moved has nobody but its user to say so.
    if (!isStored.value) kept.propose(...Object.keys(taken))
  }
  // Whether a draft follows the project in the header: a record that was begun here does, a stored one
  // only with `draftsMove`, and none follows a project that was only proposed.
  const isMoved = (by = mode.value) => (isNew || draftsMove) && by === 'edit' && !store.isProjectProposed
  const isHere = (one: R) => Boolean(store.engineerInfo.engineeringId) && Reflect.get(one, 'engineeringId') === store.engineerInfo.engineeringId
  /** Who picks the next site above a draft that he has just saved mostly goes on with that one's record: the draft would be gone. */
  async function moveOrBegin(host: FormHost) {
    const content = '移动后，为原工程选择的内容（如材料、部位）会清空。'
    const isMoved = await openDialog({ title: '要把草稿移到新选的工程吗？', content, confirmText: '移动草稿', cancelText: '新建一份' })
    isMoved ? takeProject() : host.beginAnew()
  }
  watch(
    () => store.engineerInfo.engineeringId,
    () => {
      const isBegun = isNew && (mode.value === 'add' || state.value === 'loading')
      // What is of this project already keeps what was chosen for it.
      if (!kept.moves(isBegun || isMoved()) || isHere(record.value)) return
      if (host && ofProject && isNew && kept.isAllStored()) void moveOrBegin(host)
      else takeProject()
    },
    // At once: whoever changes the project may fill in the record in the next line.
    { flush: 'sync' },
  )

  async function read(query: Query): Promise<Answer<R> | undefined> {
    const record = (await load?.(query))?.data
    // Some servers answer an empty list for what isn't there.
    return record && !Array.isArray(record) ? { record, server: textsOf(told(record)) } : undefined
  }
  /** A page that was opened for a new record has no id in its query. */
  const readNew = (id: unknown) => read({ ...query, id: String(id) })
  /** The record as it begins, or as the server has it. */
  async function ask(): Promise<Answer<R> | undefined> {
    if (isStored.value) return isNew ? readNew(record.value[idKey]) : read(query)
    const draft = await kept.draft(readNew)
    if (draft) return draft
    // What another page had handed over for `create` may have ended with the app. The kept form then has the whole record.
    const begun = ((await create!(query)) ?? (kept.isWaiting() ? {} : undefined)) as R | undefined
    return begun && { record: begun }
  }
  /** What the server has, by record: a page may put another one in its place. What was empty there is left alone, since others may have filled it in. */
  const known = new WeakMap<object, Fields>()
  /** The record as it was loaded, before anything was proposed or entered. */
  const loaded = shallowRef<R>()

  let latest = 0
  /** Shows the record that `reading` brings; the present one stays on the screen until then. `stays`: the mode to keep. */
  async function take(reading: Promise<Answer<R> | undefined>, stays?: Mode, isPutAside = false): Promise<void> {
    const request = ++latest
    try {
      const found = await reading
      if (request !== latest) return
      if (!found) {
        state.value = 'gone'
        return
      }
      const former = record.value
      const findsWork = isPutAside || state.value !== 'done'
      const { server } = found
      kept.end(server)
      record.value = found.record
      // What waits of a new record brings its photos along, and so does what waits of a shared one.
      if (!kept.isWaiting() || (isStored.value && !(shared && findsWork))) void kept.toAlbum(moveUnsent(former, record.value as Fields))
      // The user may have changed the project while a save was on its way: the record that comes back is moved to it
      // too. A draft that was of another project than the header's from the start stays there.
      const isElsewhere = stays && isMoved(stays) && isHere(former) && !isHere(found.record)
      if (!isStored.value || isElsewhere) takeProject()
      // On the reactive record, so that what it sets later is seen.
      await prepare?.(record.value, query)
      loaded.value = deepCopy(toRaw(record.value))
      const opening = openingOf(query, flowOf(record.value))
      const decided = stays ?? (isStored.value ? options.mode(record.value, opening) : opening.pending ? 'add' : 'detail')
      const work = findsWork ? await kept.find(server, isRead(record.value, decided)) : undefined
      work?.layOver()
      await opened?.(record.value, decided, query)
      if (request !== latest) return
      work?.layOver()
      known.set(record.value, { ...record.value } as Fields)
      mode.value = decided
      state.value = 'done'
      // Who only reads has no work, whatever the page still fills in.
      if (!isRead(record.value, decided)) kept.begin(server, work)
    } catch (error) {
      if (request === latest) state.value = 'error'
      throw error
    }
  }

  return { record, mode, state, isStored, known, loaded, ask, take }
}
