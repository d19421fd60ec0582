import { projects, teamMembers } from './projects'

/** The contracts of each project with its teams. */
export const contracts = projects.flatMap(({ engineeringId, engineeringName }, place) =>
  [
    ['劳务分包合同', '杭州众诚劳务有限公司'],
    ['钢筋工程分包合同', '宁波力行劳务有限公司'],
    ['机电安装分包合同', '恒通机电安装有限公司'],
  ].map(([name, secondPartyName], index) => {
    const signer = teamMembers.find((member) => member.supplierName === secondPartyName)!
    return {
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
