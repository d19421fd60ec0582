import { computed, ref, shallowRef, toRaw, type Ref } from 'vue'
import { deepCopy } from '@/common/records'
import type { ResponseEnvelope } from '@/common/request'
import { usePage, type Query } from '@/platform/pages'
import type { KeptWork } from './keepWork'
import { openingOf, type Mode, type ModeRule } from './modes'
import { useProjectOf, type ProjectOptions } from './ownProject'
import type { Flow } from './recordForm'
import { moveUnsent, type Fields } from './recordTexts'

export interface ReadingOptions<R extends object> extends ProjectOptions<R> {
  /** The record's own id. */
  idKey: keyof R & string
  /** Asks for the record; a form without it only makes new ones. */
  load?: (query: Query) => Promise<ResponseEnvelope<R>>
  /** A new record, where the page is opened without an id; nothing, when what it would be made of is missing. */
  create?: (query: Query) => Partial<R> | undefined | Promise<Partial<R> | undefined>
  /** Whether the page is opened for a new record; otherwise where there is no id. */
  isNew?: (query: Query) => boolean
  /** Puts a loaded record in order before anything looks at it. What is only proposed belongs into `opened`: a refusal leaves that out. */
  prepare?: (record: R, query: Query) => unknown
  mode: ModeRule<R>
  /** What depends on the mode: proposed values, choices to load. Nothing shows before it has ended. */
  opened?: (record: R, mode: Mode, query: Query) => unknown
}

export type Reading<R extends object> = ReturnType<typeof useReading<R>>

/** A form's record, and what its user may do with it. */
export function useReading<R extends object>(
  record: Ref<R>,
  kept: KeptWork<R>,
  { isNew, isRead, flowOf }: { isNew: boolean; isRead(record: R, mode: Mode): boolean; flowOf(record: R): Flow },
  options: ReadingOptions<R>,
) {
  const { idKey, load, create, prepare, opened } = options
  const { query } = usePage()

  /** Nothing can be changed or sent before the record is in. */
  const mode = ref<Mode>('detail')
  const state = ref<'loading' | 'done' | 'error' | 'gone'>('loading')
  /** The server knows the record by now. */
  const isStored = computed(() => !isNew || Boolean(record.value[idKey]))
  const project = useProjectOf({ record, mode, isNew, isStored }, kept, options)

  async function read(query: Query): Promise<R | undefined> {
    const record = (await load?.(query))?.data
    // Some servers answer an empty list for what isn't there.
    return Array.isArray(record) ? undefined : record
  }
  /** A page that was opened for a new record has no id in its query. */
  const readNew = (id: unknown) => read({ ...query, id: String(id) })
  /** The record as it begins, or as the server has it. */
  async function ask(): Promise<R | undefined> {
    if (isStored.value) return isNew ? readNew(record.value[idKey]) : read(query)
    const draft = await kept.draft(readNew)
    if (draft) return draft
    // What another page had handed over for `create` may have ended with the app. The kept form then has the whole record.
    return ((await create!(query)) ?? (kept.isAside() ? {} : undefined)) as R | undefined
  }
  /** What the server has, by record: a page may put another one in its place. What was empty there is left alone, since others may have filled it in. */
  const known = new WeakMap<object, Fields>()
  /** The record as it was loaded, before anything was proposed or entered. */
  const loaded = shallowRef<R>()

  /** Shows the record that `reading` brings; the present one stays on the screen until then. `stays`: the mode to keep. */
  async function take(reading: Promise<R | undefined> | R | undefined, stays?: Mode) {
    try {
      const found = await reading
      if (!found) {
        state.value = 'gone'
        return
      }
      const former = record.value
      kept.turnTo(found)
      record.value = found
      // Work that is put aside brings its photos along.
      if (!kept.isAside()) void kept.toAlbum(moveUnsent(former, record.value as Fields))
      // The user may have changed the project while a save was on its way: the record that comes back is moved to it
      // too. A draft that was of another project than the header's from the start stays there.
      if (!isStored.value || (stays && project.hasMoved(former, found))) project.take()
      // On the reactive record, so that what it sets later is seen.
      await prepare?.(record.value, query)
      loaded.value = deepCopy(toRaw(record.value))
      const opening = openingOf(query, flowOf(record.value))
      const decided = stays ?? (isStored.value ? options.mode(record.value, opening) : opening.pending ? 'add' : 'detail')
      const work = await kept.find(isRead(record.value, decided))
      work?.layOver()
      await opened?.(record.value, decided, query)
      work?.layOver()
      known.set(record.value, { ...record.value } as Fields)
      mode.value = decided
      state.value = 'done'
      // Who only reads has no work, whatever the page still fills in.
      if (!isRead(record.value, decided)) kept.begin(work)
    } catch (error) {
      state.value = 'error'
      throw error
    }
  }

  return { record, mode, state, isStored, known, loaded, ask, take }
}
