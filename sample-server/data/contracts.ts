import dayjs from 'dayjs'
import { cal } from '@/common/cal'
import { day } from '../basics'
import { pdf } from '../files'
import { share, totalOf } from './money'
import { department, person } from './people'
import { projects, teamMembers } from './projects'
import { secondTierProjects } from './secondaryProjects'
import { suppliers } from './suppliers'

const signedOn = (distance: number) => ({ contractDraftDate: day(distance - 5), contractPlanSigningDate: day(distance), signDate: day(distance) })
/** For those that still wait for their registration. */
const lately = signedOn(-5)

/** What was agreed on, as those read it who look a contract up. */
const terms = {
  contractClassify: '0',
  contractSubordinateId: '',
  isFixedContractTemplate: '1',
  deptId: department('商务管理中心').deptId,
  deptName: '商务管理中心',
  contractScope: '图纸范围内的全部工作，含材料和机具',
  firstPartyName: '示例建设集团有限公司',
  firstPartySubjectName: '林国栋',
  firstPartyPhone: '0571-88880001',
  valuationCode: '1',
  valuationName: '固定单价',
  ...signedOn(-930),
  contractNumber: 4,
  /** In days. */
  contractLimit: 1_080,
  rateName: '9%',
  signatureFileInfoList: [pdf],
  remark: '',
  fileInfoList: [pdf],
}

/** For the firms whose contact nobody has entered. */
const otherSigner = { name: '沈设备', phone: '13957120018' }

/** A contract of a project, the sixth of the second one being HT-2024-206. */
function contractWith(place: number, number: number, name: string, secondPartyName: string, contractAmount: number, more: object = {}) {
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode, engineeringAddress } = projects[place]!
  const signer = teamMembers.find(({ supplierName }) => supplierName === secondPartyName)
  const supplier = suppliers.find(({ supplierName }) => supplierName === secondPartyName)
  const { name: secondPartySubjectName, phone: secondPartyPhone } = signer ?? supplier?.supplierContactList[0] ?? otherSigner
  return {
    ...terms,
    contractGroupId: '02',
    contractGroupName: '工程类合同',
    projectName: engineeringName,
    projectCode: engineeringCode,
    engineeringFullName,
    projectAddress: engineeringAddress,
    contractManagementId: `67000000000000${place + 1}0${number}`,
    contractCode: `HT-2024-${place + 1}0${number}`,
    supplementalContractCode: '',
    contractName: `${engineeringName}${name}`,
    secondPartyId: signer?.supplierId ?? supplier?.supplierId ?? '',
    secondPartyName,
    secondPartySubjectId: signer?.userId ?? '',
    secondPartySubjectName,
    secondPartyPhone,
    projectId: engineeringId,
    contractAmount,
    riskInfoList: [] as object[],
    ...more,
  }
}
const paidTooMuch = (level: string, levelName: string) => [{ isClose: '1', level, levelName, riskReason: '分包单位付款比例超过合同约定' }]

/** The contracts of each project with its teams. */
export const contracts = projects.flatMap((_, place) =>
  [
    ['劳务分包合同', '杭州众诚劳务有限公司'],
    ['钢筋工程分包合同', '宁波力行劳务有限公司'],
    ['机电安装分包合同', '恒通机电安装有限公司'],
  ].map(([name = '', party = ''], index) =>
    contractWith(place, index + 1, name, party, 1_250_000.5 * (index + 1), {
      contractTypeId: 'CONTRACT_PROJECT_02',
      contractTypeName: '劳务分包合同',
      // One contract of each colour.
      riskInfoList: [[], paidTooMuch('1', '重大风险'), paidTooMuch('2', '一般风险')][index],
    }),
  ),
)

/** Those with its supplier. */
export const supplyContracts = projects.map((_, place) =>
  contractWith(place, 4, '材料采购合同', '恒远建材有限公司', 1_250_000, {
    contractTypeId: 'CONTRACT_PROJECT_06',
    contractTypeName: '材料采购合同',
    contractScope: '钢材、砌块和周转材料，按实际供货数量结算',
    rateName: '13%',
    riskInfoList: [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '近三个月两次延迟供货' }],
  }),
)

const machine = (rent: number) => {
  const [projectLimit, appearance, driverNumber, driverAppearance, leaderNumber, leaderAppearance, rentCount] = [14, 28_000, 2, 9_500, 2, 6_800, 3]
  const monthly = rent + driverNumber * driverAppearance + leaderNumber * leaderAppearance
  return {
    ...{ equipmentModel: 'QTZ80', projectLimit, appearance, driverNumber, driverAppearance, leaderNumber, leaderAppearance, rent, rentCount },
    subtotal: (appearance + monthly * projectLimit) * rentCount,
  }
}
/** What the tower cranes of a project cost, without tax and with it. */
export const cranes = { registrationMechanicalList: [machine(21_000)], mechanicalTaxList: [machine(23_730)] }
const lease = {
  contractScope: '塔吊租赁、安拆和操作人员',
  contractAmount: totalOf(cranes.mechanicalTaxList, 'subtotal'),
  contractLimit: cranes.mechanicalTaxList[0]!.projectLimit * 30,
  rateName: '13%',
}

