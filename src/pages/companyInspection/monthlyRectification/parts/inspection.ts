import { hasUserId, type FileRecord, type FlowFields, type Mode } from '@/app'

/** A problem of a monthly inspection, against a standard of the company. */
export interface Finding {
  inspectionTypeInfoId?: string
  inspectionProjectId?: string
  inspectionProject?: string
  inspectionItemId?: string
  inspectionItem?: string
  inspectionContent?: string
  problemPhotoFileInfoList?: FileRecord[]
  problemDescription?: string
  constructionSite?: string
  responsiblePersonId?: string
  responsiblePersonName?: string
  rectificationPhotoFileInfoList?: FileRecord[]
  reviewOpinion?: string
}

/** The company inspects a project each month. The server plans it; the inspector fills it in. */
export interface Inspection extends FlowFields {
  id: string
  /** What its flow knows it by. */
  inspectionRectificationChargeId?: string
  engineeringId?: string
  engineeringName?: string
  inspectTypeName?: string
  inspectTypeCode?: string
  inspectorName?: string
  inspectorId?: string
  planInspectDate?: string
  actualInspectionDate?: string
  rectificationDeadline?: string
  status?: string | number
  endStatus?: string
  currentUserId?: string
  responsiblePersonId?: string
  updateTime?: string
  recoverList: Finding[]
}

const isUnsent = ({ status }: Inspection) => String(status) === '0'

export function modeOf(inspection: Inspection, pending: boolean): Mode {
  const { flowStatus, inspectorId, currentUserId } = inspection
  if (!pending) return 'detail'
  if ((isUnsent(inspection) || !flowStatus || flowStatus === 'start') && hasUserId(inspectorId)) return 'edit'
  return !isUnsent(inspection) && flowStatus !== 'over' && hasUserId(currentUserId) ? 'handle' : 'detail'
}

export const titleOf = ({ flowStatus, ...inspection }: Inspection) =>
  !flowStatus && isUnsent({ ...inspection, flowStatus }) ? '检查整改' : flowStatus === 'handle' ? '整改回复' : '整改复核'
