/*
 * Pins the order in which drafts and submits leave a record form, and what happens to input that
 * arrives meanwhile. The form runs without a screen of its own: tests call its methods and change
 * its record directly. Each send lands in `sent` and stays open until the test calls its `answer`,
 * while a reading returns whatever `stored` holds. `beforeEach` builds the form anew and waits for
 * its first reading.
 */
import { render } from 'vitest-browser-vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import { uploadUrl } from '@/api'
import '@/pageSource'
import type { ResponseEnvelope } from '@/common/request'
import { shareOf, unsentFile } from '@/common/unsentFiles'
import { sendFiles } from '@/common/upload'
import { localFile } from '@/platform/files'
import { pages, providePage, restartAt } from '@/platform/pages'
import { removeStorage } from '@/platform/storage'
import type { FileRecord } from '@/store'
import { samplePhoto } from '../../tests/sampleFiles'
import { answerWith, freshServer, release, signIn } from '../../tests/screen'
import { useRecordForm, type RecordForm } from './recordForm'

interface Receipt {
  id?: string
  lines: number
  materials?: { name: string; photos?: FileRecord[] }[]
}

let form: RecordForm<Receipt>
/** What the server tells of it. */
let stored: ResponseEnvelope<Receipt>
/** What was sent, each with its answer. */
let sent: { lines: number; status: number; answer: () => void }[]
/** What the form waits for before it shows a record. */
let opened: (() => Promise<void>) | undefined

beforeEach(async () => {
  sent = []
  opened = undefined
  removeStorage('keptForms')
  stored = { code: 0, data: { id: '1', lines: 0, materials: [{ name: '钢筋' }] } }
  restartAt('/pages/index/components/QrCodeView')
  const Form = defineComponent(() => {
    form = useRecordForm<Receipt>({
      title: '收料',
      formCode: undefined,
      panel: false,
      idKey: 'id',
      create: () => ({ lines: 0 }),
      load: async () => stored,
      mode: () => 'edit',
      // Looks the variable up at each opening, so a test can still set it after the form is made.
      opened: () => opened?.(),
      question: false,
      send: (body) =>
        new Promise<ResponseEnvelope>((resolve) =>
          sent.push({ ...(body as Receipt & { status: number }), answer: () => resolve({ code: 0, data: '1' } as ResponseEnvelope) }),
        ),
    })
    return () => null
  })
  render(
    defineComponent(() => {
      // The form calls `usePage` in its setup, so a component around it provides the page first.
      providePage(pages.at(-1)!)
      return () => h(Form)
    }),
  )
  // Until the state is "done", `submit` returns at once and a draft sends nothing.
  await vi.waitFor(() => expect(form.state.value).toBe('done'))
})

/**
 * Each request as its lines and status, where 1 is a submit and 0 a save.
 */
const told = () => sent.map(({ lines, status }) => [lines, status])
function add() {
  form.record.value.lines++
  void form.saveDraft()
}

test('drafts that are saved on the way wait for what is being sent, and become one', async () => {
  void form.submit(0)
  // Dropped: the first call has already set `busy`, before anything is awaited.
  void form.submit(0)
  await vi.waitFor(() => expect(told()).toEqual([[0, 0]]))
  // The three calls share one waiting draft. Its copy is made when its turn comes, so it holds all
  // three additions: `lines` is 3.
  add()
  add()
  add()
  await nextTick()
  // The first request is still open, so no draft may have left.
  expect(sent).toHaveLength(1)
  sent[0]!.answer()
  await vi.waitFor(() =>
    expect(told()).toEqual([
      [0, 0],
      [3, 0],
    ]),
  )
  sent[1]!.answer()
})

test('a submit makes them needless', async () => {
  void form.submit(1)
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  add()
  sent[0]!.answer()
  // That nothing is sent can't be polled for. 600 ms outlast the 400 ms for which `submit` holds
  // off a second tap.
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(told()).toEqual([[0, 1]])
})

test('a draft that saves itself does not wait for a photo, and its user’s next words are not cut off', async () => {
  await freshServer()
  await signIn('engineer')
  await answerWith(uploadUrl, { held: true })
  form.record.value.materials = [{ name: '钢筋', photos: [unsentFile(localFile(await samplePhoto(), 'photo.jpg'))] }]
  const arrival = sendFiles(form.record.value.materials[0]!.photos!)
  add()
  await vi.waitFor(() => expect(told()).toEqual([[1, 0]]))
  sent[0]!.answer()
  await vi.waitFor(() => expect(form.covered.value).toBe(false))
  // Typed after the save has finished but before the photo is in: the arriving file must not bring
  // back the earlier 1.
  form.record.value.lines = 1.2345
  await release()
  expect(await arrival).toHaveLength(1)
  expect(form.record.value).toMatchObject({ lines: 1.2345, materials: [{ photos: [{ fileUrl: expect.stringMatching(/^\//) }] }] })
})

test('a submit is sent after a draft that began to save itself behind the tap', async () => {
  add()
  await vi.waitFor(() => expect(told()).toEqual([[1, 0]]))
  // A draft leaves `busy` unset, so this tap isn't dropped but queues behind the open request.
  void form.submit(1)
  sent[0]!.answer()
  await vi.waitFor(() =>
    expect(told()).toEqual([
      [1, 0],
      [1, 1],
    ]),
  )
  sent[1]!.answer()
})

test('a photo that arrives while the record is stored and read again is in the record that is shown', async () => {
  await freshServer()
  await signIn('engineer')
  form.record.value.materials = [{ name: '钢筋' }]
  void form.submit(0)
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  // As from the camera, which was open when the draft began to save itself.
  form.record.value.materials[0]!.photos = [unsentFile(localFile(await samplePhoto(), 'photo.jpg'))]
  const { photos } = form.record.value.materials[0]!
  const arrival = sendFiles(photos!)
  await vi.waitFor(() => expect(shareOf(photos![0]!)).toBe(1))
  sent[0]!.answer()
  expect(await arrival).toHaveLength(1)
  // The stored record has the id but no photos, so this needs both the reading and the file that
  // arrived during it.
  expect(form.record.value).toMatchObject({ id: '1', materials: [{ name: '钢筋', photos: [{ fileUrl: expect.stringMatching(/^\//) }] }] })

  // Loaded again while it still opens, the form shows only with the second reading, which would replace what is typed before.
  const open: (() => void)[] = []
  opened = () => new Promise((resolve) => open.push(resolve))
  const former = form.load()
  await vi.waitFor(() => expect(open).toHaveLength(1))
  void form.load()
  open[0]!()
  // The first reading ends while the second still waits in `opened`, so it must not declare the
  // form ready.
  await former
  expect(form.state.value).toBe('loading')
})
