const phone = '(1[3-9]\\d{9}|0\\d{9,11}|[48]00\\d{7}|\\d{7,8})'
/** A telephone number with an extension, or with a second one. */
const several = new RegExp(`^${phone}\\s+(\\d{1,5}|${phone})$`)

/** Joins a telephone or account number that was copied in groups, and leaves out the +86 that the contacts put before a mobile one. */
export function joinGroups(text: string) {
  // An iPhone copies a number with invisible marks around it, and some phones write 138-1026-1327.
  const number = text
    .replace(/\p{Cf}/gu, '')
    .trim()
    .replace(/\b(1[3-9]\d)-(\d{4})-(\d{4})$/, '$1$2$3')
  const isOne = /^\+?\d{1,6}(\s+\d{1,6})+$/.test(number) || (/^\+?\d+\s+\d+$/.test(number) && !several.test(number))
  return (isOne ? number.replace(/\s/g, '') : number).replace(/^\+86(?=1[3-9]\d{9}$)/, '')
}
