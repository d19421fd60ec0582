/*
 * Plays the outdoor clock-in through in a real browser against a test server whose answers can be
 * made to fail or be held back. Every test signs in as the same user, opens a page and ends by
 * checking what was sent or what is still on the screen. The thread through them is one press: its
 * time is fixed when the button is pressed, its photo goes up separately, and the record is sent
 * only on submit. Failures are set up with answerWith before the step that meets them, because
 * they apply to requests still to come.
 */
import { page, userEvent } from 'vitest/browser'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { saveGoOutAttendance, uploadUrl } from '@/api'
import { loginOut } from '@/common/loginOut'
import { keepFiles } from '@/common/unsentContents'
import { samplePhoto, willChoose } from '../../../../../tests/sampleFiles'
import { goBack, pages } from '@/platform/pages'
import { agree, answerWith, button, buttons, field, freshServer, release, requestsOf, showPage, signIn } from '../../../../../tests/screen'

beforeEach(freshServer)
// Two tests put the date into 2024; without this the tests after them would run on that date too.
afterEach(() => void vi.useRealTimers())

test('a clock-in keeps the time of the press and its photo, also when the network fails first', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  // The photo is laid ready before the press, since the press is what asks for it.
  willChoose(await samplePhoto())
  const press = button(/外勤打卡/)
  await expect.element(press).toBeVisible()
  // The times before and after the click enclose the press. Everything later, the retries and both
  // submits, lies outside them, so a record stamped on sending would fall out of the range.
  const pressed = Date.now()
  await userEvent.click(press)
  const taken = Date.now()
  // Two uploads fail, the one after 完成 and the one from the photo's own button, so that 重试 is the
  // first to get through.
  await answerWith(uploadUrl, { answer: 'text', times: 2 })
  await userEvent.click(button(/完成$/))
  await userEvent.click(button(/上传照片$/))
  await userEvent.click(button('重试'))
  await expect.element(button('查看1张照片')).toBeVisible()
  // A blob address shows that the picture comes from the photo in the browser and not from the
  // server.
  expect(button('查看1张照片').element().querySelector('img')!.src).toMatch(/^blob:/)

  // The reason is still empty, so nothing may be sent here. A request at this point would be the
  // first of those read below and shift the pair that is compared.
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空')).toBeVisible()
  await userEvent.fill(field('考勤原因'), '到质监站送检')
  await answerWith(saveGoOutAttendance, { answer: 'text' })
  // The first round gets no usable answer, the second succeeds. The question before sending
  // differs, because after the first round the record may already exist.
  for (const [asked, told] of [
    ['提交过后，当前信息将无法修改，请谨慎操作。', '可能已提交，请先到列表查看'],
    ['上次可能已保存或提交，请先到列表查看，以免重复。', '打卡成功'],
  ] as const) {
    await userEvent.click(button('提交'))
    await expect.element(page.getByText(asked)).toBeVisible()
    await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
    await expect.element(page.getByText(told)).toBeVisible()
  }

  const [unanswered, sent] = await requestsOf<{ recordDate: string }>(saveGoOutAttendance)
  // The repeated send has to be the same in every field, the time included, or a second try would
  // move the clock-in.
  expect(sent).toEqual(unanswered)
  // The full list of names also fails on a field too many, which the looser match below would let
  // through.
  expect(Object.keys(sent!).sort()).toEqual(['address', 'fileInfoList', 'idCard', 'personId', 'reasonsOut', 'recordDate', 'recordDateShow'])
  expect(sent).toMatchObject({ fileInfoList: [{ fileId: expect.any(String) }], reasonsOut: '到质监站送检', address: '暂无定位地址' })
  // The record drops the milliseconds: a press at 08:00:05.700 is stored as 08:00:05.000, which is
  // 700 ms before it. That is why the lower limit gives way by one second.
  const recorded = new Date(sent!.recordDate).getTime()
  // In whole seconds.
  expect(recorded).toBeGreaterThan(pressed - 1000)
  expect(recorded).toBeLessThanOrEqual(taken)
  // Polled because the page changes only after the message. The clock stays underneath and the
  // list, with current "1", lies on top.
  await expect
    .poll(() => pages.map(({ route, query }) => [route, query.current]).slice(1))
    .toEqual([
      ['pages/attend/punchCard/index', undefined],
      ['pages/attend/punchCard/index', '1'],
    ])
})

