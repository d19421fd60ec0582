import { fail, quietly } from '@/common/request'
import { currentTime } from '@/common/time'
import type { KeptWork } from './keepWork'
import type { Reading } from './reading'
import type { Turns } from './turns'

export interface RereadingOptions<R extends object> {
  /** What of a record tells that somebody has changed it, when not all does. Work that was kept takes the rest from the record as it is `now`. */
  told?: (record: R) => object
  join?: (kept: R, now: R) => unknown
  /** Others work on the record too, and several ways lead to it. Each send looks first at what the server has by now. */
  shared?: {
    /** The id that kept work goes by. */
    by(record: R): unknown
    /** Asked where somebody else has changed what is to be sent: without a yes, his is shown. */
    insists(found: R): unknown
  }
}

export type Rereading = ReturnType<typeof useRereading>

/** The reasons to read a form's record again: others may have gone on with it, or its user himself, on another page or at a PC. */
export function useRereading<R extends object>(
  { record, mode, state, isStored, ask, take }: Reading<R>,
  kept: KeptWork<R>,
  { inTurn, covering }: Turns,
  { shared, isDraft }: Pick<RereadingOptions<R>, 'shared'> & { isDraft(record: R): boolean },
) {
  /** Takes over what has changed, under the work of its user. `has`: what the server has, if his work counts whatever that is. */
  async function catchUp(found: R | undefined, has?: R) {
    if (found && kept.isCurrent(found)) return
    if (has) kept.insist(has)
    kept.putAside()
    await take(found)
  }

  async function readAgain() {
    news = undefined
    try {
      await catchUp(await ask())
    } catch (error) {
      kept.putAside()
      state.value = 'error'
      throw error
    }
  }

  let day = currentTime()
  /** What was read for a user who had gone on with the form meanwhile. */
  let news: R | undefined
  /** For a user who is back after a while. Once he touches the record it stays as he sees it: a photo on its way would miss its line. */
  async function renew() {
    const isIdle = () => isStored.value && state.value === 'done' && kept.isLeftAlone()
    if (!isIdle()) return
    const found = await quietly(ask)
    if (!found) return
    const isSame = kept.isCurrent(found)
    if (!isIdle()) news = isSame === false ? found : undefined
    // On another day it proposes that.
    else if (!isSame || day !== currentTime()) {
      day = currentTime()
      await covering(() => take(found, isSame ? mode.value : undefined))
    }
  }

  /** Before a send: whoever wouldn't know of what has changed sees that, and nothing is sent. */
  async function lookFirst() {
    const asks = isStored.value && (shared || kept.isUnanswered())
    if (!asks && !news) return
    await covering(async () => {
      const found = asks ? await ask() : news
      news = undefined
      if (!found) return
      if (asks && (!kept.hasGoneOn(found) || (await shared?.insists(found)))) return shared && catchUp(found, found)
      const isSubmitted = isDraft(record.value) && !isDraft(found)
      await (asks ? take(found) : catchUp(found))
      fail(isSubmitted ? '记录已提交，请到列表查看' : '记录已有更新，请核对', 3000)
    })
  }

  return {
    /** For a page that is seen again, after another one has worked on the record. What is still being read is new anyway. */
    refresh: async () => void (state.value === 'done' && (await inTurn(() => covering(readAgain)))),
    renew: () => inTurn(renew),
    lookFirst,
  }
}
