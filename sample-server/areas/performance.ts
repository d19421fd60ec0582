/*
 * Provides performance reviews together with the work standards they are scored against. The
 * standards live in one array in memory that the list, search and collect calls all read, so a
 * change to isCollect shows in the next answer. The sample review is built from one of these
 * standards, with its score copied into a deduction line. Reviews go through a single approval and
 * otherwise rely on records, while the remaining calls are answered by small handlers of their
 * own.
 */
import * as api from '@/api'
import { personById } from '../data/people'
import { approval, area, by, day, department, ids, matches, newId, page, paper, person, records, sent, type Body } from '../kit'

/**
 * The category is a string from 0 to 3, so comparisons must be with strings.
 */
interface Standard {
  workStandardId: string
  subitemName: string
  workDescription: string
  /**
   * Null where a standard has no fixed score, as for 成品保护; sums have to allow for it.
   */
  score: number | null
  workStandardCategory: string
  workStandardType: string
  workDutyJobName: string
  /**
   * 0 or 1 as a number, because the standards page sorts by subtracting these values.
   */
  isCollect: number
  fileInfoList: unknown[]
}

/**
 * Ids are made anew each time the module loads, so they should not be written down elsewhere.
 */
const standard = (workStandardCategory: string, workStandardType: string, subitemName: string, workDescription: string, score: number | null): Standard => ({
  workStandardId: newId(),
  subitemName,
  workDescription,
  score,
  workStandardCategory,
  workStandardType,
  workDutyJobName: '施工员、安全员',
  isCollect: 0,
  fileInfoList: [paper(`${subitemName}标准`)],
})

/** By category: 0 deducts, 1 adds, 2 and 3 are red lines. */
const standards = [
  standard('0', '现场管理', '材料堆放', '材料按平面图分类堆放、挂牌，通道畅通', 2),
  standard('0', '现场管理', '临时用电', '配电箱上锁，一机一闸一漏', 1.5),
  standard('0', '现场管理', '成品保护', '已完工序有保护措施', null),
  standard('0', '资料管理', '施工日志', '当日填写，内容与现场一致', 0.5),
  standard('1', '加分项目', '合理化建议', '建议被采纳并产生效益', 3),
  standard('1', '加分项目', '样板工程', '样板获公司表扬', 2),
  standard('2', '安全红线', '高处作业', '高处作业不系安全带', 2),
  standard('3', '安全红线', '动火作业', '动火无审批或无监护', 1.5),
  standard('3', '质量红线', '隐蔽验收', '未经验收进入下道工序', 5),
]

/**
 * Splits the array in two: categories 2 and 3 against 0 and 1.
 */
const isRedLine = ({ workStandardCategory }: Standard) => ['2', '3'].includes(workStandardCategory)
/**
 * The filter shared by the item list and the standards page. standardType 1 gives the red lines,
 * and any other value, or none, gives the rest. Category and search text then narrow that. Type 1
 * with category 3 leaves 动火作业 and 隐蔽验收; type 1 with category 0 leaves nothing.
 */
const asked = ({ standardType, workStandardCategory, vagueSearch }: Body) =>
  standards.filter(
    (each) =>
      isRedLine(each) === (standardType === '1') &&
      (!workStandardCategory || each.workStandardCategory === workStandardCategory) &&
      matches(each, vagueSearch, ['subitemName', 'workDescription']),
  )

/**
 * Copies the score and description of a standard into a review line, so the line keeps its own
 * values. Type 0 marks a deduction from an inspection.
 */
const deduction = (standard: Standard, examinationReasonDemerit: string) => ({
  logType: '0',
  logTypeName: '巡检考核记录',
  examinationTypeName: '日常工作',
  examinationType: '0',
  score: standard.score,
  examinationIndexDescription: standard.workDescription,
  examinationReasonDemerit,
  examinationDutyUserName: '周明远',
})
/**
 * Picks 临时用电 by its position, worth 1.5. Reordering standards would change the sample's reason and
 * score apart from each other.
 */
const deductions = [deduction(standards[1]!, '二级箱未上锁')]
/**
 * Eight characters keep the hyphen after the month, so adding 01 gives its first day.
 */
const month = day().slice(0, 8)
const worker = person('水清源')
/**
 * The candidate's first job supplies department and post, so this person must have at least one.
 * subScore is summed from the lines, with a null score counted as 0, and comes to 1.5 here.
 */
