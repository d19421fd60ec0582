import { expect, test } from 'vitest'
import { getDailyInspect, getFoundationInspection } from '@/api'
import { store } from '@/store'
import { answerWith, button, field, showPage, signIn } from '../../../../tests/screen'

test.each([
  ['/pages/securityMgmt/components/abarAndPun', getDailyInspect, { flowStatus: 'over', inspectContentList: [{}] }],
  ['/pages/securityMgmt/foundationTrench/components/abarAndPun', getFoundationInspection, { flowStatus: 'finish', problemList: [{}] }],
] as const)('%s: who is named only by the record itself can answer', async (route, detail, record) => {
  await signIn('罗大锤')
  await answerWith(detail, { answer: { data: { ...record, rectificationTeamId: store.user.userId } } })
  showPage(route, { source: '1', dataId: '1', isRecord: false })
  await expect.element(field('整改照片')).toBeVisible()
  await expect.element(button('提交')).toBeVisible()
})
