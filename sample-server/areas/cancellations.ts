/*
 * Handles requests to cancel the flow of an earlier form, either after an approval of their own or
 * at once. Both ways end in `cancelEarlier`: the `changed` hook calls it once the approval has
 * gone through, and the save endpoint calls it directly when no approval is needed.
 */
import * as api from '@/api'
import { personById } from '../data/people'
import { cancelProcess, processes } from '../flow/engine'
import { area, records, type Body } from '../kit'

/** The flow that a cancellation is about ends with it. */
function cancelEarlier({ preBusinessId, preBusinessCode, createById, reason }: Body) {
  const earlier = processes.filter(({ businessId, flow }) => businessId === preBusinessId && flow.formCode === preBusinessCode)
  // Processes that have already ended keep their outcome.
  for (const process of earlier) if (process.endStatus === '0') cancelProcess(process, personById(createById)!, reason)
}

const cancellations = records({
  detail: api.cancel_detail,
  save: api.cancel_addOrUpdate,
  id: 'cancelId',
  flowCode: ({ preBusinessCode, businessCode }) => `${preBusinessCode}_${businessCode}`,
  title: ({ title }) => title,
  view: ({ preBusinessCode, businessCode }) => ({ cancelBusinessCode: `${preBusinessCode}_${businessCode}`, allowCause: '1' }),
  changed: (record) => {
    if (record.flowStatus === 'over' && record.endStatus === '1') cancelEarlier(record)
  },
})

export default area(cancellations, {
  /** Plans started from others need an approval to be cancelled, the rest only a reason. */
  [api.pre_businessInfo_detail]: ({ preBusinessCode = '', businessCode }) => {
    const allowApprove = preBusinessCode.startsWith('m_variety_fast_plan') ? '1' : '0'
    const codes = { businessModeCode: preBusinessCode, businessPushModeCode: businessCode }
    return { allowCancel: '1', allowApprove, allowCause: '1', isProcess: allowApprove, ...codes }
  },
  [api.cancel_addOrUpdate]: (body, call) => {
    // Anything but '0', a missing value included, takes the way through approval.
    if (body.isProcess !== '0') return cancellations[api.cancel_addOrUpdate]!(body, call)
    // No cancellation record is made on this path to supply `createById`, so the caller's id is
    // put in.
    return cancelEarlier({ ...body, createById: call.user.userId })
  },
})
