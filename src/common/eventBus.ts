import { onUnmounted } from 'vue'

/** Signals between screens that do not hold each other. */
interface Events {
  /** The app came back to the foreground. */
  handleGetNewData: void
  /** An urge has been sent. */
  handleOpinionUrge: void
  /** Rebar was counted: the scanned delivery has changed. */
  handleMaterialSacnData: void
}
type Listener<E extends keyof Events> = (payload: Events[E]) => unknown

const listeners: { [E in keyof Events]?: Listener<E>[] } = {}
const listenersOf = <E extends keyof Events>(event: E) => (listeners[event] ??= []) as Listener<E>[]

export const EventBus = {
  /** Subscribes and returns what ends this one subscription. */
  on<E extends keyof Events>(event: E, listener: Listener<E>) {
    listenersOf(event).push(listener)
    return () => {
      const list = listenersOf(event)
      const index = list.indexOf(listener)
      if (index >= 0) list.splice(index, 1)
    }
  },
  /** Calls every listener in the order of subscription and returns after the last. */
  emit<E extends keyof Events>(event: E, ...payload: Events[E] extends void ? [] : [Events[E]]) {
    for (const listener of [...listenersOf(event)]) listener(payload[0] as Events[E])
  },
}

/** Listens as long as the calling component lives. */
export const useEvent = <E extends keyof Events>(event: E, listener: Listener<E>) => onUnmounted(EventBus.on(event, listener))
