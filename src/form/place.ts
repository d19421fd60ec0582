import { computed, inject, provide, type ComputedRef, type InjectionKey } from 'vue'
import { useForm } from '@/components/KForm/form'
import type { RowPlace } from './rows'

const placeKey: InjectionKey<ComputedRef<RowPlace>> = Symbol('form place')
export const provideFormPlace = (place: ComputedRef<RowPlace>) => provide(placeKey, place)

/** Where the rows of the form around the caller stand. A form without an approval has only a mode. */
export function useFormPlace() {
  const form = useForm()
  return inject(placeKey, () => computed(() => ({ mode: form?.type ?? 'detail', phase: undefined, action: '' })), true)
}
