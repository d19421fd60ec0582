import { toast } from '@/platform/ui'
import { keep, store, type Engineering } from '@/store'

/** Makes the project current that what the user goes on with belongs to, and says so, unless the one before was only proposed. */
export function turnToProject(project: Engineering, type: string) {
  if (store.engineerInfo.engineeringId && !store.isProjectProposed) toast(`工程已切换为${project.engineeringName}`, { duration: 3000 })
  keep('engineerType', type)
  keep('engineerInfo', project)
}
