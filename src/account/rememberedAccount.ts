import { readStorage, removeStorage, writeStorage, isSecure } from '@/platform/storage'

/** The account of the last sign-in, for the sign-in page. Its password rests only in a phone's secure store. */
export function rememberAccount(userName: string, password: string) {
  writeStorage('userAccount', { userName })
  if (isSecure('userPassword')) writeStorage('userPassword', { userName, password })
}

export function rememberedAccount() {
  const userName = readStorage('userAccount')?.userName ?? ''
  const kept = readStorage('userPassword')
  return { userName, password: kept?.userName === userName ? kept.password : '' }
}

/** After a new password, when the cache is cleared and when the account ends. */
export const forgetPassword = () => removeStorage('userPassword')

export function forgetAccount() {
  removeStorage('userAccount')
  forgetPassword()
}
