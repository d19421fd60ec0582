/*
 * Derives from a registered contract which terms its form deals with and which bank accounts it
 * asks for. Both exported functions compare kinds in the short form of `isOf`. `accountsOf` relies
 * on `termsOf` for whether money is received, paid or absent, but works out the party names itself
 * through `sells` and `buys`.
 */
import type { AskedAccount } from '../../parts/accounts'
import type { RegisteredContract, Registration, Terms } from '../../parts/registration'

/** Whether a kind of contract is among those that are written short: T for the group's kinds, P for those of projects. */
const isOf = (kind: string, kinds: string) => kinds.split(' ').includes(kind.replace(/^CONTRACT_(\w)\w+_/, '$1'))

/** Contracts that are signed the other way round: the first party sells, or the second one buys. */
const sells = ({ contractTypeId, contractClassify }: RegisteredContract) => contractClassify === '0' && isOf(contractTypeId, 'T06 P08')
const buys = ({ contractTypeId, contractClassify }: RegisteredContract) => contractClassify === '2' && isOf(contractTypeId, 'T03 P06')

/** Kinds whose quality period has a unit of its own, by group. */
const withQualityUnit: Record<string, string> = {
  '01': 'T01',
  '02': 'P01 P02 P03 P04 P07 P09 P10 P11 P12 P13 P14 P15 P16 T04 T07',
  '03': 'T04 P01 P02 P03 P04 P05',
}

export function termsOf(registration: Registration): Terms {
  // Two kinds are read: the registration's own decides the subject, list and money, while the
  // contract's settles the quality unit and whether the parties are reversed.
  const { contractTypeId: kind, contractManagement: contract } = registration
  const { contractGroupId = '', contractTypeId, contractClassify } = contract
  // T07 has milestones in group '02' alone; in group '03' it has no list, and therefore no money
  // either.
  const list = isOf(kind, 'T01 P01 P13')
    ? 'costs'
    : isOf(kind, 'P04 P14')
      ? 'lease'
      : isOf(kind, 'T04 P02 P03 P07 P09 P10 P11 P12') || (isOf(kind, 'T07') && contractGroupId === '02')
        ? 'milestones'
        : undefined
  const receives = isOf(kind, 'T04 T06 T07 P08') || (contractClassify === '2' && isOf(kind, 'T01 T02 T05'))
  const hasMoney = list || isOf(kind, 'T02 T03 T05 T06 P06 P08 P19 P20')
  // Money received goes to the first party unless T06 or P08 has side '2'; money paid goes to the
  // second unless `buys` holds. So T03 with side '2' is a payment to 甲方.
  const isSecondPaid = receives ? contractClassify === '2' && isOf(contractTypeId, 'T06 P08') : !buys(contract)
  return {
    about: isOf(kind, 'T02 T05') ? 'service' : isOf(kind, 'T03 T06 P06 P08 P19 P20') ? 'subject' : 'works',
    isLease: isOf(kind, 'P04 P07 P14'),
    list,
    money: hasMoney ? (receives ? 'receipt' : 'payment') : undefined,
    payee: isSecondPaid ? '乙方' : '甲方',
    billed: isOf(kind, 'T04') ? '甲方' : undefined,
    isMonthly: isOf(kind, 'T03 P06'),
    qualityUnit: isOf(contractTypeId, withQualityUnit[contractGroupId] ?? '') ? undefined : isOf(kind, 'T04') ? '年' : '月',
  }
}

export function accountsOf(registration: Registration): AskedAccount[] {
  const { contractTypeId: kind, contractManagement: contract } = registration
  const { firstPartyName, secondPartyName } = contract
  const { money } = termsOf(registration)
  if (!money) return []
  // The contract type '1' takes precedence over the kinds tested next, so T03 of group '01' with
  // side '2' gets '1' rather than '3'.
  const isWithOwner = (contract.contractGroupId === '01' && contract.contractClassify === '2') || isOf(contract.contractTypeId, 'T04')
  const contractType = isWithOwner ? '1' : isOf(kind, 'P01 P02 P03 P04 P06 P07 P08') ? '2' : '3'
  const isReversed = sells(contract) || buys(contract)
  const [paid, billed] = isReversed ? [firstPartyName, secondPartyName] : [secondPartyName, firstPartyName]
  // A receipt's first account has contract type '1' whatever was worked out above. T06 of group
  // '01' with side '0' thus gives '0 1 甲' and then '1 3 乙'.
  return [
    money === 'receipt'
      ? { collectType: '0', contractType: '1', firstSecondPartyName: paid, contractSource: '1' }
      : { collectType: '2', contractType, firstSecondPartyName: paid, contractSource: '1' },
    { collectType: '1', contractType, firstSecondPartyName: billed, contractSource: '1' },
  ]
}
