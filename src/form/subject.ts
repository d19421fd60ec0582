import { chooseAction } from '@/platform/ui'
import { useFormHost } from './host'

/** What the next record is about, chosen above a saved one. */
let next: unknown

/**
 * What a record is about, where its user picks that: a person, a project, a client. Another one above a saved record may begin the
 * next one: of ten that were written one after the other, only the last was there.
 */
export function useSubject<Subject>(subject: string, record: string) {
  const host = useFormHost()
  const first = next as Subject | undefined
  next = undefined

  /** Whether the record takes another choice. */
  async function takes(choice: Subject) {
    if (!host?.form?.id()) return true
    const way = await chooseAction([`更换${subject}`, `新建一份${record}`], `这份${record}已保存`)
    if (way === 1) await host.beginAnew(() => void (next = choice))
    return way === 0
  }
  /** `first` is what a new record begins with. */
  return { first, takes }
}
