/*
 * Answers the steps of a tender, from the preliminary result through application, sign-up, bid
 * documents and opening to the winning notice and the return of the margin. Each save goes through
 * the `changed` that `step` sets up: it notes the record's id in the project and, once the step is
 * through, announces what is due next. The entry in `projects` is the state that the steps share,
 * with the ids, the margin way and the number of documents still due.
 */
import * as api from '@/api'
import { forgetProcesses } from '../flow/engine'
import { announce, begun, reopenWithdrawn } from '../flow/firstStep'
import type { RecordType } from '../records'
import { approval, area, branch, by, day, defineFlow, oneOf, person, records, sent, task, when, workday, type Body, type FlowSettings } from '../kit'
import { projects } from './clients'

const names: Record<string, string> = {
  m_pre_result: '前期结果',
  m_tender_apply: '投标申请',
  m_tender_sign_up: '投标报名',
  m_tender_1: '商务标书',
  m_tender_2: '技术标书',
  m_tender_3: '经济标书',
  m_margin_apply: '保证金申请',
  m_tender_open: '开标信息',
  m_winning_notification: '中标通知书',
  m_margin_return: '保证金返还',
}
const title = (code: string, { projectName }: Body) => `${projectName}${names[code]}`

const clerk = person('谢标书').userId
/** What is due next stands in somebody's to-do list. */
const ask = (code: string, project: Body, handler = clerk) =>
  announce({ code, name: names[code]!, title: title(code, project), businessId: project.projectId, handler })

interface Step extends RecordType {
  id: string
  code: string | ((record: Body) => string)
  /** Where the project holds the record's id, if not under the same name. */
  heldAs?: (record: Body) => string
  /** What is due once the step is through. */
  next?: (record: Body, project: Body) => void
}
/**
 * `code`, `heldAs` and `next` are used up here, and the rest goes on to `records`. Since `...type`
 * stands before `changed`, a step can replace the reply, title and view above it, but its own
 * `changed` is only called from within this one.
 */
const step = ({ code, heldAs, next, ...type }: Step) =>
  records({
    reply: 'record',
    businessId: ({ projectId }) => projectId,
    title: (record) => title(codeOf(code, record), record),
    view: ({ status, taskHandledById }) => ({ status: String(status), nextStepPersonId: taskHandledById }),
    ...type,
    changed(record) {
      // A record must carry the id of a known project, as the next line writes into the entry
      // found.
      const project = projects.find(({ projectId }) => projectId === record.projectId)!
      project[heldAs?.(record) ?? type.id] = record[type.id]
      type.changed?.(record)
      // Status 0, an empty one and a missing one (NaN) all stop here: a draft has its id noted in
      // the project, but begins and announces nothing.
      if (!Number(record.status)) return
      begun(codeOf(code, record), record.projectId, record)
      // A record reopened after a withdrawal asks for the same step again, this time of whoever
      // created it, and leads on to nothing else.
      if (reopenWithdrawn(record)) return ask(codeOf(code, record), project, record.createById)
      // `isThrough` keeps `next` from running again when a finished record changes once more. A
      // step with a flow also waits for endStatus '1', while one without, such as `m_tender_open`,
      // is through with its first submitted save.
      if (record.isThrough || (type.flowCode && record.endStatus !== '1')) return
      record.isThrough = true
      next?.(record, project)
    },
  })
const codeOf = (code: Step['code'], record: Body) => (typeof code === 'function' ? code(record) : code)
const flow = (code: string, approver: string): Pick<RecordType, 'flowCode' | 'flow'> & { code: string } => ({
  code,
  flowCode: code,
  flow: { name: names[code]!, nodes: [approval('总监审批', by.people(approver))] },
})

const kinds = ['commercial', 'technology', 'economic']
/**
 * Goes in the same order as `kinds`, and both are read with the document number less one: 2 gives
 * `isTechnologyBid` and 'technology', which belong to `m_tender_2`.
 */
const isWritten = ['isCommercialBid', 'isTechnologyBid', 'isEconomicBid']
/**
 * The names under `ways` have to match those given to `oneOf` and `branch`. With isComplete '1'
 * the person in `tenderEstablishmentPersonId` writes the document first; any other value goes
 * straight to the approval.
 */
const documentFlow = (code: string): FlowSettings => ({
  name: names[code]!,
  nodes: [
    oneOf(
      '是否转办',
      branch('转办', [when('isComplete', '=', '1')], task('编制标书', by.field('tenderEstablishmentPersonId'), { phase: 'start' })),
      branch('不转办', []),
    ),
    approval('经营总监审批', by.people('戚经纬')),
    task('标书盖章', by.people('严文秘'), { phase: 'confirm' }),
  ],
  titles: { tenderEstablishmentPersonId: '标书编制人' },
  ways: { 是否转办: ({ isComplete }) => (isComplete === '1' ? '转办' : '不转办') },
})
// Defined ahead, because the document step below gives only a `flowCode` that depends on the
// record, and no `flow`.
for (const code of ['m_tender_1', 'm_tender_2', 'm_tender_3']) defineFlow(code, documentFlow(code))

