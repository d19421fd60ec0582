import { pinyin } from 'pinyin-pro'
import { hasText } from '@/common/options'

export interface Contact {
  personId: string
  nickName?: string
  avatar?: string
  // Not every server sends these with the list.
  phoneNumber?: string
  jobName?: string
  deptName?: string
}

/** How a name is spoken: Zhang, San. Latin letters and digits stand for themselves, other signs are left out. */
function syllables(name: string) {
  const signs = [...name]
  return pinyin(name, { type: 'array', toneType: 'none', surname: 'head', v: true })
    .map((sound, index) => (sound === signs[index] ? sound : sound.charAt(0).toUpperCase() + sound.slice(1)))
    .filter((sound) => /^[a-z\d]/i.test(sound))
}

/** Names stay the same from visit to visit, and a cheap phone takes its time over 5,000 of them. */
const known = new Map<string, { letter: string; spellings: string }>()

function read(name = '') {
  let reading = known.get(name)
  if (!reading) {
    const sounds = syllables(name)
    const initials = sounds.map((sound) => sound[0]).join('')
    const spellings = ['', initials, ...sounds.map((_, index) => sounds.slice(index).join(''))].join(' ').toLowerCase()
    reading = { letter: initials.charAt(0), spellings }
    known.set(name, reading)
  }
  return reading
}

/** No Chinese name begins with I, U or V. Who stands under none of these letters comes last. */
const letters = 'ABCDEFGHJKLMNOPQRSTWXYZ'
const others = '#'

/** People by the first letter of their names, in the order in which they came. */
export function byLetter(people: readonly Contact[]) {
  const groups = new Map([...letters, others].map((letter) => [letter, [] as Contact[]]))
  for (const person of people) (groups.get(read(person.nickName).letter) ?? groups.get(others)!).push(person)
  return [...groups].flatMap(([letter, people]) => (people.length ? { letter, people } : []))
}
export type LetterGroup = ReturnType<typeof byLetter>[number]

/** Finds people by parts of what is known of them, such as 锦绣 安全员, or by how they are spoken: 张三 by "zhangs", "san" and "zs". */
export function finder(text: string) {
  const wanted = text.trim()
  const spelling = ` ${wanted.toLowerCase().replace(/\s/g, '')}`
  const words = wanted.split(/\s+/)
  return ({ nickName, phoneNumber, jobName, deptName }: Contact) =>
    words.every((word) => [nickName, phoneNumber, jobName, deptName].some((field) => hasText(field, word))) || read(nickName).spellings.includes(spelling)
}
