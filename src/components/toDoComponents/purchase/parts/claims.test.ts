/*
 * Checks the sums of a claim on plain objects: what follows from an approved amount, what is
 * proposed before there is one, and when a quantity exceeds its approval.
 */
import { expect, test } from 'vitest'
import { proposeAmounts, settleOther, settlePurchase, type Claim, type ClaimLine } from './claims'
import { isTooMuch } from './hints'

/**
 * Amounts come both as text and as numbers, so the sums must cope with either.
 */
const line = (more: Partial<ClaimLine>) => ({ recordedAmount: '100', thisOtherExpenses: 20, receivingTotalPrice: 500, taxes: 0.1, ...more }) as ClaimLine
const claim = (...materialExpenseInfoListVoList: ClaimLine[]) => ({ materialExpenseInfoListVoList }) as Claim

test('what a purchase comes to follows from its lines, to the cent', () => {
  const bought = claim(line({ approvalAmount: 300 }), line({ approvalAmount: '0.1' }), line({ approvalAmount: 0.2, taxes: null }))
  const [first] = bought.materialExpenseInfoListVoList!
  settlePurchase(bought, first!)
  // Paid is 100 - 20 + 300 = 380, which leaves 500 - 380 = 120 unpaid.
  expect(first).toMatchObject({ paidMaterialAmount: 380, unpaidMaterialAmount: 120 })
  // The missing tax counts as 0, so two lines of 0.1 make 0.2.
  expect(bought).toMatchObject({ approvalAmount: 300.3, taxTotalPrice: 0.2, receivingTotalPrice: 1500 })
})

test('a lease only adds up what is paid', () => {
  const leased = claim(line({ approvalAmount: 300 }))
  settleOther(leased, leased.materialExpenseInfoListVoList![0]!)
  // Comparing the whole claim shows that no tax or receipt totals were added.
  expect(leased).toEqual({ approvalAmount: 300, materialExpenseInfoListVoList: [line({ approvalAmount: 300, paidAmount: 400 })] })
})

test('an amount of 0 has been approved, a missing one is proposed', () => {
  const amounts = [0, null, '', undefined].map((approvalAmount) => line({ approvalAmount, applyReimbursableAmount: 7 }))
  const asked = claim(...amounts)
  proposeAmounts(asked)
  expect(asked.materialExpenseInfoListVoList!.map(({ approvalAmount }) => approvalAmount)).toEqual([0, 7, 7, 7])
})

test('a claim whose lines lack its amounts is opened as it was loaded', () => {
  // With neither an approved nor a requested amount the line isn't settled, so its 80 survives.
  const loaded = () => ({ ...claim({ name: '塔吊', paidMaterialAmount: 80 } as ClaimLine), taxTotalPrice: 6, receivingTotalPrice: 106 })
  const opened = loaded()
  proposeAmounts(opened)
  expect(opened).toEqual(loaded())
})

// A missing approval counts as 0: a quantity of 1 exceeds it, 0 does not.
test.each([
  [12.3454, 12.3454, false],
  ['12.3455', 12.3454, true],
  [120, 100, true],
  [1, null, true],
  [0, null, false],
])('%s of %s approved is too much: %s', (quantity, projectApprovalTotal, isMarked) => {
  expect(isTooMuch(quantity, { projectApprovalTotal })).toBe(isMarked)
})
