/*
 * Builds the sample finances of second-tier projects: collections, prepaid taxes, tax
 * certificates, deposits, loans, accountings and payments, each served through `records`. The
 * amounts are derived from one another while the module loads, so the order of the constants
 * matters: invoices lead to collections, these with deposits and loans to the accounting, and its
 * payable amount to the payment limits. Records also refer to each other by ids and order numbers
 * made once and reused. Handlers that need issued invoices ask the invoicing handlers at request
 * time, and a change to collections updates the shared `received` totals.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { Envelope, newId, type Call } from '../basics'
import { accountOf } from '../data/accounts'
import { secondTierContracts } from '../data/contracts'
import { coveredBy, invoiceNumber, percentOf, serial, share, taxed, totalOf } from '../data/money'
import { clientContractOf, collected as received, economicCertificate, park, parkInvoiced, parkInvoices, store } from '../data/secondTier'
import { approval, area, by, day, ids, pdf, picture, records, sent, task, type Body } from '../kit'
import invoicing from './secondaryInvoices'

const audit = approval('财务总监审批', by.finance('财务总监审批'))
/**
 * The phase defaults to 'handle', the value the `view` of the taxes tests for.
 */
const step = (name: string, phase = 'handle') => task(name, by.finance(name), { phase })
/**
 * The audit comes first in each flow made here; further steps follow in the order given.
 */
const flow = (name: string, ...more: ReturnType<typeof task>[]) => ({ name, nodes: [audit, ...more] })
/**
 * `documentNo` falls back to `orderNo`, and a missing title to the project's name. A number
 * already within the title isn't repeated: an accounting whose title ends in its order number
 * shows it once. `trim` removes the space left when nothing is added.
 */
const titled =
  (kind: string) =>
  ({ title, engineeringName, orderNo, documentNo = orderNo ?? '' }: Body) =>
    `${kind}：${title ?? engineeringName} ${title?.includes(documentNo) ? '' : documentNo}`.trim()

/** Who is paid. */
const to = (name: string) => {
  // Renames the account fields to those that payees have in loans and other payments.
  const { accountName: collectMember, bank: collectBank, bankAccounts: collectAccount } = accountOf(name)
  return { collectMember, collectBank, collectAccount }
}
/** Who runs these projects. */
const head = '金华卓越建设管理有限公司'
const decorator = '东阳众创装饰工程有限公司'
/** The account of the unit, as records name what has been paid from it or into it. */
const unit = accountOf('第一工程公司一般户')
const contract = clientContractOf(park)
const extraFiles = { definedFileInfoList: [{ definedFileName: '请款依据', fileInfoList: [pdf] }], fileInfoList: [pdf] }

type Invoice = (typeof parkInvoices)[number]
/**
 * Taken by position, so reordering `parkInvoices` would change which invoice is collected, taxed
 * or unpaid. The cast promises four entries but doesn't check for them.
 */
const [transferred, drawn, drawnLater, unpaid] = parkInvoices as [Invoice, Invoice, Invoice, Invoice]
/** What the client pays for an invoice. */
const collection = (receivableDate: string, { invoiceNumber: linkedInvoice, totalPriceTax: receivableAmount }: Invoice, more: object = {}) => {
  // The invoice is settled in full: the amount received is its total with tax, and nothing is left
  // to cancel. `more` is spread last, which lets `bill` turn the bank transfer into a bill and
  // `other` remove the link to the invoice.
  const { contractId, contractCode, customerName, customerCode } = contract
  return {
    ...park,
    financeCollectionId: newId(),
    fundsPaymentType: '1',
    fundsPaymentTypeName: '工程款',
    receivableDate,
    createTime: `${receivableDate} 15:20:00`,
    receivableAmount,
    receivableTypeCode: 'receivable_01',
    receivableTypeName: '银行转账',
    ...{ contractId, contractCode, customerName, customerCode },
    ...{ secondAccountName: unit.accountName, secondBankAccounts: unit.bankAccounts, secondBank: unit.bank },
    invoicingSituation: '已开票',
    salesmanUserName: '',
    fileInfoList: [pdf],
    financeCollectionInvoiceList: [{ linkedInvoice, invoiceAmount: receivableAmount, cancelledAmount: 0, cancelAmount: receivableAmount, unCancelAmount: 0 }],
    ...more,
  }
}
/**
 * The bill amount comes from the same invoice as the collection, so the two agree. Both bills are
 * drawn on the same day, and `number` is what keeps their bill numbers apart.
 */
