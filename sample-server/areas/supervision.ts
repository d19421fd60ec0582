/*
 * Sets up rectification orders from a supervising firm as one type of inspection. `inspections`
 * builds the handlers from the options, with one flow for the order itself and another for the
 * rectification of its problems. The app's list is then wrapped: the wrapper calls the built
 * handler and turns each flow status into words, while the other handlers go on using the codes.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, Envelope, pdf, projects, sent, task, type Body, type Handler } from '../kit'
import { ordered, problem } from '../data/problems'
import { defineRectification, inspections } from '../inspections'

/**
 * Spread whole into each order, so that the orders all belong to the first project.
 */
const [project] = projects
const name = '监督(监理)整改'

defineFlow('e_supervision_rectification', {
  name,
  nodes: [approval('项目经理审核', by.people('周明远')), task('整改上报', by.initiator, { phase: 'report' })],
})
defineRectification('e_rectification_task_supervision_rectification', name)

/**
 * The number is padded to three digits, so 18 ends in `-018`, after the year taken from today's
 * date. The remaining arguments become the order's problems, and the period for rectifying them
 * ends seven days from today.
 */
const order = (number: number, ...contentList: object[]) => ({
  ...project,
  rectificationSourceCode: '01',
  rectificationSource: '监理单位',
  rectificationCode: `JL-${day().slice(0, 4)}-${String(number).padStart(3, '0')}`,
  rectificationPeriod: day(7),
  deliveryDate: day(-1),
  receiptDate: day(),
  appPunishment: '0',
  whetherRectification: '1',
  punishmentAmount: 0,
  contentList,
})

/**
 * Kept in a constant because the list handler below must call the one that is built here.
 */
const type = inspections({
  name,
  // These orders have no other side, so the record is not looked at.
  side: () => 'safety',
  id: 'rectificationId',
  problems: 'contentList',
  flowCode: () => 'e_supervision_rectification',
  rectification: { flowCode: () => 'e_rectification_task_supervision_rectification', title: '监督（监理）整改-问题整改' },
  title: ({ createBy }) => `${createBy}的${name}`,
  // Lists address a record by `businessId`, which is the `rectificationId` under another name.
  listed: ({ rectificationId: businessId }) => ({ businessId, businessTypeName: name }),
  list: [api.supervisionRectification_appDataList, api.supervisionRectification_appRectificationList, api.supervisionRectification_appPunishmentList],
  detail: api.supervisionRectification_getInfo,
  save: api.supervisionRectification_saveOrUpdateData,
  remove: api.supervisionRectification_deleteData,
  documents: [api.supervisionRectification_getRectificationPDF, api.supervisionRectification_getPunishmentPDF],
  rows: [
    { ...order(18, problem('模板支撑间距过大', { constructionSite: '2#楼四层' })), createBy: '李建军' },
    sent(order(17, problem('外架连墙件缺失', { constructionSite: '1#楼北侧' })), '李建军', 1),
    sent({ ...order(16, problem('楼面钢筋堆放过于集中', { ...ordered('郝铁筋'), constructionSite: '3#楼二层' })), reportFileList: [pdf] }, '李建军', 2),
  ],
})

/**
 * Keyed by the status codes that a row can carry; a code without an entry here would come out as
 * `undefined`.
 */
const texts: Record<string, string> = { start: '待提交', audit: '待审核', report: '待上报', over: '已审核' }
/** The list has the status in words. */
const list: Handler = (body, call) => {
  // Taken from `type` and not from the exported area, so the wrapper reaches the built handler and
  // doesn't call itself.
  const { fields } = type[api.supervisionRectification_appDataList]!(body, call) as Envelope
  // Each row is copied before its status is replaced. Writing the words into the row itself could
  // change the code that the flow goes by.
  return new Envelope({ ...fields, data: (fields.data as Body[]).map((row) => ({ ...row, flowStatus: texts[row.flowStatus], status: '' })) })
}

export default area(type, { [api.supervisionRectification_appDataList]: list })
