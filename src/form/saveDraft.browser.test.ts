import { render } from 'vitest-browser-vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, nextTick } from 'vue'
import '@/pageSource'
import type { ResponseEnvelope } from '@/common/request'
import { pages, providePage, restartAt } from '@/platform/pages'
import { useRecordForm, type RecordForm } from './recordForm'

interface Receipt {
  id?: string
  lines: number
}

let form: RecordForm<Receipt>
/** What was sent, each with its answer. */
let sent: { lines: number; status: number; answer: () => void }[]

beforeEach(async () => {
  sent = []
  restartAt('/pages/index/components/QrCodeView')
  const Form = defineComponent(() => {
    form = useRecordForm<Receipt>({
      title: '收料',
      formCode: undefined,
      panel: false,
      idKey: 'id',
      create: () => ({ lines: 0 }),
      mode: () => 'edit',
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
      providePage(pages.at(-1)!)
      return () => h(Form)
    }),
  )
  await vi.waitFor(() => expect(form.state.value).toBe('done'))
})

const told = () => sent.map(({ lines, status }) => [lines, status])
function add() {
  form.record.value.lines++
  void form.saveDraft()
}

test('drafts that are saved on the way wait for what is being sent, and become one', async () => {
  void form.submit(0)
  void form.submit(0)
  await vi.waitFor(() => expect(told()).toEqual([[0, 0]]))
  add()
  add()
  add()
  await nextTick()
  expect(sent).toHaveLength(1)
  sent[0]!.answer()
  await vi.waitFor(() =>
    expect(told()).toEqual([
      [0, 0],
      [3, 0],
    ]),
  )
})

test('a submit makes them needless', async () => {
  void form.submit(1)
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  add()
  sent[0]!.answer()
  await new Promise((resolve) => setTimeout(resolve, 600))
  expect(told()).toEqual([[0, 1]])
})
