import * as api from '@/api'
import { accountOf } from '../data/accounts'
import {
  clientContracts,
  contracts,
  cranes,
  leaseContracts,
  officeContract,
  ownerContracts,
  secondTierContracts,
  supplementIdOf,
  supplements,
  supplyContracts,
} from '../data/contracts'
import { share } from '../data/money'
import { approval, area, by, day, pdf, records, sent, type Body } from '../kit'

const registrationOf = ({ contractManagementId, contractTypeId, valuationCode, valuationName, ...contract }: Body) => ({
  contractRegistrationId: registrationIdOf(contractManagementId),
  contractManagementId,
  contractTypeId,
  contractManagement: { ...contract, contractTypeId },
  draftName: '韩预珍',
  signingSite: '杭州市西湖区',
  signingDate: day(-88),
  signingNumber: 4,
  valuationCode,
  valuationName,
  mechanicalType: '',
  remark: '原件在行政管理中心归档。\n项目部留复印件。',
  fileInfoList: [pdf],
  registrationUndertake: {
    contractProject: contract.contractScope,
    contractAmount: contract.contractAmount,
    contractLimit: 420,
    contractStartDate: day(-80),
    contractEndDate: day(340),
    advancePayment: '1',
    advancePaymentPercentage: 10,
    advancePaymentMoney: share(contract.contractAmount, 10),
  },
  registrationPayment: {
    qualityMonth: 24,
    qualityUnit: '个月',
    methodPayment: '0',
    intervalDay: 25,
    paymentProportion: 80,
    settlementProportion: 97,
    qualityPaymentProportion: 3,
    contact: '',
    contactPhone: '',
    receivingUnit: '',
    openingBank: '',
    bankAccount: '',
  },
  registrationBilling: {
    invoiceTypeId: '01',
    invoiceTypeName: '增值税专用发票',
    rateName: '9%',
    levyMethodName: '一般计税',
    invoiceName: '',
    taxpayerIdentification: '',
    address: '',
    openingBank: '',
    bankAccount: '',
  },
  registrationNodeList: [
    { nodeName: '1#楼', commencementDate: day(-80), completionDate: day(-10), structureCappingDate: day(120), acceptanceDate: day(330) },
    { nodeName: '2#楼', commencementDate: day(-60), completionDate: day(10), structureCappingDate: day(140), acceptanceDate: day(340) },
  ],
  ...cranes,
})
const registrationIdOf = (contractId: string) => contractId.replace(/^67/, '69')

const registered = { flowStatus: 'over', endStatus: '1', status: 1 }
const flow = { name: '合同登记', nodes: [approval('合同登记审核', by.people('周明远'))] }
const title = ({ contractManagement }: Body) => `合同登记：${contractManagement.contractName}`
const view = ({ createById }: Body) => ({ draftId: createById })
/** All are registered, but the last one, which waits for that. */
const rowsOf = (agreed: Body[]) => [
  sent(registrationOf(agreed.at(-1)), '韩预珍'),
  ...agreed.slice(0, -1).map((contract) => ({ ...registrationOf(contract), ...registered })),
]

/** The records of a contract by their kind, each with what its tab says. The second contract of all was registered without a review. */
function historyOf(contractId: string) {
  const supplementId = supplementIdOf(contractId)
  const versions = {
    [contractId]: `${day(-90)} 评审`,
    ...(supplements.some(({ contractManagementId: id }) => id === supplementId) && { [supplementId]: `${day(-30)} 补充` }),
  }
  return {
    合同评审: contractId === contracts[1]!.contractManagementId ? [] : [versions],
    合同登记: [{ [registrationIdOf(contractId)]: `${day(-88)} 登记` }],
  }
}

/** Those whose accounts and addresses the group knows. */
const parties: Record<string, { contact: string; phone: string; taxNumber: string; address: string }> = {
  示例建设集团有限公司: { contact: '陶出纳', phone: '0571-88880066', taxNumber: '91330106MA2BBBBB1X', address: '浙江省杭州市西湖区文三路 100 号' },
  宁波港城机械租赁有限公司: { contact: '沈设备', phone: '13957120018', taxNumber: '91330206MA2HHHHH7X', address: '浙江省宁波市北仑区明州西路 488 号' },
}
function collectionOf({ firstSecondPartyName: name, collectType }: Body) {
  const party = parties[name]
  if (!party) return []
  const { bank: collectAccountName, bankAccounts: collectAccount } = accountOf(name)
  return [
    collectType === '1'
      ? { collectName: name, collectLink: party.taxNumber, collectAddress: party.address, collectAccountName, collectAccount }
      : { collectName: party.contact, collectLink: party.phone, collectAddress: name, collectAccountName, collectAccount },
  ]
}

export default area(
  records({
    detail: api.getContractRegistration,
    save: api.updateContractRegistration,
    id: 'contractRegistrationId',
    flowCode: 'vora_contract_registration',
    flow,
    title,
    view,
    rows: rowsOf([...contracts, ...supplyContracts, ...ownerContracts, officeContract, ...leaseContracts]),
  }),
  records({
    detail: api.getSecondaryContractRegistration,
    save: api.updateSecondaryContractRegistration,
    id: 'contractRegistrationId',
    flowCode: 's_contract_registration',
    flow,
    title,
    view,
    rows: rowsOf([...clientContracts, ...secondTierContracts]),
  }),
  {
    [api.getContractAccountDetail]: ({ contractId }) => historyOf(contractId),
    [api.contractAccountManagement_getContractAccountDetail]: (_body, { id }) => historyOf(id),
    [api.getAccountCollectInfo]: collectionOf,
  },
)
