import { watch, type Ref } from 'vue'
import * as api from '@/api'
import { post } from '@/common/request'
import { store } from '@/store'
import { loadedFor } from '../dictionaryOptions'
import type { SelectOption } from '../rows'

interface Team {
  supplierId: string
  supplierName: string
}
interface Taker {
  engineeringId?: string
  assignDeptId?: string
  teamId: string
  teamName: string
}
interface Form {
  record: Ref<Taker>
  editable: Ref<boolean>
  propose(...names: string[]): void
}

const isOutside = () => store.user.userInfo?.person?.attributionStatus === '2'

/** For whom the user may take material: outside people for their own teams, the group's staff for the project's department. */
async function teamsOf(engineeringId: string): Promise<SelectOption[]> {
  if (isOutside()) {
    const { data } = await post<Team[] | undefined>(api.listTeamUserVo, { engineeringId, userId: store.user.userId, noPage: true })
    return [...new Map((data ?? []).map(({ supplierId, supplierName }) => [supplierId, supplierName]))].map(([value, label]) => ({ value, label }))
  }
  const { data } = await post<{ assignDeptId?: string; assignDeptName?: string }[] | undefined>(api.engineeringInfo_info, { engineeringId, noPage: true })
  const { assignDeptId, assignDeptName = '' } = data?.[0] ?? {}
  return assignDeptId ? [{ value: assignDeptId, label: assignDeptName }] : []
}

/** The teams that a record's project offers. Who has only one finds it chosen. */
export function useTeams({ record, editable, propose }: Form) {
  const offered = loadedFor(() => (editable.value ? record.value.engineeringId : undefined), teamsOf)

  // A team stays where the next project has it too.
  let latest = ''
  watch(
    () => record.value.teamId,
    (id) => void (latest = id || latest),
    { flush: 'sync' },
  )
  watch(offered, (teams) => {
    if (!teams.length) return
    if (!isOutside()) record.value.assignDeptId = String(teams[0]!.value)
    const only = isOutside() && teams.length === 1 ? teams[0] : undefined
    // A draft may name a team that its user has left since.
    const team = only ?? (record.value.teamId ? undefined : teams.find(({ value }) => value === latest))
    if (team) Object.assign(record.value, { teamId: String(team.value), teamName: team.label })
    propose('assignDeptId', ...(team ? ['teamId', 'teamName'] : []))
  })
  return offered
}
