/*
 * What the oldest web views that the build is made for lack. Phones without Google's shop keep theirs for long.
 */
function fill(target: object, name: string, value: unknown) {
  // Not enumerable: libraries that go through a list with `for … in` would take it for an entry.
  if (!(name in target)) Object.defineProperty(target, name, { value, configurable: true, writable: true })
}

fill(Object, 'hasOwn', (record: object, key: PropertyKey) => Object.prototype.hasOwnProperty.call(record, key))

fill(Array.prototype, 'findLast', function <T>(this: T[], fits: (entry: T, index: number, list: T[]) => unknown) {
  for (let index = this.length - 1; index >= 0; index--) {
    // Read before the test, which may take it out of the list.
    const entry = this[index]!
    if (fits(entry, index, this)) return entry
  }
})

fill(AbortSignal, 'timeout', (duration: number) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('Timed out', 'TimeoutError')), duration)
  return controller.signal
})

/** Without the property Vue would write inert="false", and the styles take any text for a yes. */
if (!('inert' in HTMLElement.prototype))
  Object.defineProperty(HTMLElement.prototype, 'inert', {
    configurable: true,
    get(this: HTMLElement) {
      return this.hasAttribute('inert')
    },
    set(this: HTMLElement, on: boolean) {
      this.toggleAttribute('inert', on)
      const focused = document.activeElement
      if (on && focused instanceof HTMLElement && this.contains(focused)) focused.blur()
    },
  })

export {}
