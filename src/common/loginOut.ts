import { nextTick } from 'vue'
import { loginOut as path } from '@/api/user'
import { setBadge } from '@/platform/badge'
import { restartAt } from '@/platform/pages'
import { removeNotifications } from '@/platform/push'
import { removeStorage } from '@/platform/storage'
import { loading, openDialog } from '@/platform/ui'
import { keep, store } from '@/store'
import { noteFormerProject } from './currentProject'
import { forgetAllKept, losesKept } from './interruptedForms'
import { inPassing, post } from './request'

let running: Promise<void> | undefined

/**
 * Ends the sign-in on the phone, whatever the server says, and restarts at the login page.
 * Who signs out by choice leaves nothing behind but clock-ins that wait; who is signed out finds again what he was typing, and his project.
 */
export const loginOut = (isChosen = true) => (running ??= logOutOnce(isChosen).finally(() => (running = undefined)))

/** Signs out whoever taps 退出登录, once he has agreed. */
export async function askToLeave() {
  const content = losesKept(store.user.userId) ? '未提交的内容将一并清除，是否退出登录？' : '是否退出登录？'
  if (await openDialog({ title: '通知', content, confirmText: '确认' })) await loading(loginOut(), '正在退出...')
}

async function logOutOnce(isChosen: boolean) {
  const { token, userId } = store.user
  // Nobody should have to wait for a poor network to get out.
  if (token) await inPassing(() => post(path, { userId }, false, {}, 5000))
  removeStorage('user')
  removeStorage('engineerInfo')
  if (isChosen) removeStorage('leftProjects')
  else noteFormerProject()
  store.user = {}
  setBadge(0)
  // They don't say whom they were for: a tap would show the next user of the phone what only this one may read.
  void removeNotifications()
  // An old notice may have been tapped since: the login page would say that another phone has ended this sign-in.
  if (isChosen) keep('isExclusiveLogin', false)
  await new Promise((resolve) => setTimeout(resolve, 600))
  restartAt('/pages/login/login')
  // An open form is kept when its page goes, together with the project that it was filled in for. Only then the project is forgotten.
  await nextTick()
  store.engineerInfo = {}
  if (isChosen) forgetAllKept(userId)
}