const of = (place: number, more: object = {}) => {
  const { projectId, projectName, projectCode } = projects[place]!
  return { projectId, projectName, projectCode, createBy: '谢标书', fileInfoList: [], ...more }
}
const signedUp = (place: number, more: object) =>
  of(place, {
    createTime: `${workday(-6)} 10:05:00`,
    signUpDate: workday(-6),
    tenderEndDate: day(12),
    bidOpenDate: day(14),
    ...{ isCommercialBid: '0', isTechnologyBid: '1', isEconomicBid: '0' },
    ...{ technologyPersonId: person('冯技明').userId, technologyPersonName: '冯技明', technologyDeadline: day(9) },
    ...{ marginPersonId: clerk, marginPersonName: '谢标书', marginEndDate: day(90) },
    registrationDate: workday(-6),
    ...more,
  })

const results = step({
  ...flow('m_pre_result', '戚经纬'),
  id: 'preResultId',
  detail: api.preResult_detail,
  save: api.preResult_add,
  // Any tenderStatus other than '1' announces nothing, so the chain ends with this record.
  next: ({ tenderStatus }, project) => tenderStatus === '1' && ask('m_tender_apply', project),
  rows: [sent(of(1, { tenderStatus: '1', launchDate: day(-1) }), '谢标书')],
})

ask('m_pre_result', projects[0]!)

export default area(
  results,
  {
    /** Nobody approves that there is nothing to tender for. */
    [api.preResult_add](body, call) {
      // Such a record is saved with status 0, which makes `changed` return before it begins or
      // announces anything. That is why `begun` is called by hand below, and the finished state is
      // put on the record only after the save.
      const isOff = body.tenderStatus === '2' && Number(body.status) === 1 && !body.processParam
      const record = results[api.preResult_add]!(isOff ? { ...body, status: 0 } : body, call) as Body
      if (!isOff) return record
      begun('m_pre_result', body.projectId)
      // Nor does one that has come back wait any longer.
      forgetProcesses(record)
      return Object.assign(record, { status: 1, endStatus: '1', flowStatus: 'over' })
    },
  },
  step({
    ...flow('m_tender_apply', '戚经纬'),
    id: 'tenderApplyId',
    detail: api.bidApply_detail,
    save: api.bidApply_add,
    next: (_, project) => ask('m_tender_sign_up', project),
  }),
  step({
    ...flow('m_tender_sign_up', '戚经纬'),
    id: 'tenderSignUpId',
    detail: api.bidSign_detail,
    save: api.bidSign_add,
    // The margin way is copied to the project because the opening step decides by it and sees only
    // its own record and the project. If only isTechnologyBid is '1', `written` is [2]:
    // `technologyPersonId` is asked for `m_tender_2`, and one document is due. A margin is applied
    // for unless marginWay is '1'.
    next(record, project) {
      project.marginWay = record.marginWay
      const written = [1, 2, 3].filter((kind) => record[isWritten[kind - 1]!] === '1')
      for (const kind of written) ask(`m_tender_${kind}`, project, record[`${kinds[kind - 1]}PersonId`])
      project.documentsDue = written.length
      if (record.marginWay !== '1') ask('m_margin_apply', project, record.marginPersonId)
    },
    rows: [
      sent(signedUp(2, { marginWay: '2', marginMoney: 50 }), '谢标书', 1),
      sent(signedUp(3, { marginWay: '3', marginMoney: 80 }), '谢标书', 1),
      sent(signedUp(4, { marginWay: '1', marginEndDate: null, marginPersonId: '', marginPersonName: '' }), '谢标书', 1),
    ],
  }),
  step({
    code: ({ tenderType }) => `m_tender_${tenderType}`,
    flowCode: ({ tenderType }) => `m_tender_${tenderType}`,
    id: 'tenderId',
    // Gives each document a place of its own in the project: tenderType 3 is held as
    // `economicTenderId`. Under the plain `tenderId` the three would overwrite each other.
    heldAs: ({ tenderType }) => `${kinds[tenderType - 1]}TenderId`,
    detail: api.bidInfo_detail,
    save: api.bidInfo_add,
    // Only the document that brings the count to 0 announces the opening. With two due, the first
    // leaves 1, which is truthy and ends the expression; the second leaves 0, and `ask` runs.
    next: (_, project) => --project.documentsDue || ask('m_tender_open', project),
  }),
  step({
    ...flow('m_margin_apply', '魏金衡'),
    id: 'marginApplyId',
    detail: api.marginApply_detail,
    save: api.marginApply_add,
  }),
  step({
    code: 'm_tender_open',
    id: 'tenderOpenId',
    detail: api.bidOpen_detail,
    save: api.bidOpen_add,
    // The two questions are independent: a margin paid in way '2' is asked back whether the tender
    // was won or not.
    next({ tenderResult }, project) {
      if (tenderResult === '1') ask('m_winning_notification', project)
      if (project.marginWay === '2') ask('m_margin_return', project)
    },
  }),
  step({
    code: 'm_winning_notification',
    id: 'winningNotificationId',
    detail: api.bidNotice_detail,
    save: api.bidNotice_add,
  }),
  step({
    ...flow('m_margin_return', '魏金衡'),
    id: 'marginReturnId',
    detail: api.marginReturn_detail,
    save: api.marginReturn_add,
  }),
)
