/**
 * An entry without a number goes back to the old one. The tap that ended the typing may be one on 保存:
 * it must not store the old number, and cover the refusal with its success. The next tap may.
 */
let isRefused = false

export function refuseEntry() {
  isRefused = true
  for (const event of ['pointerdown', 'keydown']) document.addEventListener(event, () => (isRefused = false), { capture: true, once: true })
}
export const wasEntryRefused = () => isRefused
