/** A value, or what it is for the record at hand. */
export type Setting<T, Given extends unknown[]> = T | ((...given: Given) => T)

export const settingOf = <T, Given extends unknown[]>(setting: Setting<T, Given>, ...given: Given) =>
  typeof setting === 'function' ? (setting as (...given: Given) => T)(...given) : setting
