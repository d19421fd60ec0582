/*
 * Narrows a flow's entries to those that wait for others, then turns the chosen people into names
 * to show and tasks to urge.
 */
import type { OperatedFlowEntry } from '../types'
import { distinct } from './values'
import { isWaiting } from './records'

/** The steps that wait for others. */
export const pendingHandlers = (entries: readonly OperatedFlowEntry[], userId?: string) =>
  entries.filter((entry) => isWaiting(entry) && entry.handleById !== userId)

const chosen = (pending: readonly OperatedFlowEntry[], userIds: readonly string[]) => pending.filter(({ handleById = '' }) => userIds.includes(handleById))

/**
 * Somebody with two waiting tasks is named once here but gets two entries from urgeTasks.
 */
export const urgedNames = (pending: readonly OperatedFlowEntry[], userIds: readonly string[]) =>
  distinct(chosen(pending, userIds).map(({ handleBy }) => handleBy)).join()

/** Whoever has two tasks is urged for both. */
export const urgeTasks = (pending: readonly OperatedFlowEntry[], userIds: readonly string[]) =>
  chosen(pending, userIds).map(({ handleById, currentTaskId }) => ({ userId: handleById, taskId: currentTaskId }))
