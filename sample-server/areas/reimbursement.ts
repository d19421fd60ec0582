/*
 * Serves expense claims, with the accounts, loans and invoices that a claim draws on. The bills
 * are built while the module loads: expenses or journey works out the amounts, bill puts them over
 * its defaults, and paid adds the account they were paid from. The same array of bills is then
 * used in several places: records serves it, the loan list asks it which loans are settled, and
 * writing off an invoice changes both the invoice and its bill. That holds together only while
 * records keeps these very row objects.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { accountOf } from '../data/accounts'
import { serial, totalOf } from '../data/money'
import {
  approval,
  area,
  branch,
  by,
  day,
  defineDictionary,
  department,
  newId,
  oneOf,
  pdf,
  person,
  picture,
  projects,
  records,
  sent,
  task,
  when,
  type Body,
} from '../kit'

defineDictionary('reim_traffic_tools', 'airplane 飞机，train 火车，car 汽车，steamship 轮船，other 其他')

const company = '第一工程公司'
const project = projects[0]!

/**
 * The claimant has to be known to both person and accountOf. What comes in more is spread last and
 * wins, which is how a journey turns the expense type from 01 into 02.
 */
const bill = (claimant: string, reimTitle: string, more: object) => {
  const { jobs } = person(claimant)
  return {
    source: 1,
    billNum: serial('BX'),
    reimTitle,
    costAttributionCode: '0',
    costAttribution: '工程',
    attributionProjectId: project.engineeringId,
    attributionProjectName: project.engineeringName,
    projectNum: project.engineeringCode,
    payAccountId: department(company).deptId,
    payAccountName: company,
    deptId: jobs[0]!.deptId,
    deptName: jobs[0]!.deptName,
    expenseType: '01',
    expenseTypeName: '办公费',
    remark: '',
    reimDetailList: [],
    reimBusinessTripList: [],
    reimLoanList: [],
    fileInfoList: [picture('发票'), pdf],
    totalUnrefundAmount: 0,
    receiptAccountName: claimant,
    receiptAccount: accountOf(claimant).bankAccounts,
    receiptAccountBank: accountOf(claimant).bank,
    obtainInvoiceWriteOffList: [],
    ...more,
  }
}

/** Amounts are texts with two decimals here. */
const money = (amount: number) => amount.toFixed(2)

/**
 * Two lines are followed by two blank ones; with four or more nothing is added, since Array.from
 * takes a negative length as 0. The whole sum is also the difference, because no loan is set
 * against it.
 */
const expenses = (...lines: [content: string, amount: number, fileNum: number][]) => {
  const reimDetailList = lines.map(([content, amount, fileNum]) => ({ content, amount: money(amount), fileNum }))
  // Added up before the blank lines join, as those have null for an amount.
  const total = totalOf(reimDetailList, 'amount')
  return {
    billTypeCode: 'simple',
    billType: '费用报销单',
    // Each bill is printed with four lines.
    reimDetailList: [...reimDetailList, ...Array.from({ length: 4 - lines.length }, () => ({ content: null, amount: null, fileNum: null, ...noSubject }))],
    totalAmount: money(total),
    diffAmount: total,
  }
}
/**
 * Read when expenses runs, so it has to stand above the first call that fills up blank lines.
 */
const noSubject = { subjects: null, subjectsCode: null }

const trip = (from: string, to: string, date: number, more: object) => {
  // Going through Number drops leading zeros: month 03 becomes 3.
  const [, month, date1] = day(date).split('-').map(Number)
  const at = { Month: String(month), Day: String(date1) }
  return {
    outMonth: at.Month,
    outDay: at.Day,
    outHour: '8',
    outPlace: from,
    arriveMonth: at.Month,
    arriveDay: at.Day,
    arriveHour: '11',
    arrivePlace: to,
    personNum: 1,
    trafficToolCode: 'train',
    trafficTool: '火车',
    fileNum: 2,
    ...more,
  }
}

/** There and back again for two days, with money that was lent for it. */
function journey(place: string, trafficReason: string, fare: number, night: number, start = -12) {
  // With a fare of 42 and a night at 298, the way there comes to 42 + 200 + 298 + 15 = 555 and the
  // way back to 42, together 597. The allowance for both days is counted on the way there.
  const [allowance, luggage, loanAmount] = [100, 15, 1000]
  const there = {
    ...{ trafficAmount: money(fare), dayNum: 2, standardTravelAllowanceAmount: allowance, realTravelAllowanceAmount: money(2 * allowance) },
    ...{ accommodationAmount: night, firstOtherRemark: '行李托运', firstOtherAmount: luggage, otherTotalAmount: money(night + luggage) },
    totalAmount: money(fare + 2 * allowance + night + luggage),
  }
  const back = {
    ...{ trafficAmount: money(fare), dayNum: 0, standardTravelAllowanceAmount: allowance, realTravelAllowanceAmount: 0 },
    totalAmount: money(fare),
  }
  const total = totalOf([there, back], 'totalAmount')
  // What is left of the loan, 1000 - 597 = 403. The bill has it as -403, for money that goes back
  // to the company; a journey dearer than the loan would give a positive difference.
  const rest = cal.accSub(loanAmount, total)
  return {
    billTypeCode: 'businessTrip',
    billType: '差旅费报销单',
    expenseType: '02',
    expenseTypeName: '差旅费',
    trafficReason,
    firstOtherRemark: '行李托运',
    reimBusinessTripList: [trip('杭州', place, start, there), trip(place, '杭州', start + 2, back)],
    totalAmount: money(total),
    diffAmount: -rest,
    totalUnrefundAmount: loanAmount,
    reimLoanList: [
      {
        ...{ loanBillId: newId(), loanCode: serial('JZ'), loanTime: `${day(start - 3)} 09:12:00`, loanReason: trafficReason, loanAmount },
        ...{ unrefundAmount: loanAmount, unRefundAmount: loanAmount },
      },
    ],
  }
}

