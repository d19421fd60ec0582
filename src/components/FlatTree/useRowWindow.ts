import { computed, onBeforeUnmount, onMounted, onUpdated, ref, shallowRef, triggerRef, type Ref } from 'vue'

/** Height of a row that hasn't been drawn yet. */
const usual = 44
/** Drawn above and below the screen, so that a quick flick meets rows. */
const margin = 500
/** Scrolling redraws only after so many pixels. */
const step = 200

/** Finds the rows near the screen. They may differ in height, so each is measured once it is drawn in `list`. */
export function useRowWindow<Row extends object>(rows: () => readonly Row[], scroller: Ref<HTMLElement | null>, list: Ref<HTMLElement | null>) {
  const heights = shallowRef(new WeakMap<Row, number>())
  const scrolled = ref(0)
  const screen = ref(800)

  /** Where each row begins and, last, where the list ends. */
  const tops = computed(() => {
    const tops = [0]
    for (const row of rows()) tops.push(tops.at(-1)! + (heights.value.get(row) ?? usual))
    return tops
  })
  // A list that has become shorter is drawn before it is scrolled back.
  const above = computed(() => Math.min(scrolled.value, tops.value.at(-1)! - screen.value))
  const first = computed(() => Math.max(0, tops.value.findIndex((top) => top > above.value - margin) - 1))
  const last = computed(() => {
    const end = tops.value.findIndex((top) => top > above.value + step + screen.value + margin)
    return end < 0 ? rows().length : end
  })
  const drawn = computed(() => rows().slice(first.value, last.value))
  const space = computed(() => ({ height: `${tops.value.at(-1)}px`, paddingTop: `${tops.value[first.value]}px` }))

  function measure() {
    let changed = false
    for (const [index, element] of [...(list.value?.children ?? [])].entries()) {
      const row = drawn.value[index]
      const height = (element as HTMLElement).offsetHeight
      // Nothing has a height while the pop-up around it is closed.
      if (!row || !height || height === (heights.value.get(row) ?? usual)) continue
      heights.value.set(row, height)
      changed = true
    }
    if (changed) triggerRef(heights)
  }

  const follow = () => (scrolled.value = Math.floor((scroller.value?.scrollTop ?? 0) / step) * step)

  /** Scrolls to a row that would be out of sight. */
  function reveal(index: number) {
    const top = tops.value[index] ?? 0
    const height = scroller.value?.clientHeight ?? 0
    if (top > height - usual) scroller.value?.scrollTo({ top: top - height / 2 })
  }

  let width = 0
  const observer = new ResizeObserver(([entry]) => {
    const size = entry!.contentRect
    screen.value = size.height
    // A pop-up that opens again may have lost its scroll position.
    follow()
    if (size.width === width) return
    width = size.width
    heights.value = new WeakMap()
    measure()
  })
  onMounted(() => observer.observe(scroller.value!))
  onBeforeUnmount(() => observer.disconnect())
  onMounted(measure)
  onUpdated(measure)

  return { drawn, space, follow, reveal }
}
