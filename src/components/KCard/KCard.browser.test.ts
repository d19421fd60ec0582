/*
 * Narrows a card step by step and checks at each width that the second date of a period is never
 * split between two lines. The date is found as a piece of a text node and measured through a DOM
 * range, so the test doesn't depend on the card's markup.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { cardLayout } from './cardLayout'
import KCard from './KCard.vue'

test('a date stays whole, wherever the line ends', () => {
  const layout = cardLayout<{ period: string }>({ content: { list: [{ label: '整改期限', valueProp: 'period' }] } })
  const { container } = render(KCard<{ period: string }>, { props: { layout, row: { period: '2026-12-24 - 2026-12-26' } } })
  const texts = document.createTreeWalker(container, NodeFilter.SHOW_TEXT)
  const date = document.createRange()
  while (!texts.currentNode.nodeValue?.includes('2026-12-26')) texts.nextNode()
  const start = texts.currentNode.nodeValue!.indexOf('2026-12-26')
  date.setStart(texts.currentNode, start)
  date.setEnd(texts.currentNode, start + 10)

  for (let width = 120; width < 320; width += 10) {
    ;(container as HTMLElement).style.width = `${width}px`
    // A range gives a rectangle for each line it touches, so a second one would mean a break
    // inside the date.
    expect(date.getClientRects(), `at ${width}`).toHaveLength(1)
  }
})
