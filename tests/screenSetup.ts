import '@/styles/base.css'

// What stands in for a transition would take room in rows and columns.
const sheet = new CSSStyleSheet()
sheet.replaceSync('transition-stub { display: contents }')
document.adoptedStyleSheets.push(sheet)