const bill = ({ totalPriceTax: billAmount }: Invoice, number: string) => ({
  receivableTypeCode: 'receivable_02',
  receivableTypeName: '承兑汇票',
  financeCollectionBillList: [
    {
      drawBillTypeName: '银行承兑汇票',
      billNumber: `1102331000123${day(-20).replaceAll('-', '')}${number}`,
      drawBillBy: contract.customerName,
      drawBillDate: day(-20),
      billExpireDate: day(160),
      billAmount,
    },
  ],
})
/**
 * Kept apart from `latest` because the accountings count these two as earlier income and `latest`
 * as new income.
 */
const collected = [collection(day(-40), transferred), collection(day(-12), drawn, bill(drawn, '01'))]
const latest = collection(day(-2), drawnLater, bill(drawnLater, '02'))
/**
 * Type '2' keeps this money out of the total in `changed`, which adds up only type '1'.
 */
const other = { fundsPaymentType: '2', fundsPaymentTypeName: '其他款项', collectionFileInfoList: [picture('银行回单')], financeCollectionInvoiceList: [] }
/**
 * Newest first: 1, 2, 12 and 40 days ago. `reverse` works in place, so it is given a copy;
 * `collected` itself stays in its order for the accountings.
 */
const collections: Body[] = [
  sent({ ...collection(day(-1), unpaid), ...other, receivableAmount: 2_000 }, '姜会平'),
  sent(latest, '姜会平'),
  ...[...collected].reverse().map((row) => sent(row, '姜会平', 1)),
]
const collecting = records({
  detail: api.sFinanceCollection_getFinanceCollection,
  save: api.sFinanceCollection_saveOrUpdateFinanceCollection,
  id: 'financeCollectionId',
  flowCode: 's_finance_collection',
  // The amount has to be a number for the grouping to work: 2000 reads as '2,000'.
  title: ({ engineeringName, receivableAmount }) => `二级收款：${engineeringName} ${receivableAmount.toLocaleString('en')} 元`,
  flow: flow('二级收款'),
  /** Whoever asks for the next invoice reads how much of the earlier ones is still to come. */
  changed({ projectId }) {
    // Only project payments whose flow has ended count; the same array serves as the rows of these
    // records.
    const paid = collections.filter((each) => each.projectId === projectId && each.endStatus === '1' && each.fundsPaymentType === '1')
    // The larger value wins, so the total never drops below what it already holds, even where the
    // rows here cover only part of it. It is written into an object shared with the module it is
    // imported from.
    received[projectId] = Math.max(received[projectId] ?? 0, totalOf(paid, 'receivableAmount'))
  },
  rows: collections,
})

/** What is paid in advance for an invoice that is issued, less what others have invoiced for their part of the work. */
function tax({ invoiceNumber: linkedInvoice, totalPriceTax, noTaxInvoiceAmount }: Invoice, subcontracted = 0, more: object = {}) {
  // The subcontracted part is taken off the total with tax first; the tax is worked out on the
  // rest without tax.
  const deductionAfterAmount = totalPriceTax - subcontracted
  // The surcharge below is a share of this tax, not of the invoice: 100,000 without tax gives
  // 2,000 here and then 7 percent of that, 140.
  const valueAdded = share(taxed(deductionAfterAmount).noTaxInvoiceAmount, 2)
  return {
    ...park,
    financeTaxesId: newId(),
    documentNo: serial('YJ'),
    linkedInvoice,
    purchaserUnitName: contract.customerName,
    economicCertificatesCode: economicCertificate.economicCertificatesCode,
    invoiceInclusiveTaxAmount: totalPriceTax,
    invoiceExcludedTaxAmount: noTaxInvoiceAmount,
    addedTax: '9',
    addedMethod: '一般计税',
    latestPrePaymentDate: day(10),
    subcontractingFlag: subcontracted ? '1' : '0',
    deductionAfterAmount,
    applyBy: '姜会平',
    applyDate: day(-3),
    isFinishPay: '0',
    fileInfoList: [pdf],
    financeTaxesSubcontractingList: subcontracted
      ? [
          {
            subcontractingTypeId: 'subcontracting_01',
            subcontractingTypeName: '专业分包',
            invoiceNumber: invoiceNumber(),
            subcontractingUnitName: '恒通机电安装有限公司',
            invoiceAmount: subcontracted,
            invoiceFileInfoList: [pdf],
            taxPaymentCertificateFileInfoList: [],
          },
        ]
      : [],
    financeTaxesDetailList: [
      { taxTypeName: '增值税', taxRate: '2', taxAmount: valueAdded, remark: '' },
      { taxTypeName: '城市维护建设税', taxRate: '7', taxAmount: share(valueAdded, 7), remark: '' },
    ],
    ...more,
  }
}
/**
 * The first seven characters of a date are its year and month.
 */
