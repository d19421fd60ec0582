import { day } from '../basics'
import { pdf } from '../files'
import { department } from './people'
import { projects, teamMembers } from './projects'
import { secondTierProjects } from './secondaryProjects'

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
  secondPartyPhone: '13800000021',
  valuationCode: '1',
  valuationName: '固定单价',
  contractDraftDate: day(-120),
  contractPlanSigningDate: day(-90),
  contractNumber: 4,
  signDate: day(-90),
  signatureFileInfoList: [pdf],
  remark: '',
  fileInfoList: [pdf],
}

/** The contracts of each project with its teams. */
export const contracts = projects.flatMap(({ engineeringId, engineeringName, engineeringFullName, engineeringCode, engineeringAddress }, place) =>
  [
    ['劳务分包合同', '杭州众诚劳务有限公司'],
    ['钢筋工程分包合同', '宁波力行劳务有限公司'],
    ['机电安装分包合同', '恒通机电安装有限公司'],
  ].map(([name, secondPartyName], index) => {
    const signer = teamMembers.find((member) => member.supplierName === secondPartyName)!
    return {
      ...terms,
      contractGroupId: '02',
      contractGroupName: '工程类合同',
      contractTypeId: 'CONTRACT_PROJECT_02',
      contractTypeName: '劳务分包合同',
      projectName: engineeringName,
      projectCode: engineeringCode,
      engineeringFullName,
      projectAddress: engineeringAddress,
      contractManagementId: `67000000000000${place + 1}0${index + 1}`,
      contractCode: `HT-2024-${place + 1}0${index + 1}`,
      supplementalContractCode: '',
      contractName: `${engineeringName}${name}`,
      secondPartyId: signer.supplierId,
      secondPartyName,
      secondPartySubjectId: signer.userId,
      secondPartySubjectName: signer.name,
      projectId: engineeringId,
      contractAmount: 1_250_000.5 * (index + 1),
      // One contract of each colour.
      riskInfoList: index
        ? [{ isClose: '1', level: String(index), levelName: index === 1 ? '重大风险' : '一般风险', riskReason: '分包单位付款比例超过合同约定' }]
        : [],
    }
  }),
)

/** The first contract of each project has been supplemented since. */
export const supplements = contracts
  .filter(({ contractManagementId }) => contractManagementId.endsWith('01'))
  .map((contract) => ({
    ...contract,
    contractManagementId: supplementIdOf(contract.contractManagementId),
    contractClassify: '1',
    contractSubordinateId: contract.contractCode,
    remark: '增加屋面防水',
  }))
export function supplementIdOf(contractId: string) {
  return contractId.replace(/01$/, '91')
}

/** One of each project that others run under the group's name. */
export const secondTierContracts = secondTierProjects.slice(0, 3).map(({ id, projectName, projectCode, projectAddress }, place) => ({
  ...terms,
  contractManagementId: `67100000000000${place + 1}01`,
  contractCode: `EJHT-2024-${place + 1}01`,
  contractName: `${projectName}幕墙工程合同`,
  contractTypeId: 'CONTRACT_TYPE_06',
  contractTypeName: '专业分包合同',
  secondPartyName: '恒通机电安装有限公司',
  secondPartySubjectName: '常通电',
  projectId: id,
  projectName,
  projectCode,
  projectAddress,
  contractAmount: 2_360_000,
  planDictName: '专业分包',
  isPlanRed: place ? '0' : '1',
  riskInfoList: [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '预付款比例高于集团标准' }],
}))

/** What the group has agreed on with the clients of these projects, each supplemented once. */
export const clientContracts = secondTierProjects
  .filter(({ contractCode }) => contractCode)
  .flatMap(
    ({ id, projectName, projectCode, projectAddress, companyId, companyName, contractId, contractCode, contractAmount, secondaryRegistrationBilling }) => {
      const contract = {
        ...terms,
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

/** What a record takes from a contract, the first of the first project being 0, 0. */
export function contractOf(place: number, index = 0) {
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode, assignDeptId } = projects[place]!
  const contract = contracts.filter(({ projectId }) => projectId === engineeringId)[index]!
  return {
    ...{ engineeringId, engineeringName, engineeringFullName, engineeringCode, assignDeptId },
    contractId: contract.contractManagementId,
    contractCode: contract.contractCode,
    supplementalContractCode: contract.supplementalContractCode,
    contractName: contract.contractName,
    contractAmount: contract.contractAmount,
    supplierId: contract.secondPartyId,
    supplierName: contract.secondPartyName,
    secondPartySubjectId: contract.secondPartySubjectId,
    secondPartySubjectName: contract.secondPartySubjectName,
    riskInfoList: contract.riskInfoList,
  }
}
