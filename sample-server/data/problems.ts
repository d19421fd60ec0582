import { day, newId, type Body } from '../basics'
import { photo } from '../files'
import { person } from './people'

const rectifier = person('罗大锤')

/** A problem found on a site. It has to be put right by the team's foreman, unless `more` says otherwise. */
export const problem = (problemDescription: string, more: Body = {}): Body => ({
  contentId: newId(),
  problemPhotoList: [photo],
  problemDescription,
  whetherRectification: '1',
  appPunishment: '0',
  whetherPunishment: '01',
  rectificationPeriod: day(3),
  supplierId: '77520000000000000',
  supplierName: '杭州众诚劳务有限公司',
  supplierLeaderId: rectifier.userId,
  supplierLeaderName: rectifier.nickName,
  contractCode: 'BZHT-2024-101',
  rectificationTeamId: rectifier.userId,
  rectificationTeamName: rectifier.nickName,
  ...more,
})
