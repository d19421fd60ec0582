import { readStorage, writeStorage } from '@/platform/storage'
import { toast } from '@/platform/ui'
import { keep, store, type Engineering } from '@/store'
import { ownerOf } from './interruptedForms'

/** The project that the user has left in this unit. */
export const formerProject = () => readStorage('formerProjects')?.[ownerOf(store.user)]

/**
 * Notes the project that is left: after an ended sign-in, or a look into another business mode, product or unit,
 * nobody looks whether the next log still goes to his site.
 */
export function noteFormerProject() {
  const { engineeringId } = store.engineerInfo
  if (engineeringId) writeStorage('formerProjects', { ...readStorage('formerProjects'), [ownerOf(store.user)]: engineeringId })
}

/** Says that another project takes the current one's place, unless that was only proposed. */
export function tellOfProject({ engineeringName }: Engineering) {
  if (store.engineerInfo.engineeringId && !store.isProjectProposed) toast(`工程已切换为${engineeringName}`, { duration: 3000 })
}

/** Makes the project current that what the user goes on with belongs to, and says so. */
export function turnToProject(project: Engineering, type: string) {
  tellOfProject(project)
  keep('engineerType', type)
  keep('engineerInfo', project)
}
