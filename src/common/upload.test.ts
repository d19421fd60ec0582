import { ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { uploadFile } from '@/platform/http'
import { currentPage, goBack, pages, restartAt, usePageSource } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { isPositionOn } from '@/platform/position'
import { readStorage } from '@/platform/storage'
import { ui } from '@/platform/ui'
import { useStampedPhotos } from './stampedPhotos'
import { Upload } from './upload'

vi.mock('@/settings', () => ({ baseUrl: 'https://server/base' }))
vi.mock('@/platform/storage', () => ({ readStorage: vi.fn() }))
vi.mock('@/platform/http', () => ({ uploadFile: vi.fn() }))
vi.mock('@/platform/photos', () => ({ takeOrPickPhotos: vi.fn() }))
vi.mock('@/platform/position', () => ({ isPositionOn: vi.fn() }))
vi.mock('@/platform/pages', async (original) => ({
  ...(await original<object>()),
  // The page of these tests isn't drawn.
  publishOperations: (operations: object) => Object.assign(currentPage()!.operations, operations),
}))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

const photo = (path: string) => ({ path, name: `${path}.jpg`, size: 1, type: 'image/jpeg' })
const pick = (...paths: string[]) => vi.mocked(takeOrPickPhotos).mockReset().mockResolvedValue(paths.map(photo))
const stored = (fileId: string) => ({ fileId, fileUrl: `/${fileId}` })
const ids = (files?: { fileId: string }[]) => files?.map(({ fileId }) => fileId)

beforeEach(() => {
  restartAt('/pages/qualityMgmt/hide/add')
  ui.toast = ui.dialog = undefined
  vi.mocked(isPositionOn).mockResolvedValue(true)
  vi.mocked(uploadFile).mockReset().mockImplementation(async (_, { path }) => JSON.stringify({ code: 0, data: [stored(path), stored('thumbnail')] }))
})

/** The watermark page hands the photo over. */
function stamp(path: string) {
  goBack()
  return currentPage()!.operations.getPhoto!(path)
}

test('photos go up with the headers of the stored user, whatever the kind of the unit', async () => {
  vi.mocked(readStorage).mockImplementation((key) => ({ user: { token: 't', unitId: '5' }, unitBelongType: '2' })[key as string])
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
    'no record': JSON.stringify({ code: 401, msg: '用户认证失败，请重新登录！', data: null }),
  }
  vi.mocked(uploadFile).mockImplementation(async (_, { path }) => {
    if (path === 'lost') throw new Error('offline')
    return answers[path] ?? JSON.stringify({ code: 0, data: [stored(path)] })
  })
  expect(ids(await Upload())).toEqual(['a', 'b'])
  expect(ui.toast?.text).toBe('上传成功2个,上传失败4个')
})

test('progress is that of all files together', async () => {
  pick('a', 'b')
  vi.mocked(uploadFile).mockImplementation(async (_, { path }, options) => {
    options?.onProgress?.(1)
    return JSON.stringify({ code: 0, data: [stored(path)] })
  })
  const onProgress = vi.fn()
  await Upload({ onProgress })
  expect(onProgress.mock.calls).toEqual([[0.5], [1]])
})

test.each([
  ['one photo is stamped first', ['a'], [], 2],
  ['two photos are not', ['a', 'b'], ['a', 'b'], 1],
  ['no photo', [], [], 1],
])('with a watermark: %s', async (_, paths, expected, open) => {
  pick(...paths)
  expect(ids(await Upload({ title: '质量 & 安全', watermark: { key: 'photos' } }))).toEqual(expected)
  expect(pages).toHaveLength(open)
  if (open === 2) {
    expect(currentPage()).toMatchObject({
      route: 'pages-addressbook/pages/canvasImg/canvasImg',
      query: { imgPath: 'a', obj: '{"title":"质量 & 安全"}', hasBack: '1', landscape: 'false' },
    })
  }
})

interface Problem {
  name?: string
  problemPhotoList?: { fileId: string }[]
}
interface Form {
  photos?: { fileId: string }[]
  problemList: Problem[]
}
const problems = (): Form => ({ problemList: [{ name: 'first' }, { name: 'second', problemPhotoList: [stored('old')] }, { name: 'third' }] })

test('a stamped photo lands in the row it was taken for, wherever that is by now', async () => {
  const form = ref(problems())
  useStampedPhotos(form)
  pick('raw')
  await Upload({ watermark: { listKey: 'problemList', listIndex: 1, key: 'problemPhotoList' } })
  form.value.problemList.shift()
  await stamp('stamped')
  expect(form.value.problemList.map(({ name, problemPhotoList }) => [name, ids(problemPhotoList)])).toEqual([
    ['second', ['old', 'stamped', 'thumbnail']],
    ['third', undefined],
  ])
})

test('a field of the record, and a new row made by the page', async () => {
  const form = ref(problems())
  const getFile = vi.fn()
  useStampedPhotos(form, getFile)
  pick('raw')
  await Upload({ watermark: { key: 'photos' } })
  await stamp('a')
  await Upload({ watermark: { type: 'add' } })
  await stamp('b')
  expect(ids(form.value.photos)).toEqual(['a', 'thumbnail'])
  expect(getFile.mock.calls.map(([files]) => ids(files))).toEqual([['b', 'thumbnail']])
})

test('a new problem gets its photo, and stays without one when the position is off', async () => {
  const form = ref(problems())
  const { addProbemFunc } = useStampedPhotos(form)
  pick('raw')
  await addProbemFunc({ listKey: 'problemList', key: 'problemPhotoList' })
  await stamp('a')

  vi.mocked(isPositionOn).mockResolvedValue(false)
  const added = addProbemFunc({ listKey: 'problemList', key: 'problemPhotoList' })
  await vi.waitFor(() => ui.dialog!.answer(false))
  await added
  expect(form.value.problemList.slice(3).map(({ problemPhotoList }) => ids(problemPhotoList))).toEqual([['a', 'thumbnail'], undefined])
  expect(takeOrPickPhotos).toHaveBeenCalledTimes(1)
})

test('a stamped photo that did not arrive can be sent again', async () => {
  const form = ref(problems())
  useStampedPhotos(form)
  pick('raw')
  await Upload({ watermark: { key: 'photos' } })
  vi.mocked(uploadFile).mockRejectedValueOnce(new Error('offline')).mockResolvedValueOnce(JSON.stringify({ code: 500, msg: '稍后再试' }))
  const taken = stamp('a')
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('请检查网络后重试'))
  ui.dialog!.answer(true)
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('稍后再试'))
  ui.dialog!.answer(true)
  await taken
  expect(ids(form.value.photos)).toEqual(['a', 'thumbnail'])
})
