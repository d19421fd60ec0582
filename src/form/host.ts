import { inject, provide, type InjectionKey } from 'vue'
import type { Mode } from './modes'

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Shows them in this mode, whatever their record says. */
  readonly mode?: Mode
  /** Told when a new record has been saved. */
  saved?(): unknown
  /** Told in place of leaving the page. */
  done?(): unknown
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
