import * as api from '@/api'
import { columnsOf, reports, type ColumnSetting } from '@/pages/reports/parts/reports'
import { area, Envelope, Refusal, type Body, type Handler } from '../kit'

const codes = Object.keys(reports)
const percents = /Percent|Rate|Progress/

const projects = Array.from({ length: 25 }, (_, index) => {
  const place = String(index + 1).padStart(2, '0')
  const name = ['云湖花园', '锦绣新城', '滨江大道改造', '科技产业园', '人民医院扩建'][index % 5]!
  return {
    engineeringName: `${name}${place}标`,
    engineeringFullName: `${name}${place}标段施工总承包工程`,
    engineeringCode: `GC-2024-${place}`,
    start: `2024-${String((index % 12) + 1).padStart(2, '0')}-01`,
  }
})
/** Of each kind one: an amount in full, one below a unit, one with a minus, none, and nothing. */
const special = [2_345_678, 9_999, -15_000, 0, null]
const rowsOf = (code: string): Body[] =>
  projects.map((project, row) => ({
    ...project,
    ...Object.fromEntries(
      columnsOf(reports[code]!).map(({ prop }, column) => [
        prop,
        percents.test(prop)
          ? ((row * 7 + column) % 100) + 0.5
          : row < special.length && !column
            ? special[row]
            : (((row * 37 + column * 53) % 90) - 12) * 123_456,
      ]),
    ),
  }))

function total(rows: Body[], code: string) {
  const sum = (prop: string) => rows.reduce((all, row) => all + Number(row[prop]), 0)
  return Object.fromEntries(columnsOf(reports[code]!).map(({ prop }) => [prop, percents.test(prop) ? 61.5 : sum(prop)]))
}

const matches = (row: Body) => (filter: Body) =>
  filter.headerSearchVagueStringList
    ? filter.headerSearchVagueStringList.includes(row[filter.headerSearchFiled])
    : row[filter.headerSearchFiled] >= filter.headerSearchStartNumber && row[filter.headerSearchFiled] <= filter.headerSearchEndNumber

const report =
  (code: string): Handler =>
  ({ page, limit, isSum, headerSearchParamList = [], searchStartDate = '', searchEndDate = '9', sortFiledName, sortFiledAscending, reportMenuCode }) => {
    if (reportMenuCode !== code) throw new Refusal('报表编码不正确')
    const rows = rowsOf(code).filter((row) => headerSearchParamList.every(matches(row)) && row.start >= searchStartDate && row.start <= searchEndDate)
    const direction = sortFiledAscending === 1 ? 1 : -1
    if (sortFiledName) rows.sort((a, b) => direction * (a[sortFiledName] > b[sortFiledName] ? 1 : -1))
    const shown = rows.slice((page - 1) * limit, page * limit)
    return new Envelope({ data: isSum === '1' && rows.length ? [total(rows, code), ...shown] : shown, total: rows.length })
  }

/** What the chart can show, and of it what it shows. The server's names for the columns may differ from the app's. */
const settings = new Map(
  codes.map((code) => [
    code,
    columnsOf(reports[code]!).map(({ prop, label }, index, all): ColumnSetting & Body => {
      const isOffered = reports[code]!.indicators?.includes(prop) ?? index > all.length - 7
      return {
        id: `${code}-${index}`,
        customTypeCode: code,
        customItemCode: prop,
        customItemString: label,
        isImportantSelect: isOffered ? 1 : 0,
        isImportant: isOffered && index > all.length - 4 ? 1 : 0,
      }
    }),
  ]),
)

const node = (reportMenuCode: string, reportMenuName: string, childrenList: object[] = []) => ({
  reportMenuCode,
  reportMenuName,
  reportMenuTableName: reportMenuName.split('-').at(-1),
  reportDesc: `各工程的${reportMenuName.split('-').at(-1)}`,
  childrenList,
})
const tree = [
  node('', '整体汇总报表', [
    node('cash_input_and_recovery_balance', '整体-表01-资金投入与回收平衡表'),
    node('multidimensional_accounts_receivable_analysis', '整体-表02-多维度应收账款分析表'),
    // The manager may not open it.
    node('labour_cost_report', '整体-表03-人工成本分析表'),
    node('analysis_table_of_advance_funding_situation', '整体-表04-垫资情况分析表'),
    node('overall_business_analysis_report', '整体-表05-整体经营分析表', [node('overall_business_by_company', '整体-表05-分公司经营分析表')]),
    node('s_project_record_area', '工程备案表'),
  ]),
  node('', '整体汇总表', [node('gross_profit_analysis_report', '整体-表06-毛利分析表')]),
  node('', '专项报表', [node('cash_input_and_recovery_balance', '专项-资金表')]),
]

export default area(
  {
    [api.getReportAnalysisListByType]: () => tree,
    [api.getTableHeaderList]: ({ customTypeCode }) => settings.get(customTypeCode) ?? [],
    [api.saveHeaderList]: (rows: ColumnSetting[] & Body) => {
      if (!Array.isArray(rows)) throw new Refusal('参数格式不正确')
      if (rows.length) settings.set(rows[0].customTypeCode, rows)
    },
    [api.getTableHeaderFilter]: ({ filedName }) => ({ filedContentList: Object.fromEntries(projects.map((project) => [Reflect.get(project, filedName), 1])) }),
  },
  Object.fromEntries(codes.map((code) => [reports[code]!.endpoint, report(code)])),
)
