import { computed, shallowRef, type Ref } from 'vue'
import { api, assign, post } from '@/app'
import { useLoaded } from '@/components/LoadState/useLoaded'
import type { Engineering } from '@/store'
import type { Dispatch, LabourApplication } from './dispatch'

/** The projects that workers can be sent to, and what was applied for at the chosen one. */
export function useApplications(record: Ref<Dispatch>) {
  const projects = shallowRef<Engineering[]>([])
  const project = computed(() => projects.value.find(({ engineeringId }) => engineeringId === record.value.engineeringId))

  let asking: Promise<Engineering[]> | undefined
  /** The list of applications and a tap on the project wait for the same answer. After a failure either asks again. */
  async function loadProjects() {
    if (!projects.value.length) projects.value = await (asking ??= projectsWithWork().finally(() => (asking = undefined)))
    return projects.value
  }

  const applications = useLoaded(async () => {
    await loadProjects()
    if (!project.value) record.value.engineeringId = projects.value[0]?.engineeringId
    return project.value ? applicationsOf(project.value) : []
  })

  async function load() {
    await applications.load()
    const isOffered = (applyId: unknown) => applications.data.value?.some(({ id }) => id === applyId)
    if (isOffered(record.value.temporaryWorkerApplyId)) return
    record.value.temporaryWorkerApplyId = ''
    const { data: recent } = await post<string | undefined>(api.temporaryWorkerAttendanceRecord_getRecentlySignApplyId)
    // The user may have chosen an application before the answer came.
    if (!record.value.temporaryWorkerApplyId && isOffered(recent)) record.value.temporaryWorkerApplyId = recent!
  }

  function chooseProject({ engineeringId }: Engineering) {
    // The application of the former project would be sent unseen, also when the new list doesn't come.
    assign(record.value, { engineeringId, temporaryWorkerApplyId: '' })
    return load()
  }

  return { projects, loadProjects, project, applications: applications.data, state: applications.state, load, chooseProject }
}

const projectsWithWork = async () => (await post<Engineering[] | undefined>(api.getEngineerAppList, { noPage: true, isTemporaryWorkerSelect: '1' })).data ?? []

async function applicationsOf({ engineeringId }: Engineering) {
  const wanted = { engineeringId, isPassApply: '1', isPermissions: '1', isPassApplyNoRegister: '1' }
  return (await post<LabourApplication[] | undefined>(api.temporaryWorkerManagementApply_getList, { noPage: true, ...wanted })).data ?? []
}
