import { openPage, toast } from '@/app'

/** The project and its contract, which head most finance forms. */
export const projectRow = { label: '工程名称', field: 'engineeringName', mark: 'project' } as const
export const contractRow = { label: '合同编号', field: 'contractCode', mark: 'contract' } as const

/** Shows the contract that is paid for. */
export function openContract({ contractId }: { contractId?: string }) {
  if (!contractId) return toast('无合同详情！')
  openPage('/components/toDoComponents/administration/addContractTabsDetail', { contractId })
}
