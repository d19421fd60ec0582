import '@/styles/base.css'

// Files run side by side, each in a browser profile of its own, by whose cookie the sample server knows whose data are asked for.
document.cookie = `sample=${document.cookie.match(/sample=([^;]+)/)?.[1] ?? Math.random()}`
// The profile has had other files before: their project and typed work would be found again.
localStorage.clear()
// Without its server every test would wait in vain for as long as it may.
if (!(await fetch('/sample/reset', { method: 'POST' })).ok) throw new Error('The sample server does not start')

// What stands in for a transition would take room in rows and columns.
const sheet = new CSSStyleSheet()
sheet.replaceSync(`
  transition-stub { display: contents }
  .hurried { --settle: 0s; --page-settle: 0s }
`)
document.adoptedStyleSheets.push(sheet)

// Tests read faster than people, and a tap that a busy page ends because it was given too early isn't tried again.
// Those of the wait itself take the class away.
document.documentElement.classList.add('hurried')
