import { computed, ref, shallowRef, type Ref } from 'vue'
import { asOptions, getDataDictList } from '@/common/dictionaries'
import { quietly } from '@/common/request'
import { store } from '@/store'
import type { SelectOption } from './rows'

/** What a select offers from the server. It is asked for when it is first read, as a row is drawn. */
export interface LoadedOptions<Option = SelectOption> {
  (): readonly Option[]
  state: Readonly<Ref<'loading' | 'done' | 'error'>>
  retry(): void
}

/** After a sign-out the last one stays: a form is there for another moment, and mustn't ask. */
const unit = computed<string | undefined>((former) => store.user.unitId ?? former)

/** What a row offers from a dictionary of the user's unit. */
export const dictionaryOptions = (category: string) =>
  loadedFor(
    () => unit.value,
    async () => asOptions(await getDataDictList(category)),
  )

export function loadedOptions<Option>(load: () => Promise<Option[]>): LoadedOptions<Option> {
  const options = shallowRef<readonly Option[]>([])
  const state = ref<'loading' | 'done' | 'error'>('loading')
  /** When to ask next. After a failure not for a while: a row is drawn anew at each key typed. */
  let dueAt = 0
  function ask() {
    dueAt = Infinity
    // A form is complete without it, and its user may never tap on the field. Once he does, its sheet says what is missing.
    quietly(load).then(
      (loaded) => {
        options.value = loaded
        state.value = 'done'
        // The app is hardly ever closed, and the office adds to its lists.
        dueAt = Date.now() + 12 * 3_600_000
      },
      () => {
        const hasFormer = state.value === 'done'
        if (!hasFormer) state.value = 'error'
        dueAt = Date.now() + (hasFormer ? 30 * 60_000 : 30_000)
      },
    )
  }
  function read() {
    if (Date.now() >= dueAt) ask()
    return options.value
  }
  function retry() {
    state.value = 'loading'
    ask()
  }
  return Object.assign(read, { state, retry })
}

const none: LoadedOptions<never> = Object.assign(() => [], { state: ref('done' as const), retry() {} })

/** Options that belong to something, such as a project, and are loaded for each `key`. Without a key there are none. */
export function loadedFor<Option>(key: () => string | undefined, load: (key: string) => Promise<Option[]>): LoadedOptions<Option> {
  const owner = computed(key)
  const offered = computed(() => {
    const { value } = owner
    return value ? loadedOptions(() => load(value)) : none
  })
  return Object.assign(() => offered.value(), { state: computed(() => offered.value.state.value), retry: () => offered.value.retry() })
}

/** Loaded options after a change, such as only some of them, or one more. */
export const changedOptions = <Option, Offered>(
  options: LoadedOptions<Option>,
  change: (options: readonly Option[]) => readonly Offered[],
): LoadedOptions<Offered> => Object.assign(() => change(options()), { state: options.state, retry: options.retry })
