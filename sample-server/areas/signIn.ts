/*
 * Handles signing in, switching unit or product, and looking after passwords. Login, account
 * switch and unit switch all end in `enter`, which checks the unit, creates the token and puts
 * together the profile and menus for the app. Changed passwords, sign-in counts and forgotten
 * accounts are held in memory next to the fixed accounts, so they are gone after a restart.
 * Refusals are thrown as `Refusal`, before the handler changes any of that state.
 */
import * as api from '@/api'
import { accounts, type Account } from '../accounts'
import { menusOf } from '../data/menus'
import { organisation, pathUp, person } from '../data/people'
import { unitsOf } from '../data/units'
import { area, Envelope, Refusal, type Body } from '../kit'
import { endSignIns, findAccount, signIn, signInsElsewhere, signOut } from '../signIns'

const changedPasswords = new Map<string, string>()
/** Sign-ins with a weak password; the sixth has to change it. */
const weakSignIns = new Map<string, number>()
/**
 * A changed password takes precedence over the one the account came with, so comparisons have to
 * go through here.
 */
const passwordOf = ({ userName, password }: Account) => changedPasswords.get(userName) ?? password

/**
 * Callers pass a user name or a phone number. An unknown one ends the request with a refusal, so
 * they need not check the result.
 */
function accountOf(name: unknown) {
  const account = findAccount(name)
  if (!account) throw new Refusal('用户不存在')
  return account
}

/**
 * Asks for 8 to 25 characters with a lower-case letter, a capital, a digit and one of the listed
 * signs, and allows no others. 'Abcdef1#' just fits; 'abcdef1#' lacks the capital.
 */
