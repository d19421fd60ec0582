/*
 * Provides a page of fixed, empty values during setup, then renders its slot beneath it.
 */
import { defineComponent } from 'vue'
import { providePage } from '@/platform/pages/hooks'
export const provideHost = defineComponent((_, { slots }) => {
  providePage({ key: 1, route: 'x', query: {}, component: {}, window: {}, title: '', operations: {}, backHandlers: [], pullDownHandlers: [] } as never)
  return () => slots.default?.()
})
