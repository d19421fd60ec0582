export interface Person {
  userId: string
  nickName: string
  /** Relative to the server's base URL. */
  avatar?: string
  personId?: string
  deptId?: string
  deptName?: string
  jobCode?: string
  jobName?: string
  /** Several, joined by commas. */
  jobNames?: string
  checked?: boolean
  // Of people in a project's teams.
  supplierName?: string
  supplierType?: string
  type?: string
  phone?: string
}

/**
 * Someone the user chose. Who was ticked in several places comes once, with the departments and jobs
 * of all of them joined by commas. Ticked departments come as one record, which has no `userId`.
 */
export interface ChosenPerson extends Person {
  deptId: string
  deptName: string
  jobCode: string
  jobName: string
  type: string
  /** The departments above, the top first. */
  parents: { deptId: string; deptName: string }[]
}

/** People as a record names them: ids and names joined by commas. */
export function peopleOf(ids?: string | null, names?: string | null): Person[] {
  const named = names?.split(',') ?? []
  return ids ? ids.split(',').map((userId, place) => ({ userId, nickName: named[place] ?? userId })) : []
}
