import type { Mode } from './modes'

/** A setting of a form: a value, or what it is for the record and its mode. */
export type Told<T, R> = T | ((record: R, mode: Mode) => T)

export const tell = <T, R>(value: Told<T, R>, record: R, mode: Mode) =>
  typeof value === 'function' ? (value as (record: R, mode: Mode) => T)(record, mode) : value
