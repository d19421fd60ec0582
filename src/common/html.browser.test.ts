import { nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { cleanHtml, useCleanHtml } from './html'

test.each([
  ['<p>通知<script>alert(1)</script></p>', '<p>通知</p>'],
  ['<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
  ['<a href="javascript:alert(1)">看</a>', '<a>看</a>'],
  ['<p style="color: red">红 <b>字</b></p>', '<p style="color: red">红 <b>字</b></p>'],
  [null, ''],
])('%s', async (markup, expected) => expect(await cleanHtml(markup)).toBe(expected))

test('the text follows its source', async () => {
  const source = ref('<b>一</b>')
  const clean = useCleanHtml(() => source.value)
  source.value = '<b onclick="x()">二</b>'
  await nextTick()
  await vi.waitFor(() => expect(clean.value).toBe('<b>二</b>'))
})
