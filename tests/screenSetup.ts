import '@/styles/base.css'

// Files run side by side, each in a browser profile of its own, by whose cookie the sample server knows whose data are asked for.
document.cookie = `sample=${document.cookie.match(/sample=([^;]+)/)?.[1] ?? Math.random()}`
// The profile has had other files before: their project and typed work would be found again.
localStorage.clear()
// Without its server every test would wait in vain for as long as it may.
if (!(await fetch('/sample/reset', { method: 'POST' })).ok) throw new Error('The sample server does not start')

// Vue's test tools draw an element in place of each transition, which would take room in rows and columns.
const sheet = new CSSStyleSheet()
sheet.replaceSync('transition-stub { display: contents }')
document.adoptedStyleSheets.push(sheet)

// Tests tap faster than people read: only the second tap of a `dblClick` is a quick one.
let taps = 0
for (const type of ['click', 'touchend'] as const) {
  addEventListener(type, (tap) => Object.defineProperty(tap, 'timeStamp', { value: (tap.detail > 1 ? taps : ++taps) * 1000 }), true)
}
