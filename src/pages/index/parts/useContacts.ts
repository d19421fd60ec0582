import { computed, ref, watch } from 'vue'
import * as api from '@/api'
import { post } from '@/common/request'
import { usePagedList } from '@/components/KList/usePagedList'
import { store, type User } from '@/store'
import { byLetter, finder, type Contact } from './contacts'

/** The people of a sign-in as they came last: a visit begins with them instead of with waiting. */
const lastLists = new WeakMap<User, readonly Contact[]>()

const ask = async (vagueSearch?: string) => (await post<Contact[] | undefined>(api.addressBookPersonList, { vagueSearch, noPage: true })).data ?? []

/** The people of the unit, and those among them that a text finds. */
export function useContacts() {
  const { user } = store
  const all = usePagedList<Contact>({
    async load() {
      const data = await ask()
      lastLists.set(user, data)
      return { data }
    },
  })
  all.rows.value = lastLists.get(user) ?? []
  void all.reload()

  const text = ref('')
  // The phone finds people while one types, without a network too. The server may know more of them.
  const further = usePagedList<Contact>({ load: async () => ({ data: await ask(text.value) }) })
  watch(text, further.clear)
  const askServer = () => void (text.value && further.more())

  const groups = computed(() => {
    if (!text.value) return byLetter(all.rows.value)
    const found = [...all.rows.value.filter(finder(text.value)), ...further.rows.value]
    return byLetter([...new Map(found.map((person) => [person.personId, person])).values()])
  })
  /** Of whichever list is under way or has failed. */
  const state = computed(() => [further, all].map((list) => list.state.value).find((each) => each === 'loading' || each === 'error') ?? 'done')
  function retry() {
    void all.more()
    askServer()
  }

  return { text, groups, state, askServer, retry }
}
