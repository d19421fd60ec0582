import { Capacitor } from '@capacitor/core'

/**
 * Keeps the field that is typed in well above the keyboard. The phone measures a keyboard when it comes up,
 * not when it grows by a line of suggestions or gives way to a taller one.
 */
export function keepFieldInSight() {
  let fullHeight = innerHeight
  function show() {
    fullHeight = Math.max(fullHeight, innerHeight)
    const field = document.activeElement
    if (innerHeight >= fullHeight * 0.8 || !field?.matches('input, textarea, [contenteditable]')) return
    // In the middle of a long text the line that is typed would be out of sight: there the phone follows it by itself.
    if (field.clientHeight < innerHeight / 2) field.scrollIntoView({ block: 'center' })
  }
  addEventListener('resize', show)
  // A field may be focused while the keyboard is up already. Waits a little, since nothing may move under the finger that has just tapped.
  addEventListener('focusin', () => setTimeout(show, 100))

  if (Capacitor.getPlatform() === 'ios') void offerDone()
}

/** Ends the typing and hides the keyboard. A number is the record's only once its field is left. */
export const leaveField = () => (document.activeElement as HTMLElement | null)?.blur()

/** Shows the bar above an iPhone's keyboard: without its button a number pad can't be closed. */
async function offerDone() {
  const { Keyboard } = await import('@capacitor/keyboard')
  await Keyboard.setAccessoryBarVisible({ isVisible: true })
}
