import { loginOut as path } from '@/api/user'
import { setBadge } from '@/platform/badge'
import { restartAt } from '@/platform/pages'
import { removeStorage } from '@/platform/storage'
import { store } from '@/store'
import { post } from './request'

let running: Promise<void> | undefined

/** Ends the sign-in on the phone, whatever the server says, and restarts at the login page. */
export const loginOut = () => (running ??= logOutOnce().finally(() => (running = undefined)))

async function logOutOnce() {
  const { userId } = store.user
  // Nobody should have to wait for a poor network to get out.
  if (userId) await post(path, { userId }, false, {}, 5000).catch(() => {})
  removeStorage('user')
  removeStorage('engineerInfo')
  store.user = {}
  store.engineerInfo = {}
  setBadge(0)
  await new Promise((resolve) => setTimeout(resolve, 600))
  restartAt('/pages/login/login')
}
