/*
 * Answers the monthly lists of rectifications and punishments, where the start of the menu type
 * picks safety or quality and its end picks punishments, and adds what has been paid to a set
 * shared with the inspections.
 */
import * as api from '@/api'
import { area, page, type Body } from '../kit'
import { allPunishments, allRectifications, paid } from '../inspections'

/** The monthly lists have numbers for how far something has been put right. */
const statuses: Record<string, string> = { reply: '0', review: '1', over: '3' }

export default area({
  [api.getSafetyRectificationList]: ({ menuType, yearMonth, engineeringId, rectificationFlag, ...body }) => {
    const side = menuType.startsWith('safety') ? 'safety' : 'quality'
    const isListed = (row: Body) => row.createTime.startsWith(yearMonth) && row.engineeringId === engineeringId
    if (menuType.endsWith('Punishment')) return page(allPunishments(side).filter(isListed), body)
    // Null lets every row through, 1 keeps those that are over and 0 those that are not.
    const isWanted = ({ teamFlowStatus }: Body) => rectificationFlag === null || rectificationFlag === Number(teamFlowStatus === 'over')
    const rows = allRectifications(side).filter((row) => isListed(row) && isWanted(row))
    return page(
      rows.map((row) => ({ ...row, flowStatus: statuses[row.teamFlowStatus] })),
      body,
    )
  },
  [api.safetyRectificationPaid]: ({ list }) => list.forEach(({ contentIds }: Body) => paid.add(contentIds)),
})
