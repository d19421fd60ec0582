import { ref } from 'vue'
import { checkIsHcLogin, listLoginUnitList } from '@/api/user'
import { returnToKept } from '@/common/currentProject'
import { post, type ResponseEnvelope } from '@/common/request'
import { sourceOf } from '@/common/source'
import { openPage, restartAt } from '@/platform/pages'
import { writeStorage } from '@/platform/storage'
import { loading, openDialog, toast } from '@/platform/ui'
import { store, type LoginUnit, type User } from '@/store'
import { mustChangePassword, startSession } from './session'

export interface Credentials {
  userName: string
  password?: string
  /** Only on a phone where the account has signed in before. */
  ignorePassword?: true
  cid?: string
  platform?: string
  ownerUserId?: string
  ownerPhone?: string
}

interface Choice {
  units: LoginUnit[]
  answer(unit: LoginUnit | undefined): void
}

/** Headers of the requests that sign in: the account switch sends them too, and must not send the present session's. */
export const noSession = { ApplyId: '', UnitId: '', ProductId: '', Authorization: '' }

/**
 * The road from an account to a signed-in user, for the sign-in page and the account switch:
 * choose a unit, ask before another phone is signed out, sign in, start anew.
 * Nothing of the present session changes before the last step has succeeded.
 */
export function useSignIn(send: (body: object, source: { Source: string }) => Promise<ResponseEnvelope<User>>) {
  const busy = ref(false)
  /** Units to choose from; `SelectUnit` draws them and answers. */
  const choice = ref<Choice>()

  const choose = (units: LoginUnit[]) =>
    new Promise<LoginUnit | undefined>((answer) => (choice.value = { units, answer })).finally(() => (choice.value = undefined))

  /** `offers` tells which units this road may lead to. */
  async function signIn(account: Credentials, offers: (unit: LoginUnit) => boolean = () => true) {
    if (busy.value) return
    busy.value = true
    let user: User | undefined
    try {
      const { data } = await loading(post<LoginUnit[]>(listLoginUnitList, account, false, noSession))
      const all = Array.isArray(data) ? data : []
      const entered = await settle(account, all.filter(offers))
      if (!entered) return
      user = entered.user
      startSession(
        user,
        entered.unit.unitBelongType,
        all.filter(({ disabled }) => !disabled),
      )
      welcome(user)
      return user
    } finally {
      // A second tap must not sign in again before the page has gone.
      busy.value = Boolean(user)
    }
  }

  /** Has a unit chosen and signs in to it. Who doesn't want to sign out the phone that uses the unit may choose another one. */
  async function settle(account: Credentials, units: LoginUnit[]): Promise<{ user: User; unit: LoginUnit } | undefined> {
    if (!units.length) return void toast('无企业！')
    const only = units.length === 1 && !units[0]!.disabled ? units[0] : undefined
    const unit = only ?? (await choose(units))
    if (!unit) return
    const user = await enter(account, unit)
    return user ? { user, unit } : only ? undefined : settle(account, units)
  }

  async function enter(account: Credentials, unit: LoginUnit) {
    const source = sourceOf(unit.unitBelongType)
    const query = {
      cid: store.systemInfo.cid ?? '',
      platform: store.systemInfo.platform || 'ios',
      ...account,
      unitId: unit.value,
      unitBelongType: unit.unitBelongType,
    }
    const { data: isHc } = await loading(post<boolean>(checkIsHcLogin, query, false, { ...noSession, ...source }))
    const goesOn =
      !isHc ||
      (await openDialog({
        title: '登录提醒',
        content: '账号已在另一台设备上登录，继续登录将使另一台设备下线，是否继续？',
        confirmText: '继续',
      }))
    return goesOn ? (await loading(send({ ...query, isHc }, source))).data : undefined
  }

  return { busy, choice, signIn }
}

/** The sixth sign-in with a weak password leads to its change, the ones before warn of it. Who was filling in a form goes on there. */
function welcome({ weakPassword }: User) {
  toast('登录成功', { icon: 'success' })
  if (Number(weakPassword) > 0) writeStorage('showWeakPassword', true)
  setTimeout(() => {
    if (mustChangePassword(weakPassword)) return restartAt('/pages/passWord/passWord')
    restartAt('/pages/index/index')
    const ended = returnToKept()
    if (ended) openPage(ended.route, ended.query)
  }, 500)
}