const { accountName, bankAccounts, bank } = accountOf('第一工程公司一般户')
const paid = ({ totalAmount }: { totalAmount: string }) => ({
  ...{ auditTotalAmount: Number(totalAmount), accountName, bankAccounts, bank },
})

/**
 * Kept in a constant because its bill needs it twice, for the fields and for the audited amount; a
 * second call of journey would draw another loan id and code.
 */
const meeting = journey('绍兴', '参加季度安全生产会议', 42, 298)
const utilities = expenses(['项目部生活区电费', 1_862.4, 1], ['项目部生活区水费', 318.6, 1])
const bills: Body[] = [
  bill('李建军', '项目部办公用品', { ...expenses(['打印纸、硒鼓和签字笔', 286.5, 2], ['工人食堂桶装水', 120, 1]), createBy: '李建军' }),
  sent(bill('李建军', '基坑监测点围挡材料', expenses(['警示带和立杆', 168, 1], ['反光贴', 45.5, 1])), '李建军'),
  sent(
    bill(
      '柏文书',
      '竣工资料装订、晒图以及往返城建档案馆的交通费用（含三次退件后重新装订的费用）',
      expenses(['资料装订和晒图', 640, 3], ['往返城建档案馆出租车', 126.8, 6]),
    ),
    '柏文书',
  ),
  sent(bill('赵铁柱', '盘扣架厂家考察', journey('宁波', '参加盘扣式脚手架厂家考察', 71, 328)), '赵铁柱'),
  sent(bill('李建军', '样板间拍摄', expenses(['摄影师半天', 600, 1], ['照片冲印和相框', 135, 2])), '李建军', 1),
  sent(bill('赵铁柱', '宁波项目考察', journey('宁波', '考察科技产业园二期现场', 71, 328, -16)), '赵铁柱', 2),
  sent(bill('周明远', '季度安全会议', { ...meeting, ...paid(meeting), flowList: [{ flowId: 'payment' }] }), '周明远', 3),
  sent(bill('李建军', `${Number(day(-31).slice(5, 7))}月水电费`, { ...utilities, ...paid(utilities), handleState: 1 }), '李建军', 4),
]

/** The cashier pays the difference to a bill's loans, or takes it back: after that none of them is open. */
const isPaid = ({ flowStatus, endStatus }: Body) => flowStatus === 'confirm' || endStatus === '1'
/**
 * Looks through the bills anew at each call, so a loan counts as settled as soon as a bill that
 * uses it reaches confirm or has ended.
 */
const isSettled = (id: string) => bills.some((bill) => isPaid(bill) && bill.reimLoanList?.some(({ loanBillId }: Body) => loanBillId === id))

const loan = (createBy: string, loanReason: string, loanAmount: number, unRefundAmount: number, costAttributionCode = '0') => ({
  createBy,
  createTime: `${day(-20)} 10:12:08`,
  loanCode: serial('JZ'),
  loanReason,
  loanAmount,
  unRefundAmount,
  costAttributionCode,
})

const invoice = (invoiceNumber: string, sellerName: string, totalPriceTax: number, alreadyWriteOffAmount = 0, invoicePhoto: object[] = []) => ({
  invoiceNumber,
  invoiceTypeName: '增值税普通发票',
  sellerName,
  purchaserUnitsName: company,
  invoicingTime: day(-5),
  totalPriceTax,
  alreadyWriteOffAmount,
  invoicePhoto,
  createBy: '姜会平',
})
const invoices: Body[] = [
  invoice('24332000000012345671', '杭州得力办公用品有限公司', 286.5),
  invoice('24332000000012345672', '宁波东港大酒店', 1000, 600, [{ ...picture('住宿费发票'), businessId: 'i2' }]),
  invoice('24332000000012345673', '杭州西子出租汽车服务有限公司滨江分公司', 45.6),
]

/**
 * The limit of 10,000 stands twice in the flow of the bills, in ways and in the condition of the
 * branch, and both have to change together. Exactly 10,000 takes the other branch, which has no
 * step.
 */
