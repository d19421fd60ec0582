import { inject, provide, type InjectionKey } from 'vue'

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Set by the form: there is nothing in it that the server doesn't have. */
  isStored?(): boolean
  /** Told in place of leaving the page. */
  done(): unknown
  /** Told what is on its way: before the answer the form doesn't know the id under which its draft is in the list. */
  sends(answer: Promise<unknown>): unknown
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
