import type { Rules } from '@/common/validate'

export const passwordPolicy = '密码长度必须在8到25个字符之间，必须包括大写英文字母、小写英文字母、特殊字符和阿拉伯数字，特殊字符可以为@、＃、%、*等'

export const strongPassword = /^(?=.*[a-z])(?=.*[A-Z])(?=.*\d)(?=.*[#@$!%*?&])[A-Za-z\d#@$!%*?&]{8,25}$/

/**
 * What the server has of a password that is typed, whether a new one or to sign in: without blanks that were pasted along,
 * and with # for the ＃ of a Chinese keyboard. One that breaks the rule all the same may be older than that, and stays as typed.
 */
export function storedPassword(typed: string) {
  const password = typed.trim()
  const usual = password.normalize('NFKC')
  return strongPassword.test(usual) ? usual : password
}

/** Mobile, landline and service numbers of the mainland, and numbers of Hong Kong, Taiwan and Macau. */
const phoneNumber = new RegExp(
  `^(?:${[
    String.raw`(?:0|\+?86)?1[3-9]\d{9}`,
    String.raw`0\d{2,3}[- ]?[1-9]\d{6,7}`,
    String.raw`[48]00[- ]?[1-9]\d{6}`,
    String.raw`(?:0|\+?852)?\d{8}`,
    String.raw`(?:0|\+?886)?-?09\d{8}`,
    String.raw`(?:0|\+?853)?-?6\d{7}`,
  ].join('|')})$`,
)

/** Rules of the forgotten-password form. */
export const resetRules = (query: { password: string }): Rules => ({
  phoneNumber: [
    { required: true, message: '请输入手机号' },
    { pattern: phoneNumber, message: '手机号码格式不正确' },
  ],
  captcha: [{ required: true, message: '请输入图片验证码' }],
  verificationCode: [{ required: true, message: '请输入短信验证码' }],
  password: [{ required: true, message: '请输入密码' }],
  confirmPassword: [
    { required: true, message: '请再次输入密码' },
    { validator: (_rule, value, report) => report(value === query.password ? undefined : '两次输入密码不一致') },
  ],
})
