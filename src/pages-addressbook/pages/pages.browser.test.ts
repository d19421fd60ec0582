/*
 * Tests two pages of the address book against the test server: the card of a person, and the page
 * that shows an outside address in a frame. For the card, an answer is prepared before the page
 * opens, and the test follows its links into the chart of departments. For the frame, addresses
 * that must be refused are tried first, then a page that reports how far it could reach into the
 * app.
 */
import { page } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { getUnitPerson, sysDeptList } from '@/api'
import { post } from '@/common/request'
import { callNumber } from '@/platform/links'
import { pages } from '@/platform/pages'
import { store } from '@/store'
import { answerWith, freshServer, showPage, signIn } from '../../../tests/screen'

// Replaced so that no test starts a real call or leaves the browser page.
vi.mock('@/platform/links', () => ({ callNumber: vi.fn(), openLink: vi.fn() }))

beforeEach(async () => {
  await freshServer()
  await signIn('manager')
})

/**
 * The answer has to be in place before the card opens, since the card asks for the person at once.
 */
const openCard = (person: object) =>
  answerWith(getUnitPerson, { answer: { data: person } }).then(() => showPage('/pages-addressbook/pages/personalDetail/index', { personId: '1' }))

test('a card names all jobs and departments, calls, and leads to the department in the chart', async () => {
  // The ids are taken from the server's own list, so that the card's link finds a department that
  // exists in the chart.
  const { data } = await post<{ deptId: string; childrenList: { deptId: string; deptName: string }[] }[]>(sysDeptList)
  const { deptId, deptName } = data[0]!.childrenList.find((each) => each.deptName === '信息部')!
  // The first job has nothing but ids, so its department's name must be looked up. The second
  // names the same department, which must appear once; empty and absent names must leave no stray
  // comma.
  const sysUserJobList = [{ deptId, centerId: data[0]!.deptId }, { jobName: '系统管理员', deptName }, { jobName: '', deptName: '技术部' }, { jobName: '网管' }]
  await openCard({ nickName: '孙小弱', phoneNumber: '13800000000', sysUserJobList })
  await expect.element(page.getByText('系统管理员,网管')).toBeVisible()
  await page.getByRole('button', { name: '拨打电话' }).click()
  expect(callNumber).toHaveBeenCalledExactlyOnceWith('13800000000')

  await page.getByText('信息部,技术部').click()
  await page.getByText('鲍编程').click()
  await expect.element(page.getByText('程序员', { exact: true })).toBeVisible()
  expect(pages).toHaveLength(4)
})

test('a card without a number says so, and without a job it opens the whole chart', async () => {
  await openCard({ nickName: '临时工', sysUserJobList: null, voraBaseJob: { laborRelationsName: '示例劳务' } })
  await page.getByRole('button', { name: '拨打电话' }).click()
  await expect.element(page.getByText('无手机号码').last()).toBeVisible()
  await page.getByText('示例劳务').click()
  await expect.element(page.getByText('总裁办公室')).toBeVisible()
  // Without a department in the query, the chart begins at the top.
  expect(pages.at(-1)!.query).toEqual({})
})

const openAddress = (pdfUrl: string) => showPage('/pages-addressbook/pages/webView/webView', { pdfUrl })

// Other schemes, a relative path, an empty address, and one whose percent sign isn't followed by
// two hexadecimal digits.
test.each(['javascript:alert(1)', 'data:text/html,hello', 'file:///etc/hosts', 'upload/1.html', '', 'https://example.com/%zz'])(
  'the address %j is not opened',
  async (address) => {
    openAddress(address)
    await expect.element(page.getByText('地址无效，无法打开')).toBeVisible()
    // The message alone isn't enough: no frame may have been made behind it.
    expect(document.querySelector('iframe')).toBeNull()
  },
)

test('a page from outside can not reach the app, even from its own server', async () => {
  // Listens before the page is opened, or its message could come too early.
  const heard = new Promise((resolve) => addEventListener('message', ({ data }) => typeof data === 'string' && resolve(data), { once: true }))
  // Tries to read the storage, to read the parent's document and to lead the whole window away. An
  // attempt that throws isn't counted, so 0 means that all three were refused.
  const content = `<script>
    const tries = [() => localStorage.length, () => parent.document.title, () => (top.location = 'about:blank')]
    const reached = tries.filter((attempt) => { try { attempt(); return true } catch { return false } })
    parent.postMessage('reached ' + reached.length, '*')
  </script>`
  await answerWith('/upload/page.html', { answer: content })
  store.systemInfo.platform = 'android'
  // The same origin as the app, so the refusals come from the frame's sandbox and not from a
  // foreign address.
  openAddress(`${location.origin}/ivoracs/upload/page.html`)
  expect(await heard).toBe('reached 0')

  // Every frame can call the plugins there.
  store.systemInfo.platform = 'ios'
  openAddress(`${location.origin}/ivoracs/upload/page.html`)
  // The last frame is taken, as the one opened for Android can still be in the document.
  await vi.waitFor(() => expect([...document.querySelectorAll('iframe')].at(-1)!.getAttribute('sandbox')).toBe(''))
})
