/*
 * Serves requests to invoice the retention money that an owner still holds back. Each record joins
 * the contract at a place in the list, the state of its retention and the bank account of the
 * owner. A request runs through two flows: the approval defined first, and after it the one in
 * which the invoice is issued and the applicant confirms.
 */
import * as api from '@/api'
import { accountOf } from '../data/accounts'
import { ownerContractOf, ownerContracts, retentionOf } from '../data/contracts'
import { goesOnIn } from '../flow/secondFlow'
import { approval, area, by, defineFlow, pdf, records, sent, task, type Body } from '../kit'

/** Asks to bill a part of what the owner still keeps back, or all of it. */
const application = (place: number, part?: number, more: object = {}) => {
  // Without a part the record bills what is open and has settlement 1; with 310,000 it bills that
  // and has 0.
  const { receivable, received, open } = retentionOf(place)
  const { firstPartyName, taxpayerIdentification, address } = ownerContracts[place]!
  const { bank, bankAccounts } = accountOf(firstPartyName)
  return {
    ...ownerContractOf(place),
    contractSubordinateId: '',
    fileInfoList: [pdf],
    receiptsPhase: '质保金',
    periods: '第 2 期',
    currentInvoiceAmount: part ?? open,
    settlement: part ? '0' : '1',
    receivableAmount: receivable,
    cumulativeAmountInvoice: received,
    notMakeInvoiceAmount: open,
    invoiceTypeName: '增值税专用发票',
    addedTax: '9%',
    addedMethod: '一般计税',
    invoiceName: firstPartyName,
    identificationNumber: taxpayerIdentification,
    bank,
    accountOpeningAnAccount: bankAccounts,
    address,
    remark: '',
    ...more,
  }
}

// The code has to be the one that flowCode returns below.
defineFlow('f_proceeds_guarantee', { name: '质保金开票', nodes: [approval('财务审批', by.finance('财务审批'))] })
defineFlow('f_proceeds_guarantee_handle', {
  name: '质保金开票办理',
  nodes: [task('开具发票', by.finance('开具发票')), approval('申请人确认', by.initiator, { phase: 'confirm' })],
})

/**
 * Shared so that both flows of a request bear the same title.
 */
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
      sent(application(2, undefined, { remark: '发票请寄至建设单位财务部，收件人见附件。' }), '李建军', 1),
    ],
  }),
)
