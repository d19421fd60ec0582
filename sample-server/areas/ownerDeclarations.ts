import * as api from '@/api'
import { contractOf } from '../data/contracts'
import { keepAmounts, lastAmounts } from '../data/declarations'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, now, pdf, records, sent, task, type Body } from '../kit'

/** `processNode` and `processPhase` by the flow's nodes. */
const places: Record<string, [node: string, phase: string]> = {
  发起人: ['0', '0'],
  进度确认: ['1', '0'],
  确认审核: ['1', '1'],
  项目申报: ['1', '2'],
  公司审批: ['2', '3'],
  甲方确认: ['3', '4'],
}

function changed(record: Body) {
  keepAmounts(record)
  const node = waitingNode(record)
  if (!node && !record.processInstanceId) return
  const [processNode, processPhase] = places[node ?? ''] ?? ['4', '5']
  const isConfirming = node === '进度确认' || node === '确认审核'
  Object.assign(record, {
    state: '1',
    processNode,
    processPhase,
    processFlowStatus: record.flowStatus,
    progressConfirmationHandledBy: isConfirming ? record.taskHandledById : '',
    ...(isConfirming && { progressConfirmationTime: node === '确认审核' ? now() : '' }),
  })
}

const declaring = [
  task('项目申报', by.people('韩预珍')),
  approval('公司审批', by.people('赵铁柱')),
  task('甲方确认', by.people('周明远'), { phase: 'firstComfirm' }),
]

const fields = ['productiveValueTotal', 'confirmVisa', 'productiveValue', 'paymentProportion', 'receivables', 'fine', 'agencyCollection', 'actualProceeds']
/** An entry for each column that is filled so far. */
const entries = (columns: number, category: string, ...figures: number[]) =>
  Array.from({ length: columns }, (_, index) => ({
    category,
    type: String(index + 1),
    ...Object.fromEntries(fields.map((field, place) => [field, figures[place]])),
  }))

const declaration = (place: number, more: object = {}) => ({
  ...contractOf(place),
  state: '0',
  architectureUnit: '杭州云湖置业有限公司',
  supervisionUnit: '浙江求实工程监理有限公司',
  constructionUnit: '示例建设集团有限公司',
  preparedBy: '韩预珍',
  preparedCompleteDate: day(4),
  files: [pdf],
  unionContractStatus: '0',
  unionDetailList: [],
  ...more,
})
const jointVenture = {
  unionContractStatus: '1',
  winningBidPrice: 86_000_000,
  unionContractAccumulativeAmount: 60_000_000,
  unionContractAccumulativeUnAmount: 26_000_000,
  unionDetailList: [
    {
      architectureUnitName: '示例建设集团有限公司',
      contractGroupName: '滨江大道综合改造工程施工总承包合同（牵头人部分）',
      unitContractAmount: 40_000_000,
      accumulativeBeforeCurrentActualProceeds: 8_000_000,
    },
    { architectureUnitName: '浙江恒通市政园林工程有限责任公司', contractGroupName: '景观绿化及附属设施工程施工合同', unitContractAmount: null },
  ],
}
const payment = (place: number, phase: number, more: object = {}) =>
  declaration(place, {
    ...{ declareType: '进度款', declareTypeCode: '1', phase, startDate: day(30 * (phase - 4)), endDate: day(30 * (phase - 3)) },
    ...{ progressConfirmationBy: '李建军', requirementConfirmationCompleteDate: day(2), scheduleFiles: [] },
    ...more,
  })
const prepared = { outputValueFileInfoList: [pdf], preparedTime: day(-2), scheduleFiles: [pdf], preparedRemark: '地下室结构已全部完成' }

const all = [
  ...entries(4, '1', 800_000, 20_000, 820_000, 80, 656_000, 0, 1_000, 655_000),
  ...entries(4, '2', 800_000, 20_000, 820_000, 0, 656_000, 0, 1_000, 655_000),
]
const payments: Body[] = [
  sent(payment(0, 1, { ...prepared, declarationDetails: all }), '李建军', 5),
  sent(payment(0, 2), '李建军'),
  sent(payment(1, 1, prepared), '李建军', 2),
  sent(payment(2, 1, { ...prepared, ...jointVenture, declarationDetails: entries(2, '1', 1000, 0.01, 1000.01, 80, 800.01, 0, 0, 800.01) }), '李建军', 4),
  // Begun at a PC, which has worked nothing out.
  sent({ ...payment(3, 1), declareType: '预付款', declareTypeCode: '0', declarationDetails: entries(1, '1', 1000, 0, 0, 30, 0, 0, 0, 0) }, '李建军', 2),
]
const settlements: Body[] = [
  sent(declaration(0), '李建军'),
  sent(declaration(1, { ...prepared, declarationDetails: entries(1, '1', 900_000, 20_000, 920_000, 97, 892_400, 500, 0, 891_900) }), '李建军', 1),
  sent(declaration(2, { ...prepared, ...jointVenture, declarationDetails: entries(2, '1', 900_000, 0, 900_000, 97, 873_000, 0, 0, 873_000) }), '李建军', 2),
]

export default area(
  records({
    changed,
    detail: api.aProgress_detail,
    save: [api.aProgress_add, api.aProgress_edit, api.aProgress_upload, api.aProgress_upload_audit],
    flowCode: 'c_first_party_progress_payment_declaration',
    title: ({ engineeringName, declareType, phase }) => `甲方${declareType}：${engineeringName}第${phase}期`,
    flow: {
      name: '甲方进度款申报',
      nodes: [task('进度确认', by.people('李建军')), approval('确认审核', by.people('周明远')), ...declaring],
    },
    view: (record) => ({ previousIssueDeclarationDetails: lastAmounts(payments, record) }),
    rows: payments,
  }),
  records({
    changed,
    detail: api.aSettle_detail,
    save: [api.aSettle_add, api.aSettle_edit],
    flowCode: 'c_first_party_settlement_amount_declaration',
    title: ({ engineeringName }) => `甲方结算款：${engineeringName}`,
    flow: { name: '甲方结算款申报', nodes: declaring },
    view: (record) => ({ progressPaymentDeclarationDetails: lastAmounts(payments, record) }),
    rows: settlements,
  }),
  { [api.cDeclarationProductiveDetail_getCDeclarationProductiveDetailList]: ({ businessTypeCode }) => ({ isHaveDetail: businessTypeCode.includes('1-') }) },
)
