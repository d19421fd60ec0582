import type { FileRecord, FlowFields } from '@/app'

/** A problem that a site can't solve by itself. */
export interface Problem extends FlowFields {
  id: string
  state: string | number
  source?: number
  engineeringId: string
  engineeringName: string
  remark: string
  /** "1" when nobody is to know who told it. */
  anonymityFlag: string
  problemPhotos: FileRecord[]
  fileInfoList: FileRecord[]
  createBy: string
  createTime: string
  supplierName: string
  // How those along the production line have dealt with it.
  projectProduction?: Decision
  projectManager?: Decision
  projectManagementDepartment?: Decision
  projectManagementCenter?: Decision
  groupGeneralManager?: Decision
}

/** "1" solved, "6" passed up, "0" neither. */
type Decision = '0' | '1' | '6' | ''

const line = ['projectProduction', 'projectManager', 'projectManagementDepartment', 'projectManagementCenter', 'groupGeneralManager'] as const

/** The field for the decision that is due; nothing at other nodes. */
export const decisionField = ({ flowStatus }: Problem) => line.find((node) => node === flowStatus)

export const decisionOf = (auditStatus = ''): Decision => (auditStatus === '1' || auditStatus === '6' ? auditStatus : '0')
