import * as api from '@/api'
import { goesOnIn } from '../flow/secondFlow'
import { approval, area, by, defineFlow, pdf, projectOf, records, sent, task, type Body } from '../kit'

const application = (place: number, currentInvoiceAmount: number, more: object = {}) => {
  const project = projectOf(place)
  return {
    ...project,
    contractCode: `ZB-2023-${place + 1}01`,
    contractSubordinateId: '',
    contractName: `${project.engineeringFullName}施工总承包合同`,
    architectureUnitName: '杭州云湖置业有限公司',
    riskInfoList: [{ isClose: '1', level: '1', levelName: '重大风险', riskReason: '建设单位逾期付款超过 90 天' }],
    fileInfoList: [pdf],
    receiptsPhase: '质保金',
    periods: '第 2 期',
    currentInvoiceAmount,
    settlement: '0',
    receivableAmount: 1_860_000,
    cumulativeAmountInvoice: 620_000,
    notMakeInvoiceAmount: 1_240_000,
    invoiceTypeName: '增值税专用发票',
    addedTax: '9%',
    addedMethod: '一般计税',
    invoiceName: '杭州云湖置业有限公司',
    identificationNumber: '91330106MA2AAAAA0X',
    bank: '中国工商银行杭州西湖支行',
    accountOpeningAnAccount: '1202020019900088888',
    address: '浙江省杭州市西湖区云湖路 1 号',
    remark: '',
    ...more,
  }
}

defineFlow('f_proceeds_guarantee', { name: '质保金开票', nodes: [approval('财务审批', by.finance('财务审批'))] })
defineFlow('f_proceeds_guarantee_handle', {
  name: '质保金开票办理',
  nodes: [task('开具发票', by.finance('开具发票')), approval('申请人确认', by.initiator, { phase: 'confirm' })],
})

const title = ({ engineeringName }: Body) => `${engineeringName}质保金开票`

export default area(
  records({
    detail: api.getFProceedsGuarantee,
    save: api.fProceedsGuarantee_saveOrUpdateFProceedsGuarantee,
    id: 'guaranteeId',
    flowCode: () => 'f_proceeds_guarantee',
    title,
    /** What has been approved is issued in a flow of its own. */
    changed: goesOnIn('f_proceeds_guarantee_handle', (record) => ({ title: title(record), businessId: record.guaranteeId })),
    rows: [
      application(0, 310_000),
      sent(application(0, 310_000)),
      sent(application(2, 1_240_000.5, { remark: '发票请寄至建设单位财务部，收件人见附件。' }), '李建军', 1),
    ],
  }),
)
