/*
 * Plays through what becomes of the unsaved work in a log's form when the app ends, the page is
 * left, a notice or the end of the sign-in takes it, or a save is refused or stays without an
 * answer. Most tests open the form, type, interrupt it and open it again, then compare the notice
 * and the record. `enter` replaces the shared `screen`, `record`, `scope` and `kept`, so they
 * speak of the latest form, while the storage, the store and the server's record carry over until
 * `beforeEach` resets them.
 */
import { effectScope, ref, type EffectScope, type Ref } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { returnToKept } from '@/common/currentProject'
import { forgetAllKept, interruptWith, lastKept } from '@/common/interruptedForms'
import { RequestError } from '@/common/request'
import { unsentFile } from '@/common/unsentFiles'
import { goBack, openPage, pages, restartAt, usePageSource, type BackHandler, type Query } from '@/platform/pages'
import { saveToAlbum } from '@/platform/files'
import { chooseAction, openDialog, toast } from '@/platform/ui'
import { store, type FileRecord } from '@/store'
import { useKeptWork } from './keepWork'

/**
 * Hoisted because vitest moves the `vi.mock` calls above the imports, and their factories refer to
 * this object.
 */
const phone = vi.hoisted(() => ({
  storage: new Map<string, string>(),
  page: { entry: {}, query: {}, visible: { value: true } },
  pressBack: (() => false) as BackHandler,
}))
vi.mock('@/platform/storage', () => ({
  // Values pass through JSON as text, so a form that opens again gets copies and never the objects
  // of the former one. A missing key reads as undefined, not null.
  readStorage: (key: string) => JSON.parse(phone.storage.get(key) ?? 'null') ?? undefined,
  writeStorage: (key: string, value: unknown) => phone.storage.set(key, JSON.stringify(value)),
  removeStorage: (key: string) => phone.storage.delete(key),
}))
// The page stack itself stays real, so that opening, going back and restarting work on it. Only
// the two hooks that need a mounted page are replaced.
vi.mock('@/platform/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => phone.page,
  // Catches the form's handler, so that a test can press back itself and pass in what leaving
  // would do.
  onBackPress: (take: BackHandler) => void (phone.pressBack = take),
}))
vi.mock('@/settings', () => ({}))
vi.mock('@/platform/ui', () => ({ chooseAction: vi.fn(), openDialog: vi.fn(), toast: vi.fn(), ui: {} }))
vi.mock('@/platform/files', () => ({ saveToAlbum: vi.fn() }))
vi.mock('@/common/unsentContents', () => ({ keepFiles: () => {}, findFile: (path: string) => Promise.resolve(path) }))
usePageSource({ isPage: () => true, component: () => ({}), window: () => ({}) })

interface Log {
  logId?: string
  weather?: string
  work?: string
  photos?: FileRecord[]
  teams?: { teamId?: string; name: string; men?: number; photos?: FileRecord[] }[]
  step?: string
}

/**
 * Plays the `document`: it takes the events of the user and of the phone, and `hidden` tells
 * whether the app is in the background.
 */
const newScreen = () => Object.assign(new EventTarget(), { activeElement: null, hidden: false })
let screen: ReturnType<typeof newScreen>

/** What the server has of the log. */
let server: Log
/** What a new one begins with. */
let created: Log
let record: Ref<Log>
let scope: EffectScope
let kept: ReturnType<typeof useKeptWork<Log>>

/** Opens the log's form, as far as what is kept sees of it. Nothing has come of its record yet. */
function enter(id?: string, more?: Query) {
  // The former form's scope isn't stopped here, and its document is merely replaced. That is how
  // an app ends that was killed: nothing of the page gets to clean up.
  vi.stubGlobal('document', (screen = newScreen()))
  restartAt('/pages/index/index')
  openPage('/pages/taskArrange/add', { id, ...more })
  // The index page lies at the bottom of the stack, so the form is the second entry.
  phone.page = { entry: pages[1]!, query: pages[1]!.query, visible: ref(true) }
  record = ref({})
  // Vue ties watchers and clean-up to the active scope, so stopping this one stands for the page
  // being unmounted.
  scope = effectScope()
  kept = scope.run(() =>
    useKeptWork<Log>({
      idKey: 'logId',
      isNew: !id,
      waitsAtSite: !id && !more?.clockedAt,
      stepOf: ({ step = '' }) => step,
      fields: () => ({ ...record.value }),
      fill: (fields) => void Object.assign(record.value, fields),
    }),
  )!
}
/**
 * A deep copy for each answer, so that what a form changes in its record can't reach the server's.
 */
