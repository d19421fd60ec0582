import * as api from '@/api'
import { post } from '@/common/request'
import { openPage } from '@/platform/pages'
import { fetching, toast } from '@/platform/ui'

// Rows that many forms have: `{ ...contractRow, tap: openContract }`, `{ label: '罚款金额(元)', field: 'fine', ...amountField }`.

/** The project and its contract, which head most forms about money. */
export const projectRow = { label: '工程名称', field: 'engineeringName', mark: 'project' } as const
export const contractRow = { label: '合同编号', field: 'contractCode', mark: 'contract' } as const

export const amountField = { control: 'number', money: true, min: 0, precision: 2 } as const
export const phoneField = { control: 'input', keyboard: 'tel' } as const

/** The region of customers, suppliers and projects, down to the district. */
export const regionRow = {
  label: '所属省市',
  control: 'region',
  field: 'provinceCode',
  name: 'province',
  below: [
    { field: 'cityCode', name: 'city' },
    { field: 'areaCode', name: 'area' },
  ],
} as const

/** Shows a record's contract. */
export function openContract({ contractId }: { contractId?: string | null }) {
  if (!contractId) return toast('无合同详情！')
  openPage('/components/toDoComponents/administration/addContractTabsDetail', { contractId })
}

/** The same for a contract of a second-tier project. */
export function openSecondaryContract({ contractId }: { contractId?: string | null }) {
  if (!contractId) return toast('无合同详情！')
  openPage('/components/toDoComponents/secondary/contractManagement/tabsDetail', { contractId })
}

/** The same for a record that knows its contract only by the code. */
export async function openContractByCode({ contractCode }: { contractCode?: string | null }) {
  if (!contractCode) return toast('无合同详情！')
  const answer = await fetching(() => post<{ contractManagementId?: string } | undefined>(api.voraContractManagement_getInfoByContractCode, { contractCode }))
  if (answer) openContract({ contractId: answer.data?.contractManagementId })
}

interface WithInvoices {
  invoiceManagementDetails?: readonly { invoiceNumber: string; invoiceManagementId: string }[] | null
}
/** Shows the applications that the linked invoices of a second-tier record were issued for. */
export const secondaryInvoices = {
  when: ({ invoiceManagementDetails: invoices }: WithInvoices) => Boolean(invoices?.length),
  run({ invoiceManagementDetails }: WithInvoices) {
    const invoices = invoiceManagementDetails?.map(({ invoiceNumber, invoiceManagementId }) => ({ invoiceNumber, invoiceManagementId }))
    openPage('/pages/secondary/invoicing/tabsDetail', { invoiceManagementDetails: JSON.stringify(invoices) })
  },
} as const
