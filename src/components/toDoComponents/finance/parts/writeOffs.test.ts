/*
 * Checks tidyWriteOffs: 0.3 less 0.1 must be exactly 0.2, where plain subtraction gives
 * 0.19999999999999998; a stored 0 is kept, null counts as nothing, and audit fields go.
 */
import { expect, test } from 'vitest'
import { tidyWriteOffs, type WriteOff } from './writeOffs'

test.each([
  [{ alreadyWriteOffAmount: 0.3, thisWriteOffAmount: 0.1 }, 0.2],
  [{ alreadyWriteOffAmount: 300, thisWriteOffAmount: 100, oldAlreadyWriteOffAmount: 0 }, 0],
  [{ alreadyWriteOffAmount: 300, thisWriteOffAmount: null }, 300],
])('%j was written off by others before: %d', (row, before) => {
  const list = [{ ...row, createBy: '姜会平' } as unknown as WriteOff]
  tidyWriteOffs({ obtainInvoiceWriteOffList: list })
  expect(list[0]).toMatchObject({ oldAlreadyWriteOffAmount: before })
  expect(list[0]).not.toHaveProperty('createBy')
})
