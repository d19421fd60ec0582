import { computed, ref, watch, type Ref } from 'vue'
import { RequestError, type ResponseEnvelope } from '@/common/request'
import { usePage, type Query } from '@/platform/pages'
import { store, type Engineering } from '@/store'
import { isDraft, openingOf, type Mode, type ModeRule } from './modes'
import { useNewLines } from './newLines'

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
  /** A draft that is edited goes to the project in the header too, once the user changes that. */
  draftsMove?: boolean
  /** Puts a loaded record in order before anything looks at it. */
  prepare?: (record: R, query: Query) => unknown
  mode: ModeRule<R>
  /** What depends on the mode: proposed values, choices to load. Nothing shows before it has ended. */
  opened?: (record: R, mode: Mode, query: Query) => unknown
}

export type Reading<R extends object> = ReturnType<typeof useReading<R>>

/** A form's record, and what its user may do with it. */
export function useReading<R extends object>({ idKey, load, create, ofProject, draftsMove, prepare, opened, ...options }: ReadingOptions<R>) {
  const { query } = usePage()

  const record = ref({}) as Ref<R>
  /** Nothing can be changed or sent before the record is in. */
  const mode = ref<Mode>('detail')
  const state = ref<'loading' | 'done' | 'error' | 'gone'>('loading')
  const isNew = Boolean(create) && (options.isNew?.(query) ?? !query.id)
  /** The server knows the record by now. */
  const isStored = computed(() => !isNew || Boolean(record.value[idKey]))
  const newLines = useNewLines()

  const takeProject = () => ofProject && Object.assign(record.value, ofProject(store.engineerInfo, record.value))
  watch(
    () => store.engineerInfo.engineeringId,
    () => {
      // The draft that a new record was saved as brings its own project back into the header while it opens.
      const isBegun = isNew && (mode.value === 'add' || (state.value === 'loading' && !isStored.value))
      // Saved, a new record is a draft below the same header. A draft has a project of its own, whatever is proposed where none was known.
      const isMoved = (isNew || draftsMove) && mode.value === 'edit' && !store.isProjectProposed
      if (isBegun || isMoved) takeProject()
    },
    // Whoever changes the project may fill the record in at once.
    { flush: 'sync' },
  )

  let latest = 0
  /** Takes a record: what the server has answered, or one that it is asked for. A save leaves the mode as it `stays`. */
  async function take(reading: Promise<R | null | undefined>, stays?: Mode): Promise<void> {
    const request = ++latest
    let found: R | null | undefined
    try {
      found = await reading
      if (request !== latest) return
      // Some servers answer an empty list for what isn't there.
      if (!found || Array.isArray(found)) {
        state.value = 'gone'
        return
      }
      record.value = found
      if (isStored.value) newLines.know(found)
      else takeProject()
      // On the reactive record, so that what it sets later is seen.
      await prepare?.(record.value, query)
      const decided = stays ?? (isStored.value ? options.mode(record.value, openingOf(query)) : 'add')
      const wasStored = isStored.value
      await opened?.(record.value, decided, query)
      if (request !== latest) return
      // A record that was typed before is there again: its last save may have had no answer.
      if (isStored.value !== wasStored) noteNew()
      mode.value = decided
      state.value = 'done'
    } catch (error) {
      // After a save, what is on the screen is what could not be read.
      if (request === latest && (found || state.value !== 'done')) state.value = 'error'
      throw error
    }
  }

  /** The record as it begins, or as the server has it. */
  async function ask() {
    if (!isStored.value) return (await create!(query)) as R | undefined
    // A page that was opened for a new record has no id in its query.
    return (await load?.(isNew ? { ...query, id: String(record.value[idKey]) } : query))?.data
  }

  /**
   * Before the next send: what became of the one before, if its answer was lost. Says whether it has begun the record's flow.
   * Without a network the next send wouldn't arrive either; no other failure may keep it back.
   */
  async function catchUp(isUnsure: boolean) {
    try {
      const found = isUnsure && isStored.value ? await ask() : undefined
      await newLines.takeOverdue(found)
      return Boolean(found) && isDraft(record.value) && !isDraft(found!)
    } catch (error) {
      if (error instanceof RequestError && !error.answer) throw error
      return false
    }
  }

  /** Notes the new lines that a send takes along. */
  const noteNew = () => newLines.noteNew(record.value, async () => (isStored.value ? ask() : undefined))

  /** Asks for the record. What is on the screen stays there until it has come. */
  const read = () => take(ask())

  return { record, mode, state, isNew, isStored, noteNew, catchUp, take, read }
}
