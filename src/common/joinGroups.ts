/**
 * Joins a telephone or account number that was copied in groups. A group of more than 6 digits is a number of its own: an extension
 * or a second number stays apart.
 */
export function joinGroups(text: string) {
  // An iPhone copies a number with invisible marks around it.
  const number = text.replace(/\p{Cf}/gu, '').trim()
  return /^\+?\d{1,6}(\s+\d{1,6})+$/.test(number) ? number.replace(/\s/g, '') : number
}
