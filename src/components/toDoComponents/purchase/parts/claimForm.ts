/*
 * Sets up the form in which claims are reconciled, and the rows that its pages share. A claim is
 * loaded by its id, opened in a mode that depends on its handler and phase, and posted to the
 * audit request. Purchases, leases and transfers differ here only in their form code.
 */
import { amountField, api, get, ifAgreed, modeBy, pathWithId, post, useRecordForm } from '@/app'
import type { RecordFormOptions } from '@/form/recordForm'
import type { RowPlace } from '@/form/rows'
import type { Claim } from './claims'

const formCodes: Readonly<Record<string, string>> = {
  '1': 'p_material_expense_claim_purchase',
  '2': 'p_material_expense_claim_rent',
  '3': 'p_material_expense_claim_transfer',
}

export const useClaimForm = <C extends Claim>({ opened }: Pick<RecordFormOptions<C>, 'opened'> = {}) =>
  useRecordForm<C>({
    title: '对账管理',
    formCode: ({ procurementMethodCode }) => formCodes[procurementMethodCode],
    idKey: 'materialExpenseClaimId',
    load: ({ id }) => get(pathWithId(api.materialExpenseClaim_getInfo, id)),
    mode: modeBy<Claim>({ drafts: 'pc', handler: 'nextStepPersonId', pcPhases: ['costHandle'] }),
    opened,
    // `proposeAmounts` can fill in amounts that nobody has confirmed; this callback empties them
    // on every line, and a claim without lines is left alone.
    body: (copy, sending) => ifAgreed(copy, sending, ({ materialExpenseInfoListVoList: lines }) => lines?.forEach((line) => (line.approvalAmount = null))),
    send: (body) => post(api.materialExpenseClaim_auditMaterialExpense, body),
  })

/** Only the approver's step asks for it. */
export const approvedRow = {
  label: '本次审批应付金额(元)',
  field: 'approvalAmount',
  ...amountField,
  required: true,
  // Both must hold: handling a claim in a later phase leaves the amount read-only.
  editable: (_: unknown, { mode, phase }: RowPlace) => mode === 'handle' && phase === 'audit',
} as const
export const subjectRows = [
  { label: '费用科目', field: 'costSubjects' },
  {
    label: '成本科目',
    field: 'costSubjectName',
    // Shown once the claim is over, or earlier if the claim itself says so.
    shown: (_: unknown, { form, phase }: RowPlace<Claim>) => form.costHandleVisible || phase === 'over',
  },
] as const
