/*
 * Collects suggestions from staff and from people who scan a code, each kind with a flow of its
 * own. The records helper does the storing and the steps; what is added here is the choice of flow
 * and a list of steps in which the sender of an anonymous opinion is masked.
 */
import * as api from '@/api'
import { processesOf } from '../flow/engine'
import { approval, area, by, day, defineFlow, department, person, photo, records, sent, task, workday, type Body } from '../kit'

/**
 * The phone is looked up by name, so createBy has to be a known person. An outsider's name and
 * phone therefore come in through more, which replaces the defaults.
 */
const opinion = (suggestion: string, deptName: string, createBy: string, more: object = {}) => ({
  createBy,
  phone: person(createBy).phoneNumber,
  suggestion,
  belongDeptId: department(deptName).deptId,
  belongDeptName: deptName,
  submitDate: workday(-2),
  isAnonymous: '0',
  isScanCode: '0',
  problemPhotoList: [],
  fileInfoList: [],
  ...more,
})
/**
 * Blanks the name only after the lookup in opinion has used it.
 */
const anonymous = { isAnonymous: '1', createBy: '', phone: '' }

/** Those who open an anonymous opinion don't learn whose it is. */
const stepsOf = (record: Body) =>
  processesOf(record).flatMap(({ entries }) =>
    entries.map((entry) => (record.isAnonymous === '1' && entry.taskKey === 'root' ? { ...entry, handleBy: '***', deptName: '***', handleById: '' } : entry)),
  )

// Staff opinions are approved first and then handled; scanned ones go straight to handling.
defineFlow('a_suggestion_box', { name: '意见箱', nodes: [approval('审核', by.people('周明远')), task('行政办理', by.people('曹行简'))] })
defineFlow('a_suggestion_box_external', { name: '意见箱（扫码）', nodes: [task('处理意见', by.people('周明远'))] })

export default area(
  records({
    list: api.suggestionBox_getDataList,
    detail: api.suggestionBox_getDataInfo,
    save: api.suggestionBox_addOrEdit,
    remove: api.suggestionBox_deleteData,
    id: 'suggestionBoxId',
    // Anything but "1" takes the internal flow, also a missing value.
    flowCode: ({ isScanCode }) => (isScanCode === '1' ? 'a_suggestion_box_external' : 'a_suggestion_box'),
    title: ({ suggestion }) => `意见：${suggestion}`,
    // Masks copies of the entries at each reading; the process itself keeps the real sender.
    view: (record) => ({ operationFlowList: stepsOf(record) }),
    // Only fills a missing date, so later steps don't move the day of submission.
    changed: (record) => void (record.submitDate ??= day()),
    rows: [
      opinion('会议室投影仪常常连不上', '工程管理中心', '周明远'),
      sent(opinion('工地食堂晚餐供应到 19 点，夜班工友吃不上热饭，希望延长到 21 点', '云湖花园项目部', '李建军', { problemPhotoList: [photo, photo] })),
      sent(opinion('加班调休没有兑现', '云湖花园项目部', '李建军', anonymous)),
      sent(opinion('宿舍热水不足', '云湖花园项目部', '李建军', anonymous), '李建军', 2),
      sent(
        opinion('围挡外的人行道有积水，行人只能走机动车道', '行政管理中心', '严文秘', {
          isScanCode: '1',
          createBy: '附近居民',
          phone: '13957108866',
          problemPhotoList: [photo],
        }),
        '严文秘',
      ),
      sent(opinion('夜间施工噪声扰民', '行政管理中心', '严文秘', { ...anonymous, isScanCode: '1' }), '严文秘'),
    ],
  }),
)
