import { leaveField } from '@/platform/keyboard'
import { RequestError } from './request'

/**
 * Whether a number field has just refused what was typed, and shows its old number again. The tap that
 * ended the typing may be one on 保存: it must not store the old number. The next tap may.
 */
let isRefused = false

export function refuseEntry() {
  isRefused = true
  for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, () => (isRefused = false), { capture: true, once: true })
}

/** Puts what is still being typed into the record: on an iPhone a tap on a button leaves its field focused. Fails if it holds no number. */
export function endTyping() {
  leaveField()
  if (isRefused) throw new RequestError('请输入数字')
}
