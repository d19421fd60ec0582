/*
 * Plays the hiring and entry steps in a real browser against a test server, mostly through what is
 * on the screen and which requests were sent. A save of an entry card goes to one of two
 * addresses: addUnitPersonRecruit when the looked-up person is known to the unit,
 * addUpdateUnitPerson when the item's own card is written. Many tests prove the right choice by
 * finding the other list of requests empty. The helpers lookUp and save wait until their effect is
 * complete, so that the next step starts from a settled page.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import * as api from '@/api'
import { interruptWith } from '@/common/interruptedForms'
import { get } from '@/common/request'
import { samplePhoto, willChoose } from '../../../../../../tests/sampleFiles'
import {
  answerWith,
  button,
  buttons,
  choose,
  choosePerson,
  enter,
  field,
  freshServer,
  openWaiting,
  passOn,
  release,
  removeCard,
  requestsOf,
  sendAgain,
  sendBack,
  showPage,
  signIn,
  takeStep,
  waitingFor,
} from '../../../../../../tests/screen'

// Several tests compare whole lists of requests, so none may be left over from the test before.
beforeEach(freshServer)

test('who hires can agree once the offer letter is ready', async () => {
  await openWaiting('录用欧阳慕容', '周明远')
  await userEvent.click(button('同意'))
  await expect.element(page.getByText('不能为空')).toBeVisible()

  // The record is held back to look at the dialog while it loads: there must be no button to
  // submit with until the record is there.
  await answerWith(api.getRecruitmentManage, { held: true })
  await userEvent.click(button('编辑'))
  await expect.element(page.getByText('编辑录用通知书')).toBeVisible()
  expect(buttons('提交').elements()).toHaveLength(0)
  await release()
  await userEvent.click(page.getByRole('checkbox', { name: '身份证' }))
  await userEvent.click(page.getByRole('checkbox', { name: '银行卡' }))
  await userEvent.fill(page.getByPlaceholder('请输入银行名称'), '工商银行')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('请补充完整内容')).toBeVisible()
  // Zero days is a real answer. It has to pass the check for missing content, survive the save and
  // show as 0, not as an empty field, to the next person.
  await userEvent.fill(page.getByPlaceholder('请输入', { exact: true }).nth(1), '0')
  await userEvent.fill(page.getByPlaceholder('请输入', { exact: true }).nth(2), '人力资源管理中心')
  await userEvent.click(button('提交'))
  await userEvent.click(button('预览'))
  await expect.element(page.getByText('1、身份证；2、银行卡（工商银行）。')).toBeVisible()
  await userEvent.click(button('关闭'))
  await passOn('李建军', '请核对后办理')
  await openWaiting('录用欧阳慕容', '李建军')
  await userEvent.click(button('编辑'))
  await expect.element(page.getByPlaceholder('请输入', { exact: true }).nth(1)).toHaveValue('0')
  await userEvent.click(button('关闭'))
  await takeStep('同意')
  expect((await requestsOf(api.addRecruitmentPerson)).at(-1)).toMatchObject({ recruitmentNotice: { intervalDays: 0, candidateName: '欧阳慕容' } })
})

test('what is known of a candidate stays when he is said to come from outside, unless it is a colleague’s', async () => {
  await signIn('周明远')
  const [{ businessId: recruitmentPersonId } = {}] = await waitingFor('录用尹初来')
  const { data } = await get<object>(api.getRecruitmentPerson, { recruitmentPersonId })
  // The type is emptied in the answer, so that choosing one is the first choice and not a change
  // from another type.
  await answerWith(api.getRecruitmentPerson, { answer: { data: { ...data, recruitmentType: '' } } })
  await openWaiting('录用尹初来')
  await choose('招聘类型', '外部招聘')
  await enter('试用期工资(元)', '6500')
  await save()
  expect(await requestsOf(api.addRecruitmentPerson)).toMatchObject([{ recruitmentType: '0', candidateName: '尹初来', salary: 6500, fileInfoList: [{}] }])

  // A colleague's data must not pass for an outsider's: after an internal transfer with a chosen
  // person, going back to outside recruitment empties the name.
  await choose('招聘类型', '内部调动')
  await choosePerson('候选人', '李建军')
  await choose('招聘类型', '外部招聘')
  await expect.element(field('候选人')).toHaveValue('')
})

test('who reads that recruits are asked for can’t withdraw it', async () => {
  await signIn('engineer')
  showPage('/components/toDoComponents/human/recruitMgmt/apply', { id: 'application' })
  await expect.element(page.getByText('踏实稳重')).toBeVisible()
  // Waits for the flow section first, since a missing button proves nothing while the page is
  // still loading.
  await expect.element(page.getByText('流程信息').last()).toBeVisible()
  expect(buttons('撤销').elements()).toHaveLength(0)
})

/**
 * Expects one request after the name and one after the ID card, so the card must already hold an
 * ID card when the name is filled in. Tests that prepare answers for a lookup therefore give them
 * two times.
 */
