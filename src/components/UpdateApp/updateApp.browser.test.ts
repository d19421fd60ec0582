/*
 * Takes the update dialog through its ways: nothing new, an offer put off, a forced one, a restart
 * on Android 11, a missing package and the store of an iPhone. Each check feeds one answer of the
 * server to the dialog and opens it through its `show`. Download, installation and store page are
 * mocks, so a test decides how a download ends and sees whether an installation would have begun.
 */
import { h, ref } from 'vue'
import { page } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { get } from '@/common/request'
import { DownloadError } from '@/platform/files'
import { removeStorage } from '@/platform/storage'
import { ui } from '@/platform/ui'
import UiHost from '@/platform/UiHost.vue'
import { downloadPackage, installPackage, openStorePage } from '@/platform/update'
import { store } from '@/store'
import { latestVersion, type AppVersion } from './version'
import UpdateApp from './UpdateApp.vue'
import { button, buttons } from '../../../tests/screen'

// The module keeps its real functions; only the answers queued in `check` replace a request.
vi.mock('@/common/request', { spy: true })
vi.mock('@/settings', () => ({
  Domain: 'https://erp.example',
  baseUrl: 'https://erp.example/ivoracs',
  settings: { appStore: { host: 'apps.example', id: '7' } },
}))
vi.mock('@/platform/update', () => ({ downloadPackage: vi.fn(), installPackage: vi.fn(), openStorePage: vi.fn() }))

const newer: AppVersion = { versions: '99.0.000', forceUpdate: '0', remark: '优化待办\n修复问题', file: { fileId: '1', fileUrl: '/app/99.apk' } }
const packageFile = { path: 'blob:1', name: 'update.apk', size: 1, type: '' }

const part = ref<InstanceType<typeof UpdateApp>>()
/**
 * `tells` stands for a user who asked for the check himself: he hears of it when there is nothing
 * new, and gets the offer again on the same day.
 */
async function check(answer: AppVersion | null, tells = false) {
  vi.mocked(get).mockResolvedValueOnce({ code: 0, data: answer })
  await part.value!.show(false, tells)
}

beforeEach(() => {
  vi.clearAllMocks()
  ui.toast = undefined
  // The offer of one test would otherwise silence that of the next, as both happen on one day.
  removeStorage('lastOffer')
  store.systemInfo = { platform: 'android' }
  render(() => [h(UpdateApp, { ref: part }), h(UiHost)])
})

test.each([
  ['the installed version', { versions: '1.0.0' }],
  ['no version', null],
])('the server knows %s: only who asked is told', async (_, answer) => {
  await check(answer)
  expect(page.getByRole('alert').elements()).toHaveLength(0)
  await check(answer, true)
  await expect.element(page.getByText('当前应用为最新版本')).toBeVisible()
  expect(page.getByText('发现新版本').elements()).toHaveLength(0)
})

test('a new version may be left alone until the next day, also when it is on the phone already', async () => {
  await check(newer)
  expect(latestVersion.value).toEqual(newer)
  await expect.element(page.getByText('修复问题', { exact: true })).toBeVisible()
  await button('关闭').click()
  await expect.element(page.getByText('发现新版本')).not.toBeVisible()
  await check(newer)
  await expect.element(page.getByText('发现新版本')).not.toBeVisible()

  // The mock below puts the promise's resolve in here, so the download ends just when the test
  // calls it.
  let fetched = (_: typeof packageFile) => {}
  vi.mocked(downloadPackage).mockImplementation((_url, onProgress) => {
    // The share is cut and not rounded: 0.426 shows as 42%.
    onProgress!(0.426)
    return new Promise((resolve) => (fetched = resolve))
  })
  await check(newer, true)
  await button('立即更新').click()
  await expect.element(page.getByText('42%')).toBeVisible()
  expect(downloadPackage).toHaveBeenCalledWith('https://erp.example/ivoracs/app/99.apk', expect.anything())
  fetched(packageFile)
  // The package has arrived by now, and still nothing may be installed without the user's word.
  await button('取消').click()
  await expect.element(page.getByText('文件下载中')).not.toBeVisible()
  expect(installPackage).not.toHaveBeenCalled()
})

test('a forced update is offered until it has been made', async () => {
  await check({ ...newer, forceUpdate: '1' })
  expect(buttons('关闭').elements()).toHaveLength(0)
  // The first try fails and the second brings the package. The dialog has to stay usable between
  // them, since a forced update can't be closed.
  vi.mocked(downloadPackage).mockRejectedValueOnce(new DownloadError(404)).mockResolvedValueOnce(packageFile)
  await button('立即更新').click()
  await expect.element(page.getByText('下载失败: 服务器返回 404')).toBeVisible()
  await button('立即更新').click()
  await vi.waitFor(() => expect(installPackage).toHaveBeenCalledWith(packageFile))
  // Starting the installation doesn't prove that it was finished, so the offer stays.
  await expect.element(button('立即更新')).toBeVisible()
})

test.each([
  ['0', '取消'],
  ['1', ''],
])('Android 11 ends the app at its first update, forced %s: the user reads it before, and is offered it again', async (forceUpdate, cancelText) => {
  store.systemInfo = { platform: 'android', system: '11' }
  await check({ ...newer, forceUpdate })
  vi.mocked(downloadPackage).mockResolvedValueOnce(packageFile)
  await button('立即更新').click()
  await expect.element(page.getByText('请重新打开并再次更新')).toBeVisible()
  // An optional update has one 取消 in this notice, a forced one has none.
  expect(buttons('取消').elements()).toHaveLength(cancelText ? 1 : 0)
  await button('重启').click()
  await vi.waitFor(() => expect(installPackage).toHaveBeenCalledWith(packageFile))
  // The same version on the same day is offered again, even an optional one: the restart doesn't
  // count as putting it off.
  await check({ ...newer, forceUpdate })
  await expect.element(button('立即更新')).toBeVisible()
})

test('without a package there is nothing to fetch, and an iPhone goes to its store', async () => {
  await check({ ...newer, file: null })
  await button('立即更新').click()
  await expect.element(page.getByText('下载失败: 下载地址请求错误')).toBeVisible()
  store.systemInfo = { platform: 'ios' }
  // Asked for by the user, because the offer above may have used up this day's.
  await check(newer, true)
  await button('立即更新').click()
  expect(downloadPackage).not.toHaveBeenCalled()
  expect(openStorePage).toHaveBeenCalledWith('apps.example', '7')
})
