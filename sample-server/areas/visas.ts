/*
 * Takes a visa through acceptance, preparation, company approval and handling. Each step has its
 * own save route into the same record, and `changed` works out the numbers for the forms from the
 * node that is waiting. The sample values build on each other, from `accepted` to `handled`, so a
 * row holds what the steps before it filled in.
 */
import * as api from '@/api'
import { jointVenture } from '../data/contracts'
import { waitingNode } from '../flow/engine'
import { approval, area, by, day, pdf, projectOf, records, sent, task, type Body } from '../kit'

const visa = (place: number, visaDetails: string, more: object = {}) => ({
  dataVersion: '2',
  state: '0',
  ...projectOf(place),
  visaDetails,
  professionTypeName: '土建',
  changeConfirmDate: day(-20),
  changeConfirmationFiles: [pdf],
  acceptPersonLiable: '李建军',
  preparedBy: '李建军',
  files: [],
  unionContractStatus: '0',
  unionDetailList: [],
  ...more,
})

const accepted = { acceptDate: day(-6), receivingReportFiles: [pdf] }
const prepared = (applicationVisaAmount: number, applicationVisaConstructionPeriod: number) => ({
  ...{ ...accepted, preparedDate: day(-4), applicationVisaAmount, applicationVisaConstructionPeriod },
})
/**
 * The application is derived from what the company confirms, always 6,420.5 and two days above it:
 * (180_000, 10) gives an application for 186,420.5 and 12 days.
 */
const approved = (companyConfirmAmount: number, companyConfirmConstructionPeriod: number) => ({
  ...prepared(companyConfirmAmount + 6_420.5, companyConfirmConstructionPeriod + 2),
  ...{ companyConfirmAmount, companyConfirmConstructionPeriod },
})
const handled = {
  ...approved(180_000, 10),
  supervisorConfirmAmount: 178_500.3,
  supervisorConfirmConstructionPeriod: 10,
  firstPartyConfirmAmount: 175_000,
  firstPartyConfirmConstructionPeriod: 8,
  visaConfirmationFiles: [pdf],
}

/**
 * Shares go to the members by place. A member without one gets nothing added, so `shared()` lists
 * the members with no amounts.
 */
const shared = (...shares: object[]) => ({
  ...jointVenture,
  unionDetailList: jointVenture.unionDetailList.map((member, place) => ({ ...member, ...shares[place] })),
})
/**
 * The shares of a visa should add up to its totals, as in the last row: 103,500.3 + 75,000 =
 * 178,500.3 audited and 100,000 + 75,000 = 175,000 confirmed, with 6 + 4 = 10 and 5 + 3 = 8 days.
 */
const share = (audited: number, auditedDays: number, confirmed: number, confirmedDays: number) => ({
  supervisorAuditAmount: audited,
  supervisorAuditConstructionPeriod: auditedDays,
  firstAuditAmount: confirmed,
  firstAuditConstructionPeriod: confirmedDays,
})

/**
 * The order counts, since `changed` takes the number of a step from its place here. The save
 * routes repeat these names as text and have to match.
 */
const steps = ['施工验收', '签证编制', '公司审批', '签证办理']

export default area(
  records({
    detail: api.aVisa_detail,
    save: { [api.aVisa_accept]: ['施工验收'], [api.aVisa_pre]: ['签证编制'], [api.aVisa_audit]: ['公司审批'], [api.aVisa_handle]: ['签证办理'] },
    flowCode: 'c_first_party_visa',
    title: ({ visaDetails }) => `甲方签证：${visaDetails}`,
    flow: {
      name: '甲方签证',
      nodes: [
        task(steps[0]!, by.people('李建军')),
        task(steps[1]!, by.people('李建军')),
        approval(steps[2]!, by.people('周明远')),
        task(steps[3]!, by.people('周明远')),
      ],
    },
    /** These forms go by the number of the step, and by the phase that it belongs to. */
    changed(record: Body) {
      // Without a process the record is still a draft and keeps its state.
      if (!record.processInstanceId) return
      const node = waitingNode(record)
      // Counts from 1, so 公司审批 is 3; when no node waits any more, the number is 5.
      const step = node ? steps.indexOf(node) + 1 : steps.length + 1
      // The phases are looked up by that number: step 1 is phase 1, steps 2 and 3 are phase 2,
      // step 4 and the finished 5 are phase 3. Place 0 would only be reached by a node whose name
      // isn't in `steps`.
      Object.assign(record, { state: '1', processNode: String(step), processPhase: String([0, 1, 2, 2, 3, 3][step]) })
    },
    rows: [
      visa(0, '地下室外墙增加防水附加层', { createBy: '李建军' }),
      sent(visa(0, '基坑北侧增设排水沟'), '韩预珍'),
      sent(visa(1, '三层会议室隔墙移位', accepted), '韩预珍', 1),
      sent(visa(0, '因管线迁改，2#楼东侧塔吊基础移位，桩长由 18 m 增至 24 m，并增加钢格构柱及相应的围护措施', prepared(186_420.5, 12)), '韩预珍', 2),
      sent(visa(2, '沿江步道花岗岩面层更换', { ...approved(342_000, 15), ...shared() }), '韩预珍', 3),
      sent(visa(3, '厂房地坪增加耐磨层', { ...approved(96_800, 4), dataVersion: '1' }), '韩预珍', 3),
      sent(visa(2, '雨水口改造', { ...handled, ...shared(share(103_500.3, 6, 100_000, 5), share(75_000, 4, 75_000, 3)) }), '韩预珍', 4),
    ],
  }),
)
