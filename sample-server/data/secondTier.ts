import { department } from './people'

/** What records of second-tier projects say about their project. Some call it engineering. */
const company = { companyId: department('第一工程公司').deptId, companyName: '第一工程公司' }
const project = (projectId: string, name: string, code: string, riskInfoList: object[] = []) => ({
  ...company,
  projectId,
  projectName: name,
  projectCode: code,
  engineeringId: projectId,
  engineeringName: name,
  engineeringFullName: `${name}工程`,
  engineeringCode: code,
  engineeringAddress: '浙江省金华市婺城区宾虹路 1088 号',
  riskInfoList,
})

export const park = project('664000000000000001', '东阳影视产业园', 'EJ-2024-001')
export const store = project('664000000000000002', '义乌商贸仓储中心', 'EJ-2024-002', [
  { isClose: '1', level: '2', levelName: '一般风险', riskReason: '累计付款比例接近合同约定上限' },
])
