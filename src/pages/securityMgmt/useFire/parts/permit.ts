import { assign } from '@/common/assign'
import { dayjs } from '@/common/time'
import type { InspectionRecord } from '@/form/inspection/inspectionForm'
import { phaseAsSaid, type Phase } from '@/form/inspection/phase'
import { isOrdered, type Problem } from '@/form/inspection/problems'
import type { FileRecord } from '@/store'

/** The permit for a piece of work with fire. */
export interface Permit extends InspectionRecord {
  fireId?: string
  fireTypeCode?: string
  fireType?: string
  fireLevelCode?: string
  fireLevel?: string
  buildingBasementId?: string
  buildingBasement?: string
  firePart?: string
  supplierId?: string
  supplierName?: string
  supplierFollowUpId?: string
  supplierFollowUpName?: string
  supplierLeaderId?: string
  supplierLeaderName?: string
  contractCode?: string
  fireStartTime?: string
  fireEndTime?: string
  remark?: string
  safetyPersonId?: string
  safetyPersonName?: string
  /** Who puts problems right: "1" the team, "2" the safety officer. */
  followUpType?: string
  fireTeamId?: string
  fireTeamName?: string
  picList?: FileRecord[]
  fireContentList?: (Problem & { flowStatus?: string })[]
  score?: number | string
  /** From where on a handler may return the permit. */
  handleNodeId?: string
}

const levels = [
  { code: '01', name: '一级', days: 1, range: '一天' },
  { code: '02', name: '二级', days: 3, range: '三天' },
  { code: '03', name: '三级', days: 7, range: '七天' },
]

/** The kind's name ends in its level and three more characters. */
export function takeLevel(permit: Permit) {
  const level = levels.find(({ name }) => name === permit.fireType?.slice(-5, -3))
  assign(permit, { fireLevelCode: level?.code ?? '', fireLevel: level?.name ?? '', fireStartTime: '', fireEndTime: '' })
}

/** What is wrong with the permit's time: the more dangerous the work, the shorter it may last. */
export function timeProblem({ fireLevelCode, fireStartTime, fireEndTime }: Permit) {
  const level = levels.find(({ code }) => code === fireLevelCode)
  if (!fireStartTime || !fireEndTime) return undefined
  const days = dayjs(fireEndTime).diff(fireStartTime) / 86_400_000
  if (days <= 0) return '开始时间不能大于等于结束时间'
  return level && days > level.days ? `请选择时间间隔${level.range}之内` : undefined
}

export function takeFollower(permit: Permit) {
  const { followUpType, supplierFollowUpId, supplierFollowUpName, safetyPersonId, safetyPersonName } = permit
  const [fireTeamId, fireTeamName] =
    followUpType === '1' ? [supplierFollowUpId, supplierFollowUpName] : followUpType === '2' ? [safetyPersonId, safetyPersonName] : ['', '']
  assign(permit, { fireTeamId, fireTeamName })
}

/** What a permit loses in another project: the building and the team, and with it whoever follows up for the team. */
export const noPlace = ({ followUpType }: Permit): Partial<Permit> => ({
  ...{ buildingBasementId: '', buildingBasement: '' },
  ...{ supplierId: '', supplierName: '', contractCode: '' },
  ...{ supplierFollowUpId: '', supplierFollowUpName: '', supplierLeaderId: '', supplierLeaderName: '' },
  ...(followUpType === '1' && { followUpType: '', fireTeamId: '', fireTeamName: '' }),
})

/** Only problems that have to be put right know how far that is. */
const rectification = ({ fireContentList }: Permit) => fireContentList?.find(isOrdered)?.flowStatus ?? ''

/** The rectification has a flow of its own, which begins with the one who follows up. */
export const isRectifying = (permit: Permit) => permit.whetherRectification === '1' && ['reply', 'review', 'over'].includes(rectification(permit))

export const phaseOf = (permit: Permit): Phase => (permit.flowStatus === 'over' && rectification(permit) === 'reply' ? 'reply' : phaseAsSaid(permit))
