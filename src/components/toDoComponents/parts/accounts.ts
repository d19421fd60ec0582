import { api, post } from '@/app'
import { inPassing } from '@/common/request'
import type { Registration } from './registration'

/** Whose account is asked for, as the accounts are kept: "0" for what the group gets, "2" for what it pays, "1" for its invoices. */
export interface AskedAccount {
  collectType: '0' | '1' | '2'
  contractType: '1' | '2' | '3'
  firstSecondPartyName: string
  /** "1" contracts of the group, "2" those of second-tier projects. */
  contractSource: '1' | '2'
}

interface Account {
  collectName?: string
  collectLink?: string
  collectAddress?: string
  collectAccountName?: string
  collectAccount?: string
}

const targets = {
  registrationPayment: ['contact', 'contactPhone', 'receivingUnit', 'openingBank', 'bankAccount'],
  registrationBilling: ['invoiceName', 'taxpayerIdentification', 'address', 'openingBank', 'bankAccount'],
} as const

/** Proposes the account that is known for a party, where the registration names none at all. Without one it goes on as it is. */
export async function proposeAccount(registration: Registration, asked: AskedAccount) {
  const name = asked.collectType === '1' ? 'registrationBilling' : 'registrationPayment'
  const target = Reflect.get(registration, name) as Record<string, unknown> | null | undefined
  if (!target || targets[name].some((field) => target[field])) return
  const answer = await inPassing(() => post<Account[] | undefined>(api.getAccountCollectInfo, asked))
  const account = answer?.data?.[0]
  if (!account) return
  const { collectName, collectLink, collectAddress, collectAccountName, collectAccount } = account
  const values = [collectName, collectLink, collectAddress, collectAccountName, collectAccount]
  targets[name].forEach((field, index) => (target[field] = values[index]))
}
