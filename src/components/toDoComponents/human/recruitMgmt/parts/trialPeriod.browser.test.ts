/*
 * Walks through the assessment of a trial period as the manager, from the scores to the registered
 * result. The tests read the request that is finally sent, since the form corrects or empties
 * values on the way.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { addVoraRecruitmentManageProbation as save } from '@/api'
import { button, freshServer, requestsOf, showPage, signIn, takeStep, waitingFor } from '../../../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})
/**
 * The first row is skipped, so index 0 is the first score item.
 */
const enter = (index: number, score: string) =>
  userEvent.fill(
    page
      .getByRole('row')
      .nth(index + 1)
      .getByRole('textbox'),
    score,
  )

/**
 * Several waiting items share the title, and only the end of transactionName tells their steps
 * apart.
 */
async function openStep(step: string) {
  const { businessId: id } = (await waitingFor('试用期考核')).find(({ transactionName }) => transactionName?.endsWith(step))!
  showPage('/components/toDoComponents/human/recruitMgmt/trialPeriod', { id, handleType: '待处理' })
}

// The 60 is cut to the item's limit of 50. Then 50 + 20 + 40 = 110 is refused although no single
// score is too high, while 50 + 20 + 29.5 = 99.5 passes.
test('the scores may not add up to more than there is to get', async () => {
  await openStep('考核人考评')
  await enter(0, '60')
  await enter(1, '20')
  await enter(2, '40')
  await userEvent.click(button('同意'))
  await expect.element(page.getByRole('cell').getByRole('alert')).toHaveTextContent('总分不能超过100')
  await enter(2, '29.5')
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('确定'))
  await vi.waitFor(async () => expect(await requestsOf(save)).toHaveLength(1))
  expect(await requestsOf(save)).toMatchObject([{ voraProbationScore: { responsibilityScore: 50, totalScore: 99.5 }, conclusionFileId: 1 }])
})

test('who refuses needs no scores', async () => {
  await openStep('考核人考评')
  await takeStep('拒绝')
})

test('only an extension has months', async () => {
  await openStep('登记考核结果')
  const choose = async (row: string, option: string) => {
    await userEvent.click(page.getByLabelText(row))
    await userEvent.click(button(option))
  }
  // Months are chosen first and the result is changed afterwards: the row must go, and its 3 must
  // be sent as empty.
  await choose('考核结果', '延长试用期')
  await choose('试用期延长（月）', '3')
  await choose('考核结果', '考核通过')
  await expect.element(page.getByText('试用期延长（月）')).not.toBeInTheDocument()
  await userEvent.click(button('提交'))
  await userEvent.click(button('确定'))
  await userEvent.click(button('确定'))
  await vi.waitFor(async () => expect(await requestsOf(save)).toMatchObject([{ voraProbationScore: { assessmentResult: '0', probationPeriodData: '' } }]))
})
