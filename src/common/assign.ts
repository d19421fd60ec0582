/** The fields that a record's type names. What a form sends may hold any other too, but a misspelt one would go unnoticed. */
type Named<T> = { [K in keyof T as string extends K ? never : K]?: T[K] }

/** As `Object.assign`, for records: the types refuse a field that is written here and that the record doesn't have, such as one that was renamed. */
export const assign = <T extends object>(target: T, ...changes: (Named<T> | false | '' | undefined)[]): T => Object.assign(target, ...changes)
