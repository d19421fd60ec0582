import { cardLayout, parseTime } from '@/app'
import type { CardStatus } from '@/components/KCard/cardLayout'
import type { Declaration, Kind } from './declaration'
import { isEmployee } from './teamRows'

export interface Listed extends Declaration {
  createTime: string
  /** "0" under way, "1" archived, "2" withdrawn, "3" refused. */
  endStatus: string
}

/** How far a declaration is. People from outside are told less. */
export function statusOf(declaration: Partial<Listed>, employee = isEmployee()): CardStatus | undefined {
  const { state, endStatus, processNode = '', progressConfirmationTime, progressConfirmationHandledBy } = declaration
  const waiting = (text: string, outside = '审批中') => ({ text: employee ? text : outside, className: 'ready' }) as const
  if (state === '0') return { text: '待提交', className: 'ready' }
  if (endStatus === '2') return { text: '已撤销', className: 'cancel' }
  if (endStatus === '3') return { text: '已拒绝', className: 'refuse' }
  if (processNode === '1') {
    const isConfirmed = progressConfirmationTime && !progressConfirmationHandledBy
    return isConfirmed ? waiting('待编制') : waiting('待进度确认', '进度确认中')
  }
  if (endStatus === '0' && processNode !== '4') return waiting('待审批')
  if (endStatus === '1') return { text: '已归档', className: 'success' }
}

const footer = { textProp: 'createTime', parseTime: '{y}-{m}-{d} {h}:{i}', textFun: (row: Listed) => statusOf(row) } as const

export const cardOf = ({ isPayment }: Kind) =>
  isPayment
    ? cardLayout<Listed>({
        header: { textFun: ({ selectDate, phase }) => `${parseTime(selectDate, '{y}年{m}月') ?? ''}${phase}期进度款申报`, icon: true },
        content: {
          list: [
            { label: '班组名称', valueProp: 'supplierName' },
            { label: '进度款起止日期', valueFun: ({ startDate, endDate }) => `${startDate ?? ''}~${endDate ?? ''}` },
            {
              label: '进度确认人/编制人',
              valueFun: ({ progressConfirmationBy, preparedBy }) => `${progressConfirmationBy ?? ''}/${preparedBy ?? ''}`,
            },
          ],
        },
        footer,
      })
    : cardLayout<Listed>({
        header: { textFun: () => '结算款申报', icon: true },
        content: {
          list: [
            { label: '合同编号', valueProp: 'contractCode' },
            { label: '进度确认人', valueProp: 'progressConfirmationBy' },
            { label: '编制人', valueProp: 'preparedBy' },
          ],
        },
        footer,
      })
