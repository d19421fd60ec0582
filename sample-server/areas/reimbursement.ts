import * as api from '@/api'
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
  photo,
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

const bill = (claimant: string, reimTitle: string, more: object) => {
  const { jobs } = person(claimant)
  const [dataYear, dataMonth, dataDay] = day(-2).split('-')
  return {
    source: 1,
    billNum: `BX-${dataYear}-0${reimTitle.length}${claimant.length}7`,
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
    dataYear,
    dataMonth,
    dataDay,
    remark: '',
    reimDetailList: [],
    reimBusinessTripList: [],
    reimLoanList: [],
    fileInfoList: [photo, pdf],
    totalUnrefundAmount: 0,
    residueUnrefundAmount: 0,
    receiptAccountName: claimant,
    receiptAccount: '6228480322156789012',
    receiptAccountBank: '中国农业银行杭州余杭支行',
    obtainInvoiceWriteOffList: [],
    ...more,
  }
}

const expenses = {
  billTypeCode: 'simple',
  billType: '费用报销单',
  reimDetailList: [
    { content: '项目部打印纸、硒鼓和签字笔', amount: '286.50', fileNum: 2 },
    { content: '工人食堂桶装水', amount: '120.00', fileNum: 1 },
    // Each bill is printed with four lines.
    ...Array.from({ length: 2 }, () => ({ content: null, amount: null, fileNum: null, subjects: null, subjectsCode: null })),
  ],
  totalAmount: '406.50',
  diffAmount: 406.5,
}

const trip = (from: string, to: string, date: number, more: object) => {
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

const journey = {
  billTypeCode: 'businessTrip',
  billType: '差旅费报销单',
  trafficReason: '参加盘扣式脚手架厂家考察',
  firstOtherRemark: '行李托运',
  reimBusinessTripList: [
    trip('杭州', '宁波', -6, {
      trafficAmount: '71.00',
      dayNum: 2,
      standardTravelAllowanceAmount: 100,
      realTravelAllowanceAmount: '200.00',
      accommodationAmount: 328,
      firstOtherRemark: '行李托运',
      firstOtherAmount: 15,
      otherTotalAmount: '343.00',
      totalAmount: '614.00',
    }),
    trip('宁波', '杭州', -4, { trafficAmount: '71.00', dayNum: 0, standardTravelAllowanceAmount: 100, realTravelAllowanceAmount: 0, totalAmount: '71.00' }),
  ],
  totalAmount: '685.00',
  diffAmount: -315,
  totalUnrefundAmount: 1000,
  residueUnrefundAmount: 315,
  reimLoanList: [
    {
      loanBillId: '1',
      loanCode: 'JZ-2024-009',
      loanTime: `${day(-9)} 09:12:00`,
      loanReason: '宁波考察',
      loanAmount: 1000,
      unrefundAmount: 1000,
      unRefundAmount: 1000,
    },
  ],
}

const paid = {
  auditTotalAmount: 406.5,
  approvalRemark: day(-1),
  accountName: '第一工程公司一般户',
  bankAccounts: '33001616135053028888',
  bank: '中国建设银行杭州西湖支行',
}

const bills: Body[] = [
  bill('李建军', '项目部九月办公用品', { ...expenses, createBy: '李建军' }),
  sent(bill('李建军', '基坑监测点围挡材料', expenses), '李建军'),
  sent(bill('柏文书', '竣工资料装订、晒图以及往返城建档案馆的交通费用（含三次退件后重新装订的费用）', expenses), '柏文书'),
  sent(bill('赵铁柱', '盘扣架厂家考察', journey), '赵铁柱'),
  sent(bill('李建军', '样板间拍摄', expenses), '李建军', 1),
  sent(bill('赵铁柱', '宁波项目考察', journey), '赵铁柱', 2),
  sent(bill('周明远', '季度安全会议', { ...journey, ...paid, auditTotalAmount: 685, flowList: [{ flowId: 'payment' }] }), '周明远', 3),
  sent(bill('李建军', '八月水电费', { ...expenses, ...paid, handleState: 1 }), '李建军', 4),
]

const loan = (createBy: string, loanCode: string, loanReason: string, loanAmount: number, unRefundAmount: number, costAttributionCode = '0') => ({
  createBy,
  loanCode,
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
  invoice('24332000000012345672', '宁波东港大酒店', 1000, 600, [{ ...photo, businessId: 'i2' }]),
  invoice('24332000000012345673', '杭州西子出租汽车服务有限公司滨江分公司', 45.6),
]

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
    view: (record) => ({ updateTime: record.updateTime ?? record.createTime }),
    rows: bills,
  }),
  records({
    list: api.reimbursementCollect_getList,
    save: api.reimbursementCollect_saveOrUpdateData,
    filter: ({ createById }, _body, { user }) => createById === user.userId,
    rows: [
      { createBy: '李建军', collectMember: '李建军', collectAccount: '6228480322156789012', collectBank: '中国农业银行杭州余杭支行' },
      { createBy: '李建军', collectMember: '李建军', collectAccount: '6217001540012345678', collectBank: '中国建设银行股份有限公司杭州西湖支行文三路分理处' },
    ],
  }),
  records({
    list: api.reimbursementBill_getListByUserId,
    id: 'loanBillId',
    filter: (row, body, { user }) => row.createById === user.userId && row.costAttributionCode === body.costAttributionCode,
    rows: [
      loan('李建军', 'JZ-2024-031', '云湖花园项目备用金', 500, 300),
      loan('李建军', 'JZ-2024-044', '参加市建筑业协会组织的高支模专项施工方案专家论证会差旅借款', 1000, 200),
      loan('李建军', 'JZ-2024-052', '厂家考察', 600, 500.7, '1'),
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
    [api.obtainInvoiceWriteOff_associatedInvoice]: ({ businessId, obtainInvoiceWriteOffList }) => {
      const rows = obtainInvoiceWriteOffList.map((row: Body) => {
        const invoice = invoices.find(({ obtainInvoiceId }) => obtainInvoiceId === row.obtainInvoiceId)!
        invoice.alreadyWriteOffAmount = row.alreadyWriteOffAmount
        return { obtainInvoiceWriteOffId: newId(), ...row, invoicePhoto: row.invoicePhoto.length ? row.invoicePhoto : invoice.invoicePhoto }
      })
      Object.assign(bills.find(({ reimBillId }) => reimBillId === businessId) ?? {}, { obtainInvoiceWriteOffList: rows })
      return rows
    },
  },
)
