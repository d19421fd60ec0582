import { reactive } from 'vue'
import type { SelectOption } from '@/app'

/** What lines offer by another of their fields, asked for once for each value of it. */
export function useOffers<Option extends SelectOption>(load: (key: string) => Promise<Option[]>) {
  const known = reactive(new Map<string, Option[]>())
  return {
    of: (key: string | undefined) => (known.get(key ?? '') ?? []) as Option[],
    async ask(key: string) {
      if (!known.has(key)) known.set(key, (await load(key)) as never)
      return known.get(key) as Option[]
    },
  }
}

/** The only option is chosen; out of several a choice stays while it is offered. */
export const fitting = <Option extends SelectOption>(offered: readonly Option[], value: unknown) =>
  offered.length === 1 ? offered[0] : offered.find((option) => option.value === value)
