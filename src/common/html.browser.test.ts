import { nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { cleanHtml, useCleanHtml } from './html'

test.each([
  ['<p>通知<script>alert(1)</script></p>', '<p>通知</p>'],
  ['<img src="a.png" onerror="alert(1)">', '<img src="a.png">'],
  ['<a href="javascript:alert(1)">看</a>', '<a>看</a>'],
  ['<p style="color: red">红 <b>字</b></p>', '<p style="color: red">红 <b>字</b></p>'],
  ['<p>文<style>.k-view { display: none }</style>字</p>', '<p>文字</p>'],
  ['<p class="ui-loading" id="app">盖住</p>', '<p>盖住</p>'],
  ['<p style="color: red; position: fixed; inset: 0">盖住</p>', '<p style="color: red; inset: 0px;">盖住</p>'],
  ['<form action="https://x.cn"><label>密码</label><input type="password"><textarea></textarea><button>登录</button></form>', '<label>密码</label>登录'],
  [null, ''],
])('%s', async (markup, expected) => expect(await cleanHtml(markup)).toBe(expected))

test('the text follows its source', async () => {
  const source = ref('<b>一</b>')
  const clean = useCleanHtml(() => source.value)
  source.value = '<b onclick="x()">二</b>'
  await nextTick()
  await vi.waitFor(() => expect(clean.value).toBe('<b>二</b>'))
})
