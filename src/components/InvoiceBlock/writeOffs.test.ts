/*
 * Checks the arithmetic and the bookkeeping of invoice write-offs on plain objects, without a form
 * or a server. Rows are taken in from the server, recalculated after an entry, removed or chosen
 * again, and at last turned into the body to be stored. The functions change the rows and records
 * they are given, so the later tests follow one record through several calls.
 */
import { expect, test } from 'vitest'
import { amountsOf, keepRows, ownsPhotos, returned, rowOf, storageBody, tidy, type WithWriteOffs, type WriteOff } from './writeOffs'

/**
 * Holds just the fields that a case is about; the cast hides that the others are missing.
 */
const row = (fields: object) => ({ obtainInvoiceId: 'i1', invoiceNumber: '24332000', ...fields }) as WriteOff
const photo = (businessId: string | null) => ({ fileId: '1', fileUrl: '/upload/1.png', businessId })

// 400.01 + 600 is more than 1000, so the entry becomes null and 400 stays open. 0.1 + 0.2 has to
// be exactly 0.3, which plain floating-point addition doesn't give.
test.each([
  // this, by others, this one after the check, all, open
  [400, 600, 400, 1000, 0],
  [400.01, 600, null, 600, 400],
  [0.1, 0.2, 0.1, 0.3, 999.7],
  [null, 600, null, 600, 400],
])('%s of an invoice of 1000.00, of which others took %s', (entered, others, taken, all, open) => {
  expect(amountsOf(row({ totalPriceTax: '1000.00', thisWriteOffAmount: entered, oldAlreadyWriteOffAmount: others }))).toEqual({
    thisWriteOffAmount: taken,
    alreadyWriteOffAmount: all,
    unWriteOffAmount: open,
  })
})

// 300 - 100 = 200 is worked out only where the figure is missing or an empty text. A 0 is a real
// figure and stays.
test.each([
  [{ alreadyWriteOffAmount: 300, thisWriteOffAmount: 100 }, 200],
  [{ alreadyWriteOffAmount: 300, thisWriteOffAmount: 100, oldAlreadyWriteOffAmount: 0 }, 0],
  [{ alreadyWriteOffAmount: 300, thisWriteOffAmount: 100, oldAlreadyWriteOffAmount: '' }, 200],
])('a loaded row learns what others wrote off: %j', (fields, others) => {
  const loaded = row({ ...fields, createBy: '姜会平' })
  tidy([loaded])
  expect(loaded).toMatchObject({ oldAlreadyWriteOffAmount: others })
  expect(loaded).not.toHaveProperty('createBy')
})

// A new row goes by `hasInvoicePhoto`, a stored one by its photos: a single one that names another
// record is enough to lose them all.
test.each([
  ['a new row', {}, true],
  ['a new row whose invoice has photos', { hasInvoicePhoto: true }, false],
  ['a stored row without photos', { obtainInvoiceWriteOffId: 'w1' }, true],
  ['a stored row with its own photo and a new one', { obtainInvoiceWriteOffId: 'w1', invoicePhoto: [photo('w1'), photo(null)] }, true],
  ["a stored row with the invoice's photo", { obtainInvoiceWriteOffId: 'w1', invoicePhoto: [photo('w1'), photo('i1')] }, false],
])('photos of %s', (_name, fields, owns) => expect(ownsPhotos(row(fields))).toBe(owns))

test('what is stored: the rows without photos of the invoice, and the ids of removed rows, each once', () => {
  const payment = { businessCode: 'f_reimbursement_bill', businessId: '7', status: 1 } as const
  const record: WithWriteOffs = { obtainInvoiceWriteOffList: [] }
  expect(storageBody(record, payment)).toBeUndefined()

  const kept = rowOf(row({ totalPriceTax: 1000, alreadyWriteOffAmount: 600, invoicePhoto: [photo('i1')] }))
  const stored = row({ obtainInvoiceWriteOffId: 'w1' })
  record.obtainInvoiceWriteOffList = [stored, kept]
  // Removed, put back and removed again: "w1" must still be listed once.
  keepRows(record, [kept])
  record.obtainInvoiceWriteOffList = [stored, kept]
  keepRows(record, [kept])
  expect(storageBody(record, payment)).toMatchObject({
    businessId: '7',
    contractCode: null,
    obtainInvoiceWriteOffList: [{ oldAlreadyWriteOffAmount: 600, invoicePhoto: [] }],
    delObtainInvoiceWriteOffIds: ['w1'],
  })
  // The photos were emptied in a copy, so the form can go on showing them.
  expect(kept.invoicePhoto).toHaveLength(1)

  // The row removed now has no id and adds none, but "w1" alone is reason enough to send
  // something.
  keepRows(record, [])
  expect(storageBody(record, payment)).toMatchObject({ obtainInvoiceWriteOffList: [], delObtainInvoiceWriteOffIds: ['w1'] })
})

test('an invoice that was removed and is chosen again has its stored row, as long as the server does', () => {
  const stored = row({ obtainInvoiceWriteOffId: 'w1', thisWriteOffAmount: 400 })
  const record: WithWriteOffs = { obtainInvoiceWriteOffList: [stored] }
  keepRows(record, [])
  // The very same object comes back, with its entry of 400, and its id is no longer among those to
  // delete.
  expect(returned(record, row({ alreadyWriteOffAmount: 400 }), [stored])).toBe(stored)
  expect(record.delObtainInvoiceWriteOffIds).toEqual([])
  // Stored without it meanwhile.
  expect(returned(record, row({}), [stored])).toBeUndefined()
})
