/*
 * Checks sending files, waiting for them and taking stamped photos against a faked server, photo
 * picker and position switch, while pages, dialogs, toasts and the store are the real modules.
 * Uploads succeed unless a test replaces the mock; holdFiles keeps each one open until the test
 * settles it, which makes order and waiting visible. The store, the transfers and the places for
 * photos last from test to test, so what a test sends has to be settled before it ends.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { uploadFile } from '@/platform/http'
import { currentPage, goBack, pages, pressBack, restartAt, usePageSource } from '@/platform/pages'
import { takeOrPickPhotos } from '@/platform/photos'
import { isPositionOn } from '@/platform/position'
import { loadings, ui } from '@/platform/ui'
import { store, type FileRecord } from '@/store'
import { deepCopy } from './records'
import { onSignInEnded } from './request'
import { takeStampedPhoto } from './stampPhoto'
import { isUnderWay, unsentFile } from './unsentFiles'
import { insistOn, lacksFiles, sendFiles } from './upload'

vi.mock('@/settings', () => ({ baseUrl: 'https://server/base' }))
vi.mock('@/platform/storage', () => ({ readStorage: () => undefined }))
vi.mock('@/platform/http', () => ({ uploadFile: vi.fn() }))
vi.mock('@/platform/photos', () => ({ takeOrPickPhotos: vi.fn() }))
vi.mock('@/platform/position', () => ({ isPositionOn: vi.fn() }))

usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

const photo = (path: string) => ({ path, name: `${path}.jpg`, size: 1, type: 'image/jpeg' })
const pick = (...paths: string[]) => vi.mocked(takeOrPickPhotos).mockReset().mockResolvedValue(paths.map(photo))
/**
 * The faked server takes the local path as the file's id, so each result can be traced back to its
 * file.
 */
const stored = (fileId: string) => ({ fileId, fileUrl: `/${fileId}` })
/**
 * An upload is looked up by its entry's address, so the counter stops a name used in two tests
 * from joining an old transfer.
 */
let last = 0
/** Files of a record, each with an address of its own. */
const files = (...names: string[]) => names.map((name) => unsentFile({ ...photo(name), path: `${name} ${++last}` }))
const nameOf = (path: string) => path.split(' ')[0]!
const ids = (list: readonly FileRecord[]) => list.map(({ fileId }) => nameOf(fileId))
/** Lets each file arrive when the test says so. */
function holdFiles() {
  // An entry is added when its upload begins, so the keys also show the order in which files got
  // their turn.
  const held = new Map<string, (arrives: boolean) => void>()
  vi.mocked(uploadFile).mockImplementation(
    (_, { path }) =>
      new Promise((resolve, reject) =>
        held.set(nameOf(path), (arrives) => (arrives ? resolve(JSON.stringify({ code: 0, data: [stored(path)] })) : reject(new Error('offline')))),
      ),
  )
  return held
}

beforeEach(() => {
  restartAt('/pages/qualityMgmt/hide/add')
  ui.toast = ui.dialog = undefined
  vi.mocked(isPositionOn).mockResolvedValue(true)
  vi.mocked(uploadFile)
    .mockReset()
    .mockImplementation(async (_, { path }) => JSON.stringify({ code: 0, data: [stored(path), stored('thumbnail')] }))
})

test('files go up with the headers of the stored user, whatever the kind of the unit', async () => {
  Object.assign(store, { user: { token: 't', unitId: '5' }, unitBelongType: '2' })
  await sendFiles(files('a'))
  const headers = { Authorization: 'Bearer t', UnitId: '5', Source: '1' }
  expect(uploadFile).toHaveBeenCalledWith(
    'https://server/base/fileInfo/upload',
    expect.objectContaining({ name: 'a.jpg' }),
    expect.objectContaining({ headers }),
  )
})

test('only files of which the server has a record count as uploaded, and of those only what is still wanted', async () => {
  // Three answers without a record: text that isn't JSON, code 500, and code 0 with no data.
  const answers: Record<string, string> = {
    html: '<html>',
    refused: JSON.stringify({ code: 500, msg: '文件过大' }),
    none: JSON.stringify({ code: 0, data: null }),
  }
  vi.mocked(uploadFile).mockImplementation(async (_, { path }) => {
    if (nameOf(path) === 'lost') throw new Error('offline')
    return answers[nameOf(path)] ?? JSON.stringify({ code: 0, data: [stored(path)] })
  })
  const all = files('a', 'lost', 'html', 'refused', 'none', 'b')
  // The filter runs once all six have settled. It drops a, which arrived, and lost, which didn't;
  // of the four that remain only b arrived, hence 1 and 3 in the toast.
  expect(ids(await sendFiles(all, (file) => file !== all[0] && file !== all[1]))).toEqual(['b'])
  expect(all.map(({ unsent }) => Boolean(unsent))).toEqual([false, true, true, true, true, false])
  expect(ui.toast?.text).toBe('上传成功1个,上传失败3个')
})

