import { assign } from '@/common/assign'
import { complete, entriesOf, newTable, place, placeOwn, type AmountEntry } from '@/components/AmountGrid/amounts'
import type { Mode } from '@/form/modes'
import { columnsOf, type Declaration, type Kind } from './declaration'
import type { Reward } from './rewards'

/** How an entry names the rewards and penalties that it settles. */
interface Link {
  rewardPenaltyDeductionId: string
  rewardPenaltyDeductionDetailId: string
  type: string | number
}

/** Each entry may hold the links of them all. */
const linksOf = (entries: readonly AmountEntry[], type: string) => {
  const entry = entries.findLast((each) => String(each.category) === '1' && String(each.type) === type)
  const links = ((entry?.teamRewardPenaltyDeductionIds ?? []) as Link[]).filter((link) => String(link.type) === type)
  return links.map((link): Partial<Reward> => ({ id: link.rewardPenaltyDeductionId, rewardPenaltyDeductionId: link.rewardPenaltyDeductionDetailId }))
}

/** The declaration's amounts as the user's step needs them. */
export function amountsFor(declaration: Declaration, { rules, rewardRow }: Kind, mode: Mode) {
  const table = newTable(rules.rows)
  const entries = declaration.declarationDetails ?? []
  const column = columnsOf[mode]
  place(table, declaration.previousIssueDeclarationDetails ?? [], { C: '1', D: '2' }, ({ preProp, prop }) => preProp ?? prop)
  placeOwn(rules, table, entries, column ? [column] : [])

  const prepared = linksOf(entries, '1')
  const audited = entries.some(({ type }) => String(type) === '2') ? linksOf(entries, '2') : prepared
  assign(table[rewardRow]!, { teamRewardPenaltyDeductionIdsE: prepared, teamRewardPenaltyDeductionIdsF: audited })

  // Also at an audit: the last declaration may have been audited since this one was prepared.
  if (column) complete(rules, table, column)
  // An audit at a PC may have left amounts empty.
  if (column === 'F' && rules.missing !== undefined) for (const row of table) row.F ||= rules.missing
  return table
}

/** What a step has filled in, as the server stores it. */
export function filledIn({ id, detailsTable, declarationDetails }: Declaration, { rules, rewardRow, businessType }: Kind, mode: Mode) {
  const column = columnsOf[mode]
  if (!column) return []
  const about = { businessId: id, businessType }
  const rewards = detailsTable[rewardRow]![`teamRewardPenaltyDeductionIds${column as 'E' | 'F'}`] ?? []
  const linksFor = ({ type }: AmountEntry) =>
    rewards.map((reward) => ({
      rewardPenaltyDeductionId: reward.id,
      rewardPenaltyDeductionDetailId: reward.rewardPenaltyDeductionId,
      ...about,
      type,
    }))
  return entriesOf(rules, detailsTable, [column], declarationDetails ?? []).map((entry) => ({
    unpaid: '',
    qualityGuaranteeDeposit: '',
    ...entry,
    ...about,
    ...(entry.category === '1' && { teamRewardPenaltyDeductionIds: linksFor(entry) }),
  }))
}