const asked = (change: Log = {}) => structuredClone({ ...server, ...change })
function take(found: Log) {
  // What is kept hears of the record before the form shows it. Otherwise the values that differ
  // from the former record could pass for the user's work.
  kept.turnTo(found)
  record.value = { ...found }
}
/** Tells what the user reads once the form is there. */
async function open(id?: string, more?: Query) {
  enter(id, more)
  // A new form may be given a stored draft instead. Only where there is none does it begin with
  // `created`.
  const found = id ? asked() : await kept.draft(async () => asked())
  take(found ?? created)
  const work = await kept.find(false)
  work?.layOver()
  // What forms propose once their record is there.
  for (const team of record.value.teams ?? []) team.men = 8
  // Laid over a second time, since the proposals above have overwritten it: a team that came back
  // with 12 men would otherwise stand at the proposed 8.
  work?.layOver()
  // Comes last: until then the form doesn't count as being there, and no start leads back to it.
  kept.begin(work)
  return kept.notice.value
}
function type(change: Log) {
  // The event has to come first, because a change counts as the user's only after he has touched
  // the form. `type({})` is therefore a touch that changes nothing.
  screen.dispatchEvent(new Event('input'))
  Object.assign(record.value, change)
}
/** The answer brings the record's id. */
const save = (answer: Promise<unknown>) => kept.send(answer.then(() => Object.assign(record.value, { logId: '1' })))
/**
 * The flag marks a request that got no answer, so it may have arrived. `refused` carries the
 * server's answer instead, and so leaves no such doubt.
 */
const lost = () => Promise.reject(new RequestError('请求失败', undefined, true))
const refused = () => Promise.reject(new RequestError('服务器忙', { code: 500 }))

/** The phone ends the app, or may do so later: a page hears only that it is hidden. */
function endApp() {
  // Neither stops the scope nor hides the screen. Whatever is to outlast the app has to be stored
  // during this event.
  screen.dispatchEvent(new Event('visibilitychange'))
}
function leave() {
  goBack()
  scope.stop()
}
async function followNotice() {
  // The interruption begins while the form is still alive, and is awaited only after its scope has
  // stopped, as when a page is closed in the middle of it.
  const taken = interruptWith('/pages/index/index')
  scope.stop()
  await taken
}
async function endSignIn() {
  const { user } = store
  // The user is gone before the form is closed, so the work has to be kept for him without the
  // store naming him any more. He is put back afterwards, as if he had signed in again.
  store.user = {}
  restartAt('/pages/login/login')
  scope.stop()
  store.user = user
}

const restored = '已恢复上次未保存的内容'
const outdated = '记录已有更新，上次未保存的内容没有恢复'

const photoOf = (path: string, name = 'a.jpg') => unsentFile({ path, name, size: 1, type: 'image/jpeg' })

beforeEach(() => {
  phone.storage.clear()
  // By default a dialog is answered with false and an action sheet is closed without a choice.
  // Tests that need another answer set it themselves.
  vi.mocked(openDialog).mockReset().mockResolvedValue(false)
  vi.mocked(chooseAction).mockReset().mockResolvedValue(undefined)
  vi.mocked(saveToAlbum).mockReset().mockResolvedValue(undefined)
  vi.mocked(toast).mockReset()
  store.isProjectProposed = false
  store.user = { userId: 'u1', unitId: 'c1' }
  store.engineerInfo = { engineeringId: 'p1' }
  created = { weather: '晴' }
  server = { logId: '1', weather: '晴', work: '绑扎钢筋' }
})

