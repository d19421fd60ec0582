/*
 * Makes a registration out of each contract and serves them as two sets, one for the group's own
 * contracts and one for those with clients and of the second tier. Both sets share the flow, the
 * title and the view, and differ in their paths and flow codes. The id of a registration is
 * derived from its contract's id, which lets `historyOf` point to a registration without searching
 * for it. Two further lookups start from a contract id or a party's name: the history of a
 * contract, and the details needed to pay or invoice a party.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import { accountOf } from '../data/accounts'
import { clientContracts, contracts, cranes, dayIn, groupContracts, ownerContracts, secondTierContracts, supplementIdOf, supplements } from '../data/contracts'
import { share } from '../data/money'
import { approval, area, by, pdf, records, sent, type Body } from '../kit'

/** Whom a contract pays. A company of the group has an account of its own. */
function payeeOf({ secondPartyName: receivingUnit, secondPartySubjectName: contact, secondPartyPhone: contactPhone }: Body) {
  // Accounts of the group's companies are kept under a shorter name: 示例建设集团第一工程公司 is looked up as
  // 第一工程公司一般户. A name that doesn't fit the pattern is looked up unchanged.
  const { bank: openingBank, bankAccounts: bankAccount } = accountOf(receivingUnit.replace(/^示例建设集团(第.+)$/, '$1一般户'))
  return { contact, contactPhone, receivingUnit, openingBank, bankAccount }
}
/**
 * Has the same keys as the result of `payeeOf`, so the payment part keeps its shape when the payee
 * is left blank.
 */
const unknown = { contact: '', contactPhone: '', receivingUnit: '', openingBank: '', bankAccount: '' }

/**
 * A contract signed on the 4th is registered on the 6th. The history tab uses the same function,
 * so both show the same day.
 */
const registeredOn = ({ signDate }: Body) => dayjs(signDate).add(2, 'day')

/** The app asks for the accounts of the group's own contracts, but not whom those of the second tier pay. */
function registrationOf({ contractManagementId, contractTypeId, valuationCode, valuationName, ...contract }: Body, place: number) {
  // A contract with a `contractGroupId` gets the blank payee further down.
  const { contractLimit, contractGroupId, secondaryRegistrationBilling } = contract
  // `part` is a share of the contract's term: 0 gives its start and 1 its end, so the building
  // dates below keep their order whatever the length.
  const after = (part: number) => dayIn(contract, part)
  // The creation time is 540 minutes, or nine hours, into the day plus seven minutes for each
  // place: for a signing date without a time, place 0 gives 09:00 and place 2 gives 09:14. The
  // advance payment is the same 10 percent in both of its fields. Billing details that the
  // contract brings along replace the blanks before them.
  return {
    contractRegistrationId: registrationIdOf(contractManagementId),
    contractManagementId,
    contractTypeId,
    contractManagement: { ...contract, contractTypeId },
    createTime: registeredOn(contract)
      .add(540 + 7 * place, 'minute')
      .format('YYYY-MM-DD HH:mm:ss'),
    draftName: '韩预珍',
    signingSite: '杭州市西湖区',
    signingDate: contract.signDate,
    signingNumber: contract.contractNumber,
    valuationCode,
    valuationName,
    mechanicalType: '',
    remark: '原件在行政管理中心归档。\n项目部留复印件。',
    fileInfoList: [pdf],
    registrationUndertake: {
      contractProject: contract.contractScope,
      contractAmount: contract.contractAmount,
      contractLimit,
      contractStartDate: after(0),
      contractEndDate: after(1),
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
      ...(contractGroupId ? unknown : payeeOf(contract)),
    },
    registrationBilling: {
      invoiceTypeId: '01',
      invoiceTypeName: '增值税专用发票',
      rateName: contract.rateName,
      levyMethodName: '一般计税',
      invoiceName: '',
      taxpayerIdentification: '',
      address: '',
      openingBank: '',
      bankAccount: '',
      ...secondaryRegistrationBilling,
    },
    registrationNodeList: [
      { nodeName: '1#楼', commencementDate: after(0), completionDate: after(0.17), structureCappingDate: after(0.37), acceptanceDate: after(0.95) },
      { nodeName: '2#楼', commencementDate: after(0.05), completionDate: after(0.22), structureCappingDate: after(0.42), acceptanceDate: after(1) },
    ],
    ...cranes,
  }
}
/**
 * Contract 6701 has registration 6901. The constant must be set before `rowsOf` is called, because
 * `registrationOf` uses it, so the calls have to stay below this line.
 */
