/*
 * Clicks the overlay that lies beside a KPopup and expects the slot's text to disappear. The popup
 * only reports the wish to close, and the ref hands it back as `show`.
 */
import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import KPopup from './KPopup.vue'

test('a tap beside a sheet closes it', async () => {
  const show = ref(true)
  render(() => h(KPopup, { show: show.value, 'onUpdate:show': (now: boolean) => (show.value = now) }, () => '单位'))
  await expect.element(page.getByText('单位')).toBeVisible()
  document.querySelector<HTMLElement>('.van-overlay')!.click()
  await expect.element(page.getByText('单位')).not.toBeVisible()
})
