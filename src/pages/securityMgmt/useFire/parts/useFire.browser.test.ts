import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveOrUpdateFire } from '@/api'
import { addPhoto, addProblem, button, openTodo, pass, send, showRectified } from '@/form/inspection/walk'
import { field, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

const alert = (text: string) => expect.element(page.getByRole('alert')).toHaveTextContent(text)

async function openDraft() {
  showPage('/pages/securityMgmt/useFire/index', { current: '1' })
  await userEvent.click(page.getByText('二层梁底动火'))
  await expect.element(field('动火部位')).toBeVisible()
}
/** Turns one of the wheels of the time at which the work ends. */
async function moveEnd(wheel: number, text: string) {
  await userEvent.click(page.getByText(/ 0\d:\d\d$/).last())
  await expect.element(button('确定')).toBeVisible()
  const entries = [...document.querySelectorAll('.van-picker-column')[wheel]!.querySelectorAll('li')]
  await userEvent.click(entries.find((entry) => entry.textContent === text)!)
  await userEvent.click(button('确定'))
}

test('the most dangerous work lasts a day at most; who follows up answers after its end', async () => {
  await signIn('engineer')
  await openDraft()
  await moveEnd(3, '08')
  await expect.element(page.getByText(/ 08:00$/).nth(1)).toBeVisible()
  await moveEnd(4, '01')
  await alert('请选择时间间隔一天之内')
  await userEvent.click(button('提交'))
  await alert('表单字段未填完，请检查后再操作')
  expect(await requestsOf(saveOrUpdateFire)).toEqual([])
  await openDraft()
  await send('提交', false)

  await openTodo('manager', '李建军的动火作业')
  await send('同意')
  await openTodo('水清源', '李建军的动火作业')
  await addPhoto('监护照片')
  await addProblem(0, '灭火器过期', '罚款')
  await userEvent.fill(field('罚款金额(元)'), '100')
  await addProblem(1, '接火斗破损', '罚款并扣分')
  await userEvent.fill(field('罚款金额(元)').nth(1), '50.5')
  await userEvent.fill(field('扣分分值(分)'), '150')
  await addProblem(2, '看火人离岗', '扣分')
  await userEvent.fill(field('扣分分值(分)').nth(1), '2')
  await send()
  expect((await requestsOf(saveOrUpdateFire)).at(-1)).toMatchObject({ punishmentAmount: 150.5, fireContentList: [{}, { score: 100 }, {}] })

  await signIn('罗大锤')
  showPage('/pages/securityMgmt/useFire/index', { current: '1' })
  await userEvent.click(page.getByText('二层梁底动火'))
  await expect.element(page.getByText('看火人离岗')).toBeVisible()
})
