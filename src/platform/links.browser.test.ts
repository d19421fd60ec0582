import { afterEach, expect, test, vi } from 'vitest'
import { openLink } from './links'
import { ui } from './ui'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['https://example.com/a?b=1', true],
  // An attached page that lies on this phone.
  [`${location.origin}/_capacitor_file_/data/cache/a.html`, false],
  // Android leaves any port of the app's host in the app.
  [`https://${location.hostname}:8443/`, false],
  ['javascript:alert(1)', false],
  ['file:///data/a.html', false],
  ['见附件 1', false],
])('the link %s is followed: %s', (address, follows) => {
  Object.assign(ui, { toast: undefined })
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  openLink(address)
  expect(open.mock.calls).toEqual(follows ? [[address, '_blank', 'noopener']] : [])
  expect(ui.toast?.text).toBe(follows ? undefined : `无法打开链接：${address}`)
})
