/*
 * Answers for the to-do list: what waits for a user, agreeing from the list, reading copies and
 * counting what is new. The tasks belong to the flow engine and are looked up afresh for each
 * call; the only state kept here is `told`.
 */
import * as api from '@/api'
import { area, page } from '../kit'
import { handleTask, processes, waitingTasks } from '../flow/engine'
import { findTask, listTodos, pending, readCopies, todoRow } from '../flow/todos'

/** When each user last heard of new items. */
const told = new Map<string, { items: number; urges: number }>()

export default area({
  [api.WAITING_LIST]: (body, { user }) => page(listTodos(user.userId, body), body),
  [api.waitingProcessThing_agree]: ({ id }, { user }) => {
    const { process, taskId } = findTask({ taskId: id })
    handleTask(process, user, { action: 'agree', comment: { text: '同意' } }, { taskId })
  },
  [api.handle]: (_body, { id }) => readCopies([findTask({ handleId: id })]),
  [api.batchHandleCs]: (_body, { user }) => readCopies(pending(user.userId)),
  [api.waitingProcessThing_appGetById]: ({ id }) => todoRow(findTask({ taskId: id })),
  [api.getByBusinessIdAndBusinessCode]: ({ businessId, businessCode }) => {
    const process = processes.find((each) => each.businessId === businessId && each.flow.formCode === businessCode)
    // A waiting task goes first; without one, the last task of the process stands for it. An
    // unknown pair of ids gives undefined.
    const task = process && (waitingTasks(process)[0] ?? process.tasks.at(-1))
    return task && todoRow(task)
  },
  [api.getLatestWaitAndUrgeTotal]: (_body, { user }) => {
    const open = pending(user.userId)
    const now = { items: open.length, urges: open.reduce((sum, { urges }) => sum + urges.length, 0) }
    // The first call compares the counts with themselves and so reports 0. After that only growth
    // counts: from 3 items to 5 gives 2, from 5 to 3 gives 0.
    const before = told.get(user.userId) ?? now
    told.set(user.userId, now)
    return { waitTaskTotal: Math.max(0, now.items - before.items), urgeTaskTotal: Math.max(0, now.urges - before.urges) }
  },
})
