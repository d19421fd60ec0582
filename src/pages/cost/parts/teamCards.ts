/*
 * Builds the card layout for a list of declarations. A payment shows its month, phase and period,
 * a settlement its contract, and both name the people involved. They share one footer, where
 * statusOf works out the tag for each row.
 */
import { cardLayout, parseTime } from '@/app'
import type { Kind } from './declaration'
import { statusOf, type Listed } from './status'
import { isEmployee } from './teamRows'

/**
 * isEmployee is asked inside the function, not when the module loads, so the tag follows the user
 * who is signed in when it is drawn.
 */
const footer = { textProp: 'createTime', parseTime: '{y}-{m}-{d} {h}:{i}', textFun: (row: Listed) => statusOf(row, isEmployee()) } as const

export const cardOf = ({ isPayment, texts }: Kind) =>
  isPayment
    ? cardLayout<Listed>({
        header: { textFun: ({ selectDate, phase }) => `${parseTime(selectDate, '{y}年{m}月') ?? ''}${phase ?? ''}期进度款申报`, icon: true },
        content: {
          list: [
            { label: '班组名称', valueProp: 'supplierName' },
            { label: '进度款起止日期', valueFun: ({ startDate, endDate }) => `${startDate ?? ''}~${endDate ?? ''}` },
            {
              label: '进度确认人/编制人',
              // With neither person known, this reads just "/".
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
            { label: '班组名称', valueProp: 'supplierName' },
            { label: '合同编号', valueProp: 'contractCode' },
            { label: texts.confirmer, valueProp: 'progressConfirmationBy' },
            { label: '编制人', valueProp: 'preparedBy' },
          ],
        },
        footer,
      })
