/*
 * Follows a confirmation of employment that was returned to its employee. Submitting needs a date
 * while saving does not, and both go to the same address, told apart by status 0 and 1.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { updateVoraPersonPositive as save } from '@/api'
import { post } from '@/common/request'
import { button, freshServer, requestsOf, showPage, signIn, waitingFor } from '../../../../../../tests/screen'

beforeEach(freshServer)

test('an employee saves a returned confirmation at once, and submits it with its date', async () => {
  await signIn('manager')
  const { businessId: id } = (await waitingFor('柏文书的转正申请'))[0]!
  // Recalls the application to its root as the manager, which puts it back into the employee's
  // hands with an empty date.
  await post(save, { recruitmentPositiveId: id, positiveDate: '', processParam: { processHandlerParams: { action: 'recall', targetNode: 'root' } } })

  await signIn('柏文书')
  showPage('/components/toDoComponents/human/recruitMgmt/positive', { id, handleType: '待处理' })
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()

  await userEvent.click(page.getByLabelText('转正日期'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  // The three requests are the recall, the save and the submission; the submission refused for its
  // missing date sent nothing.
  await vi.waitFor(async () => expect(await requestsOf(save)).toHaveLength(3))
  const [, saved, submitted] = await requestsOf(save)
  expect(saved).toMatchObject({ recruitmentPositiveId: id, status: 0, positiveDate: '' })
  expect(submitted).toMatchObject({ recruitmentPositiveId: id, status: 1, positiveDate: expect.stringMatching(/^\d{4}-\d\d-\d\d$/) })
})
