import { beforeEach, expect, test, vi } from 'vitest'
import { DownloadError, downloadFile, openFile, saveFile as keepFile } from '@/platform/files'
import { openPage, pressBack, restartAt, usePageSource, type Route } from '@/platform/pages/stack'
import { previewImages, savePicture } from '@/platform/photos'
import { loadings, ui } from '@/platform/ui'
import { saveFile, viewFile } from './viewFile'

vi.mock('@/settings', () => ({ baseUrl: 'https://server' }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
vi.mock('@/platform/photos', () => ({ previewImages: vi.fn(), savePicture: vi.fn() }))
vi.mock('@/platform/files', async (original) => ({
  DownloadError: (await original<typeof import('@/platform/files')>()).DownloadError,
  downloadFile: vi.fn(),
  openFile: vi.fn(),
  saveFile: vi.fn(),
}))

const plan = { fileUrl: '/upload/7.pdf', fileType: 'pdf', fileOriginalName: '产值明细2026.12' }
const photo = { fileUrl: '/upload/8.png', fileOriginalName: '现场.png' }
const fetched = { path: 'blob:1', name: '产值明细2026.12.pdf', size: 1, type: '' }

beforeEach(() => {
  vi.clearAllMocks()
  ui.toast = undefined
  vi.mocked(downloadFile).mockResolvedValue(fetched)
})

test('a document opens under a name that tells its kind; its progress is shown', async () => {
  const texts: string[] = []
  vi.mocked(downloadFile).mockImplementation(async (_url, _name, options) => {
    options!.onProgress!(0.42)
    texts.push(loadings[0]!.text)
    return fetched
  })
  await viewFile(plan)
  expect(downloadFile).toHaveBeenCalledWith('https://server/upload/7.pdf', '产值明细2026.12.pdf', expect.anything())
  expect(openFile).toHaveBeenCalledWith(fetched)
  expect([texts, loadings]).toEqual([['请稍等...42%'], []])
})

test('a picture is shown here, and its menu saves it to the album', async () => {
  await viewFile(photo)
  const [urls, , actions] = vi.mocked(previewImages).mock.calls[0]!
  expect(urls).toEqual(['https://server/upload/8.png'])
  await actions!['保存图片']!(urls[0]!)
  expect(savePicture).toHaveBeenCalledWith(fetched)
})

test('the user is told where a saved document is, and may open it', async () => {
  vi.mocked(keepFile).mockResolvedValue('文档/产值明细2026.12.pdf')
  const saved = saveFile(plan)
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('文件已保存：文档/产值明细2026.12.pdf'))
  ui.dialog!.answer(true)
  await saved
  expect(openFile).toHaveBeenCalledWith(fetched)
})

test('what was just looked at is saved without fetching it again; what the server makes each time is fetched', async () => {
  const drawing = { ...plan, fileId: '7' }
  await viewFile(drawing)
  void saveFile(drawing)
  await vi.waitFor(() => expect(keepFile).toHaveBeenCalledWith(fetched))
  expect(downloadFile).toHaveBeenCalledOnce()
  for (const file of [{ ...plan, fileId: '9' }, plan, plan]) await viewFile(file)
  expect(downloadFile).toHaveBeenCalledTimes(4)
})

test.each([
  ['is not on the server', plan, new DownloadError(404), '文件不存在'],
  ['does not arrive', plan, new DownloadError(), '失败请重新下载'],
  ['has never been stored', {}, undefined, '文件不存在'],
])('a file that %s', async (_, file, error, text) => {
  if (error) vi.mocked(downloadFile).mockRejectedValue(error)
  for (const use of [viewFile, saveFile]) {
    ui.toast = undefined
    await use(file)
    expect(ui.toast).toMatchObject({ text })
  }
  expect([openFile, keepFile].map((each) => vi.mocked(each).mock.calls)).toEqual([[], []])
  expect(loadings).toEqual([])
})

test.each([
  ['back', () => expect(pressBack()).toBe('stays')],
  ["back by the arrow in the page's head", () => loadings[0]!.giveUp!()],
  ['to a notice', () => openPage('/notice' as Route)],
])('a file that the user has given up by going %s stays closed, whenever it comes', async (_, leave) => {
  usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })
  restartAt('/list' as Route)
  for (const late of [() => Promise.resolve(fetched), () => Promise.reject(new DownloadError())]) {
    let answer = () => {}
    vi.mocked(downloadFile).mockReturnValue(new Promise<void>((resolve) => (answer = resolve)).then(late))
    for (const use of [viewFile, saveFile]) {
      const used = use(plan)
      leave()
      await used
      expect(loadings).toEqual([])
    }
    answer()
    await new Promise((resolve) => setTimeout(resolve))
    expect([vi.mocked(openFile).mock.calls, vi.mocked(keepFile).mock.calls, ui.toast]).toEqual([[], [], undefined])
  }
})

test('a full phone is told of, and the file fetched anew once there is room', async () => {
  const drawing = { ...plan, fileId: '8' }
  await viewFile(drawing)
  vi.mocked(keepFile).mockRejectedValue(new Error('No space'))
  await saveFile(drawing)
  expect(ui.toast?.text).toBe('保存失败')
  expect(downloadFile).toHaveBeenCalledOnce()
  await saveFile(drawing)
  expect(downloadFile).toHaveBeenCalledTimes(2)
})