const registrationIdOf = (contractId: string) => contractId.replace(/^67/, '69')

/**
 * These rows don't go through `sent`, so they carry the state of a finished flow themselves.
 */
const registered = { flowStatus: 'over', endStatus: '1', status: 1 }
const flow = { name: '合同登记', nodes: [approval('合同登记审核', by.people('周明远'))] }
const title = ({ contractManagement }: Body) => `合同登记：${contractManagement.contractName}`
const view = ({ createById }: Body) => ({ draftId: createById })
/** All are registered, but the last one, which waits for that. */
function rowsOf(agreed: Body[]) {
  // `map` hands over the index as `place`, which spreads the creation times.
  const rows = agreed.map(registrationOf)
  // `pop` runs before the rest is spread, so the waiting registration comes first and isn't
  // repeated as registered. The list needs at least one contract.
  return [sent(rows.pop()!, '韩预珍'), ...rows.map((registration) => ({ ...registration, ...registered }))]
}

/**
 * The second tier comes last, so as long as it has contracts, the waiting registration is one of
 * them.
 */
const secondaryContracts = [...clientContracts, ...secondTierContracts]
const all: Body[] = [...groupContracts, ...secondaryContracts]

/** The records of a contract by their kind, each with what its tab says. The last contract with a team was registered without a review. */
function historyOf(contractId: string) {
  const contract = all.find(({ contractManagementId }) => contractManagementId === contractId)
  // An unknown contract has no tabs at all, rather than empty ones.
  if (!contract) return {}
  const supplement = supplements.find(({ contractManagementId }) => contractManagementId === supplementIdOf(contractId))
  const versions = {
    [contractId]: `${contract.contractDraftDate} 评审`,
    ...(supplement && { [supplement.contractManagementId]: `${supplement.contractDraftDate} 补充` }),
  }
  // The keys are the names of the tabs, and each entry maps the id of a record to its label. A
  // supplement shares the entry of the contract it adds to.
  return {
    合同评审: contractId === contracts.at(-1)!.contractManagementId ? [] : [versions],
    合同登记: [{ [registrationIdOf(contractId)]: `${registeredOn(contract).format('YYYY-MM-DD')} 登记` }],
  }
}

/** Whose invoices the group knows how to address: its own, and those of its clients. */
const billed = [
  { firstPartyName: '示例建设集团有限公司', taxpayerIdentification: '91330106MA2BBBBB1X', address: '浙江省杭州市西湖区文三路 100 号' },
  ...ownerContracts,
]
/**
 * With `collectType` '1' this gives the invoice details of a party, otherwise the contact of the
 * second party of a group contract. The result is a list of one, or an empty list if the name
 * isn't found in the source for that type. That check is what the later `!` marks rely on.
 */
function collectionOf({ firstSecondPartyName: name, collectType }: Body) {
  const party = billed.find(({ firstPartyName }) => firstPartyName === name)
  const contract = groupContracts.find(({ secondPartyName }) => secondPartyName === name)
  if (collectType === '1' ? !party : !contract) return []
  const { bank: collectAccountName, bankAccounts: collectAccount } = accountOf(name)
  return [
    collectType === '1'
      ? { collectName: name, collectLink: party!.taxpayerIdentification, collectAddress: party!.address, collectAccountName, collectAccount }
      : {
          ...{ collectName: contract!.secondPartySubjectName, collectLink: contract!.secondPartyPhone, collectAddress: name },
          ...{ collectAccountName, collectAccount },
        },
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
    rows: rowsOf(groupContracts),
  }),
  records({
    detail: api.getSecondaryContractRegistration,
    save: api.updateSecondaryContractRegistration,
    id: 'contractRegistrationId',
    flowCode: 's_contract_registration',
    flow,
    title,
    view,
    rows: rowsOf(secondaryContracts),
  }),
  {
    // The two paths differ in where the id arrives: in the body here, and in the call's second
    // argument below.
    [api.getContractAccountDetail]: ({ contractId }) => historyOf(contractId),
    [api.contractAccountManagement_getContractAccountDetail]: (_body, { id }) => historyOf(id),
    [api.getAccountCollectInfo]: collectionOf,
  },
)
