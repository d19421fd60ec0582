import type { SelectOption } from '@/app'

/** Something that a project plans to accept, at one of its places. */
export interface PlanEntry {
  acceptanceRequirements?: string | null
  place: string
  placeId: string
}

/** The places of each thing that is to be accepted, in the order of the plan. */
export function placesByItem(plan: readonly PlanEntry[]) {
  const items = new Map<string, SelectOption[]>()
  for (const { acceptanceRequirements: item, place: label, placeId: value } of plan) {
    if (item) items.set(item, [...(items.get(item) ?? []), { value, label }])
  }
  return items
}