export default area(
  records({
    list: api.reimbursementBill_getList,
    detail: api.reimbursementBill_getInfo,
    save: api.reimbursementBill_saveOrUpdateData,
    remove: api.reimbursementBill_deleteData,
    id: 'reimBillId',
    flowCode: 'f_reimbursement_bill',
    title: ({ reimTitle }) => `费用报销：${reimTitle}`,
    flow: {
      name: '费用报销',
      titles: { totalAmount: '报销合计金额' },
      ways: { 按金额: ({ totalAmount }) => (totalAmount > 10_000 ? '一万元以上' : '其他') },
      nodes: [
        approval('项目经理审批', by.people('周明远')),
        task('会计记账', by.people('姜会平'), { phase: 'bookkeeper' }),
        oneOf('按金额', branch('一万元以上', [when('totalAmount', '>', 10_000)], approval('总经理审批', by.people('林国栋'))), branch('其他', [])),
        task('出纳付款', by.people('陶出纳'), { phase: 'handled' }),
        task('确认到账', by.initiator, { phase: 'confirm' }),
      ],
    },
    changed(record) {
      // A number once given stays through later changes.
      record.billNum ||= serial('BX')
      // A paid bill leaves no debt. Before that the audited amount comes off the loans, or the
      // claimed one if there is no audit: 1000 - 597 leaves 403, and a bill without loans stops at
      // 0.
      record.residueUnrefundAmount = isPaid(record) ? 0 : Math.max(0, cal.accSub(record.totalUnrefundAmount, record.auditTotalAmount ?? record.totalAmount))
      if (record.flowStatus === 'confirm') record.approvalRemark ||= day()
    },
    view({ createTime, updateTime = createTime, ...record }) {
      // The split is at the hyphens and the space, and the time that comes fourth is dropped. The
      // parts are added just to a record without a year of its own.
      const [dataYear, dataMonth, dataDay] = createTime.split(/[- ]/)
      return { updateTime, ...(!record.dataYear && { dataYear, dataMonth, dataDay }) }
    },
    rows: bills,
  }),
  records({
    list: api.reimbursementCollect_getList,
    save: api.reimbursementCollect_saveOrUpdateData,
    filter: ({ createById }, _body, { user }) => createById === user.userId,
    rows: [
      { createBy: '李建军', collectMember: '李建军', collectAccount: accountOf('李建军').bankAccounts, collectBank: accountOf('李建军').bank },
      { createBy: '李建军', collectMember: '李建军', collectAccount: '6217001540012345678', collectBank: '中国建设银行股份有限公司杭州西湖支行文三路分理处' },
    ],
  }),
  records({
    list: api.reimbursementBill_getListByUserId,
    id: 'loanBillId',
    // A loan is listed for its creator, under the cost attribution asked for, until a bill has
    // settled it. The loans of the sample bills are copied in with their loanBillId, which
    // isSettled goes by.
    filter: (row, body, { user }) => row.createById === user.userId && row.costAttributionCode === body.costAttributionCode && !isSettled(row.loanBillId),
    rows: [
      loan('李建军', '云湖花园项目备用金', 500, 300),
      loan('李建军', '参加市建筑业协会组织的高支模专项施工方案专家论证会差旅借款', 1000, 200),
      loan('李建军', '厂家考察', 600, 500.7, '1'),
      ...bills.flatMap(({ reimLoanList, createBy, costAttributionCode }) =>
        reimLoanList.map((each: Body) => ({ ...each, createBy, createTime: each.loanTime, costAttributionCode })),
      ),
    ],
  }),
  records({
    list: api.obtainInvoice_associatedInvoicePage,
    id: 'obtainInvoiceId',
    // Receipts of a claimant come from any seller.
    filter: ({ purchaserUnitsName, invoiceNumber }, body) =>
      purchaserUnitsName === body.purchaserUnitsName && (!body.invoiceNumber || invoiceNumber === body.invoiceNumber),
    rows: invoices,
  }),
  {
    // The amount sent replaces the one on the invoice rather than adding to it, so the same list
    // sent twice is not counted twice. Every row has to name one of the invoices above.
    [api.obtainInvoiceWriteOff_associatedInvoice]: ({ businessId, obtainInvoiceWriteOffList }) => {
      const rows = obtainInvoiceWriteOffList.map((row: Body) => {
        const invoice = invoices.find(({ obtainInvoiceId }) => obtainInvoiceId === row.obtainInvoiceId)!
        invoice.alreadyWriteOffAmount = row.alreadyWriteOffAmount
        return { obtainInvoiceWriteOffId: newId(), ...row, invoicePhoto: row.invoicePhoto.length ? row.invoicePhoto : invoice.invoicePhoto }
      })
      // If no bill has that id, the assignment lands in a spare object and the rows are still
      // returned.
      Object.assign(bills.find(({ reimBillId }) => reimBillId === businessId) ?? {}, { obtainInvoiceWriteOffList: rows })
      return rows
    },
  },
)
