import * as api from '@/api'
import { area, day, department, matches, page, pdf, records, sent, type Body } from '../kit'

/** How the client of a project wants its invoices. */
const billing = (invoiceName: string, taxpayerIdentification: string) => ({
  invoiceTypeId: '01',
  invoiceTypeName: '增值税专用发票',
  rateId: '03',
  rateName: '9%',
  levyMethodId: '02',
  levyMethodName: '一般计税',
  invoiceName,
  taxpayerIdentification,
  openingBank: '中国工商银行金华婺城支行',
  bankAccount: '1208012309200056789',
  address: '浙江省金华市婺城区双龙南街 800 号',
})

const clients = [
  billing('东阳市横店影视文化发展有限公司', '91330783MA2DXXXX1A'),
  billing('义乌市国际陆港集团有限公司', '91330782MA2DXXXX2B'),
  billing('兰溪市教育局', '11330781MB0XXXXX3C'),
]

const record = (index: number, projectName: string, company: string, projectCost: number, more: object = {}) => ({
  id: `6640000000000000${String(index).padStart(2, '0')}`,
  projectName,
  projectFullName: `${projectName}工程`,
  projectCode: `EJ-2024-${String(index).padStart(3, '0')}`,
  projectType: '1',
  projectTypeText: '建筑工程',
  allAreaName: '浙江省金华市婺城区',
  allAreaCode: '33,3307,330702',
  areaNames: ['浙江省', '金华市', '婺城区'],
  areaCodes: ['33', '3307', '330702'],
  projectAddress: '浙江省金华市婺城区宾虹路 1088 号',
  companyId: department(company).deptId,
  companyName: company,
  projectCost,
  projectFeature: '厂房及配套用房',
  overallFloorage: 42_600.5,
  durationRequirement: 540,
  startDate: day(-200),
  completeDate: day(340),
  principalId: '669000000000000001',
  principalName: '金华卓越建设管理有限公司',
  principalBusinessCode: 's_head_management',
  guaranteedProfit: 8,
  tempProfit: 8,
  originGuaranteedProfit: 8,
  tempGuaranteedProfit: 8,
  tempOriginalProfit: 8,
  firstAfterProfit: 8,
  firstBeforeProfit: 8,
  profitLock: 0,
  contractId: `66500000000000${String(index).padStart(2, '0')}01`,
  contractCode: `EJHT-2024-${String(index).padStart(3, '0')}`,
  contractAmount: projectCost,
  customerCode: `KH-${String(index).padStart(4, '0')}`,
  constructionStatus: String(index),
  constructionStatusText: ['未开工', '在建', '停工', '完工', '竣工'][index - 1],
  secondaryRegistrationBilling: clients[index - 1],
  assignBookList: [],
  fileInfoList: [pdf],
  historyData: '0',
  ...more,
})

const unbound = { contractId: '', contractCode: '', contractAmount: null, secondaryRegistrationBilling: null }
const rows: Body[] = [
  record(1, '东阳影视产业园', '第一工程公司', 200_000),
  record(2, '义乌商贸仓储中心', '第二工程公司', 12_350_000),
  record(3, '兰溪实验小学迁建', '第二工程公司', 4_780_000.88, { profitLock: 1 }),
  // Its contract says nothing of how the client wants its invoices.
  record(4, '浦江水晶工业园', '第一工程公司', 6_300_000, { secondaryRegistrationBilling: null }),
  record(5, '武义温泉小镇', '第二工程公司', 980_000, unbound),
].map((each) => sent(each, '戚经纬', 2))

const secondTier = records({
  list: api.sProjectRecord_page,
  detail: [api.sProjectRecord_detail, api.sProjectRecord_profitWaitDetail],
  save: [api.sProjectRecord_insertUpdate, api.sProjectRecord_updateProfit],
  remove: api.sProjectRecord_delete,
  flowCode: 's_project_record',
  title: ({ projectName }) => `工程备案：${projectName}`,
  /** A project that is over may still be given up. */
  view: ({ endStatus, listEndStatus }) => ({ listEndStatus: listEndStatus ?? (endStatus === '1' ? '0' : endStatus) }),
  rows,
})

export default area(secondTier, {
  [api.sProjectRecord_selectPage]: ({ companyId, projectId, isBindContract, ...body }) =>
    page(
      rows.filter(
        (each) =>
          each.endStatus === '1' &&
          (!companyId || each.companyId === companyId) &&
          (!projectId || each.id === projectId) &&
          (!isBindContract || each.contractCode) &&
          matches(each, body.vagueSearch),
      ),
      body,
    ),
  [api.sProjectRecord_cancel]: ({ id }) =>
    void Object.assign(
      rows.find((each) => each.id === id)!,
      { listEndStatus: '4' },
    ),
  [api.secondary_contractManagement_listContractCode]: ({ partyId, projectId, ...body }) =>
    page(
      rows
        .filter((each) => each.id === projectId && each.companyId === partyId && each.contractCode)
        .flatMap((each) => [
          contractOf(each),
          { ...contractOf(each), contractManagementId: `${each.contractId}9`, contractCode: `${each.contractCode}-补1`, contractAmount: 0 },
        ])
        .filter((each) => matches(each, body.vagueSearch)),
      body,
    ),
  [api.secondary_contractManagement_getInfoByContractCode]: ({ contractCode }) => {
    const found = rows.find((each) => each.projectCode === contractCode || each.contractCode === contractCode)
    return found?.contractCode ? contractOf(found) : null
  },
})

const contractOf = ({ contractId, contractCode, contractAmount, projectName, companyName, secondaryRegistrationBilling }: Body) => ({
  contractManagementId: contractId,
  contractCode,
  contractName: `${projectName}工程施工总承包合同`,
  firstPartyName: secondaryRegistrationBilling?.invoiceName ?? '浦江县水晶产业投资有限公司',
  secondPartyNameOtherName: `示例建设集团${companyName}`,
  contractAmount,
  secondaryRegistrationBilling,
})