const declared = { prePaymentDate: day(-3), prePaymentOwningDate: day(-3).slice(0, 7) }
/**
 * The position in this list is passed to `sent` as its third argument, so the first row gets 0 and
 * the second 1.
 */
const askedTaxes = [tax(unpaid, 200_000), tax(drawnLater, 350_000)]
/**
 * Without a subcontracted amount the flag is '0', the list of subcontractors is empty and the tax
 * is due on the whole invoice. It is declared but not paid; a row of the other payments further
 * down refers to it.
 */
const dueTax = tax(drawn, 0, declared)
const paidTax = tax(transferred, 600_000, { ...declared, isFinishPay: '1' })
const taxes = records({
  detail: api.sFinanceTaxes_getFinanceTaxes,
  save: api.sFinanceTaxes_saveOrUpdateFinanceTaxes,
  id: 'financeTaxesId',
  flowCode: 's_finance_taxes',
  title: titled('预缴税款'),
  flow: flow('预缴税款', step('预缴办理')),
  // `issued` is a constant declared further down, so this function can run only after the module
  // has got that far. An application is listed when one of its details bears the linked invoice
  // number.
  view: ({ flowStatus, linkedInvoice }, call) => ({
    processPhase: ['handle', 'over'].includes(flowStatus) ? '1' : '0',
    invoiceManagementDetails: issued(call)
      .filter(({ detailList }) => detailList.some((each: Body) => each.invoiceNumber === linkedInvoice))
      .map(({ invoiceManagementId }) => ({ invoiceManagementId, invoiceNumber: linkedInvoice })),
  }),
  rows: [...askedTaxes.map((row, steps) => sent(row, '姜会平', steps)), ...[dueTax, paidTax].map((row) => sent(row, '姜会平', 2))],
})

/**
 * The amount not yet invoiced is the contract amount less `parkInvoiced`, so the three amounts
 * stay consistent if the invoices change.
 */
const certificate = {
  ...park,
  contractId: contract.contractId,
  contractCode: contract.contractCode,
  contractAmount: contract.contractAmount,
  ...economicCertificate,
  economicCertificatesAmount: contract.contractAmount,
  invoiceAmount: 0,
  invoicedAmount: parkInvoiced,
  unInvoicedAmount: contract.contractAmount - parkInvoiced,
  startDate: day(-90),
  createTime: `${day(-8)} 11:05:00`,
  isDeclareTax: '1',
  taxOffice: '国家税务总局东阳市税务局',
  taxDeclareDay: '5',
  remark: '',
  fileInfoList: [pdf],
}
const certificates = records({
  detail: api.economicCertificates_detail,
  save: api.economicCertificates_addOrUpdate,
  id: 'economicCertificatesId',
  flowCode: 's_economic_certificates',
  title: titled('跨区涉税证'),
  flow: flow('跨区涉税证'),
  rows: [sent(certificate, '姜会平')],
})
/** What is done about a certificate later: a record within it, with a flow of its own. */
function steps(
  part: string,
  id: string,
  flowCode: string,
  name: string,
  detail: typeof api.economicCertificates_detail | SavePath,
  save: SavePath,
  rows: Body[],
) {
  // The step is stored as a record of its own, without the certificate. The detail handler puts it
  // into the certificate under `part`, and the save handler takes it out again from the same key,
  // so both work on one shape for the caller.
  const own = records({ detail, save, id, flowCode, title: () => `${park.projectName}${name}`, flow: flow(name), rows })
  return {
    [detail]: (body: Body, call: Call) => ({ ...certificate, flowStatus: 'over', endStatus: '1', createBy: '姜会平', [part]: own[detail]!(body, call) }),
    [save]: (body: Body, call: Call) => own[save]!(body[part], call),
  }
}
/**
 * Covers detail paths as well as save paths, as both are used for keys of the handlers that
 * `steps` returns.
 */
type SavePath =
  | typeof api.economic_certificates_write_off_save_update
  | typeof api.economic_certificates_write_off_detail
  | typeof api.economic_certificates_tax_approval_update
  | typeof api.economic_certificates_tax_detail

