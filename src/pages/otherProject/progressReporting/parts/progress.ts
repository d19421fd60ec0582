import type { FileRecord } from '@/store'

/** A building or a basement with its plan. */
export interface Place {
  place: string
  totalId: string
}

/** A storey, or another part of a stage. */
export interface Storey {
  name: string
  color?: string
  nodeId?: string
  /** Of a group, whose own parts have to be asked for. */
  taskId?: string
  /** Once it has been reported. */
  acceptanceId?: string
  planFinishDate?: string
  actualFinishDate?: string
  /** Below 0: so many days late. */
  lagDays?: number
  /** "1": the report may come with documents that were signed on the way. */
  isLate?: string
  stageInfoList?: FileRecord[]
  fileInfoList?: FileRecord[]
  lagReason?: string | null
}

export interface Stage {
  infoId: string
  nodeName: string
  name?: string
  underFloorNum?: number | null
  detailVoList?: Storey[] | null
}

/** How a storey is drawn, and what that says. */
export const legend = [
  { color: 'grey', label: '未完成' },
  { color: 'azure', label: '超期' },
  { color: 'green', label: '正常' },
  { color: 'blue', label: '提前' },
  { color: 'red', label: '滞后' },
]

/** Stands for a group whose parts take its place. */
export const isGroup = ({ name }: Storey) => name === 'basic'

export interface Report {
  fileInfoList: FileRecord[]
  finishDate: string
  lagReason: string
  stageInfoList: FileRecord[]
}

export const isLate = ({ finishDate }: Report, { planFinishDate }: Storey) => Boolean(planFinishDate) && finishDate > planFinishDate!.slice(0, 10)

/** What a report lacks, as the user is told. */
export function missingIn(report: Report, storey: Storey) {
  if (!report.fileInfoList.length) return '请上传完成照片'
  if (!report.finishDate) return '请填写完成日期'
  return isLate(report, storey) && !report.lagReason.trim() ? '请填写滞后原因' : undefined
}
