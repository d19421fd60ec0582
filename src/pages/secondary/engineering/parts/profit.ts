import { assign } from '@/common/assign'
type Rate = number | string | null | undefined

/** What a head owes the group for a project, in percent. Once the project is approved, another rate takes an approval of its own. */
export interface Profits {
  flowStatus?: string
  endStatus?: string
  /** 1: nobody may change it now. */
  profitLock?: number | string
  principalId?: string
  guaranteedProfit?: Rate
  /** What an approved project is to go to. */
  tempProfit?: Rate
  /** What the head has agreed to in general. */
  originGuaranteedProfit?: Rate
  /** After and before the change. */
  tempGuaranteedProfit?: Rate
  tempOriginalProfit?: Rate
  /** The same of the last change that was approved. */
  firstAfterProfit?: Rate
  firstBeforeProfit?: Rate
}

export interface Head {
  headId: string
  headName: string
  minProfitRate?: Rate
  businessCode?: string
  personName?: string
  phoneNumber?: string
}

export const isOver = ({ flowStatus }: Profits) => flowStatus === 'over'
export const isLocked = ({ profitLock }: Profits) => Number(profitLock) === 1
const isApproved = (project: Profits) => isOver(project) && project.endStatus === '1'
/** An empty rate is 0. A field that the server doesn't have at all is none. */
const rateIn = (project: Profits, field: 'tempProfit' | 'originGuaranteedProfit') => (field in project ? Number(project[field] ?? 0) : Number.NaN)

/** Whether a project's head or profit is no longer what it was: `loaded`, or what its head has agreed to. */
export function differs(project: Profits, loaded: Profits, isRead = false) {
  const [present, agreed] = [rateIn(project, 'tempProfit'), rateIn(project, 'originGuaranteedProfit')]
  if (isLocked(project) || !isOver(project) || Number.isNaN(present) || Number.isNaN(agreed)) return false
  return project.principalId !== loaded.principalId || present !== (isRead ? agreed : rateIn(loaded, 'tempProfit'))
}

/** Whether the project goes into a new flow. */
export const startsAnew = (project: Profits, loaded: Profits) => isApproved(project) && differs(project, loaded)

/** Keeps what the change is from and to, after the profit or the head has changed. */
export function settle(project: Profits, loaded: Profits) {
  if (!isApproved(project)) return
  if (!differs(project, loaded)) assign(project, { tempGuaranteedProfit: project.firstAfterProfit, tempOriginalProfit: project.firstBeforeProfit })
  else if (project.principalId === loaded.principalId) project.tempOriginalProfit = loaded.tempOriginalProfit
}

/** What a project takes from its head. What was approved stays until the change is. */
export function ofHead(project: Profits, { headId, headName, minProfitRate, businessCode }: Head) {
  // Confirmed once more, he leaves the rate that was typed for this project. An approved one goes to his present rate.
  if (headId === project.principalId && !isApproved(project)) return {}
  return {
    principalId: headId,
    principalName: headName,
    principalBusinessCode: businessCode,
    tempProfit: minProfitRate,
    originGuaranteedProfit: minProfitRate,
    tempOriginalProfit: minProfitRate,
    tempGuaranteedProfit: minProfitRate,
    ...(!isApproved(project) && { guaranteedProfit: minProfitRate }),
  }
}
