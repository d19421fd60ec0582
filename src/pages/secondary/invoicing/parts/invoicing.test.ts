/*
 * Checks the rules an invoice application follows when its company, project, contract, red choice
 * or source changes, then its sums, its invoices at issue and the date money is expected. The
 * functions for a change return partial records, so the first table spreads each one over the same
 * former record before comparing. Dropping a value thus takes an explicit null in the patch, while
 * an absent key leaves the former value standing. The later tables call the helpers for sums and
 * issuing directly, with small records built from one another.
 */
import { afterEach, expect, test, vi } from 'vitest'
import {
  applied,
  dropsIssued,
  issuedProblem,
  newIssued,
  ofChosenProject,
  ofCompany,
  ofContract,
  ofProject,
  ofRedChoice,
  ofSource,
  sumsWith,
  type Invoicing,
  type Project,
} from './invoicing'

// The clock is faked in one table only. Without this reset its fixed date would stay in force for
// the tests after it.
afterEach(() => void vi.useRealTimers())

const billing = { invoiceTypeId: '01', rateName: '9%', levyMethodId: '02', invoiceName: '横店影视' }
/**
 * Shares company c1 with the former record but not contract k1, so the collecting account survives
 * while linked invoices and sums go. It carries no billing, which is the case where ofProject
 * clears the client and ofChosenProject keeps it.
 */
const project = {
  engineeringId: 'p2',
  engineeringName: '影视产业园',
  companyId: 'c1',
  companyName: '一公司',
  contractId: 'k2',
  contractCode: 'K-2',
  contractAmount: 500,
  customerCode: 'KH-2',
} satisfies Project
const linked = [{ invoiceManagementDetailId: 'd1', invoiceManagementId: 'i1', invoiceNumber: '24' }]
/**
 * The record that every change starts from. Its 3% and its typed client differ from the billing's
 * 9% and client, so a result shows which side won.
 */
const former: Invoicing = {
  companyId: 'c1',
  companyName: '一公司',
  engineeringId: 'p1',
  contractId: 'k1',
  contractCode: 'K-1',
  contractAmount: 300,
  customersCode: 'KH-1',
  isRedChongInvoice: '0',
  applyAmount: 90,
  content: '工程款',
  purchaserUnitsName: '自己填的客户',
  addedTax: '3%',
  countApplyAmount: 60,
  collectMember: '一公司账户',
  invoiceManagementDetails: linked,
  economicCertificatesId: 'e1',
}
const contract = { contractManagementId: 'k3', contractCode: 'K-3', contractAmount: 0, secondaryRegistrationBilling: billing }
/**
 * Only the id decides whether a contract is the same one: the code here still reads K-3, while the
 * former record says K-1.
 */
const same = { ...contract, contractManagementId: 'k1' }

const noBilling = { purchaserUnitsName: null, addedTax: null }
const noProject = { engineeringId: null, contractId: null, contractAmount: null, ...noBilling }
const ofBilling = { purchaserUnitsName: '横店影视', addedTax: '9%', addedMethodId: '02' }
const typed = { purchaserUnitsName: '自己填的客户', addedTax: '3%' }

