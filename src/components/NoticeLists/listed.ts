import type { FileRecord } from '@/store'
import type { CardStatus } from '@/form/flowTag'

/** An inspection as the lists of several kinds have it. */
export interface ListedInspection {
  inspectId: string
  typeName?: string
  /** The server's own word about it. */
  dataStatus?: string
  status?: string
  flowStatus?: string
  /** "2" withdrawn, "3" refused. */
  endStatus?: string
  fileInfoList?: FileRecord[] | null
  problemDescriptionList?: string[] | null
  /** What follows, such as "整改对象:", and for whom. */
  rectificationName?: string
  rectificationTeamName?: string
  createTime: string
}

/** By `endStatus`. */
export const ends: Readonly<Record<string, CardStatus>> = {
  '1': { text: '已归档', className: 'success' },
  '2': { text: '已撤销', className: 'refuse' },
  '3': { text: '已拒绝', className: 'refuse' },
}

/** The server's word, once the inspection has come to a good end. */
export const saidAtEnd = ({ dataStatus, flowStatus, endStatus = '' }: ListedInspection) =>
  flowStatus === 'over' && !['2', '3'].includes(endStatus) ? dataStatus : ''
