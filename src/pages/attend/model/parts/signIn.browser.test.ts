import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { voraTrainingPlanSignPerson_signPerson } from '@/api'
import { requestsOf, showPage, signIn } from '../../../../../tests/screen'

test.each([
  ['李建军', '签到', '签到成功', 1],
  ['李建军', '已签到', '已签到', 1],
  ['赵铁柱', '无法签到', '非培训人员无法签到', 1],
])('%s reads %s, and after a tap %s', async (name, label, told, sent) => {
  await signIn(name)
  showPage('/pages/attend/model/signIn', { trainingPlanSignId: '5' })
  await userEvent.click(page.getByRole('button', { name: label }))
  await expect.element(page.getByText(told, { exact: true }).last()).toBeVisible()
  expect(await requestsOf(voraTrainingPlanSignPerson_signPerson)).toHaveLength(sent)
})
