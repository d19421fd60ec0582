/*
 * Checks on the notice pages of several inspections who may answer a record that didn't come from
 * the usual path through the app, and what is asked of him. The server's answer is made up for
 * each case, so that the signed-in user is named in just the place under test.
 */
import { expect, test } from 'vitest'
import { getDailyInspect, getFoundationInspection, getInspectInfo, getRaising } from '@/api'
import { store } from '@/store'
import { answerWith, button, field, showPage, signIn } from '../../../../tests/screen'

// The problems are empty, so nobody but the record names the user. Without a teamFlowStatus, the
// finished pit patrol counts as waiting for its reply.
test.each([
  ['/pages/securityMgmt/components/abarAndPun', getDailyInspect, { flowStatus: 'over', inspectContentList: [{}] }],
  ['/pages/securityMgmt/foundationTrench/components/abarAndPun', getFoundationInspection, { flowStatus: 'finish', problemList: [{}] }],
] as const)('%s: who is named only by the record itself can answer', async (route, detail, record) => {
  await signIn('罗大锤')
  // This stands between the other two steps: it needs the id of the signed-in user, and the page
  // needs the answer when it loads.
  await answerWith(detail, { answer: { data: { ...record, rectificationTeamId: store.user.userId } } })
  showPage(route, { source: '1', dataId: '1', isRecord: false })
  await expect.element(field('整改照片')).toBeVisible()
  await expect.element(button('提交')).toBeVisible()
})

test.each([
  ['/pages/securityMgmt/dormitory/add', getInspectInfo, 'dormitoryContentList', { isRecord: false }],
  ['/pages/securityMgmt/liftBrand/add', getRaising, 'raisingProblemList', {}],
  ['/pages/securityMgmt/components/abarAndPun', getDailyInspect, 'inspectContentList', { isRecord: false }],
  ['/pages/securityMgmt/foundationTrench/components/abarAndPun', getFoundationInspection, 'problemList', { isRecord: false }],
] as const)('%s: what only fines is sent on by who is named, without photos', async (route, detail, problems, query) => {
  await signIn('罗大锤')
  const { userId: rectificationTeamId } = store.user
  const fined = { whetherRectification: '0', whetherPunishment: '02', punishmentAmount: 100 }
  // The first fine belongs to somebody else, so it takes the second to let the user send the
  // record on.
  const fines = [
    { ...fined, rectificationTeamId: 'another' },
    { ...fined, rectificationTeamId },
  ]
  // A pit's patrol names him as a whole.
  const stands = detail === getFoundationInspection ? { flowStatus: 'finish', rectificationTeamId } : { flowStatus: 'over', teamFlowStatus: 'reply' }
  await answerWith(detail, { answer: { data: { ...stands, whetherRectification: '0', punishmentAmount: 100, dataId: '1', [problems]: fines } } })
  showPage(route, { source: '1', id: '1', dataId: '1', ...query })
  await expect.element(button('提交')).toBeVisible()
  // Looked for only once the button is there, because a page that is still loading would lack the
  // photos too.
  await expect.element(field('整改照片')).not.toBeInTheDocument()
})