/** What who runs the project deposits for a time, of which a part has gone back. */
function deposit(title: string, amount: number, collectionDate: string, earlier = 0, refunded = 0) {
  // The head company pays and the unit receives. With 100,000 deposited earlier, 400,000 now and
  // 20,000 given back, the total is 500,000 and 480,000 can still be refunded.
  const { accountName: payment, bank: paymentDeposit, bankAccounts: paymentAccount } = accountOf(head)
  return {
    ...{ ...park, ...unit, id: newId(), title, orderNo: serial('WL'), amount },
    totalAmount: earlier + amount,
    remainUnRefundAmount: earlier + amount - refunded,
    collectionDate,
    createTime: `${collectionDate} 09:40:00`,
    amountFiles: [picture('银行回单')],
    ...{ payment, paymentDeposit, paymentAccount },
    createDeptName: '财务管理中心',
    remark: '',
    fileInfoList: [],
  }
}
/**
 * Shared by both deposits, the refund and the accounting, which would contradict each other if one
 * had its own figure.
 */
const refunded = 20_000
const security = deposit('履约保证金', 400_000, day(-2), 100_000, refunded)
const receipt = deposit('投标保证金', 100_000, day(-60), 0, refunded)
/**
 * Gives back all that remains of the bid deposit: 100,000 less 20,000 leaves 80,000, so nothing is
 * refundable afterwards.
 */
const refund = {
  ...park,
  orderNo: serial('WT'),
  title: '投标保证金退回',
  accountVo: { ...receipt, totalRefundedAmount: refunded },
  createDeptName: '财务管理中心',
  remark: '',
  fileInfoList: [pdf],
  allowRefundAmount: receipt.remainUnRefundAmount,
  amount: receipt.remainUnRefundAmount,
  remainRefundAmount: 0,
}

/**
 * In percent, and also the rate of the fees further down.
 */
const monthlyRate = 0.5
/**
 * A loan runs 90 days and is charged for three months: 150,000 at 0.5 percent a month gives 2,250.
 * `start` counts days from today and is negative for a loan that has already begun. `borrowed` is
 * the total for the project and has to be passed in.
 */
const loan = (title: string, loanAmount: number, borrowed: number, start: number, more: object = {}) => ({
  ...park,
  ...to(head),
  ...extraFiles,
  projectLoanId: newId(),
  title,
  orderNo: serial('JK'),
  isImportData: '0',
  loanAmount,
  loanMonthlyInterestRate: monthlyRate,
  interestStartDate: day(start),
  interestEndDate: day(start + 90),
  interest: share(loanAmount * 3, monthlyRate),
  totalBorrowedAmount: borrowed,
  totalRepaidAmount: 0,
  remainingOutstandingAmount: borrowed,
  deptName: '财务管理中心',
  remark: '',
  ...more,
})
const paidOut = { stockAccountName: unit.accountName, bank: unit.bank, stockBankAccounts: unit.bankAccounts }
/**
 * Has no `paidOut` fields, as it isn't paid yet. Its `borrowed` of 400,000 is therefore just the
 * two loans below, 300,000 and 100,000.
 */
const nextLoan = loan('外架材料款周转', 150_000, 400_000, 4)
const lentLater = loan('塔吊租金周转', 100_000, 400_000, -6, { ...paidOut, createTime: `${day(-8)} 09:32:00` })
const lent = loan('工人工资周转', 300_000, 300_000, -30, { ...paidOut, createTime: `${day(-32)} 10:16:00` })

const { contractAmount } = contract
const managementRate = 8
/**
 * Withheld for a time, unlike the management fee: the accounting lists it under `temporaryItem`
 * with the amount still to be returned.
 */
const withheldRate = 3
/**
 * What may be paid out follows from the lists: A-B-C1-E2+F1 of what the client has paid, or what was deposited or lent.
 * A deposit, a loan or a refund is counted by one accounting.
 */