const reviews: Body[] = [
  sent(
    {
      examinationCandidateUser: worker.userId,
      examinationCandidateUserName: worker.nickName,
      examinationDate: `${month}01`,
      source: 1,
      examinationCandidateUserDeptId: worker.jobs[0]!.deptId,
      examinationCandidateUserDept: worker.jobs[0]!.deptName,
      examinationCandidateUserJobId: worker.jobs[0]!.jobId,
      examinationCandidateUserJobName: worker.jobs[0]!.jobName,
      createByDeptId: department('云湖花园项目部').deptId,
      createByDeptName: '云湖花园项目部',
      subScore: deductions.reduce((sum, { score }) => sum + (score ?? 0), 0),
      addScore: 0,
      performanceExaminationLogSubScoreList: deductions,
    },
    '李建军',
  ),
]

export default area(
  records({
    list: api.listPerformanceReview,
    detail: api.getPerformanceReview,
    save: api.saveOrUpdatePerformanceReview,
    remove: api.deletePerformanceReview,
    id: 'performanceReviewId',
    flowCode: 'vora_performance_review',
    flow: { name: '绩效考核', nodes: [approval('质量安全部审批', by.people('何安平'))] },
    view: ({ createTime }) => ({ subTime: createTime }),
    rows: reviews,
    // Gives new lines of both lists an id. Lines that already have one keep it, and a list left
    // out of the record counts as empty.
    changed: ({ performanceExaminationLogSubScoreList: less = [], performanceExaminationLogAddScoreList: more = [] }) =>
      [...less, ...more].forEach((line: Body) => (line.performanceExaminationLogId ||= newId())),
    // Compares by prefix, so a year and month finds all reviews of that month. Without a date
    // every row passes.
    filter: (row, { examinationDate }) => !examinationDate || String(row.examinationDate).startsWith(examinationDate),
  }),
  {
    // An unknown user gets an empty list of jobs, not an error.
    [api.selectUserJobMessage]: ({ userId }) => ({ sysUserJobList: personById(userId)?.jobs ?? [] }),
    // Answers with the same two people for whatever standard is asked about. Ids and names are
    // joined by commas in the same order, so they can be matched by position.
    [api.selectUserPerformanceMessage]: ({ workStandardId }) => {
      const duty = ['周明远', '郑守成'].map(person)
      return {
        examinationIndexId: workStandardId,
        examinationDutyJobName: '项目经理',
        examinationDutyUserId: duty.map(({ userId }) => userId).join(),
        examinationDutyUserName: duty.map(({ nickName }) => nickName).join(),
      }
    },
    // The category may arrive as a number and is made a string before comparing. subitemNames must
    // be an array, since its length is read unguarded; an empty one means no limit. The rest of
    // the body goes to page.
    [api.listWorkStandardNoPerms]: ({ workStandardCategory, workDescription, subitemNames, ...body }) =>
      page(
        standards.filter(
          (each) =>
            each.workStandardCategory === String(workStandardCategory) &&
            matches(each, workDescription, ['workDescription']) &&
            (!subitemNames.length || subitemNames.includes(each.subitemName)),
        ),
        body,
      ),
    [api.voraWorkStandard_subItem_list]: ({ workStandardCategoryList }) =>
      standards.filter((each) => ids(workStandardCategoryList).includes(each.workStandardCategory)).map(({ subitemName }) => ({ subitemName })),
    // The set drops repeated types and keeps the order of first appearance. Without red lines,
    // category or search text, six standards come down to 现场管理, 资料管理 and 加分项目.
    [api.standard_item_list]: (body) =>
      [...new Set(asked(body).map(({ workStandardType }) => workStandardType))].map((workStandardType) => ({
        workStandardType,
        workStandardTypeName: workStandardType,
      })),
    // Puts collected standards first. filter has made a new array, so sorting leaves standards
    // itself in order, and equal ones keep their places.
    [api.standard_page]: (body) =>
      asked(body)
        .filter(({ workStandardType }) => workStandardType === body.workStandardType)
        .sort((one, other) => other.isCollect - one.isCollect),
    // Changes the standard in the shared array. An unknown id matches nothing and passes silently,
    // and void makes the answer empty.
    [api.voraWorkStandard_saveOrUpdateWorkStandard]: ({ workStandardId, isCollect }) =>
      void standards.filter((each) => each.workStandardId === workStandardId).forEach((each) => (each.isCollect = isCollect)),
  },
)
