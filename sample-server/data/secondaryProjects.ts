/*
 * Builds the projects that others run under the group's name, each with its contract, its dates
 * and the way its client wants invoices. `record` fills in what they have in common, takes area,
 * state and client from lists by the project's number, and lets `more` replace fields at the end.
 * Other data finds these projects by their place in the list, so new ones belong at its end, with
 * an entry in `places` and a state of their own.
 */
import { day } from '../basics'
import { pdf } from '../files'
import { accountOf } from './accounts'
import { department } from './people'

/** How the client of a project wants its invoices. */
function billing(invoiceName: string, taxpayerIdentification: string, address: string) {
  // Bank details come from the account kept under the same name, so `invoiceName` must match what
  // `accountOf` knows.
  const { bank: openingBank, bankAccounts: bankAccount } = accountOf(invoiceName)
  return {
    invoiceTypeId: '01',
    invoiceTypeName: '增值税专用发票',
    rateId: '03',
    rateName: '9%',
    levyMethodId: '02',
    levyMethodName: '一般计税',
    invoiceName,
    taxpayerIdentification,
    openingBank,
    bankAccount,
    address,
  }
}

/**
 * Only the first three projects have an entry. The fourth and fifth would get undefined, so both
 * set `secondaryRegistrationBilling` to null through `more`.
 */
const clients = [
  billing('东阳市横店影视文化发展有限公司', '91330783MA2DXXXX1A', '浙江省东阳市横店镇万盛街 42 号'),
  billing('义乌市国际陆港集团有限公司', '91330782MA2DXXXX2B', '浙江省义乌市四海大道 168 号'),
  billing('兰溪市教育局', '11330781MB0XXXXX3C', '浙江省兰溪市丹溪大道 28 号'),
]
/**
 * One for each project, in the order of their numbers; a project without one throws in `record`.
 */
const places = [
  ['东阳市', '330783', '横店镇影视大道 66 号'],
  ['义乌市', '330782', '江东街道环城南路 918 号'],
  ['兰溪市', '330781', '兰江街道振兴路 200 号'],
  ['浦江县', '330726', '仙华街道水晶大道 88 号'],
  ['武义县', '330723', '熟溪街道温泉路 16 号'],
] as const
/**
 * `constructionStatus` is the place in this list counted from 1, so 2 reads 在建 and 3 reads 停工.
 */
const states = ['未开工', '在建', '停工', '完工', '竣工']

/**
 * `index` counts from 1 and should stay a single digit, as it is also the last digit of the
 * minutes in `createTime`.
 */
function record(index: number, projectName: string, company: string, projectCost: number, more: object = {}) {
  const [area, areaCode, address] = places[index - 1]!
  // The fourth project has been stopped and the fifth hasn't begun; the others are being built.
  const state = [2, 2, 2, 3, 1][index - 1]!
  // Filed before it begins, and its contract signed the day before.
  const [filed, signed] = [day(-200 - 7 * index), day(-201)]
  // The start 200 days ago and the end in 340 days make up the 540 of `durationRequirement`, so
  // the three change together. Codes take their years from `filed` and `signed`, which may fall in
  // different years. `more` is spread last so that it wins over the defaults.
  return {
    id: `6640000000000000${String(index).padStart(2, '0')}`,
    projectName,
    projectFullName: `${projectName}工程`,
    projectCode: `EJ-${filed.slice(0, 4)}-${String(index).padStart(3, '0')}`,
    projectType: '1',
    projectTypeText: '建筑工程',
    allAreaName: `浙江省金华市${area}`,
    allAreaCode: `33,3307,${areaCode}`,
    areaNames: ['浙江省', '金华市', area],
    areaCodes: ['33', '3307', areaCode],
    projectAddress: `浙江省金华市${area}${address}`,
    companyId: department(company).deptId,
    companyName: company,
    projectCost,
    projectFeature: '厂房及配套用房',
    overallFloorage: Math.round(projectCost / 2_400),
    durationRequirement: 540,
    createTime: `${filed} 10:2${index}:16`,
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
    contractCode: `EJHT-${signed.slice(0, 4)}-${String(index).padStart(3, '0')}`,
    contractAmount: projectCost,
    customerCode: `KH-${String(index).padStart(4, '0')}`,
    constructionStatus: String(state),
    constructionStatusText: states[state - 1],
    secondaryRegistrationBilling: clients[index - 1],
    assignBookList: [],
    fileInfoList: [pdf],
    historyData: '0',
    ...more,
  }
}

/**
 * Clears what `record` fills in by default, for a project that has no contract yet.
 */
const unbound = { contractId: '', contractCode: '', contractAmount: null, secondaryRegistrationBilling: null }
/** Projects that others run under the group's name. */
export const secondTierProjects = [
  record(1, '东阳影视产业园', '第一工程公司', 20_000_000),
  record(2, '义乌商贸仓储中心', '第二工程公司', 12_350_000),
  // Without a result in the list, an approved one may still be changed or given up.
  record(3, '兰溪实验小学迁建', '第二工程公司', 4_780_000.88, { profitLock: 1, listEndStatus: '0' }),
  // Its contract says nothing of how the client wants its invoices.
  record(4, '浦江水晶工业园', '第一工程公司', 6_300_000, { secondaryRegistrationBilling: null }),
  record(5, '武义温泉小镇', '第二工程公司', 9_800_000, { ...unbound, listEndStatus: '0' }),
]
