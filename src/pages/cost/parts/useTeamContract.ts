import type { Ref } from 'vue'
import { api, assign, get, pathWithId, toast } from '@/app'
import type RepairContract from '@/components/RepairContract/RepairContract.vue'
import type { Declaration, Kind } from './declaration'

/** The contract types of teams. */
const contractTypeIds = ['09', '15', '10', '11', '12', '07', '02', '03', '16', '19', '20'].map((type) => `CONTRACT_PROJECT_${type}`)

/** What a declaration takes from its contract. */
export const noContract = {
  ...{ contractId: '', contractName: '', contractCode: '', supplementalContractCode: '', contractAmount: null },
  ...{ supplierId: '', supplierName: '', secondPartySubjectId: '', secondPartySubjectName: '' },
  phase: '',
} satisfies Partial<Declaration>

/** What was filled in for a contract, and says nothing of another one: empty, so that the server doesn't keep it either. */
export const nothingDone = {
  ...{ progressConfirmationDate: '', scheduleFiles: [], preparedDate: '', outputValueFileInfoList: [], outputSealFileList: [] },
  ...{ isSupplierOutputSeal: '', leaderId: '', leaderName: '' },
  ...{ rewardPenaltyDeductionProveList: [], rewardPenaltyDeductionIds: [], detailsTable: [] },
  ...{ declarationDetails: [], previousIssueDeclarationDetails: [] },
} satisfies Partial<Declaration>

/** Takes the number that the contract's next payment has. */
export async function takePhase(declaration: Declaration) {
  const { contractId } = declaration
  const { data: last } = await get<number>(pathWithId(api.teamProcess_phase, contractId))
  if (declaration.contractId === contractId) declaration.phase = Number(last ?? 0) + 1
}

/** Asks for the team's contract. With the one that it came with, a declaration keeps its number. */
export function useTeamContract(
  { isPayment, texts }: Kind,
  picker: Readonly<Ref<InstanceType<typeof RepairContract> | null>>,
  came: () => Pick<Declaration, 'contractId' | 'phase'>,
) {
  return async (declaration: Declaration) => {
    if (!declaration.engineeringId) return toast(texts.noProject)
    const contract = await picker.value!.show({ projectId: declaration.engineeringId, contractTypeIds }, declaration.contractId)
    if (!contract) return
    const { contractManagementId: contractId, contractName, contractCode, supplementalContractCode, contractAmount } = contract
    const { secondPartyId: supplierId, secondPartyName: supplierName, secondPartySubjectId, secondPartySubjectName } = contract
    assign(declaration, noContract, { contractId, contractName, contractCode, supplementalContractCode, contractAmount })
    assign(declaration, { supplierId, supplierName, secondPartySubjectId, secondPartySubjectName })
    if (contractId === came().contractId) declaration.phase = came().phase
    else if (isPayment) await takePhase(declaration)
  }
}
