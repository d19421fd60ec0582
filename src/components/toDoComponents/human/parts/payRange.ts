import { assign } from '@/common/assign'
import { toast } from '@/platform/ui'

/** Stored as one text, such as "5000-8000", and entered as two amounts. */
export interface PayRange {
  salary: string
  salaryStart?: number | string | null
  salaryEnd?: number | string | null
}

export function splitRange(range: PayRange) {
  if (!range.salary) return
  const [start, end] = range.salary.split('-')
  assign(range, { salaryStart: start, salaryEnd: end, ...(!end && { salary: '' }) })
}

const isSet = (amount: unknown) => Boolean(amount) || amount === 0

/** After a change of one of the amounts: that one goes when the range is upside down. */
export function joinRange(range: PayRange, changed: 'salaryStart' | 'salaryEnd') {
  if (isSet(range.salaryStart) && isSet(range.salaryEnd) && Number(range.salaryStart) > Number(range.salaryEnd)) {
    toast('起始金额不能大于结束金额')
    range[changed] = null
  }
  const { salaryStart, salaryEnd } = range
  range.salary = isSet(salaryStart) && isSet(salaryEnd) ? `${salaryStart}-${salaryEnd}` : ''
}
