import { shallowRef, watch } from 'vue'
import * as api from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { store, type Engineering } from '@/store'
import type { Row, SelectOption } from '../rows'
import type { Problem } from './problems'

interface Building {
  id: string
  name: string
}

function useListOf(load: (engineeringId: string) => Promise<Building[]>, engineeringId: () => string | undefined) {
  const buildings = shallowRef<SelectOption[]>([])
  watch(
    engineeringId,
    async (id) => {
      buildings.value = []
      if (!id) return
      const found = await load(id)
      if (id === engineeringId()) buildings.value = found.map(({ id: value, name: label }) => ({ value, label }))
    },
    { immediate: true },
  )
  return buildings
}

/** The buildings and basements of a form's project, as a select offers them. */
export const useBuildings = (engineeringId: () => string | undefined) =>
  useListOf(async (id) => (await get<Building[] | null>(pathWithId(api.materialUse_base, id))).data ?? [], engineeringId)

/** The buildings that the project itself names. The one in the header has them with it. */
export const useOwnBuildings = (engineeringId: () => string | undefined) =>
  useListOf(async (id) => {
    const { engineerInfo } = store
    const project =
      engineerInfo.engineeringId === id ? engineerInfo : (await post<Engineering[] | null>(api.engineeringInfo_info, { engineeringId: id })).data?.[0]
    return (project?.engineeringBuildingInfoList ?? []).map(({ id, buildingName: name }) => ({ id, name }))
  }, engineeringId)

export const buildingRow = (buildings: ReturnType<typeof useBuildings>) =>
  ({
    label: '楼栋/地下室',
    field: 'buildingBasementId',
    name: 'buildingBasement',
    control: 'select',
    options: buildings,
    required: true,
  }) satisfies Row<Problem>
