import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import { saveGoOutAttendance, uploadUrl } from '@/api'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { goBack, pages } from '@/platform/pages'
import { answerWith, button, field, freshServer, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)

test('a clock-in keeps the time of the press and its photo, also when the network fails first', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  willChoose(await samplePhoto())
  const press = button(/外勤打卡/)
  await expect.element(press).toBeVisible()
  const pressed = Date.now()
  await userEvent.click(press)
  const taken = Date.now()
  await answerWith(uploadUrl, { answer: 'text', times: 2 })
  await userEvent.click(button(/完成$/))
  await expect.element(page.getByText('照片上传失败')).toBeVisible()
  // Nothing can be sent without an answer to that.
  expect(pages.at(-1)).toMatchObject({ route: 'pages/attend/punchCard/clockDetail', held: 1 })
  await userEvent.click(button('放弃'))
  await userEvent.click(button(/上传照片$/))
  await userEvent.click(button('重试'))
  await expect.element(button('查看1张照片')).toBeVisible()

  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('考勤原因'), '到质监站送检')
  await answerWith(saveGoOutAttendance, { answer: 'text' })
  for (const told of ['请求失败', '打卡成功']) {
    await userEvent.click(button('提交'))
    await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
    await expect.element(page.getByText(told)).toBeVisible()
  }

  const [unanswered, sent] = await requestsOf<{ recordDate: string }>(saveGoOutAttendance)
  expect(sent).toEqual(unanswered)
  expect(Object.keys(sent!).sort()).toEqual(['address', 'fileInfoList', 'idCard', 'personId', 'reasonsOut', 'recordDate', 'recordDateShow'])
  expect(sent).toMatchObject({ fileInfoList: [{ fileId: expect.any(String) }], reasonsOut: '到质监站送检', address: '暂无定位地址' })
  const recorded = new Date(sent!.recordDate).getTime()
  // In whole seconds.
  expect(recorded).toBeGreaterThan(pressed - 1000)
  expect(recorded).toBeLessThanOrEqual(taken)
  await expect
    .poll(() => pages.map(({ route, query }) => [route, query.current]).slice(1))
    .toEqual([
      ['pages/attend/punchCard/index', undefined],
      ['pages/attend/punchCard/index', '1'],
    ])
})

test('who went back from a photo that could not be sent finds his clock-in at the next press', async () => {
  await signIn('engineer')
  const press = async () => {
    showPage('/pages/attend/punchCard/index')
    willChoose(await samplePhoto())
    await userEvent.click(button(/外勤打卡/))
    await userEvent.click(button(/完成$/))
  }
  await answerWith(uploadUrl, { answer: 'text' })
  await press()
  await userEvent.click(button('放弃'))
  await userEvent.fill(field('考勤原因'), '到质监站送检')
  goBack()
  await press()
  await userEvent.click(button('恢复'))
  await expect.element(field('考勤原因')).toHaveValue('到质监站送检')
  await expect.element(button('查看1张照片')).toBeVisible()
})

test('an address names no file to send', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/clockDetail', { type: 'add', query: JSON.stringify({ recordDate: '2024-05-06 08:00:00' }), src: '/avatar.svg' })
  await expect.element(button('提交')).toBeVisible()
  expect(await requestsOf(uploadUrl)).toEqual([])
})
