import { inject, provide, type InjectionKey } from 'vue'
import type { Mode } from './modes'

/** Names a record by its own id. */
export interface RecordId {
  /** The field that holds it. */
  key: string
  id: unknown
}

declare module '@/platform/pages' {
  interface PageOperations {
    /** A form above has stored a record. */
    recordStored(record: RecordId): unknown
    /** A row of the page's list has been deleted. */
    recordDeleted(row: object): unknown
  }
}

/** What a page asks of the forms that it holds. */
export interface FormHost {
  /** Shows them in this mode, whatever their record says. */
  readonly mode?: Mode
  /** Told when their record has been stored. */
  saved?(record: RecordId): unknown
  /** Told in place of leaving the page. */
  done?(): unknown
}

const hostKey: InjectionKey<FormHost> = Symbol('form host')
export const provideFormHost = (host: FormHost) => provide(hostKey, host)
export const useFormHost = () => inject(hostKey, undefined)