// The patches are computed while the table is built, so rows that pass through ofRedChoice read
// the real clock. No row asserts the expected date for that reason; the table below does so with a
// fixed one.
test.each<[string, Partial<Invoicing>, Invoicing]>([
  [
    'another company keeps its client code, the amount and the invoices to be cancelled',
    ofCompany('c2', '二公司'),
    { companyName: '二公司', ...noProject, collectMember: null, customersCode: 'KH-1', applyAmount: 90, invoiceManagementDetails: linked },
  ],
  [
    'the project in the header brings all of it',
    ofProject({ ...project, secondaryRegistrationBilling: billing }, former),
    { companyId: 'c1', engineeringId: 'p2', contractId: 'k2', contractAmount: 500, customersCode: 'KH-2', collectMember: '一公司账户', ...ofBilling },
  ],
  ['one that says nothing of the client leaves nothing of the former one', ofProject(project, former), { engineeringId: 'p2', ...noBilling }],
  [
    'one without a contract brings only its company',
    ofProject({ ...project, companyId: 'c2', contractCode: '', secondaryRegistrationBilling: billing }, former),
    { companyId: 'c2', ...noProject, customersCode: null, collectMember: null },
  ],
  ['one that is chosen in the form keeps what was typed of the client', ofChosenProject(project, former), { engineeringId: 'p2', contractId: 'k2', ...typed }],
  ['unless it knows better', ofChosenProject({ ...project, secondaryRegistrationBilling: billing }, former), ofBilling],
  [
    'what the former contract was invoiced goes with it',
    ofChosenProject(project, former),
    { invoiceManagementDetails: null, economicCertificatesId: null, countApplyAmount: null, sumReceiptAmount: null },
  ],
  [
    'the same contract keeps it',
    ofChosenProject({ ...project, contractId: 'k1' }, former),
    { invoiceManagementDetails: linked, economicCertificatesId: 'e1', countApplyAmount: 60 },
  ],
  [
    'another contract asks anew whether the invoice is a red one',
    ofContract(contract, former),
    { contractId: 'k3', contractAmount: 0, isRedChongInvoice: '', countApplyAmount: null, invoiceManagementDetails: null, applyAmount: 90, ...ofBilling },
  ],
  [
    'but not of what was entered after the fact',
    ofContract(contract, { ...former, historyData: '1', endStatus: '0' }),
    { contractId: 'k3', isRedChongInvoice: '0', countApplyAmount: 60, invoiceManagementDetails: null, ...typed },
  ],
  ['the same contract changes nothing', ofContract(same, former), { isRedChongInvoice: '0', countApplyAmount: 60, invoiceManagementDetails: linked, ...typed }],
  [
    'nor for a red invoice, which has no client',
    ofContract(same, { ...former, isRedChongInvoice: '1', purchaserUnitsName: null }),
    { invoiceManagementDetails: linked, addedTax: '3%' },
  ],
  ['but it brings a client that is missing', ofContract(same, { ...former, purchaserUnitsName: null }), ofBilling],
  ['a red invoice has nothing to apply for', ofRedChoice('1'), { applyAmount: null, content: null, countApplyAmount: null, ...noBilling }],
  ['one that is none after all cancels nothing', ofRedChoice('0'), { invoiceManagementDetails: null, applyAmount: 90 }],
  [
    'a copy takes client and content, but no amount',
    ofSource({ ...former, collectionStage: '进度款' }, true),
    { collectionStage: '进度款', content: '工程款', ...typed },
  ],
  ['a copy of a red one begins anew', ofSource({ ...former, isRedChongInvoice: '1' }, true), { isRedChongInvoice: '1', content: null, ...noBilling }],
  ['a copy whose project has gone has only its company', ofSource(former, false), { companyId: 'c1', ...noProject, content: '工程款' }],
])('%s', (_, taken, then) => {
  // Spreading lets a null in the patch override the former value. toMatchObject then compares just
  // the fields a row names.
  expect({ ...former, ...taken }).toMatchObject(then)
})

// A month is added first and the day set to 15 afterwards. 31 January is clamped to 29 February
// and becomes 15 February; 20 December passes into the next year.
test.each([
  ['2024-01-31', '2024-02-15'],
  ['2024-12-20', '2025-01-15'],
])('on %s money is expected by %s', (today, expected) => {
  vi.useFakeTimers({ now: new Date(today) })
  expect(ofRedChoice('0').expectedReceiptDate).toBe(expected)
})

/**
 * These figures agree with each other for a contract of 200,000: 50,000 is 25 percent of it, and
 * 50,000 less 30,000 received leaves 20,000.
 */
