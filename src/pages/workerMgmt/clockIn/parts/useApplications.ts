import { shallowRef, type Ref } from 'vue'
import { api, post } from '@/app'
import { useLoaded } from '@/components/LoadState/useLoaded'
import type { Engineering } from '@/store'
import type { Dispatch, LabourApplication } from './dispatch'

/** The projects that workers can be sent to, and what was applied for at the chosen one. */
export function useApplications(record: Ref<Dispatch>) {
  const projects = shallowRef<Engineering[]>([])
  const project = shallowRef<Engineering>()

  const applications = useLoaded(async (chosen?: Engineering) => {
    project.value = chosen ?? (await firstProject())
    return project.value ? applicationsOf(project.value) : []
  })

  async function firstProject() {
    const { data } = await post<Engineering[] | null>(api.getEngineerAppList, { noPage: true, isTemporaryWorkerSelect: '1' })
    projects.value = data ?? []
    return projects.value[0]
  }

  async function load(chosen?: Engineering) {
    await applications.load(chosen)
    const isOffered = (applyId: unknown) => applications.data.value?.some(({ id }) => id === applyId)
    if (isOffered(record.value.temporaryWorkerApplyId)) return
    // It belongs to another project, and would go out unseen.
    record.value.temporaryWorkerApplyId = ''
    const { data: recent } = await post<string | null>(api.temporaryWorkerAttendanceRecord_getRecentlySignApplyId)
    // The user may have been quicker.
    if (!record.value.temporaryWorkerApplyId && isOffered(recent)) record.value.temporaryWorkerApplyId = recent!
  }

  return { projects, project, applications: applications.data, state: applications.state, load }
}

async function applicationsOf({ engineeringId }: Engineering) {
  const wanted = { engineeringId, isPassApply: '1', isPermissions: '1', isPassApplyNoRegister: '1' }
  return (await post<LabourApplication[] | null>(api.temporaryWorkerManagementApply_getList, { noPage: true, ...wanted })).data ?? []
}
