import { day, newId, type Body } from '../basics'
import { photo } from '../files'
import { teamMembers } from './projects'

/** Fields of a problem that a team's foreman has to put right. */
export function ordered(foreman = '罗大锤') {
  const { userId, supplierId, supplierName, contractCode } = teamMembers.find(({ name }) => name === foreman)!
  return {
    whetherRectification: '1',
    appPunishment: '0',
    whetherPunishment: '01',
    rectificationPeriod: day(3),
    supplierId,
    supplierName,
    supplierLeaderId: userId,
    supplierLeaderName: foreman,
    contractCode,
    rectificationTeamId: userId,
    rectificationTeamName: foreman,
  }
}

/** A problem found on a site. It has to be put right by the team's foreman, unless `more` says otherwise. */
export const problem = (problemDescription: string, more: Body = {}): Body => ({
  contentId: newId(),
  problemPhotoList: [photo],
  problemDescription,
  ...ordered(),
  ...more,
})
