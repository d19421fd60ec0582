/** As `Object.assign`, for records: a field that the record doesn't have, such as one that was renamed, is a mistake to the types. */
export const assign = <T extends object>(target: T, ...changes: (Partial<T> | false | '' | undefined)[]): T => Object.assign(target, ...changes)
