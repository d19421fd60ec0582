/*
 * Runs inspections through a flow of two steps: the responsible people reply to the findings, then
 * the inspector reviews the replies. The records helper stores the inspections and drives the
 * flow, while the handlers here wrap its detail and save. Reading translates the flow's state into
 * the simpler status that the callers use, and saving turns an approval with failed findings into
 * a return to the first step. All of them work on the same rows.
 */
import * as api from '@/api'
import { approval, area, by, day, defineFlow, ids, matches, newId, page, person, photo, projects, records, sent, task, type Body, type Handler } from '../kit'

const [project] = projects
const flowCode = 'e_inspection_rectification_charge'

defineFlow(flowCode, {
  name: '月检整改',
  nodes: [task('整改回复', by.field('responsiblePersonId'), { id: 'reply', mode: 'AND' }), approval('整改复核', by.field('inspectorId'))],
  titles: { responsiblePersonId: '责任人', inspectorId: '检查人员' },
})

const inspector = person('何安平')
/**
 * One id yields all three: "2" gives the project id P2 and the item id I2.
 */
const standard = (inspectionTypeInfoId: string, inspectionProject: string, inspectionItem: string, inspectionContent: string) => ({
  inspectionTypeInfoId,
  inspectionProjectId: `P${inspectionTypeInfoId}`,
  inspectionProject,
  inspectionItemId: `I${inspectionTypeInfoId}`,
  inspectionItem,
  inspectionContent,
})
/**
 * Findings pick a standard by its place here, so a new one belongs at the end.
 */
const standards = [
  standard('1', '脚手架', '立杆基础', '立杆底部应设置垫板和底座，基础平整、夯实、不积水'),
  standard('2', '脚手架', '连墙件', '连墙件应从第一步纵向水平杆处开始设置，间距符合方案'),
  standard('3', '临时用电', '配电箱', '配电箱应符合一机、一闸、一漏、一箱的要求，并上锁'),
  standard('4', '混凝土工程', '外观质量', '不应有露筋、蜂窝、孔洞、夹渣等严重缺陷'),
]

/**
 * The month to search by is cut from today's date, as in 2030-04 from 2030-04-17. Fields in more
 * come last and replace the defaults.
 */
const inspection = (inspectTypeCode: string, inspectTypeName: string, more: Body = {}) => ({
  ...project,
  inspectTypeCode,
  inspectTypeName,
  inspectorName: inspector.nickName,
  inspectorId: inspector.userId,
  planInspectDate: day(1),
  appSearchDate: day().slice(0, 7),
  recoverList: [],
  ...more,
})
const foreman = person('李建军')
/**
 * The place counts from 0, so 1 picks the second standard. The standard's fields are copied into
 * the finding.
 */
const finding = (place: number, problemDescription: string, constructionSite: string, more = {}) => ({
  ...standards[place],
  problemPhotoFileInfoList: [photo],
  problemDescription,
  constructionSite,
  responsiblePersonId: foreman.userId,
  responsiblePersonName: foreman.nickName,
  ...more,
})
/**
 * Makes an inspection that took place today, with five days to put things right. The responsible
 * person is repeated on the inspection itself, because the flow's reply step looks for that field
 * there and not in the findings.
 */
const held = (...recoverList: object[]) => ({
  planInspectDate: day(),
  actualInspectionDate: day(),
  rectificationDeadline: day(5),
  recoverList,
  responsiblePersonId: foreman.userId,
})
/**
 * Added to a finding once its reply is in; the review opinion comes on top of it.
 */
const answered = { rectificationPhotoFileInfoList: [photo] }

const rows: Body[] = [
  inspection('01', '月度安全检查', { createBy: '何安平' }),
  inspection('02', '月度质量检查', { createBy: '何安平' }),
  sent(inspection('01', '月度安全检查', held(finding(1, '三层北侧缺少连墙件两处', '2#楼三层'))), '何安平'),
  sent(inspection('02', '月度质量检查', held(finding(3, '剪力墙根部蜂窝一处', '1#楼二层', answered))), '何安平', 1),
  sent(inspection('03', '季节性检查', held(finding(2, '配电箱未上锁', '地下室入口', { ...answered, reviewOpinion: '合格' }))), '何安平', 2),
]
const type = records({
  detail: api.inspectionRectification_getInspectionRectificationAndRecover,
  save: api.inspectionRectification_addOrUpdateInspectionRectificationAndRecover,
  flowCode,
  title: ({ inspectTypeName }) => `${inspectTypeName}整改`,
  // Gives an id to findings that arrive without one and leaves the others alone, so an id stays
  // the same over later saves.
  changed: ({ recoverList }) => recoverList.forEach((finding: Body) => (finding.id ||= newId())),
  rows,
})
// The flow knows each inspection by an id of its own.
for (const row of rows) row.inspectionRectificationChargeId = newId()

