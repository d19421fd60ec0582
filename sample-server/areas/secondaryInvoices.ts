/*
 * Supplies the records and handlers for second-tier invoice applications, for invoices issued but
 * not yet paid, and for tax certificates. The applications live in `rows`, which the record
 * handlers share with `issued` and `cancelled`; both read it anew on each call, so a saved
 * application changes the sums and the locks at once. An invoice sits in the `detailList` of its
 * application and counts as issued once that application has `endStatus` '1'. A red application
 * names the invoices it cancels in `invoiceManagementDetails` instead. The save handler at the end
 * wraps the one from `applications` to cover entries that skip the flow.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { newId, page } from '../basics'
import { accountOf } from '../data/accounts'
import { invoiceNumber, percentOf, serial, taxed, totalOf } from '../data/money'
import { clientContractOf, collected, economicCertificate, park, parkInvoiced, parkInvoices, store } from '../data/secondTier'
import { secondTierProjects } from '../data/secondaryProjects'
import { approval, area, by, day, ids, matches, pdf, person, records, sent, task, type Body } from '../kit'

/**
 * `more` is spread last, so it can replace any default, as `red` does with `content`. A null or
 * zero `applyAmount` passes through `&&` unchanged and `percentOf` is not called.
 */
const application = (applyAmount: number | null, more: object = {}, place = 0) => {
  // `place` must be the index of a project that has `secondaryRegistrationBilling`, because the
  // next statement destructures it and would throw on undefined.
  const project = secondTierProjects[place]!
  const { invoiceName, taxpayerIdentification, openingBank, bankAccount, address } = project.secondaryRegistrationBilling!
  return {
    companyId: project.companyId,
    companyName: project.companyName,
    engineeringId: project.id,
    engineeringName: project.projectName,
    engineeringCode: project.projectCode,
    engineeringAddress: project.projectAddress,
    constructionStatus: project.constructionStatus,
    contractId: project.contractId,
    contractCode: project.contractCode,
    contractAmount: project.contractAmount,
    customersCode: project.customerCode,
    collectionStageCode: '1',
    collectionStage: '进度款',
    isRedChongInvoice: '0',
    historyData: '0',
    applyAmount,
    applyAmountCompareContract: applyAmount && percentOf(applyAmount, project.contractAmount),
    expectedReceiptDate: day(30),
    content: '建筑服务*工程款',
    invoiceTypeId: '01',
    invoiceTypeName: '增值税专用发票',
    addedTaxId: '03',
    addedTax: '9%',
    addedMethodId: '02',
    addedMethod: '一般计税',
    purchaserUnitsName: invoiceName,
    purchaserTaxpayerIdentification: taxpayerIdentification,
    purchaserOpeningBank: openingBank,
    purchaserBankAccount: bankAccount,
    purchaserAddress: address,
    detailList: [],
    fileInfoList: [pdf],
    ...more,
  }
}

/**
 * The account is looked up by company name plus '一般户', so that exact name has to exist among the
 * accounts. Its fields are renamed to what the application calls them.
 */
const handledFor = (company: string) => {
  const { accountName: collectMember, bank: collectBank, bankAccounts: collectAccount } = accountOf(`${company}一般户`)
  return { collectMember, collectBank, collectAccount, isEconomicCertificates: '0' }
}
const handled = handledFor('第一工程公司')
/**
 * Takes one argument, so it can be handed straight to `map`. Each call makes a new id, which is
 * what cancelling and locking go by; calling it twice for the same invoice gives two different
 * invoices.
 */
const invoice = (invoice: { invoiceNumber: string } & ReturnType<typeof taxed>) => ({
  invoiceManagementDetailId: newId(),
  invoiceDate: day(-40),
  invoiceCode: '',
  ...invoice,
  invoiceFileInfoList: [pdf],
})
/**
 * Characters 2 and 3 of the day: a text beginning with 2031 gives '31'.
 */
const year = day().slice(2, 4)
/** What has been invoiced was asked for before. */
const asked = { createTime: `${day(-42)} 09:26:41` }

/** Two invoices of a finished application; a red one that cancels the first is on its way. */
const wrong = { ...invoice({ invoiceNumber: `${year}332000000055556666`, ...taxed(109_000) }), invoiceManagementId: newId() }
/**
 * Shares the application id of `wrong`, since both belong to one application, whose row below is
 * given the same id.
 */
const right = { ...invoice({ invoiceNumber: `${year}332000000055556667`, ...taxed(109_000) }), invoiceManagementId: wrong.invoiceManagementId }
const second = (applyAmount: number | null, more: object) => application(applyAmount, { ...handledFor('第二工程公司'), ...more }, 1)
/**
 * Spreading `wrong` keeps its `invoiceManagementDetailId`. `cancelled` collects that id, and the
 * invoice list then shows the invoice as locked.
 */
