import { computed } from 'vue'
import * as api from '@/api'
import { get, pathWithId, post } from '@/common/request'
import { store, type Engineering } from '@/store'
import { changedOptions, loadedFor } from '../dictionaryOptions'
import type { Row } from '../rows'
import type { Problem } from './problems'

interface Building {
  id: string
  name: string
}

/** The buildings and basements of a form's project, as a select offers them. */
export const useBuildings = (engineeringId: () => string | undefined) =>
  loadedFor(engineeringId, async (id) => {
    const { data } = await get<Building[] | undefined>(pathWithId(api.materialUse_base, id))
    return (data ?? []).map(({ id: value, name: label }) => ({ value, label }))
  })

/** The buildings that the project itself names. The one in the header has them with it, also those that were added since the form was opened. */
export function useOwnBuildings(engineeringId: () => string | undefined) {
  const inHeader = computed(() => {
    const { engineeringId: id, engineeringBuildingInfoList } = store.engineerInfo
    return id === engineeringId() && engineeringBuildingInfoList?.length ? engineeringBuildingInfoList : undefined
  })
  const asked = loadedFor(
    () => (inHeader.value ? undefined : engineeringId()),
    async (id) => (await post<Engineering[] | undefined>(api.engineeringInfo_info, { engineeringId: id })).data?.[0]?.engineeringBuildingInfoList ?? [],
  )
  return changedOptions(asked, (buildings) => (inHeader.value ?? buildings).map(({ id: value, buildingName: label }) => ({ value, label })))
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
