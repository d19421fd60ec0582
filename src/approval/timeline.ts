import { appPorts } from './ports'
import type { OperatedFlowEntry } from './types'

interface FlowOfRecord {
  businessId?: string
  /** The flow code. */
  tableName?: string
}

/** The steps of a record's flow and, where a page names a second one, those of that behind them. */
export async function readTimeline(first: FlowOfRecord, second: FlowOfRecord = {}): Promise<OperatedFlowEntry[]> {
  const { api } = appPorts
  if (!first.businessId) return []
  const steps = await api.steps(first)
  return second.businessId ? [...steps, ...(await api.steps(second))] : steps
}
