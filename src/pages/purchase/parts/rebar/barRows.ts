import type { Row } from '@/app'
import type { BarCount } from '@/store'

/** What the weight of bars follows from, besides their number. `BarLength` takes the length. */
export const barRows = [
  { label: '直径(mm)', field: 'diameter', control: 'number', precision: 3, min: 0, required: true },
  { label: '长度(m)', field: 'length', required: true },
] satisfies Row<BarCount>[]