test('three photos go up at a time, the last one next, and a film beside them', async () => {
  vi.useFakeTimers()
  store.user = { token: 't' }
  const held = holdFiles()
  const photos = files('a', 'b', 'c', 'd', 'e', 'f')
  const arrival = sendFiles(photos)
  const film = sendFiles([unsentFile({ ...photo('film'), type: 'video/mp4' })])
  const begun = async (after = 0) => {
    await vi.advanceTimersByTimeAsync(after)
    return [...held.keys()].join(' ')
  }
  expect(await begun()).toBe('a b c film')
  expect(photos.every((file) => file.unsent === 'new' && isUnderWay(file))).toBe(true)
  // f, e and d begin after this change but must carry the first token, since the headers are built
  // before a photo waits for its place.
  store.user = { token: 'next user' }
  // A failure frees a place just as an arrival does.
  held.get('b')!(false)
  expect(await begun()).toBe('a b c film f')
  held.get('f')!(true)
  expect(await begun(170_000)).toBe('a b c film f e')
  // Two of them stand still.
  expect(await begun(10_000)).toBe('a b c film f e d')
  for (const arrive of held.values()) arrive(true)
  expect(ids(await arrival)).toEqual(['a', 'c', 'd', 'e', 'f'])
  expect(await film).toHaveLength(1)
  expect(vi.mocked(uploadFile).mock.calls.every(([, , options]) => options?.headers?.Authorization === 'Bearer t')).toBe(true)
  // Timers left on the fake clock run out before the real one returns, as later tests share the
  // count of places.
  await vi.runAllTimersAsync()
  vi.useRealTimers()
})

test('an upload ends a sign-in that the server no longer knows, and says so', async () => {
  vi.useFakeTimers()
  store.user = { token: 't' }
  const end = vi.fn()
  onSignInEnded(end)
  vi.mocked(uploadFile).mockResolvedValue(JSON.stringify({ code: 401, msg: '用户认证失败，请重新登录！' }))
  expect(await sendFiles(files('a', 'b'))).toEqual([])
  // An ended sign-in is thrown on instead of offering another try, so no dialog opens, and the
  // toast keeps the server's text rather than a count of failures.
  await expect(insistOn(files('c')[0]!)).rejects.toThrow()
  expect([ui.toast?.text, ui.dialog]).toEqual(['用户认证失败，请重新登录！', undefined])
  await vi.advanceTimersByTimeAsync(2000)
  expect(end).toHaveBeenCalled()
  vi.useRealTimers()
})

// Files in before fail ahead of the tap, lost fails during the wait. With needsAll one failure
// settles the answer; a save still waits for a, although b has failed.
test.each([
  { tapped: 'a submit', needsAll: true, before: [], lost: 'b', waits: false },
  { tapped: 'a submit', needsAll: true, before: ['b'], waits: false },
  { tapped: 'a save', needsAll: false, before: ['b'], waits: true },
])('$tapped waits for slow files: $waits, once others have failed', async ({ needsAll, before, lost, waits }) => {
  const held = holdFiles()
  const record = { photos: files('a', 'b') }
  void sendFiles(record.photos)
  const fail = async (name: string) => {
    held.get(name)!(false)
    await vi.waitFor(() => expect(record.photos.find(({ fileId }) => nameOf(fileId) === name)?.unsent).toBe('failed'))
  }
  for (const name of before) await fail(name)
  let answer: boolean | undefined
  void lacksFiles(record, needsAll).then((lacks) => (answer = lacks))
  if (lost) await fail(lost)
  // One turn of the timer lets the pending promise steps run, so an answer that is still undefined
  // means lacksFiles is really waiting.
  await new Promise((resolve) => setTimeout(resolve))
  expect(answer).toBe(waits ? undefined : true)
  held.get('a')!(true)
  await vi.waitFor(() => expect(answer).toBe(true))
})

test('a back press calls off what waits for a file, which arrives in each copy of its record and goes up once', async () => {
  const held = holdFiles()
  const record = { photos: files('a') }
  void sendFiles(record.photos)
  const copy = deepCopy(record)
  const waiting = lacksFiles(copy)
  await vi.waitFor(() => expect(loadings).toMatchObject([{ text: '上传中...' }]))
  expect(pressBack()).toBe('stays')
  await expect(waiting).rejects.toThrow()
  expect(loadings).toEqual([])
  held.get('a')!(true)
  // The arrival hasn't been worked through yet, so this copy is still marked as unsent. It gets
  // its record by joining the finished transfer, without a second upload.
  const late = deepCopy(copy)
  expect(await lacksFiles(copy)).toBe(false)
  expect(await lacksFiles(late)).toBe(false)
  expect([record, copy, late].map(({ photos }) => ids(photos))).toEqual([['a'], ['a'], ['a']])
  expect(uploadFile).toHaveBeenCalledTimes(1)
})

/** The user is done with the watermark page, which hands the photo over as it goes. */
async function finish(path?: string) {
  // The second page is the watermark page. After goBack its opener is current again, and that is
  // where getPhoto is found.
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
  // With nothing picked the watermark page doesn't open, so finish isn't called.
  pick()
  photos.push(takeStampedPhoto())
  expect(await Promise.all(photos)).toEqual(['stamped', undefined, undefined])
  // getPhoto must be gone from the opener, even after the user has given up.
  expect(pages.map(({ operations }) => operations)).toEqual([{}])
})

test('no photo is taken while the position is off', async () => {
  // This also clears the calls of the test before, without which the last check would fail.
  pick('raw')
  vi.mocked(isPositionOn).mockResolvedValue(false)
  const refused = takeStampedPhoto()
  await vi.waitFor(() => ui.dialog!.answer(false))
  expect(await refused).toBeUndefined()
  expect(takeOrPickPhotos).not.toHaveBeenCalled()
})

test('a stamped photo that did not arrive can be sent again', async () => {
  // Two failures are queued, and the third try gets the default success from beforeEach. A broken
  // connection shows a general text, a refusal the server's own.
  vi.mocked(uploadFile)
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValueOnce(JSON.stringify({ code: 500, msg: '稍后再试' }))
  const [stamped] = files('a')
  const sent = insistOn(stamped!)
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('请检查网络后重试'))
  ui.dialog!.answer(true)
  await vi.waitFor(() => expect(ui.dialog?.content).toBe('稍后再试'))
  ui.dialog!.answer(true)
  await sent
  expect(stamped).toEqual(stored(stamped!.fileId))
})
