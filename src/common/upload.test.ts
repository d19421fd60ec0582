import { beforeEach, expect, test, vi } from 'vitest'
import { uploadFile } from '@/platform/http'
import { currentPage, goBack, pages, restartAt, usePageSource } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { isPositionOn } from '@/platform/position'
import { ui } from '@/platform/ui'
import { store } from '@/store'
import { onSignInEnded } from './request'
import { takeStampedPhoto } from './stampPhoto'
import { Upload, uploadStamped } from './upload'

vi.mock('@/settings', () => ({ baseUrl: 'https://server/base' }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
vi.mock('@/platform/http', () => ({ uploadFile: vi.fn() }))
vi.mock('@/platform/photos', () => ({ takeOrPickPhotos: vi.fn() }))
vi.mock('@/platform/position', () => ({ isPositionOn: vi.fn() }))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

const photo = (path: string) => ({ path, name: `${path}.jpg`, size: 1, type: 'image/jpeg' })
const pick = (...paths: string[]) => vi.mocked(takeOrPickPhotos).mockReset().mockResolvedValue(paths.map(photo))
const stored = (fileId: string) => ({ fileId, fileUrl: `/${fileId}` })
const ids = (files?: { fileId: string }[]) => files?.map(({ fileId }) => fileId)

beforeEach(() => {
  restartAt('/pages/qualityMgmt/hide/add')
  ui.toast = ui.dialog = undefined
  vi.mocked(isPositionOn).mockResolvedValue(true)
  vi.mocked(uploadFile)
    .mockReset()
    .mockImplementation(async (_, { path }) => JSON.stringify({ code: 0, data: [stored(path), stored('thumbnail')] }))
})

test('photos go up with the headers of the stored user, whatever the kind of the unit', async () => {
  Object.assign(store, { user: { token: 't', unitId: '5' }, unitBelongType: '2' })
  pick('a')
  await Upload()
  expect(takeOrPickPhotos).toHaveBeenCalledWith({ sources: ['album', 'camera'], count: 9 })
  const headers = { Authorization: 'Bearer t', UnitId: '5', Source: '1' }
  expect(uploadFile).toHaveBeenCalledWith('https://server/base/fileInfo/upload', photo('a'), expect.objectContaining({ headers }))
})

test('only files of which the server has a record count as uploaded', async () => {
  pick('a', 'lost', 'html', 'refused', 'no record', 'b')
  const answers: Record<string, string> = {
    html: '<html>',
    refused: JSON.stringify({ code: 500, msg: '文件过大' }),
    'no record': JSON.stringify({ code: 0, data: null }),
  }
  vi.mocked(uploadFile).mockImplementation(async (_, { path }) => {
    if (path === 'lost') throw new Error('offline')
    return answers[path] ?? JSON.stringify({ code: 0, data: [stored(path)] })
  })
  expect(ids(await Upload())).toEqual(['a', 'b'])
  expect(ui.toast?.text).toBe('上传成功2个,上传失败4个')
})

test('an upload ends a sign-in that the server no longer knows, and says so', async () => {
  vi.useFakeTimers()
  store.user = { token: 't' }
  const end = vi.fn()
  onSignInEnded(end)
  pick('a', 'b')
  vi.mocked(uploadFile).mockResolvedValue(JSON.stringify({ code: 401, msg: '用户认证失败，请重新登录！' }))
  expect(await Upload()).toEqual([])
  expect(await uploadStamped('c')).toBeUndefined()
  expect([ui.toast?.text, ui.dialog]).toEqual(['用户认证失败，请重新登录！', undefined])
  await vi.advanceTimersByTimeAsync(2000)
  expect(end).toHaveBeenCalled()
  vi.useRealTimers()
})

/** The user is done with the watermark page, which hands the photo over as it goes. */
async function finish(path?: string) {
  await vi.waitFor(() => expect(pages).toHaveLength(2))
  goBack()
  if (path) currentPage()!.operations.getPhoto!(path)
}

test('a photo is stamped and comes back, unless the user gives up', async () => {
  pick('raw')
  const photos = [takeStampedPhoto('质量 & 安全')]
  await vi.waitFor(() =>
    expect(currentPage()).toMatchObject({
      route: 'pages-addressbook/pages/canvasImg/canvasImg',
      query: { imgPath: 'raw', obj: '{"title":"质量 & 安全"}' },
    }),
  )
  await finish('stamped')
  await photos[0]
  photos.push(takeStampedPhoto())
  await finish()
  pick()
  photos.push(takeStampedPhoto())
  expect(await Promise.all(photos)).toEqual(['stamped', undefined, undefined])
  expect(pages.map(({ operations }) => operations)).toEqual([{}])
})

test('no photo is taken while the position is off', async () => {
  pick('raw')
  vi.mocked(isPositionOn).mockResolvedValue(false)
  const refused = takeStampedPhoto()
  await vi.waitFor(() => ui.dialog!.answer(false))
  expect(await refused).toBeUndefined()
  expect(takeOrPickPhotos).not.toHaveBeenCalled()
})

test('a stamped photo that did not arrive can be sent again', async () => {
  vi.mocked(uploadFile)
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce(JSON.stringify({ code: 500, msg: '稍后再试' }))
  const sent = uploadStamped('a')
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('请检查网络后重试'))
  ui.dialog!.answer(true)
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('稍后再试'))
  ui.dialog!.answer(true)
  expect(ids(await sent)).toEqual(['a', 'thumbnail'])
})