/** Those on its tower cranes. */
export const leaseContracts = projects.map((_, place) =>
  contractWith(place, 5, '塔吊租赁合同', '宁波港城机械租赁有限公司', lease.contractAmount, {
    ...lease,
    contractTypeId: 'CONTRACT_PROJECT_04',
    contractTypeName: '机械租赁合同',
    ...(place === projects.length - 1 && { ...lately, contractCode: `HT-${lately.signDate.slice(0, 4)}-${place + 1}05` }),
  }),
)

/** What the group itself rents. */
export const officeContract = {
  ...contractWith(0, 6, '', '杭州西溪商务楼宇管理有限公司', 1_200_000),
  contractManagementId: '67000000000000901',
  contractCode: 'XZ-2024-001',
  contractGroupId: '01',
  contractGroupName: '集团类合同',
  contractTypeId: 'CONTRACT_TYPE_02',
  contractTypeName: '房屋租赁合同',
  contractName: '集团办公楼租赁合同',
  contractScope: '办公楼三至六层，含物业服务',
  ...{ projectId: '', projectName: '', projectCode: '', projectAddress: '' },
}

/** For whom the projects are built, and what for. */
const owners: [name: string, taxpayerIdentification: string, address: string, contractAmount: number][] = [
  ['杭州云湖置业有限公司', '91330106MA2AAAAA0X', '浙江省杭州市西湖区云湖路 1 号', 62_000_000],
  ['杭州锦绣城市开发有限公司', '91330109MA2DDDDD3X', '浙江省杭州市萧山区市心北路 188 号', 148_500_000],
  ['杭州市滨江区城市建设投资有限公司', '91330108MA2EEEEE4X', '浙江省杭州市滨江区江南大道 100 号', 60_000_000],
  ['宁波高新区产业发展集团有限公司', '91330201MA2FFFFF5X', '浙江省宁波市高新区聚贤路 1299 号', 126_000_000],
  ['绍兴市人民医院', '12330600MB0GGGGG6X', '浙江省绍兴市越城区中兴北路 568 号', 215_000_000],
]
/** The group is the one that builds. */
const builders = { firstPartySubjectName: '', firstPartyPhone: '', secondPartySubjectName: '林国栋', secondPartyPhone: terms.firstPartyPhone }

/** The contract that each project is built by. */
export const ownerContracts = owners.map(([firstPartyName, taxpayerIdentification, address, contractAmount], place) => ({
  ...contractWith(place, 0, '施工总承包合同', '示例建设集团有限公司', contractAmount),
  contractCode: `ZB-2024-${place + 1}01`,
  contractTypeId: 'CONTRACT_TYPE_04',
  contractTypeName: '施工总承包合同',
  firstPartyName,
  ...builders,
  ...{ taxpayerIdentification, address },
  riskInfoList: place === 2 ? [{ isClose: '1', level: '1', levelName: '重大风险', riskReason: '建设单位逾期付款超过 90 天' }] : [],
}))

const [, , shared] = ownerContracts
const partner = { architectureUnitName: '浙江恒通市政园林工程有限责任公司', contractGroupName: '景观绿化及附属设施工程施工合同' }
/** The third project is built with another firm, which has not signed its part yet. */
export const jointVenture = {
  unionContractStatus: '1',
  winningBidPrice: 98_000_000,
  unionContractAccumulativeAmount: shared!.contractAmount,
  unionContractAccumulativeUnAmount: 98_000_000 - shared!.contractAmount,
  unionDetailList: [
    { architectureUnitName: '示例建设集团有限公司', contractGroupName: `${shared!.contractName}（牵头人部分）`, unitContractAmount: shared!.contractAmount },
    { ...partner, unitContractAmount: null },
  ],
}

/** All of the group itself, the last one just signed. */
export const groupContracts = [...contracts, ...supplyContracts, ...ownerContracts, officeContract, ...leaseContracts]

/** What an owner keeps back until the building has stood its time. Of this a third has been asked for and paid. */
export function retentionOf(place: number) {
  const { contractAmount: settlementAmount } = ownerContracts[place]!
  const guaranteeDepositRatio = 3
  const receivable = share(settlementAmount, guaranteeDepositRatio)
  const received = cal.getFloat(receivable / 3)
  return { settlementAmount, guaranteeDepositRatio, receivable, received, open: cal.accSub(receivable, received) }
}

/** When so much of a contract's time is over. It begins on the day after its signing. */
export const dayIn = ({ signDate, contractLimit }: { signDate: string; contractLimit: number }, part: number) =>
  dayjs(signDate)
    .add(1 + part * contractLimit, 'day')
    .format('YYYY-MM-DD')