function accounting(fundSource: number, fundSourceName: string, more: { collections?: Body[]; earlier?: Body[]; refundAmount?: number; loan?: typeof lent }) {
  // Without new collections, the `collected` ones count as earlier income; with new ones, nothing
  // is earlier unless the caller says so. This also decides `invoiceAmount`: only an accounting
  // with collections and nothing before them takes in the invoices.
  const { collections = [], earlier = collections.length ? [] : collected, refundAmount = 0, loan } = more
  const collectionAmount = totalOf(collections, 'receivableAmount')
  const totalCollectionAmount = cal.accAdd(totalOf(earlier, 'receivableAmount'), collectionAmount)
  // The first pair applies to the money of this accounting, the second to all income so far. With
  // no new collection the first pair is zero while the totals still show what was taken before.
  const [deducted, withheld] = [share(collectionAmount, managementRate), share(collectionAmount, withheldRate)]
  const [totalDeducted, totalWithheld] = [share(totalCollectionAmount, managementRate), share(totalCollectionAmount, withheldRate)]
  // A deposit is payable in full. Otherwise the sum starts from the collections: 1,000,000 less
  // 80,000 fee, 30,000 withheld and 20,000 refunded, plus a loan of 300,000, leaves 1,170,000.
  // With a loan alone it is just the amount lent.
  const payableAmount = fundSource === 2 ? receipt.amount : [-deducted, -withheld, -refundAmount, loan?.loanAmount ?? 0].reduce(cal.accAdd, collectionAmount)
  // Drawn once, because the title contains the same number as the record.
  const orderNo = serial('HS')
  return {
    ...park,
    orderNo,
    title: `${park.projectName} ${orderNo}`,
    fundSource,
    fundSourceName,
    contractAmount,
    collectionAmount,
    collectionIds: collections.map(({ financeCollectionId }) => financeCollectionId),
    totalCollectionAmount,
    totalCollectionRate: percentOf(totalCollectionAmount, contractAmount),
    invoiceText: '是',
    invoiceAmount: collections.length && !earlier.length ? parkInvoiced : 0,
    totalInvoiceAmount: parkInvoiced,
    totalInvoiceUnPayment: parkInvoiced - totalCollectionAmount,
    totalInvoiceRate: percentOf(parkInvoiced, contractAmount),
    payableAmount,
    totalPayableAmount: payableAmount,
    createDeptName: '财务管理中心',
    remark: '',
    fileInfoList: [pdf],
    invoiceItemList: parkInvoices.map((invoice) => ({ invoiceDate: day(-40), invoiceCode: '', ...invoice })),
    deductionItem: [
      {
        ...{ deductionTypeName: '管理费', deductionRate: managementRate, deductionAmount: deducted, totalDeductionAmount: totalDeducted, remark: '' },
        remainUnDeductionAmount: cal.accSub(share(contractAmount, managementRate), totalDeducted),
      },
    ],
    temporaryItem: [
      {
        ...{ temporaryTypeName: '质量保证金', temporaryRate: withheldRate, temporaryAmount: withheld },
        ...{ totalTemporaryAmount: totalWithheld, remainUnReturnAmount: totalWithheld },
      },
    ],
    returnDutyItem: [],
    cashItem:
      refundAmount || fundSource === 2
        ? [
            {
              ...{ projectAccountId: receipt.id, projectAccountOrderNo: receipt.orderNo, collectionAmount: receipt.amount },
              ...{ refundAmount, totalRefundedAmount: refunded, remainUnRefundAmount: receipt.remainUnRefundAmount },
            },
          ]
        : [],
    loanItem: loan
      ? [
          {
            ...{ projectLoanId: loan.projectLoanId, projectLoanOrderNo: loan.orderNo, loanAmount: loan.loanAmount },
            ...{ returnAmount: 0, remainUnReturnAmount: loan.loanAmount },
          },
        ]
      : [],
  }
}

/**
 * One for each source of money. The total payable set by `accounting` is replaced in the rows
 * below by `remainPayableLimit` plus the accounting's own amount, because each comes on top of
 * what is still available.
 */
const laterAccounts = [
  accounting(1, '工程款', { collections: [latest], earlier: collected }),
  accounting(2, '往来款', {}),
  accounting(4, '借款', { loan: lentLater }),
]
/**
 * The id is fixed here instead of being left to the save, since the profit payment further down
 * refers to this accounting by id and order number. Both collections count as new income, so
 * nothing is earlier.
 */
const accounted = {
  ...accounting(7, '甲方代付', { collections: collected, refundAmount: refunded, loan: lent }),
  ...{ id: newId(), createTime: `${day(-10)} 11:30:00` },
}

/** Applications of the park whose invoices have been issued. */
const issued = (call: Call): Body[] => {
  // Asks the invoicing handler for the whole list without pages, so applications saved while the
  // server runs are included. The rows are in the `data` field of the envelope.
  const all = invoicing[api.invoiceManagement_page]!({ noPage: true }, call) as Envelope
  // Requiring a detail matters to `invoicesOf`, which reads the first one without checking.
  return (all.fields.data as Body[]).filter(
    ({ engineeringId, endStatus, detailList }) => engineeringId === park.projectId && endStatus === '1' && detailList.length,
  )
}

const invoicesOf = (applications: Body[]) =>
  applications.map(({ invoiceManagementId, detailList }) => ({ invoiceManagementId, invoiceNumber: detailList[0].invoiceNumber }))

/** An invoice, and what was bought without any. */
const covered = () => ({
  obtainInvoiceWriteOffList: [coveredBy(60_000, 50_000)],
  otherWriteOffList: [{ reason: '小额零星支出，收据入账', writeOffAmount: 1200, fileInfoList: [picture('收据')] }],
})
/**
 * Adds what is written off against invoices to what has only receipts. Payments take their amount
 * from it, so amount and evidence can't drift apart.
 */
