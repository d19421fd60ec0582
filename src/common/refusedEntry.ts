import { RequestError } from './request'

/**
 * An entry without a number goes back to the old one. The tap that ended the typing may be one on 保存:
 * it must not store the old number, and cover the refusal with its success. The next tap may.
 */
let isRefused = false

export function refuseEntry() {
  isRefused = true
  for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, () => (isRefused = false), { capture: true, once: true })
}

/** What is still being typed becomes the record's: on an iPhone a tap on a button leaves its field focused. Fails when it holds no number. */
export function endTyping() {
  ;(document.activeElement as HTMLElement | null)?.blur()
  if (isRefused) throw new RequestError('请输入数字')
}
