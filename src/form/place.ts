import { computed, inject, provide, type ComputedRef, type InjectionKey } from 'vue'
import { useForm } from '@/components/KForm/form'
import type { RowPlace } from './rows'

type Standing = Omit<RowPlace, 'form'>
const placeKey: InjectionKey<ComputedRef<Standing>> = Symbol('form place')
export const provideFormPlace = (place: ComputedRef<Standing>) => provide(placeKey, place)

/** Where the rows of the form around the caller stand. A form without an approval has only a mode and its record. */
export function useFormPlace() {
  const form = useForm()
  const standing = inject(placeKey, () => computed(() => ({ mode: form?.type ?? 'detail', phase: undefined, action: '' })), true)
  // What the form's record is, its rows know.
  return computed<RowPlace<never>>(() => ({ ...standing.value, form: form?.model as never }))
}
