import { inject, provide, type InjectionKey } from 'vue'

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Gives them a new record: theirs has gone on from the list, or is gone. */
  beginAnew(): unknown
  /** Told in place of leaving the page. */
  done(): unknown
  /** What is on its way. Its draft may be in the list before the form knows its id, and would be there without its photos. */
  sending?: Promise<unknown>
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