test('a new record comes back to its user as it stood, until he goes back', async () => {
  expect(await open()).toBe('')
  type({ work: '浇筑' })
  endApp()
  // Work belongs to one user: the second one finds a fresh record, and his visit leaves the first
  // one's work in place.
  store.user = { userId: 'u2', unitId: 'c1' }
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
  store.user = { userId: 'u1', unitId: 'c1' }
  expect([await open(), record.value]).toEqual([restored, { weather: '晴', work: '浇筑' }])
  leave()
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
})

const clockIn = { clockedAt: '7:58' }
const sites = [
  { engineeringId: 'p1', engineeringName: '一期' },
  { engineeringId: 'p2', engineeringName: '二期' },
]
// Only a new record waits at its site: with another project in the header it is held back and that
// project's name is listed. A stored record and a clock-in come back anywhere, and so does a new
// record while no project is known yet.
test.each([
  { form: 'a new record', at: sites[1], elsewhere: ['一期'] },
  { form: 'a new record, before the projects are there', at: {}, work: '浇筑', elsewhere: [] },
  { form: 'a stored record', id: '1', at: sites[1], work: '浇筑', elsewhere: [] },
  { form: 'a clock-in', more: clockIn, at: sites[1], work: '浇筑', elsewhere: [] },
])('$form waits: what of it is there with $at.engineeringName in the header', async ({ id, more, at, work, elsewhere }) => {
  store.engineerInfo = sites[0]!
  await open(id, more)
  type({ work: '浇筑' })
  endApp()
  phone.storage.set('leftProjects', JSON.stringify({ 'u1/c1': ['p1'] }))
  store.engineerInfo = at!
  await open(id, more)
  expect([record.value.work, kept.own.elsewhere.value, store.engineerInfo]).toEqual([work, elsewhere, at])
  // A start leads back to it, and to its project.
  expect([returnToKept()?.query, store.engineerInfo]).toEqual([{ id, ...more }, sites[0]])
  // Leading back has also put the first project into the header again, so the work is there and
  // none waits elsewhere.
  await open(id, more)
  expect([record.value.work, kept.own.elsewhere.value]).toEqual(['浇筑', []])
})

test('a clock-in waits until it is sent, though nobody touched it', async () => {
  await open(undefined, clockIn)
  leave()
  // He signs out by choice.
  forgetAllKept('u1')
  // Neither going back untouched nor signing out has dropped it.
  expect(await open(undefined, clockIn)).toBe(restored)
})

// What counts is whether the server has changed the same field or the step since the work was
// typed. The last row has a new step too, but since the server already holds the typed value there
// is nothing to restore or to report.
test.each<[string, Log, string, Log]>([
  ['has gone on in other fields', { weather: '雨' }, restored, { weather: '雨', work: '浇筑' }],
  ['has gone on in the same field', { work: '拆模' }, outdated, { work: '拆模' }],
  ['has gone on in its flow', { step: 'audit' }, outdated, { work: '绑扎钢筋' }],
  ['has it all by now', { work: '浇筑', step: 'audit' }, '', { work: '浇筑' }],
])('a stored record that %s', async (_, change, notice, shown) => {
  // Some get an id of their own only with their first save.
  server = { weather: '晴', work: '绑扎钢筋', photos: [{ fileId: '7', fileUrl: '/7' }] }
  await open('1')
  type({ work: '浇筑' })
  endApp()
  Object.assign(server, change)
  // `shown` is spread last and names just the fields where the form may differ from what the
  // server holds by then.
  expect([await open('1'), record.value]).toEqual([notice, { ...server, ...shown }])
  expect(openDialog).not.toHaveBeenCalled()
})

test('what came back does so again, though nobody has touched it', async () => {
  await open('1')
  type({ work: '浇筑' })
  type({ weather: '雨' })
  for (const fileId of ['7', '8']) {
    endApp()
    // A colleague goes on with the rest.
    server.photos = [{ fileId, fileUrl: '' }]
    // In the second round nothing was typed after opening, yet weather and work come back again,
    // while the untouched photos follow the server from 7 to 8.
    expect([await open('1'), record.value]).toEqual([restored, { ...server, weather: '雨', work: '浇筑' }])
  }
})

