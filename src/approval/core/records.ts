import type { OperatedFlowEntry, UrgeRecord } from '../types'

/** The step is still to be taken. */
export const isWaiting = ({ nextMark }: OperatedFlowEntry) => String(nextMark) === '1'

/** What came of a step, in the sheet that names its result beside the comment. */
export function outcome(entry: OperatedFlowEntry) {
  if (isWaiting(entry)) return '未处理'
  const { handleResult, opinion } = entry
  return `${handleResult ? `${handleResult}。` : ''}${opinion ?? ''}`
}

export const urgeLine = ({ createBy, createTime, content }: UrgeRecord, index: number) =>
  `${index + 1}、${createBy}：${createTime.slice(0, 10)}, ${content ?? ''}`
