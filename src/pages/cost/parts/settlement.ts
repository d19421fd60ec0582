import * as api from '@/api'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { percentOf, rowsFrom } from '@/components/AmountGrid/amounts'
import type { Kind } from './declaration'

/** What a team is still paid when it has left the site. */
export const settlement: Kind = {
  isPayment: false,
  title: '结算款申报',
  submittedTitle: '班组结算款',
  formCode: 'c_construction_team_settlement_amount_declaration',
  businessType: '2',
  page: '/pages/cost/teamSettle/add',
  list: api.teamSettle_list,
  load: api.teamSettle_detail,
  add: api.teamSettle_add,
  upload: api.teamSettle_upload,
  approveUpload: api.teamSettle_upload_audit,
  prepare: api.teamSettle_pre,
  approvals: ['5', '6', '99'],
  rewardRow: 3,
  texts: {
    confirmation: '完工退场确认',
    confirmer: '完工退场确认人',
    confirmBy: '要求确认完成日期',
    proof: '竣工退场申请表',
    preparation: '结算款编制',
    amounts: '结算款明细',
    noProject: '工作台未选择工程',
  },
  rules: {
    types: { E: 1, F: 2 },
    shorten: cal.toFixedReg,
    // The last declaration was a payment: its amounts stand in the order of payments, and three of them have no counterpart here.
    rows: [
      { category: 1, B: '剩余合同内产值(元)', b: 'A1 = C - B', prop: 'productiveValue', A: '上期合同内产值（元）', preProp: 'productiveValue' },
      { category: 1, B: '剩余合同外产值(元)', b: 'A2 = C2 - B2', prop: 'payablesAgencyFee', A: '上期合同内产值支付比例（%）', preProp: 'paymentProportion' },
      { category: 1, B: '剩余应扣代工费(元)', b: 'A3', prop: 'deductAgencyFee', A: '上期计算应付进度款（元）', preProp: 'calculationPayables' },
      { category: 1, B: '剩余奖罚扣款(元)', b: 'A4', prop: 'rewardsFines', A: '上期合同外产值（元）', preProp: 'payablesAgencyFee', E: '0', F: '0' },
      {
        category: 1,
        B: '结算合同内产值(元)',
        b: 'C',
        prop: 'settlementProductiveValue',
        A: '上期合同外产值支付比例（%）',
        preProp: 'payablesAgencyFeeApplyRate',
      },
      {
        category: 1,
        B: '结算合同内产值支付比例(%)',
        b: 'n',
        prop: 'paymentProportion',
        A: '上期计算合同外产值应付进度款（元）',
        preProp: 'calculationPayablesAgencyFee',
      },
      { category: 1, B: '计算应付结算款(元)', b: 'C1 = C * n / 100', prop: 'calculationPayables', A: '上期应扣代工费（元）', preProp: 'deductAgencyFee' },
      { category: 1, B: '结算合同外产值(元)', b: 'C2', prop: 'settlementPayablesAgencyFee', A: '上期奖罚扣款（元）', preProp: 'rewardsFines' },
      { category: 1, B: '结算合同外产值支付比例(%)', b: 'm', prop: 'payablesAgencyFeeApplyRate', A: '上期应付进度款（元）', preProp: 'payables' },
      { category: 1, B: '计算合同外产值应付结算款(元)', b: 'C3 = C2 * m / 100', prop: 'calculationPayablesAgencyFee', A: '', preProp: '' },
      ...[
        { B: '结算累计应扣代工费(元)', b: 'C4= B4 + A3', prop: 'deductAgencyFee', A: '累计至上期产值（元）', preProp: 'productiveValue', a: 'B' },
        { B: '结算累计奖罚扣款(元)', b: 'C5= B5 + A4', prop: 'rewardsFines', A: '累计至上期计算应付进度款（元）', preProp: 'calculationPayables', a: 'B1' },
        { B: '应付结算款(元)', b: 'C0= C1 + C3 - C4 + C5', prop: 'payables', A: '累计至上期合同外产值（元）', preProp: 'payablesAgencyFee', a: 'B2' },
        {
          B: '质量保证金(元)',
          b: 'Cq= C - C1 + C2 - C3',
          prop: 'qualityGuaranteeDeposit',
          A: '累计至上期计算合同外产值应付进度款（元）',
          preProp: 'calculationPayablesAgencyFee',
          a: 'B3',
        },
        { B: '', b: '', prop: '', A: '累计至上期应扣代工费（元）', preProp: 'deductAgencyFee', a: 'B4' },
        { B: '', prop: '', A: '累计至上期奖罚扣款（元）', preProp: 'rewardsFines', a: 'B5' },
      ].map((row) => ({ category: 2 as const, placeholder: '0', ...row })),
      { category: 2, B: '', prop: '', A: '累计至上期应付进度款（元）', preProp: 'payables', a: 'B0' },
    ],
    formulas: [
      { row: 6, after: [4, 5], value: (now) => percentOf(now(4), now(5)) },
      { row: 9, after: [7, 8], value: (now) => percentOf(now(7), now(8)) },
      { row: 10, after: [2], value: (now, before) => numAdd(before(14), now(2)) },
      { row: 11, after: [3], value: (now, before) => numAdd(before(15), now(3)) },
      { row: 12, after: rowsFrom(2, 9), value: (now) => numAdd(now(6), now(9), -now(10), now(11)) },
      { row: 13, after: rowsFrom(4, 9), value: (now) => numAdd(now(4), -now(6), now(7), -now(9)) },
      { row: 0, after: [4], value: (now, before) => numAdd(now(4), -before(10)), isExact: true },
    ],
  },
}
