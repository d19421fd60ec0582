import { inject, provide, type InjectionKey } from 'vue'

/** A form, as the page sees it that holds it. */
interface HeldForm {
  /** Of its record, once the server has it. */
  id(): unknown
  /** Whether its user would lose something with it, and what gives that up. */
  hasWork(): boolean
  forget(): unknown
  /** Gives its work to the form of the same record that goes by this key. */
  yieldTo(key: string): unknown
}

/** What a page does for the forms that it holds. */
export interface FormHost {
  /** The one that it shows, once that is there. */
  form?: HeldForm
  /** Shows a fresh form in place of this one, which finds what `layOut` has ready for it. Asks first where something isn't saved. */
  beginAnew(layOut?: () => unknown): unknown
  /** The same where nothing is lost: what this one has is kept, or stored. */
  makeWay(): unknown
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
