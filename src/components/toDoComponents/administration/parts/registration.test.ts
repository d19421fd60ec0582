/*
 * Checks `termsOf` and `accountsOf` against tables of contract kind, group and side. Each row goes
 * through `registered`, which builds the smallest registration both functions can read, and the
 * result is joined into one string to compare with the row's last column.
 */
import { expect, test } from 'vitest'
import type { Registration } from '../../parts/registration'
import { accountsOf, termsOf } from './registration'

const registered = (kind: string, contractGroupId: string, contractClassify: string) => {
  const contractTypeId = kind.replace('T', 'CONTRACT_TYPE_').replace('P', 'CONTRACT_PROJECT_')
  return {
    contractTypeId,
    contractManagement: { contractTypeId, contractGroupId, contractClassify, firstPartyName: '甲', secondPartyName: '乙' },
  } as Registration
}

test.each([
  // Kind, group, side; what it is about, its list, the money and whose account, the quality period's unit
  ['T01', '01', '0', 'works costs payment 乙方 -'],
  ['T01', '01', '2', 'works costs receipt 甲方 -'],
  ['T02', '01', '0', 'service - payment 乙方 月'],
  ['T05', '01', '2', 'service - receipt 甲方 月'],
  ['T03', '01', '2', 'subject - payment 甲方 月'],
  ['T06', '01', '0', 'subject - receipt 甲方 月'],
  ['T06', '01', '2', 'subject - receipt 乙方 月'],
  ['T04', '01', '0', 'works milestones receipt 甲方 年'],
  ['T04', '02', '0', 'works milestones receipt 甲方 -'],
  ['T07', '02', '0', 'works milestones receipt 甲方 -'],
  ['T07', '03', '0', 'works - - 甲方 月'],
  ['P02', '02', '0', 'works milestones payment 乙方 -'],
  ['P05', '02', '0', 'works - - 乙方 月'],
  ['P06', '02', '2', 'subject - payment 甲方 月'],
  ['P14', '02', '0', 'works lease payment 乙方 -'],
])('%s of group %s, side %s', (kind, group, side, terms) => {
  const { about, list, money, payee, qualityUnit } = termsOf(registered(kind, group, side))
  // Undefined terms become '-', so a term that is missing by intent is compared as well.
  // `isLease`, `billed` and `isMonthly` are not covered here.
  expect([about, list, money, payee, qualityUnit].map((each) => each ?? '-').join(' ')).toBe(terms)
})

test.each([
  // Each account: what for, the kind of contract, whose it is
  ['T06', '01', '0', '0 1 甲, 1 3 乙'],
  ['T03', '01', '2', '2 1 甲, 1 1 乙'],
  ['T01', '01', '2', '0 1 乙, 1 1 甲'],
  ['T04', '02', '0', '0 1 乙, 1 1 甲'],
  ['P02', '02', '0', '2 2 乙, 1 2 甲'],
  ['P12', '02', '0', '2 3 乙, 1 3 甲'],
  ['P05', '02', '0', ''],
])('the accounts for %s of group %s, side %s', (kind, group, side, accounts) => {
  // The order of the accounts counts, since they are joined as returned. An empty expected string
  // means that no account is asked for, as for P05, which has no money.
  const asked = accountsOf(registered(kind, group, side))
  expect(asked.map(({ collectType, contractType, firstSecondPartyName }) => `${collectType} ${contractType} ${firstSecondPartyName}`).join(', ')).toBe(accounts)
})