const amountOf = ({ obtainInvoiceWriteOffList, otherWriteOffList }: ReturnType<typeof covered>) =>
  cal.accAdd(totalOf(obtainInvoiceWriteOffList, 'thisWriteOffAmount'), totalOf(otherWriteOffList, 'writeOffAmount'))

/**
 * The contract behind both facade payments; its amount limits what is left to pay.
 */
const facade = secondTierContracts[0]!
/**
 * The amount of `firstPayment`, subtracted in the later payments both from the contract and from
 * what the accounting released.
 */
const paidBefore = 800_000
/** What the accounting has released, and hasn't been paid out since. */
const remainPayableLimit = cal.accSub(accounted.payableAmount, paidBefore)
/**
 * The default calls `covered()` anew, so two payments don't share the same write-off lists. `more`
 * comes last and can replace derived figures, as the first payment does.
 */
const payment = (title: string, payeeName: string, cover = covered(), more: object = {}) => {
  const { accountName: collectionAccountName, bank, bankAccounts: bankAccount } = accountOf(payeeName)
  return {
    ...park,
    ...cover,
    ...extraFiles,
    title,
    dataVersion: 1,
    isHaveContract: '1',
    contractCode: facade.contractCode,
    contractTotalAmount: facade.contractAmount,
    contractUnPayment: facade.contractAmount - paidBefore,
    billSituation: '发票已到',
    costAttribution: '专业分包款',
    principalName: head,
    collectionUnitName: payeeName,
    ...{ collectionAccountName, bank, bankAccount },
    amount: amountOf(cover),
    contractPaymentTotalAmount: paidBefore,
    totalAmount: paidBefore,
    remainPayableLimit,
    belongDeptName: '财务管理中心',
    remark: '',
    ...more,
  }
}

/**
 * Describes the state before any money went out: nothing paid, the whole contract open and the
 * full payable amount as the limit. It must be covered by exactly `paidBefore`, because the later
 * payments count that sum as already paid.
 */
const firstPayment = payment(
  '幕墙工程预付款',
  facade.secondPartyName,
  { obtainInvoiceWriteOffList: [coveredBy(paidBefore)], otherWriteOffList: [] },
  {
    ...{ createTime: `${day(-8)} 10:24:00`, contractUnPayment: facade.contractAmount, contractPaymentTotalAmount: 0, totalAmount: 0 },
    ...{ remainPayableLimit: accounted.payableAmount, payDate: day(-7) },
    ...{ payAccountName: unit.accountName, payBank: unit.bank, payAccount: unit.bankAccounts },
  },
)

/**
 * The total is always the sum of the detail rows, so a caller passes only the rows.
 */
const otherPay = (otherPayType: string, otherPayTypeName: string, title: string, detailList: Body[], more: object = {}) => ({
  ...park,
  orderNo: serial('QT'),
  title,
  otherPayType,
  otherPayTypeName,
  otherPayAmount: totalOf(detailList, 'payAmount'),
  deptName: '财务管理中心',
  reasonPayment: '按期缴纳',
  fileInfoList: [],
  detailList,
  ...more,
})
/** Taxes go to the office in whose district the project is. */
const prepayment = ({ financeTaxesId, documentNo, financeTaxesDetailList }: typeof dueTax, more: object = {}) => {
  // Computed once from the tax details and used for both the payment and the prepaid amount it
  // settles. The tax record is linked by id and document number.
  const payAmount = totalOf(financeTaxesDetailList, 'taxAmount')
  return otherPay('1', '预缴税费', '预缴增值税及附加', [{ ...to('国家税务总局东阳市税务局'), payAmount, remark: '' }], {
    relevancePrePayAmount: payAmount,
    taxationDetailList: [{ financeTaxesId, documentNo }],
    ...more,
  })
}
/**
 * The fee on everything collected so far, not on the contract: 1,000,000 collected gives 80,000,
 * of which 40 percent, 32,000, goes to this payee.
 */
const profit = share(accounted.totalCollectionAmount, managementRate)
/**
 * The same share as this payee has in the profit distribution of the approvals.
 */
const distributionRatio = 40
const payableProfit = share(profit, distributionRatio)

/**
 * Interest for one month: 120,000 at 0.5 percent gives 600.
 */
const fee = (interestBase: number, more: object) => ({
  interestBase,
  interestRate: monthlyRate,
  interestStartDate: day(-30),
  interestEndDate: day(),
  periods: 1,
  interest: share(interestBase, monthlyRate),
  ...more,
})
/**
 * One fee is tied to the wage loan, the other has no loan behind it. With 1,500 on 300,000 and 600
 * on 120,000 the deduction comes to 2,100.
 */