test.each([
  ['a notice', followNotice, undefined],
  ['the end of the sign-in', endSignIn, { id: '1' }],
])('what was typed when %s took the page comes back there, or at the next start', async (_, take, query) => {
  await open('1')
  type({ work: '浇筑' })
  await take()
  // After a notice no page is remembered to lead back to, after the end of the sign-in the form
  // is. In both cases the work itself waits for the next opening.
  expect(lastKept()?.page?.query).toEqual(query)
  expect([await open('1'), record.value.work]).toEqual([restored, '浇筑'])
})

test('what came back stands above what the form proposes', async () => {
  server.teams = [{ name: '钢筋班' }]
  await open('1')
  type({ teams: [{ name: '木工班', men: 12 }] })
  endApp()
  await open('1')
  expect(record.value.teams).toEqual([{ name: '木工班', men: 12 }])
  // As when the form had failed to open, and is tried once more.
  kept.putAside()
  await kept.find(false)
  expect(kept.notice.value).toBe(restored)
  // As when the next save finds that somebody else has gone on with the record, and shows that.
  kept.begin(undefined)
  take(asked())
  // The notice speaks of what was laid over the record, so it goes once the server's record is
  // shown instead.
  expect(kept.notice.value).toBe('')
})

test('files of outdated work go into the album once, if they are photos', async () => {
  await open('1')
  // Both files are given the type image/jpeg, so it is by its name that the second one counts as
  // no photo.
  type({ work: '浇筑', photos: [photoOf('blob:1'), photoOf('blob:2', 'b.pdf')] })
  endApp()
  server.work = '拆模'
  enter('1')
  // Something that the form needs does not come, and is asked for once more.
  for (const _ of [1, 2]) {
    take(asked())
    await kept.find(false)
  }
  // The notice is completed only after the album has taken the photo, which `find` doesn't wait
  // for.
  await vi.waitFor(() => expect(kept.notice.value).toBe(`${outdated}，有1张照片已存入手机相册，有1个文件没能恢复，请重新添加`))
  expect(saveToAlbum).toHaveBeenCalledTimes(1)
})

test('of work that has arrived after all, only a lost file is missed', async () => {
  await open('1')
  type({ work: '浇筑', photos: [photoOf('')] })
  endApp()
  // The typed text and the server's now agree, so it is neither restored nor called outdated, and
  // only the file is left to report.
  server.work = '浇筑'
  expect(await open('1')).toBe('有1个文件没能恢复，请重新添加')
})

test.each([
  { what: 'the same photo', brought: 'blob:1', questions: 0 },
  { what: 'another photo', brought: 'blob:2', questions: 1 },
])('who begins again with $what than the one that waits is asked $questions times', async ({ brought, questions }) => {
  await open()
  type({ photos: [photoOf('blob:1')] })
  endApp()
  created = { photos: [photoOf(brought)] }
  await open()
  expect(openDialog).toHaveBeenCalledTimes(questions)
  // The dialog is answered with false, so the kept photo stays in the record in both rows. The
  // other one that was brought along isn't lost but goes into the album, hence one call for one
  // question.
  expect(saveToAlbum).toHaveBeenCalledTimes(questions)
  expect(record.value.photos).toMatchObject([{ fileUrl: 'blob:1' }])
})

/**
 * A timer runs after the promise callbacks that are already waiting, so what follows a settled
 * save is done by then.
 */
const nextTask = () => new Promise((resolve) => setTimeout(resolve))
/**
 * Unlike `endApp` alone, the screen is really hidden here, and stays so while an answer comes in.
 */