const strong = /^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)(?=.*[#@$!%*?&])[A-Za-z\d#@$!%*?&]{8,25}$/

/** The picture shows these four digits, and the text message says 123456. */
const captcha = '2468'
/**
 * The encoding is needed because a bare # in the colours would end the data and start a fragment.
 */
const captchaPicture = `data:image/svg+xml,${encodeURIComponent(`
  <svg xmlns="http://www.w3.org/2000/svg" width="120" height="40">
    <rect width="120" height="40" fill="#e8eef8"/>
    <text x="20" y="29" font-size="26" letter-spacing="8" fill="#246cec">${captcha}</text>
  </svg>`)}`

function enter(userName: string, { unitId, productId, cid, isHc }: Body) {
  const account = accountOf(userName)
  const units = unitsOf(account.userName)
  // Without a `unitId` the first unit is taken; one that is given but not found is refused and not
  // replaced. Ids may arrive as numbers, hence the conversion.
  const unit = unitId ? units.find(({ value }) => value === String(unitId)) : units[0]
  if (!unit || unit.disabled) throw new Refusal(unit?.extraParams ?? '您没有该企业的权限')
  // The product id is what follows the first hyphen: '3-12' gives '12'. An unknown product falls
  // back to the first one.
  const products = unit.childrenList.map(({ value, label }) => ({ value: value.split('-')[1]!, label }))
  const product = products.find(({ value }) => value === productId) ?? products[0]!
  // Comes after the checks, so a refused entry does not end the sign-ins elsewhere.
  if (isHc) endSignIns(signInsElsewhere({ userName: account.userName, cid }))
  const { userId, nickName, personId, phoneNumber, avatar, jobs } = person(account.person)
  // Several jobs in one department yield one entry. The code below takes the first department and
  // job as given, so a person needs at least one job.
  const departments = [...new Map(jobs.map(({ deptId, deptName }) => [deptId, deptName]))]
  return {
    token: signIn({ userName: account.userName, unitId: unit.value, productId: product.value, cid }),
    userId,
    nickName,
    personId,
    applyId: `apply-${product.value}`,
    unitId: unit.value,
    unitName: unit.label,
    productId: product.value,
    productName: product.label,
    unitBelongType: unit.unitBelongType,
    products,
    ...(!strong.test(passwordOf(account)) && { weakPassword: Math.max(0, 5 - (weakSignIns.get(account.userName) ?? 0)) }),
    menuList: menusOf(account.userName, product.value, unit.unitBelongType),
    conversationId: '',
    userInfo: {
      deptId: departments[0]![0],
      deptName: departments[0]![1],
      deptIdList: departments.map(([deptId]) => deptId),
      deptNameList: departments.map(([, deptName]) => deptName),
      centerName: '工程管理中心',
      jobList: jobs,
      sysUserJobList: jobs,
      person: { idCard: '330106198506150011', avatar, attributionStatus: pathUp(jobs[0]!.deptId).includes(organisation) ? '1' : '2' },
      user: { phoneNumber },
    },
  }
}

/**
 * Without a confirmation the password stands in for it and the comparison passes. Nothing is
 * stored unless both checks pass.
 */
function changePassword(account: Account, { password, confirmPassword = password }: Body) {
  if (!strong.test(password)) throw new Refusal('密码格式不正确')
  if (password !== confirmPassword) throw new Refusal('两次输入密码不一致')
  changedPasswords.set(account.userName, password)
}

/** Accounts that have signed in on a phone, by its push client id. */
const phoneAccounts = accounts.map(({ userName, person: nickName }) => ({ userName, ...person(nickName) }))
/**
 * User names taken off the phone's list of accounts; signing in with the password puts them back.
 */
const forgotten = new Set<string>()

export default area({
  [api.login]: (body) => {
    const account = accountOf(body.userName)
    if (body.password !== passwordOf(account)) throw new Refusal('账号或密码错误')
    forgotten.delete(account.userName)
    // Counts before `enter` reads the number. The first sign-in stores 0 and leaves 5 for a weak
    // password; the sixth stores 5 and leaves 0.
    weakSignIns.set(account.userName, (weakSignIns.get(account.userName) ?? -1) + 1)
    return enter(account.userName, body)
  },
  [api.appSwitchAccount]: (body) => enter(body.userName, body),
  // Unit and product come from the headers, the user and `cid` from the present sign-in. A missing
  // header gives null, and `enter` takes the first.
  [api.switchUnitProduct]: (_body, { signIn: { userName, cid }, headers }) =>
    enter(userName, { unitId: headers.get('UnitId'), productId: headers.get('ProductId'), cid }),
  [api.loginOut]: (_body, { headers }) => signOut(headers),
  [api.checkIsHcLogin]: (body) => signInsElsewhere({ userName: accountOf(body.userName).userName, cid: body.cid }).length > 0,
  [api.listLoginUnitList]: ({ userName }) => unitsOf(accountOf(userName).userName),
  // Unit ids beginning with 2 get the menus of type '2', the rest those of type '1'.
  [api.listByProductId]: ({ productId }, { signIn: { userName, unitId } }) => menusOf(userName, productId, unitId.startsWith('2') ? '2' : '1'),
  // The app has a logo for units without one.
  [api.getUnitInfo]: () => ({ unitLogoWhiteFile: [] }),

  [api.generatorImageCaptchaCode]: () => new Envelope({ msg: captchaPicture }),
  [api.sendVerificationCode]: (body) => {
    // Called for its refusal of unknown numbers; the result is not needed.
    accountOf(body.phoneNumber)
    if (body.captcha !== captcha) throw new Refusal('图片验证码错误')
    return true
  },
  [api.forgetPassword]: (body) => {
    if (body.verificationCode !== '123456') throw new Refusal('短信验证码错误')
    changePassword(accountOf(body.phoneNumber), body)
  },

  // `jobs` is dropped from the reply, and the caller's own `cid` is put on each account.
  [api.clientAccoun_accountList]: ({ cid }) =>
    phoneAccounts.filter(({ userName }) => !forgotten.has(userName)).map(({ jobs: _, ...account }) => ({ ...account, cid })),
  // The app names accounts by phone number, while `forgotten` holds user names, so they are
  // translated here.
  [api.clientAccoun_delete]: ({ accountList }) =>
    phoneAccounts.filter(({ phoneNumber }) => accountList.includes(phoneNumber)).forEach(({ userName }) => forgotten.add(userName)),
  [api.updatePassWord]: (body, { signIn }) => {
    const account = accountOf(signIn.userName)
    if (body.oldPassword !== passwordOf(account)) throw new Refusal('旧密码错误')
    changePassword(account, body)
  },
  [api.logOff]: () => true,
  // As old as any installed app, so that none is asked to update.
  [api.getAppInfo]: () => ({ id: '1', versions: '1', forceUpdate: '0', remark: '优化待办列表\n修复已知问题', file: null }),
})
