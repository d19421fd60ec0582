/*
 * Checks that confirming takes in a number whose field has not lost focus yet.
 */
import { h, ref } from 'vue'
import { expect, test } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-vue'
import { button } from '../../../tests/screen'
import KInput from '../KInput/KInput.vue'
import ContentCustom from './ContentCustom.vue'

test('an amount that is still being typed counts, also on an iPhone, where the tap leaves its field focused', async () => {
  const amount = ref('')
  let confirmed: unknown
  render(() =>
    h(ContentCustom, { show: true, onConfirm: () => (confirmed = amount.value) }, () =>
      h(KInput, { value: amount.value, type: 'number', placeholder: '金额', 'onUpdate:value': (value: unknown) => (amount.value = String(value)) }),
    ),
  )
  await userEvent.fill(document.querySelector('input')!, '1200')
  // Moves no focus.
  ;(button('确定').element() as HTMLElement).click()
  // Read without polling: `onConfirm` copies the amount once, so the typed value must have reached
  // `amount` before it is called.
  expect(confirmed).toBe('1200')
})
