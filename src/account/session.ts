import { noteFormerProject } from '@/common/currentProject'
import { removeNotifications } from '@/platform/push'
import { appLogo, keep, store, type LoginUnit, type User } from '@/store'
import { readMenus } from './menus'

/** Takes over what the server says of a signed-in user: after a sign-in, and after a change of unit or product. */
export function startSession({ menuList, ...answer }: User, unitBelongType: string | undefined, unitList: LoginUnit[] | undefined) {
  const { btnPermissions, reportPerm, appMenuList } = readMenus(menuList)
  // The project that was chosen last belongs to another user or unit, and so does the logo for photos.
  if (answer.userId !== store.user.userId || answer.unitId !== store.user.unitId) {
    noteFormerProject()
    keep('engineerInfo', {})
    keep('cameraLogo', appLogo)
  }
  // What the phone still shows doesn't say whom it was for: a tap would show this user what only the former one may read.
  if (store.user.userId && answer.userId !== store.user.userId) void removeNotifications()
  const { receiverId } = store.payloadInfo
  if (receiverId && receiverId !== answer.userId) keep('payloadInfo', {})
  const { person, user, sysUserJobList, jobList } = answer.userInfo ?? {}
  keep('unitBelongType', unitBelongType || '1')
  keep('user', {
    ...answer,
    appMenuList,
    idCard: person?.idCard,
    phoneNumber: user?.phoneNumber,
    jobName: sysUserJobList?.[0]?.jobName,
    unitList,
  })
  store.jobList = jobList ?? []
  keep('btnPermissions', btnPermissions)
  keep('reportPerm', reportPerm)
}

/** No sign-in with the weak password is left. */
export const mustChangePassword = (weakPassword: number | undefined) => weakPassword === 0
