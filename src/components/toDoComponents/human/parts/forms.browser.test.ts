/*
 * Drives the personnel forms as their handlers would, from planning and hiring to appeals and
 * departures, and compares the requests that are sent in the end. Most cases turn on fields that
 * depend on one another: posts belong to a project or department, so a new choice there must
 * replace them, even when a request in between fails. Answers queued with answerWith are met by
 * the next requests in their order, after which the sample server answers again.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test } from 'vitest'
import {
  addRecruitmentManage,
  addRecruitmentPlan,
  getEngineerAppList,
  listByDeptId,
  pre_businessInfo_detail,
  saveOrUpdateData,
  saveOrUpdateUnitPersonDeparture,
} from '@/api'
import { goBack, pages } from '@/platform/pages'
import {
  answerWith,
  button,
  choose,
  choosePerson,
  chooseToday,
  field,
  freshServer,
  openWaiting,
  requestsOf,
  showPage,
  signIn,
  takeStep,
  waitingFor,
} from '../../../../../tests/screen'

beforeEach(freshServer)

test('another project brings its own posts, after a failure too', async () => {
  await answerWith(getEngineerAppList, { answer: { msg: '服务器忙' } })
  await openWaiting('人员配置策划', '周明远')
  await expect.element(field('岗位')).toHaveTextContent('施工员')
  // The first click meets the answer that has only a message, and the second asks again. A failure
  // must not be kept as if it were the list of projects.
  await userEvent.click(field('工程名称'))
  await expect.element(page.getByText('服务器忙')).toBeVisible()
  await userEvent.click(field('工程名称'))
  await userEvent.fill(page.getByPlaceholder('请输入所属公司、工程名称'), '锦绣')
  await userEvent.click(button('确认'))
  // The post of the former project is gone instead of being carried over to one that may not have
  // it.
  await expect.element(field('岗位')).toHaveTextContent('请选择')
  await userEvent.click(field('岗位'))
  await userEvent.click(page.getByRole('dialog').getByText('材料员'))
  await userEvent.click(button('保存'))
  await expect.poll(() => requestsOf(addRecruitmentPlan)).toMatchObject([{ projectName: '锦绣新城', recruitmentJobList: [{ jobName: '材料员' }] }])
})

test('a plan out of a quick plan is cancelled by the rules of that one, also from the handled items', async () => {
  await signIn('周明远')
  const [row] = await waitingFor('人员配置策划')
  // The item is a waiting one but is opened as handled, so the cancelling rules must be found from
  // there as well. They are asked for under the code of the quick plan, not that of this form.
  showPage('/components/toDoComponents/human/recruitPlan', { id: row!.businessId!, handleType: '已处理' })
  await userEvent.click(button('撤销'))
  await expect.poll(() => requestsOf(pre_businessInfo_detail)).toMatchObject([{ preBusinessCode: 'm_variety_fast_plan4' }])
})

test('a request to hire keeps its post while no others come, and when they come without it', async () => {
  // Two answers for two requests: opening the page meets the failure, and the click on the field
  // brings a list that lacks the stored post.
  await answerWith(listByDeptId, { answer: 500 })
  await answerWith(listByDeptId, { answer: { data: ['资料员', '材料员'].map((jobName) => ({ jobId: jobName, jobName })) } })
  await signIn('周明远')
  showPage('/components/toDoComponents/human/recruitMgmt/apply', { id: 'application', handleType: '待处理' })
  await expect.element(field('岗位')).toHaveTextContent('施工员')
  await userEvent.click(field('岗位'))
  await expect.element(page.getByRole('dialog').getByText('材料员')).toBeVisible()
  // The stored post stays although the list that has just come doesn't offer it.
  await expect.element(field('岗位')).toHaveTextContent('施工员')
})

test('no post of another department is left when the posts fail to come', async () => {
  const chooseDepartment = async (name: string) => {
    await userEvent.click(field('所属部门'))
    await userEvent.fill(page.getByPlaceholder('输入名称'), name)
    await userEvent.click(page.getByRole('dialog').getByText(name))
    await userEvent.click(button('确定'))
  }
  await signIn('周明远')
  showPage('/components/toDoComponents/human/recruitMgmt/apply', { id: 'application', handleType: '待处理' })
  await expect.element(field('岗位')).toHaveTextContent('施工员')
  // Only one failure is set, so the first choice of the department empties the post and choosing
  // the same one again loads its posts.
  await answerWith(listByDeptId, { answer: 500 })
  await chooseDepartment('证照部')
  await expect.element(field('岗位')).toHaveTextContent('请选择')
  await chooseDepartment('证照部')
  await expect.element(field('岗位')).toHaveTextContent('证照管理员')
  await userEvent.fill(page.getByPlaceholder('结束', { exact: true }), '8500')
  await userEvent.click(button('保存'))
  // The post was never picked by hand: it is filled in once the posts have come. Only the upper
  // amount was typed, so 6000 is the lower one that the application already had.
  await expect.poll(() => requestsOf(addRecruitmentManage)).toMatchObject([{ deptName: '证照部', jobName: '证照管理员', salary: '6000-8500' }])
})

test('an appeal needs one answer, and shows what it is about', async () => {
  await openWaiting('红灯申诉', '周明远')
  await userEvent.click(button('提交'))
  await expect.element(page.getByText('不能为空').first()).toBeVisible()
  await userEvent.click(page.getByText('查看').first())
  await expect.poll(() => pages.at(-1)).toMatchObject({ query: { handleType: '已处理' } })
  goBack()
  // The index 1 answers the second deduction. By answerDeduction only an answer to the first
  // spreads to the others, so the first stays empty, and the appeal as a whole gets "0" because no
  // deduction has "1".
  await choose('是否为系统问题', '否', 1)
  await takeStep('提交')
  expect(await requestsOf(saveOrUpdateData)).toMatchObject([{ sysErrFlag: '0', itemList: [{ sysErrFlag: '' }, { sysErrFlag: '0' }] }])
})

test('an appeal that is refused is none about a fault of the system', async () => {
  await openWaiting('红灯申诉', '周明远')
  // Without an index the first deduction is answered, which sets "1" on all of them. The refusal
  // must send them empty again.
  await choose('是否为系统问题', '是')
  await takeStep('拒绝')
  expect(await requestsOf(saveOrUpdateData)).toMatchObject([{ itemList: [{ sysErrFlag: '' }, { sysErrFlag: '' }] }])
})

test('who leaves hands over what waits for them', async () => {
  await openWaiting('潘施行的离职', '周明远')
  await chooseToday('离职日期')
  await choose('是否已出离职证明', '是')
  await choosePerson('待办移交', '葛安生')
  await takeStep('提交')
  // The id isn't known here, so any text that isn't empty will do; what matters is that it is sent
  // along with the name.
  expect(await requestsOf(saveOrUpdateUnitPersonDeparture)).toMatchObject([
    { departureProve: '1', handUserName: '葛安生', handUserId: expect.stringMatching(/./) },
  ])
})