async function lookUp(name: string, idCard: string) {
  const before = (await requestsOf(api.getUnitPersonByName)).length
  await userEvent.fill(field('姓名'), name)
  await enter('身份证号', idCard)
  await expect.poll(() => requestsOf(api.getUnitPersonByName)).toHaveLength(before + 2)
}
/**
 * Waits for the message to go as well, or a second save could take the first one's message for its
 * own.
 */
async function save() {
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await expect.element(page.getByText('保存成功')).not.toBeInTheDocument()
}

test('name and ID card bring the card of whom the unit knows', async () => {
  await openWaiting('王新来的入职', '周明远')
  // The spaces in the name and the number are typed on purpose: the person must be found all the
  // same.
  await lookUp('赵 老归 ', '330602 19800303 0022')
  await expect.element(field('专业').first()).toHaveValue('工程造价')
  // A notice leads away, and he comes back to the item.
  await interruptWith('/pages/index/components/QrCodeView')
  await openWaiting('王新来的入职')
  await expect.element(field('专业').first()).toHaveValue('工程造价')
  await save()
  expect(await requestsOf(api.addUpdateUnitPerson)).toEqual([])
  const [taken] = await requestsOf(api.addUnitPersonRecruit)

  // Nobody is found now, so the data of the person found before must leave the form while the
  // typed name stays. The small x of the number is sent as a capital.
  await answerWith(api.getUnitPersonByName, { answer: { data: null }, times: 2 })
  await lookUp('赵新归', '33060219800303002x')
  await expect.element(field('专业').first()).toHaveValue('')
  await expect.element(field('姓名')).toHaveValue('赵新归')
  expect((await requestsOf(api.getUnitPersonByName)).at(-1)).toMatchObject({ idCard: '33060219800303002X' })
  await save()
  const [own] = await requestsOf(api.addUpdateUnitPerson)
  expect(own!.personId).not.toBe(taken!.personId)
  // Those of the card that is written to.
  expect(own!.deleteJobIdList).toHaveLength(2)
})

// Emptying the ID card sends no request, so the count goes from 2 to 3 with the retyped number.
// The same person comes back, and the WeChat id typed meanwhile must not be overwritten. A found
// name without a number can't be saved, but a different name without one is stored on the item's
// own card.
test('a card that was found stays while its ID card is typed anew, and goes when another name has none', async () => {
  await openWaiting('王新来的入职', '周明远')
  await lookUp('赵老归', '330602198003030022')
  await expect.element(field('专业').first()).toHaveValue('工程造价')
  await enter('微信号', 'laogui')
  await enter('身份证号', '')
  await enter('身份证号', '330602198003030022')
  await expect.poll(() => requestsOf(api.getUnitPersonByName)).toHaveLength(3)
  await expect.element(field('微信号')).toHaveValue('laogui')
  await enter('身份证号', '')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('请填写姓名和身份证号')).toBeVisible()
  await enter('姓名', '赵新归')
  await save()
  expect(await requestsOf(api.addUnitPersonRecruit)).toEqual([])
  expect(await requestsOf(api.addUpdateUnitPerson)).toMatchObject([{ nickName: '赵新归', idCard: '' }])
})

// Both lookups fail, so the save asks a third time. That answer brings a known person, and the
// save stops with a message to check the data; only the second save stores it, as a known person.
test('somebody whom the unit knows is not stored as a new person while it is asked, or when that has failed', async () => {
  await openWaiting('王新来的入职', '周明远')
  await answerWith(api.getUnitPersonByName, { answer: 500, times: 2 })
  await lookUp('赵老归', '330602198003030022')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('人员信息已更新，请核对')).toBeVisible()
  await expect.element(field('专业').first()).toHaveValue('工程造价')
  await save()
  expect(await requestsOf(api.addUpdateUnitPerson)).toEqual([])
  expect(await requestsOf(api.addUnitPersonRecruit)).toHaveLength(1)
})

test('somebody can be stored by whom the server never lets look others up', async () => {
  await openWaiting('王新来的入职', '周明远')
  // Two failures for the lookup and one for the save's own attempt. When that fails too, the save
  // goes ahead with what was typed instead of blocking the user for good.
  await answerWith(api.getUnitPersonByName, { answer: 500, times: 3 })
  await lookUp('王新', '3')
  await save()
  expect(await requestsOf(api.addUpdateUnitPerson)).toMatchObject([{ nickName: '王新' }])
})

