import { readStorage, writeStorage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { keep, store, type Engineering } from '@/store'
import { addressOf, lastKept, leadNoMoreTo, ownerOf } from './interruptedForms'

/** The projects that the user has left in this unit, the last one first. */
export const formerProjects = () => readStorage('leftProjects')?.[ownerOf(store.user)] ?? []

/** The one that he has left last of those that he can choose from: each business mode has its own. */
export const formerProject = (offered: readonly Engineering[]) =>
  formerProjects().flatMap((id) => offered.filter(({ engineeringId }) => engineeringId === id))[0]

/**
 * Notes the project that is left: after an ended sign-in, or a look into another business mode, product or unit,
 * nobody looks whether the next log still goes to his site.
 */
export function noteFormerProject() {
  const { engineeringId } = store.engineerInfo
  if (!engineeringId) return
  const left = [engineeringId, ...formerProjects().filter((id) => id !== engineeringId)]
  writeStorage('leftProjects', { ...readStorage('leftProjects'), [ownerOf(store.user)]: left })
}

/** Says that another project takes the current one's place, unless that was only proposed. */
export function tellOfProject({ engineeringName }: Engineering) {
  if (store.engineerInfo.engineeringId && !store.isProjectProposed) toast(`工程已切换为${engineeringName}`, { duration: 3000 })
}

/** Makes a project current that the user has picked. */
export function setProject(project: Engineering) {
  store.isProjectProposed = false
  keep('engineerInfo', project)
}

/** Makes the project current that what the user goes on with belongs to, and says so. */
export function turnToProject(project: Engineering, type: string) {
  if (project.engineeringId === store.engineerInfo.engineeringId) return
  store.isProjectProposed = false
  tellOfProject(project)
  keep('engineerType', type)
  keep('engineerInfo', project)
}

/** The page of the form to which a start or a sign-in leads back, with its project in the header. */
export function returnToKept() {
  const { page, project, projectType } = lastKept() ?? {}
  if (!page) return
  if (project!.engineeringId) turnToProject(project!, projectType!)
  // Those below it aren't there any more.
  leadNoMoreTo((other) => JSON.stringify(other) !== JSON.stringify(page))
  return addressOf(page)
}
