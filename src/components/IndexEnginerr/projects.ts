import { computed } from 'vue'
import * as api from '@/api'
import { formerProject, noteFormerProject, tellOfProject } from '@/common/currentProject'
import { menuTypes, type EngineerType } from '@/common/options'
import { postShared } from '@/common/sharedAnswers'
import { keep, store, type Engineering } from '@/store'

/** The business modes that the user's menu has entries for. Not found out by each page anew: a menu has hundreds. */
export const modes = computed(() => {
  const held = menuTypes(store.user.appMenuList ?? [])
  return held.length ? held : (['0'] as const)
})

/** Every page shows the current project, and needs its list for that. */
export const loadProjects = (mode: EngineerType) => (mode === '1' ? requestSecondTier() : requestOwn())

const requestOwn = async () => (await postShared<Engineering[] | undefined>(api.getEngineerAppList, { noPage: true })).data ?? []

async function requestSecondTier() {
  const { data } = await postShared<SecondTierProject[] | undefined>(api.sProjectRecord_page, {
    noPage: true,
    status: '1',
    endStatusList: [0, 1],
    constructionStatusList: ['1', '2', '3', '4', '5', '6'],
    endStatus: '1',
  })
  return (data ?? []).map(asEngineering)
}

type SecondTierProject = { id: string } & Record<string, unknown>

/** Second-tier projects come with "projectName" for "engineeringName" and so on; they get both. */
export function asEngineering(record: SecondTierProject): Engineering {
  const renamed = Object.entries(record)
    .filter(([field]) => field.includes('project'))
    .map(([field, value]) => [field.replace('project', 'engineering'), value])
  return { ...record, ...Object.fromEntries(renamed), engineeringId: record.id }
}

/** Makes sure that the current project is one of the present business mode, and returns those there are. */
export async function settleProject() {
  const { engineerType, user } = store
  const list = await loadProjects(engineerType as EngineerType)
  // The user may have changed the mode or signed out meanwhile.
  if (engineerType !== store.engineerType || user.token !== store.user.token) return list
  const { engineeringId } = store.engineerInfo
  const current = engineeringId && list.find((project) => project.engineeringId === engineeringId)
  if (current) {
    // They are set up while the project is under way, and who has only this one can't choose it anew.
    const { engineeringBuildingInfoList, qrCode, assignDeptId } = current
    keep('engineerInfo', { ...store.engineerInfo, engineeringBuildingInfoList, qrCode, assignDeptId })
  } else {
    const next = formerProject(list) ?? list[0]
    noteFormerProject()
    // The current one has ended, or its user has been given others: he would write the next log for the wrong site.
    if (next) tellOfProject(next)
    store.isProjectProposed = true
    keep('engineerInfo', next ?? {})
  }
  return list
}
