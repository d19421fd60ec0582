import type { ActionKey, HandleQuery, RequiredValues } from '../types'

/** Each check returns what to tell the user, or nothing when all is right. */
type Problem = string | undefined

/** A node whose people the user still has to name. */
export function missingApprover({ tableData, processTabName }: HandleQuery): Problem {
  const row = tableData.find(({ isSelect, userId, data }) => isSelect && !userId && data?.assignedType !== 'FORM_USER' && !data?.nobody?.nobodyFlag)
  return row && `${processTabName || '流程信息'}-${row.title}人员不能为空`
}

/** What an action still needs; a plain submit has none. */
export function missingDetail(state: HandleQuery, action: ActionKey | '', needs: { returnedTo: boolean; files?: boolean }): Problem {
  if (action === 'transfer' && !state.userId) return '转交人不能为空'
  if (action === 'recall' && !state.targetNode) return '退回节点不能为空'
  if (action === 'recall' && needs.returnedTo && !state.targetListUserId?.length) return '被退回人不能为空'
  if (action && action !== 'agree' && !state.opinion) return '处理意见不能为空'
  if (needs.files && !state.files?.length) return '附件不能为空'
}

/** The first field without a value, in a record and then in the rows of a list. */
export function missingValue({ objectRules = {}, objectQuery = {}, arrayRules = {}, arrayQuery = [], arrayTip = '' }: RequiredValues): Problem {
  const missing = (record: object, labels: Record<string, string>) => Object.keys(labels).find((field) => isEmpty(Reflect.get(record, field)))
  const field = missing(objectQuery, objectRules)
  if (field) return `${objectRules[field]}不能为空`
  for (const [index, row] of arrayQuery.entries()) {
    const rowField = missing(row, arrayRules)
    if (rowField) return `${arrayTip}${index + 1}${arrayRules[rowField]}不能为空`
  }
}

const isEmpty = (value: unknown) => !value || (typeof value === 'object' && !Object.keys(value).length)
