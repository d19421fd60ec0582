/*
 * Checks what cleaning leaves of markup, that a cleaned text keeps up with its source, and how
 * markup turns into plain words and back.
 */
import { nextTick, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { cleanHtml, markUp, useCleanHtml, wordsOf } from './html'

// A form and a button leave their words behind, whereas script and style go with their content. In
// the style attribute with position, that alone is dropped; inset remains, written anew as 0px.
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

// A paragraph holding just a break makes one blank line; a break at a paragraph's end adds none.
test.each([
  ['<p style="text-indent: 2em">拟在<b>3#楼</b>增加塔吊。</p>\n<p><br></p>\n<p>费用&lt;5万元<br>工期3天<br></p>', '拟在3#楼增加塔吊。\n\n费用<5万元\n工期3天'],
  ['一<div>二</div><ul><li>三</li><li><p>四</p></li></ul><p>五</p>', '一\n二\n三\n四\n五'],
  ['<p>共两处：</p><ol><li>东侧</li><li>西侧</li></ol>', '共两处：\n1. 东侧\n2. 西侧'],
])('the words of %s', (markup, words) => expect(wordsOf(markup)).toBe(words))

// A typed entity has to come back letter by letter, not as the character it stands for; outer
// spaces and line ends count too.
test.each(['', ' 柱强度<C30，厚度>200 ', '一\n\n&lt;b>二</p>\n ', '\n'])('%j is marked up and read again as it was typed', (text) => {
  expect(wordsOf(markUp(text))).toBe(text)
})
