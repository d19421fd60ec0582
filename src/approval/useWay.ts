import { onScopeDispose, shallowRef, toRaw, watch } from 'vue'
import { asFixed, candidatesOf, fillCandidates, named, positionQuery } from './core/people'
import { fieldOf, isDetail } from './core/values'
import type { Ports } from './ports'
import { evaluate, type Process } from './processReader'
import type { FlowNodeRow, HandleQuery, PanelInputs, Person } from './types'

export interface WayEvents {
  /** Texts of the record's field met a condition. */
  conditionChange?(field: string, texts: string[]): void
  outdated(): void
}

/** The panels by the state that they fill, which is all that a footer knows of its panel. */
const panels = new WeakMap<HandleQuery, () => Promise<unknown>>()
/**
 * Brings the way up to date with the record. Whoever sends the record waits for it:
 * the number typed last may call for another approver.
 */
export const renewWay = async (state: HandleQuery) => panels.get(toRaw(state))?.()
export function onRenewWay(state: HandleQuery, renew: () => Promise<unknown>) {
  panels.set(toRaw(state), renew)
  onScopeDispose(() => panels.get(toRaw(state)) === renew && panels.delete(toRaw(state)))
}

/** The way that the record takes through a process, with the people on it: `tableData` of the state. */
export function useWay(state: HandleQuery, inputs: PanelInputs, { api }: Ports, events: WayEvents) {
  const process = shallowRef<Process>()
  const record = () => inputs.query ?? {}
  /** The values that the shown way was chosen by. */
  let chosenBy = ''
  let latest = 0

  /** Whom each row of the process has named last, if anybody. It may leave the way while an amount is typed, and come back. */
  const lastNamed = new Map<string, Person[]>()

  async function show(known: Process) {
    const request = ++latest
    if (process.value !== known) lastNamed.clear()
    for (const { formCode, isSelect, id, users } of state.tableData) if (isSelect && formCode === known.formCode) lastNamed.set(id, users)
    process.value = known
    chosenBy = valuesFor(known)
    const { rows, matched } = evaluate(known, record())
    state.formItemData = matched
    for (const [itemId, texts] of Object.entries(matched)) events.conditionChange?.(known.conditions.fields[itemId]!, texts)
    const ownRows = isDetail(inputs) ? asFixed(rows) : await Promise.all(rows.map((row) => withCandidates(withLatestChoice(row))))
    if (request !== latest || process.value !== known) return
    state.tableData = [...state.tableData.filter(({ formCode }) => formCode !== known.formCode), ...ownRows]
  }

  /** Whoever was named in place of an earlier choice stays in that place, and so does nobody: the former would come back unseen. */
  function withLatestChoice(row: FlowNodeRow) {
    const users = row.isSelect && row.userId ? lastNamed.get(row.id) : undefined
    return users ? { ...row, ...named(users) } : row
  }

  let everyone: Promise<Person[]> | undefined
  async function withCandidates(row: FlowNodeRow) {
    const range = candidatesOf(row)
    if (!range) return row
    try {
      return fillCandidates(row, await (range === 'holders' ? api.holders(positionQuery(row, record(), inputs)) : (everyone ??= api.everyone())))
    } catch {
      everyone = undefined
      return row
    }
  }

  /** The record's project and department, among whose people the approvers are. */
  function place() {
    const { engineeringProp = 'engineeringId', deptProp = '' } = inputs
    return [engineeringProp, deptProp].map((field) => record()[field])
  }

  function valuesFor({ definition: { formItems = [] } }: Process) {
    const conditionFields = formItems.filter(({ keyType }) => keyType?.includes('condition')).map(fieldOf)
    return JSON.stringify([...conditionFields.map((field) => record()[field]), ...place()])
  }

  const valuesNow = () => process.value && !isDetail(inputs) && valuesFor(process.value)
  /** The record has changed so that it may take another way. */
  function isOutdated() {
    const values = valuesNow()
    return Boolean(values) && values !== chosenBy
  }
  let timer: ReturnType<typeof setTimeout> | undefined
  watch(valuesNow, () => {
    // While somebody types, the way is chosen anew every half second, not at each key.
    timer ??= setTimeout(() => {
      timer = undefined
      if (isOutdated()) events.outdated()
    }, 500)
  })
  onScopeDispose(() => {
    clearTimeout(timer)
    process.value = undefined
  })

  // Rows of other processes may have the same ids, but nobody is chosen for them.
  const rowToChoose = (id: string) => state.tableData.find((row) => row.isSelect && row.id === id)

  /** What the picker needs to offer people for a row. */
  function pickerFor(id: string) {
    const row = rowToChoose(id)
    if (!row) return
    const isDept = candidatesOf(row) === 'holders'
    return { multiple: row.multiple, selected: row.userId, isDept, params: isDept ? positionQuery(row, record(), inputs) : { type: 'user' } }
  }

  /** Under the open picker the record may have left the row's way. */
  function choose(id: string, people: Person[]) {
    const row = rowToChoose(id)
    if (row) Object.assign(row, named(people), { type: people.map(({ type }) => type).join() })
  }

  return { process, show, isOutdated, place, pickerFor, choose }
}
