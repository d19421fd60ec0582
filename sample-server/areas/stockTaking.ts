/*
 * Serves stock-takings of warehouse and site through one set of records, with `calculationType`
 * choosing the flow and the title of each. Sample lines start from stored stock and may add a
 * counted quantity, from which the variance and the usage are worked out. Both flows have the same
 * two nodes, a count and then an approval, and each save path is tied to the steps that may use
 * it. Records and the flows defined under the two codes meet in `flowCode`, so those codes must
 * stay the same in both places.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { storedAs } from '../data/stock'
import { approval, area, by, day, defineFlow, newId, pdf, person, projects, records, sent, task, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringCode } = projects[0]!

/**
 * Without a count the line stays as it is stored. The test is for `undefined` and not for a falsy
 * value, so a count of 0, as for Φ20 below, still gets its variance and usage.
 */
const listing = (name: string, calculationQuantity?: number) => {
  const line = { ...storedAs(name), calculationListingId: newId() }
  if (calculationQuantity === undefined) return line
  // Counted less held, so the variance is negative when less was found than the inventory says.
  const varianceQuantity = cal.accSub(calculationQuantity, line.inventoryQuantity)
  const usedQuantity = cal.accSub(line.receivingQuantity, calculationQuantity)
  return { ...line, calculationQuantity, varianceQuantity, usedQuantity }
}
const rebar = (size: number) => `热轧带肋钢筋 HRB400E Φ${size}`
/** Stock-takings are made on a PC. */
const calculation = (calculationType: '1' | '2', calculationListingList: object[], more: object = {}) => ({
  calculationType,
  calculationDate: day(1),
  engineeringId,
  engineeringName,
  engineeringCode,
  stockmanBy: '云材广',
  stockmanById: person('云材广').userId,
  fileInfoList: [],
  calculationListingList,
  ...more,
})

const counters = () => [task('盘点', by.people('云材广', '李建军')), approval('项目经理审核', by.people('周明远'))]

for (const [code, name] of Object.entries({ p_calculation_warehouse: '仓储盘点', p_calculation_scene: '现场盘点' }))
  defineFlow(code, { name, nodes: counters() })

const rows: Body[] = [
  { ...calculation('1', [], { fileInfoList: [pdf] }), createBy: '李建军' },
  { ...calculation('2', [listing(rebar(8))]), createBy: '李建军' },
  sent(calculation('1', [listing(rebar(10)), listing(rebar(12)), listing(rebar(16))]), '周明远'),
  sent(calculation('2', [listing(rebar(18), 250), listing(rebar(20), 0)], { calculationDate: day(-1) }), '周明远', 1),
  sent(calculation('1', [listing(rebar(22), 9.25)], { calculationDate: day(-30), createTime: `${day(-30)} 08:40:00` }), '周明远', 2),
]

export default area(
  records({
    id: 'calculationId',
    list: api.calculation_getList,
    detail: api.calculation_getInfo,
    save: { [api.calculation_addOrEdit]: ['发起人'], [api.calculation_addOrEditCalculationListing]: ['盘点', '项目经理审核'] },
    reply: 'record',
    flowCode: ({ calculationType }) => (calculationType === '1' ? 'p_calculation_warehouse' : 'p_calculation_scene'),
    title: ({ calculationType }) => (calculationType === '1' ? '仓储盘点' : '现场盘点'),
    // Splits the list in two: `endStatus` 1 gives the finished ones, while anything else, a
    // missing value included, gives those not yet finished.
    filter: (row, body) => row.engineeringId === body.engineeringId && (row.flowStatus === 'over') === (Number(body.endStatus) === 1),
    view: ({ taskHandledById }) => ({ nextStepPersonId: taskHandledById }),
    // New lines get an id on saving; `||=` leaves an existing id alone, so a line can still be
    // recognised after a second save.
    changed: (record) => record.calculationListingList?.forEach((line: Body) => (line.calculationListingId ||= newId())),
    rows,
  }),
)