function putAway() {
  Object.assign(screen, { hidden: true })
  endApp()
}
// The columns are the interruption, what should be left, how it is brought about, what is typed
// before the save and after it, and the notice at the next opening.
test.each([
  ['a notice has taken the page', 'a photo that was not sent', followNotice, { photos: [photoOf('blob:1')] }, {}, `${restored}，有1个文件上次未上传成功`],
  ['a notice has taken the page', 'nothing', followNotice, {}, {}, ''],
  ['the phone was put away', 'a photo that was not sent', putAway, { photos: [photoOf('blob:1')] }, {}, `${restored}，有1个文件上次未上传成功`],
  ['the phone was put away', 'what was typed after the tap', putAway, {}, { weather: '雨' }, restored],
  ['the phone was put away', 'nothing', putAway, {}, {}, ''],
])('a save that arrives after %s leaves %s', async (_, __, take, before, after, notice) => {
  await open('1')
  type({ work: '浇筑', ...before })
  let arrive: (value: unknown) => void
  const saved = save(new Promise((resolve) => (arrive = resolve)))
  type(after)
  await take()
  // The answer comes when the page is gone or hidden, and must still take out of the storage what
  // it has confirmed. Otherwise stored work would come back as unsaved.
  arrive!({})
  await saved
  await nextTask()
  Object.assign(server, { work: '浇筑' })
  expect([await open('1'), record.value]).toMatchObject([notice, after])
})

// Once the answer is in, the record has an id: later typing is laid over the stored draft and not
// over a fresh record, and nobody is asked whether it was stored.
test.each([
  ['nothing, though it has a photo', {}, '', {}],
  ['what was typed after the tap', { weather: '雨' }, restored, { logId: '1', weather: '雨' }],
])('a new record whose save arrives after the phone was put away leaves %s', async (_, after, notice, shown) => {
  await open()
  type({ work: '浇筑', photos: [{ fileId: '7', fileUrl: '/7' }] })
  let arrive: (value: unknown) => void
  const saved = save(new Promise((resolve) => (arrive = resolve)))
  type(after)
  putAway()
  arrive!({})
  await saved
  await nextTask()
  expect([await open(), record.value]).toMatchObject([notice, shown])
  expect(openDialog).not.toHaveBeenCalled()
})

test('a new record that went out after the phone was put away comes back with a word of that, if the phone ends the app before the answer', async () => {
  await open()
  type({ work: '浇筑' })
  putAway()
  // Never answered. The storage was written before the save went out, so the sending has to be
  // noted there as well for the next start to warn of a second record.
  void save(new Promise(() => {}))
  expect(await open()).toBe('已恢复上次的内容，可能已保存或提交，请先到列表查看')
})

test('a line that was stored, but could not be read again, does not come back without its id', async () => {
  await open('1')
  type({ teams: [{ name: '钢筋班', photos: [photoOf('blob:1')] }] })
  await save(Promise.resolve())
  // The save succeeded but the record wasn't read again, so the form's team still has no `teamId`.
  // Laid over the stored line, it would take the id 7 away, which is why the work counts as
  // outdated.
  leave()
  server.teams = [{ teamId: '7', name: '钢筋班' }]
  expect(await open('1')).toBe(outdated)
  expect(record.value.teams).toMatchObject([{ teamId: '7' }])
  await vi.waitFor(() => expect(kept.notice.value).toBe(`${outdated}，有1张照片已存入手机相册`))
})

test('who goes back while his work is looked for is asked nothing', async () => {
  await open()
  type({ work: '浇筑' })
  // A save without an answer makes the next opening ask a question. Leaving during the search has
  // to prevent just that.
  await expect(save(lost())).rejects.toThrow()
  endApp()
  enter()
  const found = kept.find(false)
  leave()
  expect(await found).toBeUndefined()
  await open()
  await save(Promise.resolve())
  type({ work: '拆模' })
  endApp()
  // The opening before this asked its question rightly, so that call is cleared and only what
  // follows is counted.
  vi.mocked(openDialog).mockClear()
  enter()
  const draft = kept.draft(refused)
  leave()
  // The failure still reaches the caller, though the form has been left.
  await expect(draft).rejects.toThrow()
  expect(openDialog).not.toHaveBeenCalled()
})

