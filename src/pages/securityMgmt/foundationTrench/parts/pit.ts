import type { FileRecord } from '@/app'
import type { CardStatus } from '@/form/flowTag'
import { ends, type ListedInspection } from '@/components/NoticeLists/listed'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import type { Problem } from '@/form/inspection/problems'

/** A patrol of the foundation pit. */
export interface Pit extends InspectionRecord {
  inspectionId?: string
  /** The rectification that the record was opened for. */
  dataId?: string
  /** "2" while that runs. */
  instanceStatus?: string
  createBy?: string
  createTime?: string
  weatherId?: string
  weatherName?: string
  stopInspection?: string
  checkPhotoList?: FileRecord[]
  problemList: Problem[]
  appPunishment?: string
  whetherPunishment?: string
  score?: number
}

export const isRectifying = ({ instanceStatus }: Pit) => instanceStatus === '2'

/** A record is found by its own id, or by that of a rectification, which some addresses have in its place. */
export function idsOf({ id, dataId, phase }: { id?: string; dataId?: string; phase?: string }) {
  if (phase) return { dataId: id }
  return dataId ? { dataId } : { inspectionId: id }
}

/** A patrol as the list has it. */
export interface PitRow extends ListedInspection {
  teamFlowStatus?: string
  supplierName?: string
}

const phases: Readonly<Record<string, CardStatus>> = {
  start: { text: '待提交', className: 'ready' },
  handle: { text: '待验收', className: 'refuse' },
  audit: { text: '待审核', className: 'refuse' },
}
export function statusOf({ endStatus = '', status, flowStatus = '', teamFlowStatus = '' }: PitRow): CardStatus | undefined {
  if (ends[endStatus]) return ends[endStatus]
  if (flowStatus === 'over' && ['reply', 'review'].includes(teamFlowStatus)) return { text: '已审核', className: 'refuse' }
  return phases[status === '0' ? 'start' : flowStatus]
}
