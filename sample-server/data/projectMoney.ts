import { day } from '../basics'
import { ownerContracts } from './contracts'
import { projects } from './projects'

/** Younger projects than those that all other data is about, with what their clients pay in units of 10,000 yuan. */
const younger = {
  ...{ 余杭实验小学: 5_280, 富阳水厂二期: 7_460, 桐庐养老公寓: 9_120, 临安物流园: 6_830, 城北体育馆: 11_500 },
  ...{ 下沙标准厂房: 4_970, 望江地铁上盖: 31_200, 古荡旧城改造: 3_650, 东部邻里中心: 8_240, 慈溪家电产业园: 14_300 },
  ...{ 余姚客运枢纽: 9_880, 象山渔港码头: 5_710, 古城停车楼: 2_940, 柯桥轻纺市场: 16_600, 诸暨污水处理厂: 7_350 },
  ...{ 嵊州职教中心: 10_200, 嘉兴科创园: 13_800, 长东大桥接线: 6_190, 德清粮食储备库: 4_420, 安吉游客中心: 3_870 },
}
const contracts = [...ownerContracts.map(({ projectName, contractAmount }) => [projectName, contractAmount / 10_000] as const), ...Object.entries(younger)]

/** What a project's money comes to, by the names that it has in the reports. */
function moneyOf(contract: number, built: number, index: number) {
  /** Another for each project, and always the same for one. */
  const share = (from: number, to: number, step: number) => from + ((to - from) * ((index * step + step) % 10)) / 9
  const output = contract * built
  const due = output * share(0.75, 0.95, 3)
  const collected = due * share(0.72, 1, 7)
  const invoiced = collected + (due - collected) * 0.6
  const otherDue = output * share(0, 0.02, 3)
  const teams = contract * share(0.8, 0.97, 9)
  const work = teams * built
  const owed = work * 0.85
  const paid = owed * share(0.7, 1, 3)
  const otherOwed = output * share(0.005, 0.015, 7)
  const money = {
    ...{ 合同金额: contract, 申报产值: output, 确认产值: output * 0.98, 应收金额: due, 已收金额: collected },
    ...{ 已开票金额: invoiced, 开票金额: invoiced },
    ...{ 对甲合同: contract, 对甲产值: output, 对甲变洽签: output * share(0, 0.04, 7), 其他应收款: otherDue },
    ...{ 对乙合同: teams, 对乙产值: work, 对乙变洽签: work * share(0, 0.03, 9), 其他应付款: otherOwed },
    ...{ 应付金额: owed, 已付金额: paid, 收票金额: (owed + paid) / 2, 目标成本: output * 0.92 },
    ...{ 工程款收款: collected, 其他收款: otherDue / 2, 工程款付款: paid, 其他付款: otherOwed / 2, 已付费用报销: output * 0.003 },
  }
  return Object.fromEntries(Object.entries(money).map(([name, amount]) => [name, Math.round(amount)]))
}

export const projectMoney = contracts.map(([engineeringName, contract], index) => {
  // The last one began a few days ago.
  const age = 12 + 37 * (contracts.length - 1 - index)
  const start = day(-age)
  const known = projects[index]
  return {
    engineeringName,
    engineeringFullName: known?.engineeringFullName ?? `${engineeringName}工程`,
    engineeringCode: known?.engineeringCode ?? `GC-${start.slice(0, 4)}-${String(index + 1).padStart(3, '0')}`,
    start,
    money: moneyOf(contract * 10_000, Math.min(1, age / (960 + 60 * (index % 4))), index),
  }
})
