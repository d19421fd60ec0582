import type { PlanItem } from './planItems'

interface PlanRules {
  /** What an empty plan is told. */
  none?: string
  /** Items that aren't taken on without another. Both are named as the library names them, or by their id there. */
  together?: readonly { item: string; needs: string; message: string }[]
  /** Each item has its person in charge, where a department answers for it. Whoever approves a plan can't name one any more. */
  people?: boolean
}

/** What keeps a plan with these ticked items from being submitted. */
export function checkPlan(ticked: readonly PlanItem[] | null | undefined, { none = '请勾选策划内容', together = [], people = true }: PlanRules = {}) {
  if (!ticked?.length) return none
  const has = (name: string) => ticked.some(({ project, referenceId }) => project === name || String(referenceId) === name)
  const alone = together.find(({ item, needs }) => has(item) && !has(needs))
  if (alone) return alone.message
  const unled = people && ticked.find(({ responsibilityDeptId, deptUserName }) => responsibilityDeptId && !deptUserName)
  return unled ? `${unled.project}责任人不能为空` : undefined
}