const detail: Handler = ({ id, inspectionRectificationChargeId: chargeId }, call) => {
  // Callers may know an inspection by its own id or by the one the flow uses. Without an id, the
  // charge id is tried against both.
  const found = rows.find((row) => (id ? row.id === id : row.inspectionRectificationChargeId === chargeId || row.id === chargeId))
  // The records handler knows only the record's id, so the row is looked up first. If none is
  // found, the id goes on as it came.
  const record = type[api.inspectionRectification_getInspectionRectificationAndRecover]!({ id: found?.id ?? id }, call) as Body
  // An inspection not yet submitted shows status "0" and a blank flow status; any other shows "1".
  return { ...record, status: record.flowStatus === 'start' ? '0' : '1', flowStatus: record.flowStatus === 'start' ? '' : record.flowStatus }
}
/** What was found not to be right is once more up to those who have to see to it. */
const save: Handler = (body, call) => {
  // A save without flow parameters skips the check and is stored directly.
  const params = body.processParam?.processHandlerParams
  // Only an agreement at the review step counts; the stored row tells the step, not the body.
  if (params?.action === 'agree' && rows.find(({ id }) => id === body.id).flowStatus === 'audit') {
    const failed: Body[] = body.recoverList.filter(({ reviewOpinion }: Body) => reviewOpinion === '不合格')
    // A finding can name several people, so their ids are split apart. If one of three findings
    // failed, only its people are asked again.
    const targetListUserId = failed.flatMap(({ responsiblePersonId }) => ids(responsiblePersonId))
    // Changes the parameters inside the body, so the save below sees a recall to the reply step
    // instead of an agreement.
    if (failed.length) Object.assign(params, { action: 'recall', targetNode: 'reply', targetListUserId })
  }
  return type[api.inspectionRectification_addOrUpdateInspectionRectificationAndRecover]!(body, call)
}
/**
 * "0" is not yet submitted, "2" ended with success, and "1" all between.
 */
const statusOf = ({ flowStatus, endStatus }: Body) => (flowStatus === 'start' ? '0' : endStatus === '1' ? '2' : '1')

export default area(type, {
  [api.inspectionRectification_getInspectionRectificationAndRecover]: detail,
  [api.inspectionRectification_addOrUpdateInspectionRectificationAndRecover]: save,
  [api.inspectionRectification_getInspectionRectificationAndRecoverVoList]: ({
    engineeringId,
    status,
    appSearchDate,
    inspectTypeCode,
    appVagueSearch,
    ...body
  }) =>
    page(
      rows
        .filter((row) => row.engineeringId === engineeringId && statusOf(row) === status && (!appSearchDate || row.appSearchDate === appSearchDate))
        .filter((row) => !inspectTypeCode || row.inspectTypeCode === inspectTypeCode)
        .map((row) => {
          // The list shows one line for an inspection, so its findings are merged: photos are put
          // together, descriptions joined, and each responsible name appears once even if several
          // findings share it. This happens before the search, so a search can hit the merged
          // text.
          const findings: Body[] = row.recoverList
          return {
            ...row,
            status: status === '0' ? '0' : '1',
            flowStatus: status === '0' ? '' : row.flowStatus,
            photoFileInfoList: findings.flatMap(({ problemPhotoFileInfoList }) => problemPhotoFileInfoList ?? []),
            problemDescriptions: findings.map(({ problemDescription }) => problemDescription).join('；'),
            responsiblePersonName: [...new Set(findings.flatMap(({ responsiblePersonName }) => ids(responsiblePersonName)))].join(),
          }
        })
        .filter((row) => matches(row, appVagueSearch)),
      body,
    ),
  [api.companyInspectionTypeInfo_getGroupList]: ({ vagueSearch }) => {
    // Searches before grouping, so a group holds only the standards that match and an empty group
    // doesn't appear. Without a search, the two scaffold standards form one group.
    const found = standards.filter((each) => matches(each, vagueSearch))
    return [...new Set(found.map(({ inspectionProject }) => inspectionProject))].map((inspectionTypeGroupString) => ({
      inspectionTypeGroupString,
      companyInspectionTypeInfoDetailDTOS: found.filter(({ inspectionProject }) => inspectionProject === inspectionTypeGroupString),
    }))
  },
})
