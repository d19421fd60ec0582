import { cal, type Amount } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { isEmpty } from '@/form/rules'
import type { FlowFields } from '@/form/recordForm'
import type { FileRecord } from '@/store'

/** A material of a receipt that the claim covers. */
export interface ClaimLine {
  materialExpenseInfoId: string
  itemNo: string
  itemType: string
  name: string
  materialSpecification: string
  materialModel: string
  materialUnit: string
  receivingQuantity: Amount
  receivingUnitPrice: Amount
  confirmPrice: Amount
  taxes: Amount
  receivingTotalPrice: Amount
  thisRequestAmount: Amount
  applyReimbursableAmount: Amount
  thisOtherExpenses: Amount
  thisRequestCountAmount: Amount
  currentRentQuantity: Amount
  recordedAmount: Amount
  otherExpenses: Amount
  /** What is to be paid now, as the approver says. */
  approvalAmount: Amount
  paidMaterialAmount: Amount
  unpaidMaterialAmount: Amount
  /** What `paidMaterialAmount` is to leases and transfers. */
  paidAmount?: Amount
  costSubjects: string
  costSubjectName: string
  receipts: FileRecord[]
}

/** What a supplier is owed for materials that a project has received. */
export interface Claim<Line extends ClaimLine = ClaimLine> extends FlowFields {
  materialExpenseClaimId: string
  procurementMethodCode: string
  nextStepPersonId: string
  costHandleVisible?: boolean
  engineeringName: string
  engineeringCode: string
  payWay: string
  supplierName: string
  rentStartDate: string
  rentEndDate: string
  contractNo: string
  contractId: string
  payAccountName: string
  createBy: string
  createTime: string
  remark: string
  fileInfoList: FileRecord[]
  materialExpenseInfoListVoList: Line[] | null
  approvalAmount: Amount
  taxTotalPrice: Amount
  receivingTotalPrice: Amount
  otherExpenses: Amount
  applyReimbursableAmount: Amount
  thisRequestTotalCountAmount: Amount
}

export const sumOf = <Line extends ClaimLine>({ materialExpenseInfoListVoList: lines }: Claim<Line>, field: keyof ClaimLine) =>
  numAdd(...(lines ?? []).map((line) => line[field] as Amount))

function settleLine(line: ClaimLine) {
  line.paidMaterialAmount = cal.accAdd(cal.accSub(line.recordedAmount, line.thisOtherExpenses), line.approvalAmount)
  line.unpaidMaterialAmount = cal.accSub(line.receivingTotalPrice, line.paidMaterialAmount)
}

/** Works out what follows from a line's approved amount. */
export function settlePurchase<Line extends ClaimLine>(claim: Claim<Line>, line: ClaimLine) {
  claim.approvalAmount = sumOf(claim, 'approvalAmount')
  settleLine(line)
  claim.taxTotalPrice = sumOf(claim, 'taxes')
  claim.receivingTotalPrice = sumOf(claim, 'receivingTotalPrice')
  claim.otherExpenses = sumOf(claim, 'otherExpenses')
  claim.applyReimbursableAmount = sumOf(claim, 'applyReimbursableAmount')
  claim.thisRequestTotalCountAmount = sumOf(claim, 'thisRequestCountAmount')
}

/** The same for what was leased or taken over from another project. */
export function settleOther(claim: Claim, line: ClaimLine) {
  claim.approvalAmount = sumOf(claim, 'approvalAmount')
  line.paidAmount = cal.accAdd(line.recordedAmount, line.approvalAmount)
}

/**
 * Begins with what was asked for, where nothing has been approved yet, and with what follows from it: nobody may have to change it.
 * The claim's own sums stay, since its lines may lack what they were added up from.
 */
export function proposeAmounts<Line extends ClaimLine>(claim: Claim<Line>) {
  for (const line of claim.materialExpenseInfoListVoList ?? []) {
    if (isEmpty(line.approvalAmount)) line.approvalAmount = line.applyReimbursableAmount
    if (!isEmpty(line.approvalAmount)) settleLine(line)
  }
}
