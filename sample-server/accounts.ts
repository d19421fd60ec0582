/**
 * Holds the sample sign-ins: each ties a user name and password to a person by name, and `about`
 * says in words what that person is.
 */
export interface Account {
  userName: string
  password: string
  /** Whose it is. */
  person: string
  about: string
}

/** The accounts that `npm start` prints. */
export const accounts: Account[] = [
  { userName: 'manager', password: 'Sample@123', person: '周明远', about: '工程总监，全部权限' },
  { userName: 'engineer', password: 'Sample@123', person: '李建军', about: '项目部施工员' },
  { userName: 'supplier', password: 'Sample@123', person: '钱多福', about: '供应商' },
  { userName: 'weak', password: '123456', person: '孙小弱', about: '弱密码' },
]
