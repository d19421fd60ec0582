import { createApp, h, type Component } from 'vue'
import { interceptBack } from './pages/stack'

/** Draws a component over all pages until it says `done`, with or without a result, or until the user goes back. */
export function showOver<T>(component: Component, props: object = {}): Promise<T | undefined> {
  return new Promise((resolve) => {
    const place = document.body.appendChild(document.createElement('div'))
    const app = createApp(() => h(component, { ...props, onDone: close }))
    const release = interceptBack(() => {
      close()
      return true
    })
    function close(result?: T) {
      release()
      app.unmount()
      place.remove()
      resolve(result)
    }
    app.mount(place)
  })
}
