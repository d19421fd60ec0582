/*
 * Rows that the pages on contract payments have in common: the contract's head, its amount, and
 * what is particular to a team or a supplier. `as const satisfies` checks the fields against the
 * record while keeping their literal names.
 */
import { contractRow, openContract, projectRow, type Row } from '@/app'
import type { RowPlace } from '@/form/rows'
import type { ContractPayment } from './contractPayment'

/** A record of a contract with an owner or a team. */
export interface OfContract {
  engineeringName: string
  engineeringCode: string
  contractCode: string
  contractSubordinateId: string
  contractName: string
}
export const contractHead = [
  projectRow,
  { label: '工程编号', field: 'engineeringCode' },
  contractRow,
  { label: '补充合同编号', field: 'contractSubordinateId' },
  { label: '合同名称', field: 'contractName' },
] as const satisfies Row<OfContract>[]

/** On these pages an amount that is missing is none. */
export const sum = <Field extends string>(label: string, field: Field) =>
  ({ label, field, money: true, text: (record: Record<Field, number>) => record[field] || 0 }) as const

/**
 * `tap` is added to what `sum` returns, so the amount also opens the contract. A contract without
 * an amount shows 0.
 */
export const contractRows = [
  projectRow,
  contractRow,
  { label: '合同名称', field: 'contractName' },
  { ...sum('合同金额(元)', 'contractAmount'), tap: openContract },
] as const satisfies Row<ContractPayment>[]

/** What a team is paid for. */
export const payStages: Readonly<Record<string, string>> = { '0': '预付款', '1': '进度款', '2': '结算款' }
/**
 * A code that `payStages` doesn't have reads as 结算款, the same as "2".
 */
export const teamRows = [
  { label: '班组/分包单位', field: 'architectureName' },
  { label: '付款阶段', field: 'type', text: ({ type }) => payStages[type] ?? '结算款' },
] as const satisfies Row<ContractPayment>[]

const atStart = (_: unknown, { phase }: RowPlace) => phase === 'start'
/**
 * The supplier is in `architectureUnitName`, whereas a team is in `architectureName`. Applicant
 * and date are shown only in the phase "start".
 */
export const supplierRows = [
  { label: '供应商/收款人', field: 'architectureUnitName' },
  { label: '付款单位', field: 'payAccountName' },
  { label: '申请人', field: 'applyUserName', shown: atStart },
  { label: '申请日期', field: 'paymentDate', shown: atStart },
  { label: '备注', field: 'remark' },
] as const satisfies Row<ContractPayment>[]
