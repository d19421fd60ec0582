/*
 * Checks that the full text can be opened just when it is too long for its place, measured anew
 * when the text changes.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ui } from '@/platform/ui'
import EllipsisView from './EllipsisView.vue'

test('only a long text can be opened, also one that comes later', async () => {
  const opener = page.getByLabelText('查看全文')
  const view = render(EllipsisView, { props: { content: '同意' } })
  // The short text has been measured by then.
  await new Promise((measured) => requestAnimationFrame(() => requestAnimationFrame(measured)))
  await expect.element(opener).not.toBeInTheDocument()

  // 17 characters nine times over make 153, which the two lines below expect whole in the dialog
  // but cut short on the page.
  const content = '同意，浇筑前请复核钢筋保护层厚度。'.repeat(9)
  await view.rerender({ content })
  await userEvent.click(opener)
  expect(ui.dialog?.content).toBe(content)
  expect(document.querySelector('p')!.offsetHeight).toBeLessThan(50)
})
