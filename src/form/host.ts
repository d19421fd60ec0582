import { inject, provide, type InjectionKey } from 'vue'

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Set by the form: there is nothing in it that the server doesn't have. */
  isAllStored?(): boolean
  /** Set by the form: whether its user would lose something with it, and what gives that up. */
  hasWork?(): boolean
  forget?(): unknown
  /** Set by the form: the id of its record, once the server has it. */
  id?(): unknown
  /** Set by the form: gives its work to the form of the same record that goes by this key. */
  yieldTo?(key: string): unknown
  /** Shows a fresh form in place of this one. */
  beginAnew(): unknown
  /** Told by the page's list: a record is gone. */
  removed(row: object): unknown
  /** Told in place of leaving the page. */
  done(): unknown
  /** Hears each send. The page's list waits for its answer: until then the form doesn't know the id of a draft that stands there. */
  sends(answer: Promise<unknown>): unknown
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
