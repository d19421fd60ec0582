import { cal, type Amount } from '@/common/cal'

/** A reward, penalty or deduction of a team, as it can be settled with a declaration. */
export interface Reward {
  id: string
  /** Its line, by which it is chosen. */
  rewardPenaltyDeductionId: string
  number: string
  type: string
  createTime: string
  description: string
  amount: Amount
}

/** What is paid to the team, less what is kept. */
export const rewardTotal = (rewards: readonly Pick<Reward, 'type' | 'amount'>[]) =>
  rewards.reduce((sum, { type, amount }) => (['奖励', '补贴'].includes(type) ? cal.accAdd(sum, amount) : cal.accSub(sum, amount)), 0)
