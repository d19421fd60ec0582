/*
 * Runs one payment through `ifAgreed` under four decisions: the handler's entries go out only when
 * he agrees, otherwise the loaded values do, with the approved sum emptied on the way back to the
 * initiator.
 */
import { expect, test, vi } from 'vitest'
import { ifAgreed } from './ifAgreed'
import type { Sending } from './sending'

vi.mock('@/store', () => ({ store: {} }))

interface Payment {
  approved: number | null
  account?: string
  obtainInvoiceWriteOffList: object[]
}

test.each([
  ['agreed to', '1', '', { approved: 250, account: '基本户' }],
  ['refused', '-1', '', { approved: 300 }],
  ['returned to an earlier handler', '0', 'n1', { approved: 300 }],
  ['returned to its initiator', '0', 'root', { approved: null }],
])('a payment that is %s', (_, auditStatus, targetNode, entered) => {
  const loaded = { approved: 300, obtainInvoiceWriteOffList: [{ id: 'w1', createBy: '姜会平' }] }
  // Its block has put the invoices in order, and the handler has filled in the rest.
  const copy = { approved: 250, account: '基本户', obtainInvoiceWriteOffList: [{ id: 'w1' }], status: 1 }
  const sending = { loaded, handleQuery: { auditStatus, targetNode } } as Sending<Payment>
  const sent = ifAgreed<Payment>(copy, sending, (payment) => (payment.approved = null))
  // `toEqual` passes over undefined keys, such as the `state` and `processParam` that `ifAgreed`
  // takes from a copy without them.
  expect(sent).toEqual({ ...entered, obtainInvoiceWriteOffList: [{ id: 'w1' }], status: 1 })
})