const known = { countApplyAmount: 50_000, countApplyAmountCompareContract: 25, unReceiptAmount: 20_000, sumReceiptAmount: 30_000 }
// Without entered invoices the known sums come back as they are. With them, 109,000.1 + 0.2 +
// 50,000 gives 159,000.3, a share of 79.5 percent after rounding, and 129,000.3 once 30,000 is
// taken off. An invoice without a total counts as nothing, and a contract amount of 0 yields a
// slash instead of a division.
test.each([
  ['what the server knows', 200_000, undefined, [50_000, 25, 20_000]],
  ['with the invoices that are being entered', 200_000, [{ totalPriceTax: 109_000.1 }, { totalPriceTax: 0.2 }, {}], [159_000.3, 79.5, 129_000.3]],
  ['for a contract without an amount', 0, [{ totalPriceTax: 100 }], [50_100, '/', 20_100]],
])('the sums are %s', (_, contractAmount, entered, sums) => {
  const { countApplyAmount, countApplyAmountCompareContract, unReceiptAmount } = sumsWith(known, contractAmount, entered)
  expect([countApplyAmount, countApplyAmountCompareContract, unReceiptAmount]).toEqual(sums)
})

test('the share of an application', () => {
  expect(applied({ applyAmount: 109_000, contractAmount: '200000.00' })).toBe(54.5)
  // No share can be worked out here, so the result is an empty string. Zero applied for, as below,
  // is a real share and must stay 0.
  expect(applied({ applyAmount: 109_000, contractAmount: 0 })).toBe('')
  expect(applied({ applyAmount: 0, contractAmount: 200_000 })).toBe(0)
})

const issuing: Invoicing = { flowStatus: 'receivableHandle', detailList: [{ totalPriceTax: -1000 }] }
/**
 * The linked total is a string and the new invoice is negative: 1000.00 and -1000 add up to 0,
 * which is what a full cancellation requires.
 */
const red: Invoicing = { ...issuing, isRedChongInvoice: '1', invoiceManagementDetails: [{ ...linked[0]!, totalPriceTax: '1000.00' }] }
/**
 * Leaves 0.01 after adding, and any remainder other than zero is refused.
 */
const short = { ...red, detailList: [{ totalPriceTax: -999.99 }] }
// An empty action counts as agreeing, -1 does not. History records pass the check for at least one
// invoice, yet a red one must still cancel in full wherever invoices are shown.
test.each<[string, Invoicing, string, RegExp | undefined]>([
  ['none', { ...issuing, detailList: [] }, '1', /至少有一条/],
  ['none, by a node without actions of its own', { ...issuing, detailList: null }, '', /至少有一条/],
  ['none, when refused', { ...issuing, detailList: [] }, '-1', undefined],
  ['none, entered after the fact', { detailList: null, flowStatus: 'over', historyData: '1', endStatus: '0' }, '', undefined],
  ['a red one in full', red, '1', undefined],
  ['a red one that is a cent short', short, '1', /全额红冲/],
  ['a red one that is a cent short, entered after the fact', { ...short, flowStatus: 'over', historyData: '1', endStatus: '0' }, '', /全额红冲/],
  ['the same where invoices aren’t shown', { ...short, flowStatus: 'start', historyData: '1', endStatus: '0' }, '', undefined],
])('invoices to be sent: %s', (_, invoicing, action, problem) => {
  const found = issuedProblem(invoicing, 'handle', action)
  // A row without a pattern expects undefined, meaning that nothing stands in the way.
  expect(found).toEqual(problem && expect.stringMatching(problem))
})

test('who refuses sends no invoices, and a new one has the rate that was applied for', () => {
  // Action 2 keeps the invoices through a condition of its own, whatever agrees says of it.
  expect(['', '1', '2', '-1', '0'].map((action) => dropsIssued(issuing, action))).toEqual([false, false, false, true, true])
  // parseFloat reads 9 from 9% and stops at the sign. Text without a leading number, or null,
  // gives NaN and so no tax field at all.
  expect(['9%', '免税', null].map((addedTax) => newIssued({ addedTax }))).toEqual([{ tax: 9 }, {}, {}])
})
