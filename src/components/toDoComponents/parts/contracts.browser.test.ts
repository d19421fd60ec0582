/*
 * Drives the screens for contracts, registrations and certificate locks in a browser and checks
 * both what they show and what they send. Most tests open a waiting item by its title, take a step
 * or send it back, and then read the request bodies an endpoint received through requestsOf.
 * Failures, null fields and late replies are brought about with answerWith, which has to be called
 * before the screen that reads the answer is opened. Where only one field of a record is to
 * differ, the test signs in, reads the record, and answers with a changed copy.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  addContractManagement,
  addSecondaryContractManagement,
  certificateLockApplySaveOrUpdate,
  certificateLockApplyUnlockApply,
  certLock_add_lock,
  certLock_add_unlock,
  certLock_detail,
  getAccountCollectInfo,
  getContractManagement,
  getContractRegistration,
  getSecondaryContractRegistration,
  history_addContractManagement,
  sysExSettings_getSysExSettingsByCode,
  updateContractRegistration,
  updateSecondaryContractRegistration,
} from '@/api'
import { get, post } from '@/common/request'
import { dayjs } from '@/common/time'
import {
  answerWith,
  attach,
  button,
  field,
  freshServer,
  openWaiting,
  release,
  requestsOf,
  sendBack,
  showPage,
  signIn,
  submit,
  takeStep,
  waitingFor,
} from '../../../../tests/screen'

// Several tests approve, refuse or return the same contract 云湖花园外墙涂料, so what one of them did must
// not be left for the next.
beforeEach(freshServer)

/**
 * Climbs from the label to the form item around it, which carries the data-look that the
 * correction tests read. The label has to match exactly one element, since element() throws
 * otherwise.
 */
const row = (label: string) => page.getByText(label, { exact: true }).element().closest('.k-forms-item')!
/**
 * Picks a day by its number alone, so 6 May is clicked as 06日. The month is never changed here:
 * the day has to lie in the month that the picker opens with.
 */
async function chooseDay(label: string, day = dayjs()) {
  await userEvent.click(field(label))
  await userEvent.click(page.getByText(day.format('DD日'), { exact: true }))
  await userEvent.click(button('确定'))
  // Without this wait a second call, or the next click on a button, could still meet the picker
  // that is closing.
  await expect.element(button('确定')).not.toBeInTheDocument()
}

test('a contract that was refused in its review shows the steps of that alone', async () => {
  await openWaiting('云湖花园外墙涂料', 'manager')
  await takeStep('拒绝')
  // The id comes from the body that the refusal itself sent. The default {} leaves id undefined
  // when nothing was sent, instead of failing while taking the list apart.
  const [{ contractManagementId: id } = {}] = await requestsOf<{ contractManagementId?: string }>(addContractManagement)
  showPage('/components/toDoComponents/administration/addContract', { id, type: 'detail' })
  await expect.element(page.getByText('法务审批')).toBeVisible()
  // elements() reads the page at once without waiting, so it comes after the expectation that
  // waits for the step to be visible.
  expect(page.getByText('法务审批').elements()).toHaveLength(1)
})

test('who has sent a contract back reads it, and is not sent to a PC', async () => {
  await openWaiting('云湖花园外墙涂料', 'manager')
  await sendBack('单价有误')
  const [{ contractManagementId: id } = {}] = await requestsOf<{ contractManagementId?: string }>(addContractManagement)
  showPage('/components/toDoComponents/administration/addContract', { id, handleType: '已处理' })
  await expect.element(page.getByText('云湖花园外墙涂料').last()).toBeVisible()
  await expect.element(page.getByText('法务审批')).toBeVisible()
  // An absence proves something only once the page is drawn. The two waits above see to that; on
  // an empty page this would pass for nothing.
  expect(page.getByText('请前往PC端处理').elements()).toHaveLength(0)
})

test('whoever has a reviewed contract waiting handles it, also in a step without a phase', async () => {
  await openWaiting('云湖花园外墙涂料', 'manager')
  await takeStep('同意')
  const [{ contractManagementId: id } = {}] = await requestsOf<{ contractManagementId?: string }>(addContractManagement)
  // The record is read as the user who has it waiting now, after the manager's approval has moved
  // it on.
  await signIn('严文秘')
  const { data } = await get<object>(getContractManagement, { id })
  await answerWith(getContractManagement, { answer: { data: { ...data, flowStatus2: null } } })
  await openWaiting('云湖花园外墙涂料')
  // The step is the check here: the test ends with taking it, without an expectation of its own.
  await takeStep('同意')
})

