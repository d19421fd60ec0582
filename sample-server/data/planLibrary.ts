import { day } from '../basics'
import { department, person } from './people'

/** What a project's quick plans can take on, by the kind of plan. A time limit comes as a number or as a text with its unit. */
const library: Readonly<Record<string, readonly [project: string, timeLimit: number | string, dept: string, nodeRequirements: string][]>> = {
  code_01: [
    ['项目部组建', 3, '工程管理中心', '完成项目班子任命'],
    ['施工组织设计编制', '15天', '技术部', '经集团总工程师审批'],
    ['临时设施搭设', '30天', '质量安全部', '满足标准化工地要求'],
    ['项目策划书', '', '工程管理中心', ''],
    ['策划交底', 5, '', '全体管理人员参加'],
  ],
  code_02: [
    ['目标成本测算', '10天', '成本部', '完成目标责任成本书'],
    ['合同交底', 5, '商务管理中心', '项目班子及各部门参加'],
    ['劳务分包招标', '25天', '商务管理中心', '主体结构劳务队伍进场前完成'],
  ],
  code_03: [
    ['主要材料采购计划', '20天', '材料部', '明确进场时间'],
    ['周转材料租赁', '15天', '材料部', '满足地下室施工需要'],
  ],
  code_04: [
    ['项目部组建', '3天', '工程管理中心', '完成项目班子任命'],
    ['人员招聘', '30天', '人力资源管理中心', '主要管理人员到岗'],
    ['项目人员配置策划', '10天', '人力资源管理中心', ''],
  ],
  code_05: [
    ['项目印章刻制', 3, '行政管理中心', '办理公安备案'],
    ['办公区及生活区布置', '15天', '行政管理中心', '满足项目部进场办公'],
  ],
  code_06: [
    ['项目资金计划', '10天', '财务管理中心', '按月编制，经财务总监审批'],
    ['银行账户开立', 7, '财务管理中心', '含农民工工资专用账户'],
  ],
  code_07: [
    ['中标资料移交', 3, '经营管理中心', '移交招投标文件及答疑纪要'],
    ['客户对接', 7, '经营管理中心', '明确业主方各专业负责人'],
  ],
  code_08: [
    ['BIM建模', '20天', '技术部', '完成土建及机电模型'],
    ['管线综合排布', '30天', '技术部', '出具碰撞检查报告'],
  ],
}

export const planItems = (type: string) =>
  library[type]!.map(([project, timeLimit, dept, nodeRequirements], place) => ({
    standardLibraryId: `66000000000000${type.slice(-2)}${String(place + 1).padStart(2, '0')}`,
    project,
    timeLimit,
    responsibilityDept: dept,
    responsibilityDeptId: dept && department(dept).deptId,
    nodeRequirements,
  }))

/** The items of a plan that begins today, each with whom it was given to. */
export const takenOn = (type: string, people: Readonly<Record<string, string>>) =>
  planItems(type).flatMap(({ standardLibraryId: referenceId, ...item }) => {
    const deptUserName = people[item.project]
    if (!deptUserName) return []
    return { ...item, referenceId, completionTime: day(parseFloat(String(item.timeLimit))), deptUserName, deptUserId: person(deptUserName).userId }
  })
