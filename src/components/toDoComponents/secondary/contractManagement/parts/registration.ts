/*
 * Derives from a contract's type which terms its registration asks for, and whose account its
 * invoices propose. Both depend on whether the contract is with the owner.
 */
import type { AskedAccount } from '../../../parts/accounts'
import type { Registration, Terms } from '../../../parts/registration'

/**
 * Being listed matters apart from the value: type 08 has no list but is a known key, so `termsOf`
 * gives it "payment" and no quality unit. An unlisted type gets no `money` and the unit 月.
 */
const lists: Record<string, Terms['list']> = {
  CONTRACT_TYPE_01: 'milestones',
  CONTRACT_TYPE_02: 'milestones',
  CONTRACT_TYPE_03: 'milestones',
  CONTRACT_TYPE_04: 'costs',
  CONTRACT_TYPE_05: 'lease',
  CONTRACT_TYPE_06: 'milestones',
  CONTRACT_TYPE_07: 'milestones',
  CONTRACT_TYPE_08: undefined,
}
/** With the owner of the project. */
const isFirst = (kind: string) => kind === 'CONTRACT_TYPE_01' || kind === 'CONTRACT_TYPE_02'

export function termsOf({ contractTypeId: kind }: Registration): Terms {
  const isOther = kind === 'CONTRACT_TYPE_08'
  return {
    about: isOther ? 'other' : 'works',
    isLease: kind === 'CONTRACT_TYPE_05',
    list: lists[kind],
    money: !(kind in lists) ? undefined : isFirst(kind) ? 'receipt' : 'payment',
    payee: isFirst(kind) ? '甲方' : '乙方',
    billed: isFirst(kind) ? '甲方' : undefined,
    isMonthly: isOther,
    isGrade: kind === 'CONTRACT_TYPE_03',
    qualityUnit: kind in lists ? undefined : '月',
    leavesOutZero: true,
  }
}

/** Only invoices have an account that is proposed. */
export const accountsOf = ({ contractTypeId, contractManagement }: Registration): AskedAccount[] => [
  {
    collectType: '1',
    contractType: isFirst(contractTypeId) ? '1' : '3',
    firstSecondPartyName: contractManagement.firstPartyName,
    contractSource: '2',
  },
]