// Both kinds of contract go through the same steps and differ just in the title and in the
// endpoint that receives the saves.
test.each([
  ['云湖花园外墙涂料', addContractManagement],
  ['影视产业园消防', addSecondaryContractManagement],
])('%s: a contract is reviewed, sealed with its number and archived with its date', async (title, save) => {
  await openWaiting(title, 'manager')
  await takeStep('同意')

  await answerWith(sysExSettings_getSysExSettingsByCode, { answer: 500 })
  // Not awaited yet, because the settings fail to load and the retry has to be clicked while the
  // opening is still under way.
  const opened = openWaiting(title, '严文秘')
  await userEvent.click(button('点按重试'))
  await opened
  await userEvent.fill(field('合同编号'), 'HT-2026-001')
  await takeStep('同意')
  await openWaiting(title)
  await expect.element(page.getByText('HT-2026-001')).toBeVisible()
  await userEvent.click(button('同意'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  await chooseDay('实际签订日期')
  await attach('扫描件.pdf')
  await takeStep('同意')
  // An array in toMatchObject has to have the same length, so these are all the saves: the
  // manager's, the one with the number, and the one with the date. The attempt that was stopped by
  // 不能为空 sent nothing. [{}] stands for exactly one file, whatever it holds.
  expect(await requestsOf(save)).toMatchObject([
    { contractCode: '' },
    { contractCode: 'HT-2026-001', signDate: '' },
    { signDate: dayjs().format('YYYY-MM-DD'), signatureFileInfoList: [{}] },
  ])
})

test('a correction shows what it changes, the date that is being picked as well', async () => {
  await signIn('严文秘')
  // A day other than today in the same month, as chooseDay can't leave the month: on the 15th it
  // is the 14th, on the 1st it is the 2nd.
  const own = dayjs().date() > 1 ? dayjs().subtract(1, 'day') : dayjs().add(1, 'day')
  const { data } = await get<object>(getContractManagement, { id: '67000000000000101' })
  // Gives the contract a date known to the test, so that picking today is a change and picking
  // this day again is none.
  await answerWith(getContractManagement, { answer: { data: { ...data, signDate: own.format('YYYY-MM-DD') } } })
  await openWaiting('合同修正：云湖花园')
  expect(row('合同名称').getAttribute('data-look')).toBe('bold red')
  await chooseDay('实际签订日期')
  // The mark follows the picked date a little later, so the attribute is polled instead of being
  // read once.
  await expect.poll(() => row('实际签订日期').getAttribute('data-look')).toBe('bold red')
  await chooseDay('实际签订日期', own)
  await expect.poll(() => row('实际签订日期').getAttribute('data-look')).toBeNull()
  await takeStep('同意')
  const [{ modifiedFieldName }] = (await requestsOf(history_addContractManagement)) as [{ modifiedFieldName: string }]
  expect(modifiedFieldName.split(',')).toContain('contractName')
  // The date was changed and then set back to the contract's own, so it must no longer be named
  // among the changes.
  expect(modifiedFieldName.split(',')).not.toContain('signDate')
})

test('a correction opens though its contract can not be read, and is returned without a date', async () => {
  await signIn('严文秘')
  await answerWith(getContractManagement, { answer: 500 })
  await openWaiting('合同修正：云湖花园')
  expect(row('合同名称').getAttribute('data-look')).toBe('bold red')
  await chooseDay('实际签订日期')
  await sendBack('名称有误')
  // A day was picked before the return, so an empty signDate means that it was left out on
  // sending, not that there was none.
  const [returned] = await requestsOf(history_addContractManagement)
  expect(returned!.signDate).toBeFalsy()
})

test('the contract of a refund shows its versions and its registration', async () => {
  await openWaiting('科技产业园退款', 'manager')
  // The pattern leaves one digit of the number open, and its anchors keep out longer texts that
  // merely contain the number.
  await userEvent.click(page.getByText(/^HT-2024-\d01$/))
  await expect.element(page.getByRole('heading', { name: '合同', exact: true })).toBeVisible()
  await expect.element(page.getByText('供应商合同')).toBeVisible()
  await userEvent.click(page.getByText(/补充$/))
  await expect.element(page.getByText('增加屋面防水')).toBeVisible()
  await userEvent.click(page.getByText('合同登记', { exact: true }))
  await expect.element(page.getByText('节点工程信息1')).toBeVisible()
  // Registered without a review: there is no form until the user asks for the registration.
  showPage('/components/toDoComponents/administration/addContractTabsDetail', { contractId: '67000000000000503' })
  await expect.element(page.getByText('暂无合同信息登记').first()).toBeVisible()
  await userEvent.click(page.getByText('合同登记', { exact: true }))
  await expect.element(page.getByText('节点工程信息1')).toBeVisible()
})

test('a registration is read at once, and approved with an attachment and the accounts that are known', async () => {
  await signIn('manager')
  // The replies with the accounts are held back until release, so the registration has to open
  // without them; the contact 贺吊装 is looked for only afterwards.
  await answerWith(getAccountCollectInfo, { held: true, times: 2 })
  await openWaiting('合同登记：人民医院')
  await release()
  await expect.element(page.getByText('贺吊装').last()).toBeVisible()
  await attach('扫描件.pdf')
  await takeStep('同意')
  const known = { registrationPayment: { contact: '贺吊装' }, registrationBilling: { invoiceName: '示例建设集团有限公司' } }
  const sent = { status: 1, nodeList: [], mechanicalType: '0', processParam: {} }
  // One file is attached in this test and two are expected, so the list that is sent holds more
  // than the new one.
  expect(await requestsOf(updateContractRegistration)).toMatchObject([{ ...sent, ...known, fileInfoList: [{}, {}] }])

  await answerWith(getAccountCollectInfo, { held: true })
  await openWaiting('合同登记：兰溪')
  await expect.element(page.getByText('上传附件')).not.toBeInTheDocument()
  // Kept as a promise, since the step can't finish while the accounts are held. The notice about
  // submitting shows that it waits; release lets it go on, and only then is it awaited.
  const step = takeStep('同意')
  await expect.element(page.getByText('正在提交，请耐心等待...').last()).toBeVisible()
  await release()
  await step
  // The approval was clicked before the accounts had arrived, yet they have to be in the body.
  expect(await requestsOf(updateSecondaryContractRegistration)).toMatchObject([{ ...sent, ...known }])
})

test.each([
  ['registration', '合同登记：人民医院', '韩预珍'],
  ['contract', '云湖花园外墙涂料', '李建军'],
])('whoever began a %s that comes back goes on with it at a PC', async (_, title, initiator) => {
  // A refusal waits for no accounts.
  await answerWith(getAccountCollectInfo, { held: true, times: 2 })
  await openWaiting(title, 'manager')
  // Nothing calls release in this test, so a return that waited for the accounts would never get
  // through.
  await sendBack('名称有误')
  await openWaiting(title, initiator)
  await expect.element(page.getByText('请前往PC端处理')).toBeVisible()
})

test.each([
  ['administration', getContractRegistration, '69000000000000101', 'CONTRACT_PROJECT_05', '质保期'],
  ['secondary/contractManagement', getSecondaryContractRegistration, '69100000000000101', 'CONTRACT_TYPE_08', '承包信息'],
] as const)('%s: a registration without its terms is read all the same', async (area, detail, id, contractTypeId, shown) => {
  await signIn('manager')
  const { data } = await get<object>(detail, { id })
  // The kind is replaced along with the three parts. 质保期 without a unit in brackets is the label
  // undertakingRows gives when the terms name no unit.
  await answerWith(detail, { answer: { data: { ...data, contractTypeId, registrationUndertake: null, registrationPayment: null, registrationBilling: null } } })
  showPage(`/components/toDoComponents/${area}/registration`, { id })
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
})

test('a certificate is unlocked: filled in, saved, submitted and approved', async () => {
  await signIn('金证齐')
  const draft = { id: '692000000000000001', handleType: '待处理' }
  showPage('/components/toDoComponents/manage/addUnLock', draft)
  await chooseDay('证件解锁日期')
  await userEvent.click(button('保存'))
  await expect.element(page.getByText('保存成功')).toBeVisible()
  await attach('扫描件.pdf')
  await submit()
  const today = dayjs().format('YYYY-MM-DD')
  // Saving sends status 0 and submitting sends 1 for the same id, and the file, attached in
  // between, is expected in the second body.
  expect(await requestsOf(certLock_add_unlock)).toMatchObject([
    { id: draft.id, unlockStatus: 0, unlockTime: today },
    { id: draft.id, unlockStatus: 1, unlockTime: today, certificateId: '691000000000000001', fileInfoList: [{}] },
  ])

  await signIn('曹行简')
  showPage('/components/toDoComponents/manage/addUnLock', draft)
  await takeStep('同意')
  // Opened once more after the approval, to see that the page still comes up when the step is
  // done.
  showPage('/components/toDoComponents/manage/addUnLock', draft)
  await expect.element(page.getByRole('heading', { name: '解锁', exact: true })).toBeVisible()
})

test('a lock waits for its handler, whatever phase its record is in', async () => {
  await signIn('曹行简')
  const [row] = await waitingFor('证件锁定：云湖')
  // The real record is fetched by the businessId of the waiting row, so that the changed answer
  // differs from it in flowStatus alone.
  const { data } = await post<object>(certLock_detail, { certificateLockApplyId: row!.businessId, dataType: 1 })
  await answerWith(certLock_detail, { answer: { data: { ...data, flowStatus: 'start' } } })
  await openWaiting('证件锁定：云湖')
  await expect.element(button('同意')).toBeVisible()
})

/**
 * Exactly two details in this order, as the length of an array counts in toMatchObject.
 */
const both = [{ effectiveType: '0' }, { effectiveType: '1' }]
const unlock = { certificateId: '691000000000000001', unlockStatus: 1, unlockRemark: '人员调岗，证件改锁其他项目' }
test.each([
  ['证件锁定：云湖', certLock_add_lock, { lockStatus: 1, certificateLockApplyDetailList: both }],
  ['证件解锁：云湖', certLock_add_unlock, unlock],
  ['证件锁定：东阳', certificateLockApplySaveOrUpdate, { status: 1, certificateLockApplyDetailList: both, certificateLockApplyDetailDtoList: both }],
  ['证件解锁：东阳', certificateLockApplyUnlockApply, unlock],
])('%s is approved', async (title, save, body) => {
  await openWaiting(title, '曹行简')
  await takeStep('同意')
  // A list with one body also says that approving sends a single request.
  expect(await requestsOf(save)).toMatchObject([body])
})
