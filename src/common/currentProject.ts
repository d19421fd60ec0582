import { toast } from '@/platform/ui'
import { keep, store, type Engineering } from '@/store'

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
