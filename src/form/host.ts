import { inject, provide, type InjectionKey } from 'vue'

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Gives them a new record: theirs has gone on from the list, or is gone. */
  beginAnew(): unknown
  /** Told in place of leaving the page. */
  done(): unknown
  /** Told what is on its way: before the answer the form doesn't know the id under which its draft is in the list. */
  sends(answer: Promise<unknown>): unknown
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
