import { api, post } from '@/app'
import { setProject } from '@/common/currentProject'
import { asEngineering } from '@/components/IndexEnginerr/projects'
import type { Invoicing } from './invoicing'

interface Copied {
  source: Invoicing
  /** The source's project is the current one now. */
  hasProject: boolean
}
let copied: Copied | undefined

/** Lays an application out for the next new one to begin with. */
export async function copy(source: Invoicing) {
  const { companyId, engineeringId: projectId } = source
  const { data } = await post<{ id: string }[] | undefined>(api.sProjectRecord_selectPage, { companyId, isBindContract: 1, perm: '0', projectId })
  const project = data?.[0]
  if (project) setProject(asEngineering(project))
  copied = { source, hasProject: Boolean(project) }
}

export function takeCopied() {
  const taken = copied
  copied = undefined
  return taken
}