test.each([
  ['pointerdown', false],
  ['keydown', false],
  ['click', true],
  ['input', true],
])('what a form fills in by itself after a %s counts as its user’s: %s', async (event, isWork) => {
  await open('1')
  screen.dispatchEvent(new Event(event))
  // Set directly and not through `type`, so the event above is the only sign of a user.
  record.value.weather = '雨'
  endApp()
  expect(Boolean(lastKept())).toBe(isWork)
})

test('nothing is left of what its user takes back, or of what the form proposes late', async () => {
  await open('1')
  type({ work: '浇筑' })
  endApp()
  type({ work: server.work, weather: '雪' })
  kept.propose('weather')
  // The first `endApp` has stored work. This one has to remove it again, as the text is back at
  // the server's and the weather now counts as proposed.
  endApp()
  expect(lastKept()).toBeUndefined()
})

// The number says how often he is asked. It is 0 also where going back loses nothing: an unsent
// photo and a save without an answer stay kept.
test.each<[string, () => unknown, number, Log?]>([
  ['has typed', () => type({ work: '浇筑' }), 1],
  ['has taken a photo that has arrived', () => type({ photos: [{ fileId: '7', fileUrl: '' }] }), 1],
  ['has only looked', () => type({}), 0],
  ['has a photo that another page has handed over', () => type({}), 0, { photos: [{ fileId: '7', fileUrl: '' }] }],
  ['finds something proposed', () => [type({}), (record.value.weather = '雨'), kept.propose('weather')], 0],
  ['finds something filled in late', () => [type({}), kept.fillIn(() => (record.value.weather = '雨'))], 0],
  ['has typed where something is filled in late', () => [type({ work: '浇筑' }), kept.fillIn(() => (record.value.work += '，雨'))], 1],
  ['has a photo that is not sent yet', () => type({ work: '浇筑', photos: [photoOf('blob:1')] }), 0],
  ['has had no answer', () => (type({ work: '浇筑' }), expect(save(lost())).rejects.toThrow()), 0],
  ['has saved', () => (type({ work: '浇筑' }), save(Promise.resolve())), 0],
])('who goes back and %s: is he asked?', async (_, work, questions, brought) => {
  Object.assign(created, brought)
  await open()
  await work()
  const left = vi.fn()
  // True means that the handler has taken the press and the page stays for now. With false the
  // page goes back by itself, so `left` is never called.
  expect(phone.pressBack(left)).toBe(questions > 0)
  expect(chooseAction).toHaveBeenCalledTimes(questions)
  // He stays at first.
  await nextTask()
  expect(left).not.toHaveBeenCalled()
  // Choosing 1 is to leave. The second press then calls `left` once where there was a question.
  vi.mocked(chooseAction).mockResolvedValue(1)
  phone.pressBack(left)
  await vi.waitFor(() => expect(left).toHaveBeenCalledTimes(questions))
})

test.each([
  ['keeps it until the next time', 0, restored, '浇筑'],
  ['gives it up', 1, '', '绑扎钢筋'],
])('who goes back from what he has typed into a stored record %s', async (_, choice, notice, work) => {
  await open('1')
  type({ work: '浇筑' })
  vi.mocked(chooseAction).mockResolvedValue(choice)
  phone.pressBack(leave)
  await nextTask()
  // Whichever he chose, no start leads back to the form. What he kept shows only when he opens the
  // record again.
  expect(lastKept()).toBeUndefined()
  expect([await open('1'), record.value.work]).toEqual([notice, work])
})

test('a record that is read again is nobody’s work before the form shows it', async () => {
  await open('1')
  type({})
  // `begin` isn't called after this, so the new weather, which differs from what was shown, must
  // not be stored as typed.
  take(asked({ weather: '雨' }))
  endApp()
  expect(lastKept()).toBeUndefined()
})

test('a photo that arrives after its record was read again is still its user’s work', async () => {
  await open('1')
  type({ photos: [photoOf('blob:1')] })
  const { photos } = record.value
  take(asked())
  record.value.photos = photos
  kept.begin(undefined)
  // The upload has finished and put the stored file in place of the unsent one. The server's
  // record doesn't have it yet, so it still has to be kept.
  record.value.photos = [{ fileId: '7', fileUrl: '/7' }]
  endApp()
  expect([await open('1'), record.value.photos]).toEqual([restored, [{ fileId: '7', fileUrl: '/7' }]])
})

