import { computed, inject, provide, type ComputedRef, type InjectionKey } from 'vue'
import { useForm } from '@/form/context'
import type { RowPlace } from './rows'

type Place = Omit<RowPlace, 'form'>
const placeKey: InjectionKey<ComputedRef<Place>> = Symbol('form place')
export const provideFormPlace = (place: ComputedRef<Place>) => provide(placeKey, place)

/** Where the rows of the form around the caller stand. A form without an approval has only a mode and its record. */
export function useFormPlace() {
  const form = useForm()
  const place = inject(placeKey, () => computed(() => ({ mode: form?.type ?? 'detail', phase: undefined, action: '' })), true)
  // `never`, because only the rows know the type of the form's record.
  return computed<RowPlace<never>>(() => ({ ...place.value, form: form?.model as never }))
}