/** How far a contract with a team or a supplier is settled: what is due by now, applied for and paid. */
export function balanceOf({ contractAmount }: { contractAmount: number }) {
  const [due, applied, paid] = [70, 40, 32].map((percent) => Math.round(share(contractAmount, percent)))
  return { due: due!, applied: applied!, paid: paid! }
}

/** The first contract of each project has been supplemented since. */
export const supplements = contracts
  .filter(({ contractManagementId }) => contractManagementId.endsWith('01'))
  .map((contract) => ({
    ...contract,
    ...signedOn(-30),
    contractManagementId: supplementIdOf(contract.contractManagementId),
    contractClassify: '1',
    contractSubordinateId: contract.contractCode,
    remark: '增加屋面防水',
  }))
export function supplementIdOf(contractId: string) {
  return contractId.replace(/01$/, '91')
}

/** One of each project that others run under the group's name. */
export const secondTierContracts = secondTierProjects.slice(0, 3).map(({ id, projectName, projectCode, projectAddress }, place) => {
  const isLease = place === 2
  const dates = isLease ? lately : signedOn(-180)
  return {
    ...terms,
    ...dates,
    contractLimit: 420,
    contractManagementId: `67100000000000${place + 1}01`,
    contractCode: `EJHT-${dates.signDate.slice(0, 4)}-${place + 1}01`,
    contractName: `${projectName}${isLease ? '塔吊租赁' : '幕墙工程'}合同`,
    contractTypeId: isLease ? 'CONTRACT_TYPE_05' : 'CONTRACT_TYPE_06',
    contractTypeName: isLease ? '机械租赁合同' : '专业分包合同',
    secondPartyName: isLease ? '宁波港城机械租赁有限公司' : '恒通机电安装有限公司',
    secondPartySubjectName: isLease ? leaseContracts[0]!.secondPartySubjectName : '常通电',
    secondPartyPhone: isLease ? leaseContracts[0]!.secondPartyPhone : person('常通电').phoneNumber,
    projectId: id,
    projectName,
    projectCode,
    projectAddress,
    contractAmount: 2_360_000,
    ...(isLease && lease),
    planDictName: isLease ? '机械租赁' : '专业分包',
    isPlanRed: place ? '0' : '1',
    riskInfoList: [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '预付款比例高于集团标准' }],
  }
})

/** What the group has agreed on with the clients of these projects, each supplemented once. */
export const clientContracts = secondTierProjects
  .filter(({ contractCode }) => contractCode)
  .flatMap(
    ({ id, projectName, projectCode, projectAddress, companyId, companyName, contractId, contractCode, contractAmount, secondaryRegistrationBilling }) => {
      const contract = {
        ...terms,
        ...builders,
        ...signedOn(-201),
        contractLimit: 540,
        contractManagementId: contractId,
        contractCode,
        contractName: `${projectName}工程施工总承包合同`,
        contractTypeId: 'CONTRACT_TYPE_01',
        contractTypeName: '施工总承包合同',
        firstPartyName: secondaryRegistrationBilling?.invoiceName ?? '浦江县水晶产业投资有限公司',
        secondPartyName: `示例建设集团${companyName}`,
        secondPartyNameOtherName: `示例建设集团${companyName}`,
        companyId,
        projectId: id,
        projectName,
        projectCode,
        projectAddress,
        contractAmount,
        secondaryRegistrationBilling,
      }
      return [contract, { ...contract, contractManagementId: `${contractId}9`, contractCode: `${contractCode}-补1`, contractAmount: 0 }]
    },
  )

/** What a record takes from its contract, and with it from the project. */
function fieldsOf(place: number, contract: (typeof contracts)[number]) {
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode, assignDeptId, engineeringCompanyName } = projects[place]!
  const { contractManagementId: contractId, contractCode, supplementalContractCode, contractName, contractAmount, riskInfoList } = contract
  return {
    ...{ engineeringId, engineeringName, engineeringFullName, engineeringCode, assignDeptId },
    companyName: engineeringCompanyName.replace('示例建设集团', ''),
    ...{ contractId, contractCode, supplementalContractCode, contractName, contractAmount, riskInfoList },
  }
}
function withParty(place: number, contract: (typeof contracts)[number]) {
  const { secondPartyId: supplierId, secondPartyName: supplierName, secondPartySubjectId, secondPartySubjectName } = contract
  return { ...fieldsOf(place, contract), supplierId, supplierName, secondPartySubjectId, secondPartySubjectName }
}
/** Of a contract with a team, the first of the first project being 0, 0. */
export const contractOf = (place: number, index = 0) =>
  withParty(place, contracts.filter(({ projectId }) => projectId === projects[place]!.engineeringId)[index]!)
export const supplyContractOf = (place: number) => withParty(place, supplyContracts[place]!)
export const leaseContractOf = (place: number) => withParty(place, leaseContracts[place]!)
/** Of the contract that a project is built by. */
export const ownerContractOf = (place: number) => ({
  ...fieldsOf(place, ownerContracts[place]!),
  architectureUnitName: ownerContracts[place]!.firstPartyName,
})