test('no start leads back to a form that was left before it was there, and its work waits', async () => {
  await open('1')
  type({ work: '浇筑' })
  endApp()
  expect(lastKept()?.page?.query).toEqual({ id: '1' })
  // Entered without `begin`, as when its record is still loading. Neither the end of the app nor a
  // notice may then replace what was kept before.
  enter('1')
  endApp()
  await followNotice()
  expect(lastKept()?.page?.query).toEqual({ id: '1' })
  enter('1')
  leave()
  expect(lastKept()).toBeUndefined()
  expect([await open('1'), record.value.work]).toEqual([restored, '浇筑'])
})

test('a save stores what was sent, and not what is typed meanwhile', async () => {
  await open()
  type({ work: '浇筑' })
  await save(Promise.resolve())
  expect(kept.hasWork()).toBe(false)
  endApp()
  expect(await open()).toBe('')
  type({ work: '浇筑' })
  const saved = save(Promise.resolve())
  // Typed before the answer is handled, so it wasn't part of what was sent and remains work after
  // the save.
  type({ work: '浇筑、养护' })
  await saved
  expect(kept.hasWork()).toBe(true)
  endApp()
  // A new record that was saved comes back as its stored draft.
  expect([await open(), record.value]).toEqual([restored, { ...server, work: '浇筑、养护' }])
  await save(Promise.resolve())
  expect(kept.notice.value).toBe('')
})

test('a record that was sent leaves nothing, though the phone had been put away before', async () => {
  await open()
  type({ work: '浇筑', photos: [photoOf('blob:1')] })
  endApp()
  record.value.photos = []
  await save(Promise.resolve())
  // Ends the keeping for this form: even what is typed afterwards isn't stored, and the copy from
  // before the save is gone.
  kept.forget()
  type({ work: '浇筑、养护' })
  endApp()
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
  // In the last row both saves run. The refusal of the second says nothing about whether the first
  // arrived, so the doubt remains.
  if (what !== 'lost') await expect(save(refused())).rejects.toThrow()
  // Who goes back may think that it is stored.
  what === 'refused' ? endApp() : leave()
  expect([await open(), record.value.work]).toEqual([notice, '浇筑'])
  expect(openDialog).toHaveBeenCalledTimes(questions)
  expect(kept.isUnanswered()).toBe(questions > 0)
})

test('who gives up a new record reads nothing of its photo, which the phone has lost', async () => {
  await open()
  type({ photos: [photoOf('')] })
  await expect(save(lost())).rejects.toThrow()
  endApp()
  // True gives the kept record up, so the form starts afresh, without a word about the lost file.
  vi.mocked(openDialog).mockResolvedValue(true)
  expect([await open(), record.value]).toEqual(['', { weather: '晴' }])
  // As when the form had failed to open, and is tried once more.
  await kept.find(false)
  expect(openDialog).toHaveBeenCalledTimes(1)
})

test('a send without an answer has arrived when any field has changed, and only then', async () => {
  await open('1')
  type({ work: '浇筑' })
  // Nothing has been sent yet, so a change on the server can't be the trace of a save.
  expect(kept.hasGoneOn(asked({ weather: '雨' }))).toBe(false)
  await expect(save(lost())).rejects.toThrow()
  expect(kept.hasGoneOn(asked())).toBe(false)
  expect(kept.hasGoneOn(asked({ weather: '雨' }))).toBe(true)
  expect(kept.hasGoneOn(asked({ step: 'audit' }))).toBe(true)
})

test('a photo that was never sent outlives the way back', async () => {
  await open('1')
  const photo = photoOf('blob:1')
  type({ photos: [photo] })
  // Leaves at once, past the question that pressing back may ask. The photo has to be kept even
  // so, and returns marked as failed.
  leave()
  expect(await open('1')).toBe(`${restored}，有1个文件上次未上传成功`)
  expect(record.value.photos).toMatchObject([{ fileUrl: 'blob:1', unsent: 'failed' }])
})