const fees = [fee(lent.loanAmount, { isHasLoan: '1', relevanceOrderNo: lent.orderNo, projectLoanId: lent.projectLoanId }), fee(120_000, { isHasLoan: '0' })]

/** The other project had paid something before it was entered here, out of the little that its client has paid. */
const steel = secondTierContracts[1]!
/**
 * After 8 percent fee and 3 percent withheld, 89 percent of the income may be paid out. It is read
 * once while the module loads, so later collections don't change this row.
 */
const storeLimit = share(received[store.projectId]!, 100 - managementRate - withheldRate)
const paidForStore = 30_000

/**
 * Used by the loans, the accountings and the payments, so a step added here appears in all three.
 */
const finance = flow('二级财务', step('付款办理'))

export default area(
  collecting,
  taxes,
  certificates,
  steps(
    'economicCertificatesWriteOff',
    'economicWriteOffId',
    's_economic_certificates_write_off',
    '跨区涉税证核销',
    api.economic_certificates_write_off_detail,
    api.economic_certificates_write_off_save_update,
    [{ createBy: '周明远' }, sent({ writeOffDate: day(-1), fileInfoList: [pdf] }, '姜会平')],
  ),
  steps(
    'economicTaxProcessing',
    'economicTaxProcessingId',
    's_economic_tax_processing',
    '个税办理',
    api.economic_certificates_tax_detail,
    api.economic_certificates_tax_approval_update,
    [
      { createBy: '周明远', processingMonth: day().slice(0, 7) },
      sent({ processingMonth: day(-31).slice(0, 7), processingDate: day(-26), createTime: `${day(-26)} 16:10:00`, fileInfoList: [pdf] }, '姜会平'),
    ],
  ),
  records({
    detail: api.sProjectAccount_detail,
    save: api.sProjectAccount_insertUpdate,
    flowCode: 's_project_account',
    title: titled('收往来款'),
    flow: flow('收往来款'),
    rows: [sent(security, '姜会平'), sent(receipt, '姜会平', 1)],
  }),
  records({
    detail: api.sProjectAccountRefund_detail,
    save: api.sProjectAccountRefund_insertUpdate,
    flowCode: 's_project_account_refund',
    title: titled('往来款退款'),
    flow: flow('往来款退款', step('退款办理')),
    rows: [sent(refund, '姜会平')],
  }),
  records({
    detail: api.projectLoan_getInfo,
    save: api.projectLoan_addOrUpdate,
    id: 'projectLoanId',
    flowCode: 's_project_loan',
    title: titled('项目借款'),
    flow: finance,
    rows: [sent(nextLoan, '姜会平', 1), sent(lentLater, '姜会平', 2), sent(lent, '姜会平', 2)],
  }),
  records({
    detail: api.projectDeduction_getInfo,
    save: api.projectDeduction_addOrUpdate,
    id: 'projectDeductionId',
    flowCode: 's_project_deduction',
    title: titled('项目扣款'),
    flow: flow('项目扣款'),
    rows: [
      sent(
        {
          ...park,
          ...extraFiles,
          title: `${Number(day().slice(5, 7))}月资金占用费`,
          orderNo: serial('KK'),
          deductionType: '1',
          deductionTypeName: '资金占用费',
          deductionAmount: totalOf(fees, 'interest'),
          deptName: '财务管理中心',
          projectDeductionDetailList: fees,
        },
        '姜会平',
      ),
    ],
  }),
  records({
    detail: api.sProjectFinancialAccount_detail,
    save: api.sProjectFinancialAccount_insertUpdate,
    flowCode: 's_project_financial_account',
    title: titled('项目财务核算'),
    flow: finance,
    // Only an accounting that takes in invoices names them. The ids are looked up at each request,
    // so they reflect the applications issued by then.
    view: ({ invoiceAmount }, call) => ({ invoiceIds: invoiceAmount ? issued(call).map(({ invoiceManagementId }) => invoiceManagementId) : [] }),
    rows: [
      ...laterAccounts.map((row, place) =>
        sent({ ...row, totalPayableAmount: cal.accAdd(remainPayableLimit, row.payableAmount) }, '姜会平', place === 1 ? 1 : 0),
      ),
      sent(accounted, '姜会平', 2),
    ],
  }),
  records({
    detail: api.sProjectPayment_detail,
    save: api.sProjectPayment_insertUpdate,
    flowCode: 's_project_payment',
    title: titled('项目付款'),
    flow: finance,
    rows: [
      sent(payment('幕墙工程进度款', facade.secondPartyName), '姜会平'),
      sent(
        payment(
          '零星装饰材料款',
          decorator,
          { ...covered(), obtainInvoiceWriteOffList: [] },
          { isHaveContract: '0', costAttribution: '材料费', billSituation: '收据', contractPaymentTotalAmount: 0 },
        ),
        '姜会平',
        1,
      ),
      sent(firstPayment, '姜会平', 2),
    ],
  }),
  records({
    detail: api.projectOtherPay_getInfo,
    save: api.projectOtherPay_addOrUpdate,
    id: 'projectOtherPayId',
    flowCode: 's_project_other_pay',
    title: titled('其他付款'),
    flow: flow('其他付款', step('付款办理'), step('预缴办理', 'handleTax')),
    rows: [
      sent(prepayment(dueTax), '姜会平', 1),
      sent(
        prepayment(paidTax, {
          ...{ stockId: '1', stockAccountName: unit.accountName, bank: unit.bank, stockBankAccounts: unit.bankAccounts, stockDate: day(-1) },
        }),
        '姜会平',
        2,
      ),
      sent(
        otherPay(
          '2',
          '业务分配利润',
          '业务分配利润付款',
          [
            {
              ...to('谢标书'),
              relevanceOrderNo: accounted.orderNo,
              relevanceBusinessId: accounted.id,
              distributionRatio,
              payableAmount: payableProfit,
              payAmount: payableProfit,
              unCumulativePay: 0,
            },
          ],
          {
            contractCode: contract.contractCode,
            relevanceOrderNo: accounted.orderNo,
            guaranteedProfitAmount: share(contractAmount, managementRate),
            guaranteedProfitPayableAmount: profit,
            guaranteedProfitPaidAmount: 0,
            guaranteedProfitUnpaidAmount: profit,
            reasonPayment: '按收款进度分配',
          },
        ),
        '姜会平',
      ),
      sent(otherPay('3', '其他', '样板间搭设费', [{ ...to(decorator), payAmount: 18_600, remark: '' }], { reasonPayment: '样板间已验收' }), '姜会平'),
    ],
  }),
  records({
    detail: api.obtainInvoiceWriteOffSupplement_getInfo,
    save: api.obtainInvoiceWriteOffSupplement_addOrUpdate,
    id: 'obtainInvoiceWriteOffSupplementId',
    flowCode: 'obtain_invoice_write_off_supplement',
    title: ({ applicationNo }) => `后补发票核销：${applicationNo}`,
    flow: flow('后补发票核销'),
    rows: ['5', '15'].map((sourceSubclassType) => {
      // Held in a variable so that the lists in the record and the amount computed from them come
      // from the same object.
      const cover = covered()
      return sent(
        {
          ...park,
          ...cover,
          sourceSubclassType,
          payAccountName: '第一工程公司',
          costAttribution: '材料费',
          belongDeptName: '第一工程公司',
          applicationNo: serial('FK'),
          collectionUnitName: decorator,
          paymentAmount: amountOf(cover),
          paymentUnWriteOff: 0,
          fileInfoList: [],
        },
        '姜会平',
      )
    }),
  }),
  records({
    detail: api.sPaymentInitialDataEntry_detail,
    save: api.sPaymentInitialDataEntry_insertUpdate,
    flowCode: 's_payment_initial_data_entry',
    title: titled('期初实付录入'),
    flow: flow('期初实付录入'),
    rows: [
      sent(
        {
          ...store,
          remainPayableLimit: cal.accSub(storeLimit, paidForStore),
          fileInfoList: [pdf],
          items: [
            {
              contractCode: steel.contractCode,
              contractName: steel.contractName,
              firstPartyName: steel.firstPartyName,
              secondPartyName: steel.secondPartyName,
              contractAmount: steel.contractAmount,
              payAmount: paidForStore,
              deadlineDate: day(-30),
            },
          ],
        },
        '姜会平',
      ),
    ],
  }),
  {
    // Searches only the three collections linked to invoices; ids that aren't among them are left
    // out without an error.
    [api.sFinanceCollection_listCollectionDate]: (wanted) =>
      [...collected, latest].filter(({ financeCollectionId }) => ids(wanted).includes(financeCollectionId)),
    // Ids of applications that aren't issued, or belong to another project, drop out in the same
    // way.
    [api.invoiceManagement_listInvoiceNumber]: (wanted, call) =>
      invoicesOf(issued(call).filter(({ invoiceManagementId }) => ids(wanted).includes(invoiceManagementId))),
  },
)
