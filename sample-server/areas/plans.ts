import * as api from '@/api'
import { area, department, page } from '../kit'

/** A time limit comes as a number or as a text with its unit. */
const item = (place: number, project: string, timeLimit: number | string, dept: string, nodeRequirements: string) => ({
  standardLibraryId: `6600000000000000${String(place).padStart(2, '0')}`,
  project,
  timeLimit,
  responsibilityDept: dept,
  responsibilityDeptId: dept && department(dept).deptId,
  nodeRequirements,
})

const items = [
  item(1, '项目部组建', 3, '工程管理中心', '完成项目班子任命'),
  item(2, '施工组织设计编制', '15天', '技术部', '经集团总工程师审批'),
  item(3, '目标成本测算', '10天', '成本部', '完成目标责任成本书'),
  item(4, '主要材料采购计划', 20, '材料部', '明确进场时间'),
  item(5, '临时设施搭设', '30天', '质量安全部', '满足标准化工地要求'),
  item(6, '项目策划书', '', '工程管理中心', ''),
  item(7, '策划交底', 5, '', '全体管理人员参加'),
]
const ofPeople = [item(8, '人员招聘', '30天', '人力资源管理中心', '主要管理人员到岗'), item(9, '项目人员配置策划', '10天', '人力资源管理中心', '')]

export default area({
  [api.listFastPlanStandardLibrary]: ({ type, ...body }) =>
    page(
      [...items, ...(type === 'code_04' ? ofPeople : [])].map((each) => ({ ...each, type })),
      body,
    ),
})