const red = {
  isRedChongInvoice: '1',
  invoiceManagementDetails: [{ ...wrong, purchaserUnitsName: secondTierProjects[1]!.secondaryRegistrationBilling!.invoiceName }],
  invoiceManagementDetailCodes: wrong.invoiceNumber,
  redChongReason: '开票信息有误，客户退回发票',
  expectedReceiptDate: null,
  content: null,
}

/**
 * The amount is put in units of 10,000 yuan: 2,000,000 gives '开票200万元'. A red one has a null
 * amount, which would read as 0, so it gets its own wording.
 */
const title = ({ engineeringName, isRedChongInvoice, applyAmount }: Body) =>
  engineeringName + (isRedChongInvoice === '1' ? '红冲发票' : `开票${applyAmount / 10_000}万元`)

/**
 * One application per stage of the flow, from unsent to finished. The flow below has three nodes,
 * and the finished ones are sent with 3. The last one is marked finished by hand, because it went
 * through no flow.
 */
const rows: Body[] = [
  application(2_000_000),
  sent(application(1_200_000), '李建军'),
  sent(application(1_600_000), '李建军', 1),
  sent(application(2_180_000, handled), '李建军', 2),
  sent(second(null, red), '李建军', 2),
  sent(application(parkInvoiced, { ...handled, ...asked, detailList: parkInvoices.map(invoice) }), '李建军', 3),
  sent(
    second(218_000, {
      ...asked,
      invoiceManagementId: wrong.invoiceManagementId,
      detailList: [wrong, right],
    }),
    '李建军',
    3,
  ),
  // Entered after the fact, by who is to complete it.
  application(3_000_000, {
    ...handled,
    ...asked,
    historyData: '1',
    flowStatus: 'over',
    createBy: '周明远',
    detailList: [invoice({ invoiceNumber: invoiceNumber(), ...taxed(3_000_000) })],
  }),
]

/**
 * `view` works out the sums for a finished application that has none stored; one that has them
 * keeps the figures it was completed with. It reaches `issued` through `sumsOf`, so it must not
 * run before that constant is assigned.
 */
const applications = records({
  list: api.invoiceManagement_page,
  detail: api.invoiceManagement_getInfo,
  save: api.invoiceManagement_addOrUpdate,
  remove: api.invoiceManagement_delete,
  id: 'invoiceManagementId',
  flowCode: 's_invoice_management',
  title,
  flow: {
    name: '二级开票申请',
    nodes: [
      approval('开票审批', by.finance('开票审批')),
      task('跨区涉税证办理', by.finance('跨区涉税证办理')),
      task('开票办理', by.finance('开票办理'), { phase: 'receivableHandle' }),
    ],
  },
  /** Who completes one stores the sums with it. */
  view: (record) => (record.endStatus === '1' && record.countApplyAmount === undefined ? sumsOf(record) : {}),
  rows,
})

/**
 * The invoices carry no project, contract or purchaser of their own, so these are copied from the
 * application. The results are new objects, and changing them leaves `rows` alone.
 */
const issued = () =>
  rows.flatMap(({ endStatus, engineeringId, contractId, purchaserUnitsName, invoiceManagementId, detailList }) =>
    endStatus === '1' ? (detailList as Body[]).map((each) => ({ ...each, engineeringId, contractId, purchaserUnitsName, invoiceManagementId })) : [],
  )
/**
 * Looks at red applications in whatever state, so an invoice is taken as soon as one names it. The
 * application in `except` is passed over, or its own invoices would be locked while it is being
 * edited.
 */
const cancelled = (except: string) =>
  rows.flatMap(({ invoiceManagementId, invoiceManagementDetails }) =>
    invoiceManagementId === except ? [] : ((invoiceManagementDetails ?? []) as Body[]).map((each) => each.invoiceManagementDetailId),
  )

/** What has been invoiced for a project, and what of it is still to come. */
function sumsOf({ engineeringId, contractAmount }: Body) {
  const invoices = issued().filter((each) => each.engineeringId === engineeringId)
  const countApplyAmount = totalOf(invoices, 'totalPriceTax')
  // Receipts are capped at what has been invoiced, so the open amount does not fall below zero.
  // With 218,000 invoiced and 300,000 collected, 218,000 counts as received and 0 is open. A
  // project without an entry in `collected` counts as 0.
  const sumReceiptAmount = Math.min(countApplyAmount, collected[engineeringId] ?? 0)
  return {
    countApplyAmount,
    countApplyAmountCompareContract: percentOf(countApplyAmount, contractAmount),
    unReceiptAmount: cal.accSub(countApplyAmount, sumReceiptAmount),
    sumReceiptAmount,
  }
}

