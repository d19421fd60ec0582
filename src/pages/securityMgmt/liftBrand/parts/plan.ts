import type { SelectOption } from '@/app'

/** Something that a project plans to accept, at one of its places. */
export interface PlanEntry {
  acceptanceRequirements?: string | null
  place: string
  placeId: string
}

/** The things that are to be accepted, in the order of the plan, each with its places. */
export function plannedItems(plan: readonly PlanEntry[]) {
  const items = new Map<string, SelectOption[]>()
  for (const { acceptanceRequirements: item, place: label, placeId: value } of plan) {
    const places = (item && items.get(item)) || []
    // A place may be planned for two dates.
    if (item && !places.some((place) => place.value === value)) items.set(item, [...places, { value, label }])
  }
  return [...items].map(([item, places]) => ({ value: item, label: item, places }))
}
