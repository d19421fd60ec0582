import { computed, ref, type Ref } from 'vue'
import type { LetterGroup } from './contacts'

/** Heights that the styles give: known beforehand, so that a letter's place is exact before its people are drawn. */
const rowHeight = 64
const letterHeight = 30
/** What is drawn above the top of the screen, and below it: more than the tallest screen, so that a flick meets rows. */
const above = 600
const below = 1600
/** Scrolling redraws only after so many pixels. */
const step = 200

/** Draws the people near the screen only. One row stands above the first letter. */
export function useLetterWindow(groups: Ref<readonly LetterGroup[]>, scroller: Ref<HTMLElement | null>) {
  const scrolled = ref(0)
  const follow = () => (scrolled.value = Math.floor((scroller.value?.scrollTop ?? 0) / step) * step)

  const sections = computed(() => {
    let next = rowHeight
    return groups.value.map(({ letter, people }) => {
      const top = next
      const height = letterHeight + people.length * rowHeight
      next += height
      const rowAt = (place: number) => Math.max(0, Math.floor((place - top - letterHeight) / rowHeight))
      const first = rowAt(scrolled.value - above)
      const drawn = people.slice(first, rowAt(scrolled.value + below))
      return { letter, top, drawn, height: `${height}px`, skipped: `${first * rowHeight}px` }
    })
  })

  const showLetter = (letter: string) => scroller.value?.scrollTo({ top: sections.value.find((section) => section.letter === letter)?.top })

  return { sections, follow, showLetter }
}
