/*
 * Opens the sign-in page of one training plan as different people and checks what the button
 * reads, what a tap tells and how many sign requests reach the server.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { trainingPlanSign_getTrainingNotification, voraTrainingPlanSignPerson_signPerson } from '@/api'
import { answerWith, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

// Each row expects one request, also where the button reads 已签到 or 无法签到: the tap is sent all the
// same.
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

test('who has signed in is not asked to once more when the network goes', async () => {
  await freshServer()
  await signIn('李建军')
  showPage('/pages/attend/model/signIn', { trainingPlanSignId: '5' })
  await expect.element(page.getByRole('button', { name: '签到' })).toBeVisible()
  // Set only after the first load, so that it meets the reading that follows the tap; the retry
  // then shows 已签到 without a second signing.
  await answerWith(trainingPlanSign_getTrainingNotification, { answer: 'text' })
  await userEvent.click(page.getByRole('button', { name: '签到' }))
  await userEvent.click(page.getByRole('button', { name: '点按重试' }))
  await expect.element(page.getByRole('button', { name: '已签到' })).toBeVisible()
})