test('whoever submits while the photo goes up is asked at once, and again where it fails after that', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  // The answer is held until release, which keeps the upload running while the form is filled in
  // and submitted.
  await answerWith(uploadUrl, { answer: 'text', held: true })
  willChoose(await samplePhoto())
  await userEvent.click(button(/外勤打卡/))
  await userEvent.click(button(/完成$/))
  await userEvent.fill(field('考勤原因'), '到质监站送检')
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByRole('status').filter({ hasText: '上传中...' })).toBeVisible()
  await release()
  await expect.element(page.getByText('有文件没有上传')).toBeVisible()
  // He had already agreed, yet the failed photo stops the record from going out.
  expect(await requestsOf(saveGoOutAttendance)).toEqual([])
  // Without its photo he is told what that means, also after a send without an answer.
  await answerWith(uploadUrl, { answer: 'text', times: 2 })
  // Both uploads that follow fail, one for each of the next two submits, while only the first
  // record goes unanswered. The third submit therefore gets its photo through.
  await answerWith(saveGoOutAttendance, { answer: 'text' })
  await userEvent.click(button('提交'))
  await userEvent.click(button('放弃'))
  await expect.element(page.getByText('照片没有上传，提交后无法补传。')).toBeVisible()
  await agree()
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  await userEvent.click(button('提交'))
  await agree()
  await userEvent.click(button('放弃'))
  await expect.element(page.getByText('照片没有上传，提交后无法补传。')).toBeVisible()
  // Cancelling here sends nothing. The total of three records at the end of the test would show it
  // if it did.
  await userEvent.click(button('取消'))
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('打卡成功')).toBeVisible()

  // A press that was opened again meanwhile sends its photo once more.
  await userEvent.click(page.getByRole('tab', { name: '发起' }))
  await answerWith(uploadUrl, { answer: 'text', held: true })
  willChoose(await samplePhoto())
  await userEvent.click(button(/外勤打卡/))
  await userEvent.click(button(/完成$/))
  await userEvent.fill(field('考勤原因'), '去甲方开会')
  // Leaves the form while its photo is still on the way, so the upload fails only after the press
  // was opened again.
  goBack()
  await userEvent.click(button(/还未提交/))
  await userEvent.click(button('继续提交'))
  await expect.element(field('考勤原因')).toHaveValue('去甲方开会')
  await release()
  await expect.element(page.getByText('上传失败1个')).toBeVisible()
  await userEvent.click(button('提交'))
  await agree()
  // An array has to match in length: the unanswered record, the successful one and this last one,
  // which carries exactly one file.
  await expect.poll(() => requestsOf(saveGoOutAttendance)).toMatchObject([{}, {}, { fileInfoList: [{}] }])
})

test('a press whose photo could not be sent waits above the next one, each with its own time', async () => {
  // Only the date is faked, so the timers behind the page and the waiting go on as usual. Having
  // no zone, the time is read as local.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2024-05-05T17:30') })
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  const press = async () => {
    willChoose(await samplePhoto())
    await userEvent.click(button(/外勤打卡/))
    await userEvent.click(button(/完成$/))
  }
  const send = async (reason: string) => {
    await userEvent.fill(field('考勤原因'), reason)
    await userEvent.click(button('提交'))
    await agree()
    // Waits for the list, so that the next step doesn't start while the record is still being
    // sent.
    await expect.element(page.getByRole('tab', { name: '列表', selected: true })).toBeVisible()
  }
  // Only the first photo fails; the one taken the next morning goes up.
  await answerWith(uploadUrl, { answer: 'text' })
  await press()
  await expect.element(button(/上传照片$/)).toBeVisible()
  goBack()

  vi.setSystemTime(new Date('2024-05-06T08:00'))
  await press()
  await send('到质监站送检')
  await userEvent.click(page.getByRole('tab', { name: '发起' }))
  // The label passed in tells how far the photo is: 上传照片 while it still has to be sent, 查看1张照片
  // once it has been.
  const goOn = async (photo: string | RegExp) => {
    await userEvent.click(button(/^2024-05-05 17:30/))
    await userEvent.click(button('继续提交'))
    await expect.element(button(photo)).toBeVisible()
  }
  // Whoever only looks at it finds it again, and so does who thinks again once its photo is sent.
  await goOn(/上传照片$/)
  goBack()
  await goOn(/上传照片$/)
  // Submitting sends the photo first, and cancelling then stops only the record. The reason typed
  // here is replaced later.
  await userEvent.fill(field('考勤原因'), '开会')
  await userEvent.click(button('提交'))
  await userEvent.click(button('取消'))
  goBack()
  await goOn('查看1张照片')
  await send('去甲方开会')
  // The records stand in the order of sending, so the later press comes first. Two entries also
  // prove that the cancelled submit sent none.
  expect(await requestsOf(saveGoOutAttendance)).toMatchObject([
    { recordDate: expect.stringContaining('2024-05-06 08:00'), reasonsOut: '到质监站送检', fileInfoList: [{}] },
    { recordDate: expect.stringContaining('2024-05-05 17:30'), reasonsOut: '去甲方开会', fileInfoList: [{}] },
  ])
  await userEvent.click(page.getByRole('tab', { name: '发起' }))
  await expect.element(button(/外勤打卡/)).toBeVisible()
  expect(buttons(/^2024-05-05/).elements()).toEqual([])
  // After two clock-ins the way back leads by one list to the clock.
  expect(pages.map(({ query }) => query.current).slice(1)).toEqual([undefined, '1'])
})

