import { shallowRef, watch } from 'vue'
import * as api from '@/api'
import { get, pathWithId } from '@/common/request'
import type { Row, SelectOption } from '../rows'
import type { Problem } from './problems'

/** The buildings and basements of a form's project, as a select offers them. */
export function useBuildings(engineeringId: () => string | undefined) {
  const buildings = shallowRef<SelectOption[]>([])
  watch(
    engineeringId,
    async (id) => {
      buildings.value = []
      if (!id) return
      const { data } = await get<{ id: string; name: string }[] | null>(pathWithId(api.materialUse_base, id))
      if (id === engineeringId()) buildings.value = (data ?? []).map(({ id: value, name: label }) => ({ value, label }))
    },
    { immediate: true },
  )
  return buildings
}

export const buildingRow = (buildings: ReturnType<typeof useBuildings>) =>
  ({
    label: '楼栋/地下室',
    field: 'buildingBasementId',
    name: 'buildingBasement',
    control: 'select',
    options: buildings,
    required: true,
  }) satisfies Row<Problem>
