import { ref, shallowRef } from 'vue'
import { quietly } from '@/common/request'

/**
 * What a part of a page asks for, and how that stands: `LoadState` draws it. A new request takes away what was there,
 * and drops the answer of the one before.
 */
export function useLoaded<Asked extends unknown[], T>(ask: (...asked: Asked) => Promise<T>) {
  const data = shallowRef<T>()
  const state = ref<'loading' | 'done' | 'error'>('loading')
  let latest = 0
  let last: Asked

  async function load(...asked: Asked) {
    const request = ++latest
    last = asked
    data.value = undefined
    state.value = 'loading'
    try {
      const answer = await ask(...asked)
      if (request !== latest) return
      data.value = answer
      state.value = 'done'
    } catch (error) {
      if (request === latest) state.value = 'error'
      throw error
    }
  }
  /** The same once more. */
  const retry = () => load(...last)
  /** The same for a user who is back after a while. What is there stays until the answer has come, and where none comes. */
  async function renew() {
    if (state.value !== 'done') return
    const request = ++latest
    const answer = await quietly(() => ask(...last))
    if (request === latest) data.value = answer
  }

  return { data, state, load, retry, renew }
}