test('a press that waits outlives a sign-out, two months and the loss of its photo', async () => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2024-05-05T17:30') })
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  await answerWith(uploadUrl, { answer: 'text' })
  willChoose(await samplePhoto())
  await userEvent.click(button(/外勤打卡/))
  await userEvent.click(button(/完成$/))
  await expect.element(button(/上传照片$/)).toBeVisible()
  goBack()
  await loginOut()
  vi.setSystemTime(new Date('2024-07-05T08:00'))
  // Empties the kept files while the entry itself stays, so the press comes back without its
  // photo.
  await keepFiles([])

  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  // The lost file is reported the first time only; after that the entry opens like any other.
  for (const notice of ['有1个文件没能恢复，请重新添加', '已恢复上次未保存的内容']) {
    await userEvent.click(button(/^2024-05-05 17:30/))
    await userEvent.click(button('继续提交'))
    await expect.element(page.getByText(notice)).toBeVisible()
    goBack()
  }
  await userEvent.click(button(/^2024-05-05 17:30/))
  await userEvent.click(button('删除'))
  await userEvent.click(page.getByRole('alertdialog').getByRole('button', { name: '确定' }))
  await expect.element(button(/^2024-05-05 17:30/)).not.toBeInTheDocument()
})

test('a press that got no answer is still there for who has looked into the list, until he gives it up', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/index')
  willChoose(await samplePhoto())
  await userEvent.click(button(/外勤打卡/))
  await userEvent.click(button(/完成$/))
  await userEvent.fill(field('考勤原因'), '到质监站送检')
  await answerWith(saveGoOutAttendance, { answer: 'text' })
  await userEvent.click(button('提交'))
  await agree()
  await expect.element(page.getByText('可能已提交，请先到列表查看')).toBeVisible()
  // After a send without an answer the form first asks whether to restore. 恢复 brings the reason
  // back and leaves the entry waiting for the second round, in which 放弃 removes it.
  for (const answer of ['恢复', '放弃']) {
    goBack()
    await userEvent.click(page.getByRole('tab', { name: '发起' }))
    await userEvent.click(button(/还未提交/))
    await userEvent.click(button('继续提交'))
    await userEvent.click(button(answer))
    if (answer === '恢复') await expect.element(field('考勤原因')).toHaveValue('到质监站送检')
  }
  await expect.element(button(/外勤打卡/)).toBeVisible()
  expect(buttons(/还未提交/).elements()).toEqual([])
})

// The address carries a src as if a photo had just been taken. The form opens, but nothing may be
// uploaded on the word of an address.
test('an address names no file to send', async () => {
  await signIn('engineer')
  showPage('/pages/attend/punchCard/clockDetail', { type: 'add', query: JSON.stringify({ recordDate: '2024-05-06 08:00:00' }), src: '/avatar.svg' })
  await expect.element(button('提交')).toBeVisible()
  expect(await requestsOf(uploadUrl)).toEqual([])
})