/**
 * `place` ends a fixed id, so it must differ between calls. The application inside is built for
 * this record alone and is not in `rows`, so it adds nothing to the sums.
 */
const unpaid = (place: string, more: object = {}) => ({
  invoiceManagePaymentId: `66700000000000000${place}`,
  ...right,
  collectionAmount: collected[store.projectId],
  uncollectedAmount: cal.accSub(right.totalPriceTax, collected[store.projectId]),
  invoiceManagement: second(218_000, { detailList: [right] }),
  ...more,
})
/**
 * `view` lays fresh sums over the stored application at each reading. A handler already set is
 * kept; otherwise one is filled in while the flow is at its start.
 */
const uncollected = records({
  detail: api.invoice_manage_payment_detail,
  save: api.invoice_manage_payment_process_update,
  id: 'invoiceManagePaymentId',
  flowCode: 's_invoice_manage_payment',
  flow: { name: '已开票未收款', nodes: [approval('财务审批', by.finance('财务审批'))] },
  title: ({ invoiceNumber }) => `已开票未收款：${invoiceNumber}`,
  /** Who is asked for the reason. */
  view: ({ flowStatus, taskHandledById, invoiceManagement }) => ({
    taskHandledById: taskHandledById ?? (flowStatus === 'start' ? person('周明远').userId : ''),
    invoiceManagement: { ...invoiceManagement, ...sumsOf(invoiceManagement) },
  }),
  rows: [unpaid('1'), sent(unpaid('2', { reason: '建设单位资金计划调整，承诺下月 15 日前付款。' }), '李建军')],
})

/**
 * `parts` is how many certificates share the contract. The amount is divided before the invoiced
 * part comes off: with a contract of 10,000,000, two parts and 218,000 invoiced, 4,782,000
 * remains.
 */
const certificate = (place: string, code: string, project: typeof park, invoicedAmount: number, parts = 1) => {
  const { contractId, contractAmount } = clientContractOf(project)
  const unInvoicedAmount = cal.accSub(contractAmount / parts, invoicedAmount)
  return {
    economicCertificatesId: `66800000000000000${place}`,
    economicCertificatesCode: code,
    contractId,
    invoicedAmount,
    unInvoicedAmount,
    endDate: day(120),
  }
}
/**
 * In the first, the fields of `economicCertificate` come last and replace those worked out. The
 * other two each cover half of the contract of `store`.
 */
const certificates = [
  { ...certificate('1', '', park, parkInvoiced), ...economicCertificate },
  certificate('2', serial('KQ'), store, 218_000, 2),
  certificate('3', serial('KQ'), store, 0, 2),
]

export default area(applications, uncollected, {
  [api.invoiceManagement_addOrUpdate](body, call) {
    // Taken from `applications` and not from the finished area, so this handler calls the plain
    // save and not itself.
    const save = applications[api.invoiceManagement_addOrUpdate]!
    // A red one names them by that.
    for (const invoice of body.detailList ?? []) invoice.invoiceManagementDetailId ??= newId()
    if (body.historyData !== '1') return save(body, call)
    // What was entered after the fact has no flow.
    const id = save({ ...body, status: 0 }, call)
    // A submitted entry is finished on the spot, which makes `issued` count its invoices. With
    // another status it stays a draft. `save` replies with the id, by which the stored row is
    // found.
    if (Number(body.status) === 1)
      Object.assign(
        rows.find(({ invoiceManagementId }) => invoiceManagementId === id)!,
        { endStatus: '1', flowStatus: 'over', status: 1 },
      )
    return id
  },
  [api.invoiceManagement_queryInvoiceAmount]: sumsOf,
  [api.invoiceManagementDetail_page]({ contractId, invoiceManagementId, vagueSearch }) {
    // The id of the application being edited is passed on, so the invoices it cancels itself stay
    // selectable.
    const locked = cancelled(invoiceManagementId)
    // `lock` is worked out on copies for this reply and is not stored. Invoices with a total of
    // zero or less are left out here, though `sumsOf` does add them up.
    const list = issued()
      .filter((each) => each.contractId === contractId && each.totalPriceTax > 0 && matches(each, vagueSearch))
      .map((each) => ({ ...each, lock: locked.includes(each.invoiceManagementDetailId) ? '1' : '0' }))
    return { detailPageInfo: { list } }
  },
  /** Tax has been paid in advance for the invoices that end in 7. */
  [api.invoiceManagementDetail_isExistFinanceTaxes]: (invoices) =>
    issued().filter((each) => ids(invoices).includes(each.invoiceManagementDetailId) && each.invoiceNumber.endsWith('7')),
  [api.economicCertificates_page]: ({ contractId, vagueSearch, ...body }) =>
    page(
      certificates.filter((each) => each.contractId === contractId && matches(each, vagueSearch)),
      body,
    ),
})
