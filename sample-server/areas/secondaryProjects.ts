/*
 * Serves second-tier projects and looks up the contracts that belong to them. A project goes
 * through one flow to be recorded and through another when its guaranteed profit changes. The
 * proposed profit waits in `tempProfit` until approval copies it over. The area wraps three of the
 * record handlers to convert units and steer the flows.
 */
import * as api from '@/api'
import { clientContracts, secondTierContracts } from '../data/contracts'
import { secondTierProjects } from '../data/secondaryProjects'
import { area, Envelope, matches, page, records, sent, type Body } from '../kit'

const rows: Body[] = secondTierProjects.map((each) => sent(each, '戚经纬', 2))

const secondTier = records({
  list: api.sProjectRecord_page,
  detail: api.sProjectRecord_detail,
  save: api.sProjectRecord_insertUpdate,
  remove: api.sProjectRecord_delete,
  // Depends on the state of the record: once approved, a project takes the flow for profit
  // changes. `title` makes the same distinction.
  flowCode: ({ endStatus }) => (endStatus === '1' ? 's_project_update_profit_record' : 's_project_record'),
  title: ({ projectName, endStatus }) => `${endStatus === '1' ? '保底利润变更' : '工程备案'}：${projectName}`,
  changed(record) {
    if (record.endStatus === '1') record.guaranteedProfit = record.tempProfit
  },
  // A mark set by cancelling takes precedence in the list; without one, the flow's own result
  // shows.
  view: ({ endStatus, listEndStatus }) => ({ listEndStatus: listEndStatus ?? endStatus }),
  rows,
})

/**
 * Kept under their own names because the area below defines handlers on two of these paths, which
 * call the plain ones.
 */
const detail = secondTier[api.sProjectRecord_detail]!
const save = secondTier[api.sProjectRecord_insertUpdate]!
const list = secondTier[api.sProjectRecord_page]!

export default area(secondTier, {
  /** The list has the cost in units of 10,000 yuan, the record in yuan. */
  [api.sProjectRecord_page](body, call) {
    const { fields } = list(body, call) as Envelope
    // Converts copies, so the records stay in yuan: 25,000,000 is listed as 2,500. A missing or
    // zero cost passes through as it is.
    const data = (fields.data as Body[]).map((project) => ({ ...project, projectCost: project.projectCost && project.projectCost / 10_000 }))
    return new Envelope({ ...fields, data })
  },
  /** An approved project goes into a new flow only for its profit. */
  [api.sProjectRecord_insertUpdate]: (body, call) =>
    save(body.processParam?.processHandlerParams && body.flowStatus === 'over' ? { ...body, processParam: undefined } : body, call),
  /** Until its change is approved, a project has two profits. */
  [api.sProjectRecord_profitWaitDetail](body, call) {
    const project = detail(body, call) as Body
    // Shows the proposed profit in the usual field, on a copy, without touching the stored one.
    return { ...project, guaranteedProfit: project.tempProfit }
  },
  // Carries the new figure in `tempProfit`, which `changed` copies to `guaranteedProfit` when the
  // record has been approved.
  [api.sProjectRecord_updateProfit]: (body, call) => save({ ...body, tempProfit: body.guaranteedProfit }, call),
  // Offers approved projects; a filter left empty lets everything through.
  [api.sProjectRecord_selectPage]: ({ companyId, projectId, isBindContract, ...body }) =>
    page(
      rows.filter(
        (each) =>
          each.endStatus === '1' &&
          (!companyId || each.companyId === companyId) &&
          (!projectId || each.id === projectId) &&
          (!isBindContract || each.contractCode) &&
          matches(each, body.vagueSearch),
      ),
      body,
    ),
  // Marks the project for the list alone and leaves `endStatus` as it was.
  [api.sProjectRecord_cancel]: ({ id }) =>
    void Object.assign(
      rows.find((each) => each.id === id)!,
      { listEndStatus: '4' },
    ),
  [api.secondary_contractManagement_listContractCode]: ({ partyId, projectId, ...body }) =>
    page(
      clientContracts.filter((each) => each.projectId === projectId && each.companyId === partyId && matches(each, body.vagueSearch)),
      body,
    ),
  // The code may be that of a project or of a contract. Client contracts are searched first and
  // win if both lists match.
  [api.secondary_contractManagement_getInfoByContractCode]: ({ contractCode }) =>
    [...clientContracts, ...secondTierContracts].find((each) => each.projectCode === contractCode || each.contractCode === contractCode),
})