// The own card has to return with its stored ids intact: an empty deleteJobIdList shows that its
// posts were not taken for deleted while the form held something else.
test('a name and an ID card that were mistyped bring the own card back once they are right', async () => {
  await openWaiting('王新来的入职', '周明远')
  const major = field('专业').first()
  await lookUp('赵老归', '330602198003030022')
  await lookUp('赵新归', '1')
  await expect.element(major).toHaveValue('')
  await lookUp('王新来', '330602199805120011')
  await expect.element(major).toHaveValue('土木工程')
  await save()
  expect(await requestsOf(api.addUpdateUnitPerson)).toMatchObject([{ nickName: '王新来', major: '土木工程', deleteJobIdList: [] }])
})

test('what is deleted from a card stays away, and what is added stands there once', async () => {
  await openWaiting('王新来的入职', '周明远')
  await lookUp('王新', '2')
  await removeCard(1)
  await removeCard(-1)
  // The second click of a double click must not hit the group that moves up into the place of the
  // deleted one.
  await userEvent.dblClick(button('删除个人履历'))
  await expect.element(button('删除毕业证')).toBeVisible()
  await userEvent.click(page.getByText('添加岗位'))
  await userEvent.click(field('所属部门').last())
  await userEvent.fill(page.getByPlaceholder('输入名称'), '证照部')
  await userEvent.click(page.getByRole('dialog').getByText('证照部'))
  await userEvent.click(button('确定'))
  // The only post there.
  await expect.element(field('岗位').last()).toHaveTextContent('证照管理员')
  // The second save follows without a reload. If the new post were still sent as unknown to the
  // server, it would be stored twice and 岗位3 would appear below.
  await save()
  await save()
  // The person is called 王新 by now, so the item is looked for by 入职 alone.
  await openWaiting('入职', '周明远')
  await expect.element(page.getByRole('heading', { name: '证书信息1' })).toBeVisible()
  expect(
    page
      .getByRole('heading', { name: /^(岗位|证书信息)\d/ })
      .elements()
      .map(({ textContent }) => textContent),
  ).toEqual(['岗位1', '岗位2', '证书信息1'])
  await expect.element(field('岗位').first()).toHaveTextContent('施工员')
  await expect.element(field('岗位').last()).toHaveTextContent('证照管理员')
})

// With the list of posts missing, confirming the same department must not empty the post, for its
// id would then be sent as deleted.
test('a post stays when its department is only confirmed, though the posts did not come', async () => {
  await answerWith(api.listByDeptId, { answer: 500, times: 3 })
  await openWaiting('王新来的入职', '周明远')
  await userEvent.click(field('所属部门').first())
  await expect.element(page.getByRole('treeitem', { selected: true })).toBeVisible()
  await userEvent.click(button('确定'))
  await save()
  expect(await requestsOf(api.addUpdateUnitPerson)).toMatchObject([{ deleteJobIdList: [] }])
})

test('a card on which no post is rated goes back from its approver, who can’t change the posts', async () => {
  await signIn('周明远')
  const [row] = await waitingFor('王新来的入职')
  const { data: card } = await get<{ sysUserJobList: object[] }>(api.getUnitPerson, { personId: row!.businessId })
  // Every post is marked 0, so that agreeing is refused for want of a rated post. Sending back
  // must work nevertheless, as the approver has no means to mend the posts.
  const sysUserJobList = card.sysUserJobList.map((job) => ({ ...job, isJoinUnderlingExamine: '0' }))
  await sendAgain(api.addUpdateUnitPerson, { ...card, sysUserJobList }, '周明远')
  await openWaiting('王新来的入职', '施仁和')
  await userEvent.click(button('同意'))
  await userEvent.click(button('确定'))
  await expect.element(page.getByText('请至少选择一个岗位参与下属绩效考核')).toBeVisible()
  await sendBack('岗位有误')
})

test('a photo that could not be sent is no avatar yet, and waits for another try', async () => {
  await openWaiting('王新来的入职', '周明远')
  await answerWith(api.uploadUrl, { answer: 500 })
  willChoose(await samplePhoto())
  await userEvent.click(field('个人头像'))
  await expect.element(page.getByText('点按重试')).toBeVisible()
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功，但有文件没有上传')).toBeVisible()
  // The card is saved without the photo, and both avatar fields stay empty instead of pointing to
  // a picture that the server lacks. The photo remains on the page, so the retry works after the
  // save too.
  expect(await requestsOf(api.addUpdateUnitPerson)).toMatchObject([{ avatar: '', avatarFileid: '' }])
  await userEvent.click(page.getByText('点按重试'))
  await expect.element(page.getByText('点按重试')).not.toBeInTheDocument()
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
})
