import type { ProcessBody } from '@/approval/types'
import { workFlow } from '@/common/flow'

/** For records without an endpoint of their own, `{ ...handOver }` in the form: the flow alone hears what the handler does. */
export const handOver = {
  body: ({ processParam }: Record<string, unknown>) => processParam as ProcessBody,
  send: (body: object) => workFlow.subFlowCurr(body),
}
