import { effectScope, ref, type EffectScope, type Ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { lastKeptPage } from '@/common/interruptedForms'
import { RequestError } from '@/common/request'
import { unsentFile } from '@/common/unsentFiles'
import { goBack, openPage, pages, restartAt, usePageSource } from '@/platform/pages'
import { openDialog } from '@/platform/ui'
import { store, type FileRecord } from '@/store'
import { useKeptWork } from './keepWork'
import { textsOf } from './recordTexts'

const phone = vi.hoisted(() => ({ storage: new Map<string, string>(), page: { entry: {}, query: {} } }))
vi.mock('@/platform/storage', () => ({
  readStorage: (key: string) => JSON.parse(phone.storage.get(key) ?? 'null') ?? undefined,
  writeStorage: (key: string, value: unknown) => phone.storage.set(key, JSON.stringify(value)),
  removeStorage: (key: string) => phone.storage.delete(key),
}))
vi.mock('@/platform/pages', async (original) => ({ ...(await original<object>()), usePage: () => phone.page }))
vi.mock('@/settings', () => ({}))
vi.mock('@/platform/ui', () => ({ openDialog: vi.fn(), toast: vi.fn() }))
vi.mock('@/platform/files', () => ({ saveToAlbum: () => Promise.resolve() }))
vi.mock('@/common/unsentContents', () => ({ keepFiles: () => {}, findFile: (path: string) => Promise.resolve(path) }))
usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

interface Log {
  logId?: string
  weather?: string
  work?: string
  photos?: FileRecord[]
  step?: string
}

const newScreen = () => Object.assign(new EventTarget(), { visibilityState: 'visible', activeElement: null })
let screen: ReturnType<typeof newScreen>

/** What the server has of the log. */
let server: Log
let record: Ref<Log>
let scope: EffectScope
let kept: ReturnType<typeof useKeptWork<Log>>

/** Opens the log's form, as far as what is kept sees of it. Nothing has come of its record yet. */
function enter(id?: string) {
  vi.stubGlobal('document', (screen = newScreen()))
  restartAt('/pages/index/index')
  openPage('/pages/taskArrange/add', { id })
  phone.page = { entry: pages[1]!, query: pages[1]!.query }
  record = ref({})
  scope = effectScope()
  kept = scope.run(() =>
    useKeptWork<Log>({
      idKey: 'logId',
      isNew: !id,
      stepOf: ({ step = '' }) => step,
      fields: () => ({ ...record.value }),
      fill: (fields) => void Object.assign(record.value, fields),
    }),
  )!
}
/** Tells what the user reads once the form is there. */
async function open(id?: string) {
  enter(id)
  const found = id ? server : await kept.draft(async () => server)
  kept.replace(found ? textsOf(found) : {})
  record.value = { ...(found ?? { weather: '晴' }) }
  const layOver = await kept.find(false)
  layOver?.()
  kept.begin()
  return kept.notice.value
}
function type(change: Log) {
  screen.dispatchEvent(new Event('input'))
  Object.assign(record.value, change)
}
async function save(answer: Promise<unknown>, submits = false) {
  await kept.send(answer, submits)
  record.value.logId = '1'
}
const lost = () => Promise.reject(new RequestError('请求失败', undefined, true))
const refused = () => Promise.reject(new RequestError('服务器忙', { code: 500 }))

/** The phone ends the app, or may do so later: a page hears only that it is hidden. */
function endApp() {
  screen.visibilityState = 'hidden'
  screen.dispatchEvent(new Event('visibilitychange'))
}
function leave() {
  goBack()
  scope.stop()
}

const restored = '已恢复上次未保存的内容'
const outdated = '记录已有更新，上次未保存的内容没有恢复'

beforeEach(() => {
  phone.storage.clear()
  vi.mocked(openDialog).mockReset().mockResolvedValue(false)
  store.user = { userId: 'u1', unitId: 'c1' }
  store.engineerInfo = { engineeringId: 'p1' }
  server = { logId: '1', weather: '晴', work: '绑扎钢筋' }
})

test('a new record comes back to its user as it stood, until he goes back', async () => {
  expect(await open()).toBe('')
  type({ work: '浇筑' })
  endApp()
  store.user = { userId: 'u2', unitId: 'c1' }
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
  store.user = { userId: 'u1', unitId: 'c1' }
  expect([await open(), record.value]).toEqual([restored, { weather: '晴', work: '浇筑' }])
  leave()
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
})

test('a new record brings back the project that it was begun for, in the business mode of that', async () => {
  Object.assign(store, { engineerInfo: { engineeringId: 'p2' }, engineerType: '1' })
  await open()
  type({ work: '浇筑' })
  endApp()
  Object.assign(store, { engineerInfo: { engineeringId: 'p1' }, engineerType: '0' })
  await open()
  expect(store).toMatchObject({ engineerInfo: { engineeringId: 'p2' }, engineerType: '1' })
})

test.each<[string, Log, string, Log]>([
  ['has gone on in other fields', { weather: '雨' }, restored, { weather: '雨', work: '浇筑' }],
  ['has gone on in the same field', { work: '拆模' }, outdated, { work: '拆模' }],
  ['has gone on in its flow', { step: 'audit' }, outdated, { work: '绑扎钢筋' }],
  ['has it all by now', { work: '浇筑', step: 'audit' }, '', { work: '浇筑' }],
])('a stored record that %s', async (_, change, notice, shown) => {
  await open('1')
  type({ work: '浇筑' })
  endApp()
  Object.assign(server, change)
  expect([await open('1'), record.value]).toEqual([notice, { ...server, ...shown }])
})

test('what came back does so again, though nobody has touched it', async () => {
  await open('1')
  type({ work: '浇筑' })
  for (const _ of [1, 2]) {
    endApp()
    expect([await open('1'), record.value.work]).toEqual([restored, '浇筑'])
  }
})

test('what a form fills in late, while its user scrolls, is nobody’s work', async () => {
  await open('1')
  screen.dispatchEvent(new Event('pointerdown'))
  record.value.weather = '雨'
  endApp()
  expect(lastKeptPage()).toBeUndefined()
})

test('no start leads back to a form that was left before it was there, and its work waits', async () => {
  await open('1')
  type({ work: '浇筑' })
  endApp()
  expect(lastKeptPage()?.query).toEqual({ id: '1' })
  enter('1')
  leave()
  expect(lastKeptPage()).toBeUndefined()
  expect([await open('1'), record.value.work]).toEqual([restored, '浇筑'])
})

test('a save stores what was sent, and not what is typed meanwhile', async () => {
  await open()
  type({ work: '浇筑' })
  await save(Promise.resolve())
  endApp()
  expect(await open()).toBe('')
  type({ work: '浇筑' })
  const saved = save(Promise.resolve())
  type({ work: '浇筑、养护' })
  await saved
  endApp()
  // A new record that was saved comes back as its stored draft.
  expect([await open(), record.value]).toEqual([restored, { ...server, work: '浇筑、养护' }])
})

test('a record that was sent leaves nothing, though the phone had been put away before', async () => {
  await open()
  type({ work: '浇筑' })
  endApp()
  await save(Promise.resolve(), true)
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
})

test.each([
  ['refused', 0, restored],
  ['lost', 1, '已恢复上次的内容，可能已保存或提交，请先到列表查看'],
  ['lost, then refused', 1, '已恢复上次的内容，可能已保存或提交，请先到列表查看'],
])('a new record whose save was %s', async (what, questions, notice) => {
  await open()
  type({ work: '浇筑' })
  if (what !== 'refused') await expect(save(lost())).rejects.toThrow()
  if (what !== 'lost') await expect(save(refused())).rejects.toThrow()
  endApp()
  expect([await open(), record.value.work]).toEqual([notice, '浇筑'])
  expect(openDialog).toHaveBeenCalledTimes(questions)
})

test('who gives up a new record reads nothing of its photo, which the phone has lost', async () => {
  await open()
  type({ photos: [unsentFile({ path: '', name: 'a.jpg', size: 1, type: 'image/jpeg' })] })
  await expect(save(lost())).rejects.toThrow()
  endApp()
  vi.mocked(openDialog).mockResolvedValue(true)
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
})

test('a send without an answer has arrived when any field has changed, and only then', async () => {
  await open('1')
  type({ work: '浇筑' })
  expect(kept.hasGoneOn({ ...server, weather: '雨' })).toBe(false)
  await expect(save(lost())).rejects.toThrow()
  expect(kept.hasGoneOn(server)).toBe(false)
  expect(kept.hasGoneOn({ ...server, weather: '雨' })).toBe(true)
  expect(kept.hasGoneOn({ ...server, step: 'audit' })).toBe(true)
})

test('a photo that was never sent outlives the way back', async () => {
  await open('1')
  const photo = unsentFile({ path: 'blob:1', name: 'a.jpg', size: 1, type: 'image/jpeg' })
  type({ photos: [photo] })
  leave()
  expect(await open('1')).toBe(`${restored}，有1个文件上次未上传成功`)
  expect(record.value.photos).toMatchObject([{ fileUrl: 'blob:1', unsent: 'failed' }])
})
