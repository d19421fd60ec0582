import { cal, type Amount } from '@/common/cal'
import { numAdd } from '@/common/numbers'

/** A record whose amounts may be for several contractors together. */
export interface JointVenture {
  /** "1" when they share the contract. */
  unionContractStatus?: string | number
  unionDetailList?: Member[] | null
}

/** A contractor of a joint venture. Its shares stand in fields of their own. */
export interface Member {
  architectureUnitName: string
  contractGroupName: string
}
export type MemberOf<R extends JointVenture> = NonNullable<R['unionDetailList']>[number]

export const isJointVenture = ({ unionContractStatus }: JointVenture) => String(unionContractStatus) === '1'

/** What the members have together of each total, and what is left of it. The totals go by the members' fields. */
export function shareOut(members: readonly object[], totals: Readonly<Record<string, Amount>>) {
  return Object.entries(totals).map(([field, total]) => {
    const allocated = cal.getFloat(numAdd(...members.map((member) => Reflect.get(member, field))))
    return { field, allocated, left: cal.getFloat(cal.accSub(total, allocated)) }
  })
}
