import { onScopeDispose } from 'vue'
import { distinctBy } from './core/values'
import type { Ports } from './ports'
import type { FlowReference, GetFlowParams, HandleQuery, OperatedFlowEntry, PanelInputs } from './types'

/** The steps that have been taken in the record's flows: `showFlowList` of the state. */
export function useSteps(state: HandleQuery, inputs: PanelInputs, { api, onUrged }: Ports, tell?: (steps: OperatedFlowEntry[]) => void) {
  let flows: FlowReference[] = []
  let request = 0
  let hasAsked = false

  /** The flows to ask the server for; none when the form has the steps itself. */
  function flowsToAsk({ formCode = '', businessId = '', flowListParams = inputs.flowListParams }: GetFlowParams): FlowReference[] {
    if (inputs.rootAnonymity) return []
    if (flowListParams?.length) return flowListParams
    const linked = inputs.query?.processMessagesList?.map(({ formCode, businessId }) => ({ formCode, businessId }))
    // A record that was submitted twice has two processes, but one list of steps.
    if (linked?.length) return distinctBy(linked, (flow) => JSON.stringify(flow))
    // `flowList` counts only before the first request: after that it holds what this panel has told the form.
    return formCode && businessId && (hasAsked || !inputs.flowList?.length) ? [{ formCode, businessId }] : []
  }

  async function reload() {
    const current = ++request
    const answers = await Promise.all(flows.map((flow) => api.operated(flow).catch(() => [])))
    if (current !== request) return
    state.showFlowList = flows.length ? answers.flat() : (inputs.flowList ?? [])
    if (!flows.length) return
    hasAsked = true
    tell?.(state.showFlowList)
  }

  async function load(params: GetFlowParams) {
    flows = flowsToAsk(params)
    await reload()
    return state.showFlowList
  }

  const stopListening = onUrged(() => void reload())
  onScopeDispose(() => {
    stopListening()
    request++
  })

  return { load }
}
