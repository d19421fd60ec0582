import { markRaw, shallowReactive, watch, type Component } from 'vue'
import { currentPage, interceptBack } from './pages/stack'

interface Layer {
  key: number
  component: Component
  props: object
  done(result?: unknown): void
}

/** Drawn by `UiHost`: above the pages, below questions and messages. */
export const layers: Layer[] = shallowReactive([])
let lastKey = 0

/** For the area around a sheet: whoever has the screen read out would hear of a button without a name. */
export const noButton: object = { role: undefined, tabindex: undefined }

/** Draws a component over all pages until it says `done`, with or without a result, or until the user goes back or a notice opens another page. */
export function showOver<T>(component: Component, props: object = {}): Promise<T | undefined> {
  return new Promise((resolve) => {
    const layer: Layer = {
      key: ++lastKey,
      component: markRaw(component),
      props,
      done(result) {
        if (!layers.includes(layer)) return
        ends.forEach((end) => end())
        layers.splice(layers.indexOf(layer), 1)
        resolve(result as T | undefined)
      },
    }
    const close = () => {
      layer.done()
      return true
    }
    const ends = [interceptBack(close), watch(currentPage, close)]
    layers.push(layer)
  })
}
