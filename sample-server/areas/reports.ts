/*
 * Works out the sample reports from the money of the projects, and keeps the settings of their
 * charts. A request goes through report, which has figures compute a row per project, then
 * filters, sorts and cuts out the page, and has figures run once more if a total is wanted.
 * Columns and formulas come from the app's own reports, so a change there takes effect here too.
 * Saved settings replace those in the settings map and last as long as the module does.
 */
import * as api from '@/api'
import { columnsOf, reports, type Column, type ColumnSetting } from '@/pages/reports/parts/reports'
import { projectMoney } from '../data/projectMoney'
import { area, Envelope, Refusal, type Body, type Handler } from '../kit'

const codes = Object.keys(reports)
const isRate = ({ formula }: Column) => !!formula?.includes('÷')

/** A report's figures, of one project as of all: a column with a formula is worked out by it from those before. */
function figures(code: string, amountOf: (column: string) => number) {
  // Filled by label as the columns go by, so a formula can use the results of columns before it; a
  // later column would be looked up with amountOf instead.
  const known: Record<string, number> = {}
  const valueOf = (column: string) => known[column] ?? amountOf(column)
  // The split keeps each sign with its term, so A-B becomes A and -B. A label must therefore not
  // contain +, - or ÷ itself, because a column without a formula is read by its label.
  const sumOf = (terms: string) =>
    terms.split(/(?=[+-])/).reduce((sum, term) => (term.startsWith('-') ? sum - valueOf(term.slice(1)) : sum + valueOf(term.replace('+', ''))), 0)
  return Object.fromEntries(
    columnsOf(reports[code]!).map(({ prop, label, formula = label }) => {
      const [amount = 0, whole] = formula.split('÷').map(sumOf)
      // A share in percent with one decimal: 1 of 3 gives 33.3. A whole of 0 counts as 1, which
      // keeps the division finite.
      known[label] = whole === undefined ? amount : Math.round((1000 * amount) / (whole || 1)) / 10
      return [prop, known[label]]
    }),
  )
}

/** Amounts are searched for as the reports show them, in units of 10,000 yuan. */
const matches = (code: string, row: Body) => (filter: Body) => {
  const { headerSearchFiled: prop, headerSearchVagueStringList: texts, headerSearchStartNumber: from, headerSearchEndNumber: to } = filter
  if (texts) return texts.includes(row[prop])
  const isAmount = columnsOf(reports[code]!).some((column) => column.prop === prop && !isRate(column))
  // A search from 3 to 5 finds amounts of 30,000 to 50,000, both ends included; rates are compared
  // as they are.
  const value = isAmount ? row[prop] / 10_000 : row[prop]
  return value >= from && value <= to
}

const report =
  (code: string): Handler =>
  ({ page, limit, isSum, headerSearchParamList = [], searchStartDate = '', searchEndDate = '9', sortFiledName, sortFiledAscending, reportMenuCode }) => {
    if (reportMenuCode !== code) throw new Refusal('报表编码不正确')
    const rows: Body[] = projectMoney
      .map((project) => ({ ...project, ...figures(code, (column) => project.money[column]!) }))
      .filter((row) => headerSearchParamList.every(matches(code, row)) && row.start >= searchStartDate && row.start <= searchEndDate)
    const direction = sortFiledAscending === 1 ? 1 : -1
    if (sortFiledName) rows.sort((a, b) => direction * (a[sortFiledName] > b[sortFiledName] ? 1 : -1))
    const shown = rows.slice((page - 1) * limit, page * limit)
    // Sums the filtered rows of every page and then applies the formulas, so a rate is that of the
    // sums: 1 of 2 and 1 of 8 make 20, not an average of 50 and 12.5.
    const total = () => figures(code, (column) => rows.reduce((sum, { money }) => sum + money[column], 0))
    // The total comes first on any page and is not counted, so a page can hold one row more than
    // its limit.
    return new Envelope({ data: isSum === '1' && rows.length ? [total(), ...shown] : shown, total: rows.length })
  }

/** What the chart can show, and of it what it shows. The server's names for the columns may differ from the app's. */
const settings = new Map(
  codes.map((code) => {
    const amounts = columnsOf(reports[code]!).flatMap((column) => (isRate(column) ? [] : [column.prop]))
    const { indicators } = reports[code]!
    // Named indicators are both offered and chosen; otherwise the last five amounts are offered
    // and the last three of them chosen.
    const offered = indicators ?? amounts.slice(-5)
    const chosen = indicators ?? amounts.slice(-3)
    return [
      code,
      columnsOf(reports[code]!).map(({ prop, label }, index): ColumnSetting & Body => ({
        id: `${code}-${index}`,
        customTypeCode: code,
        customItemCode: prop,
        customItemString: label,
        isImportantSelect: offered.includes(prop) ? 1 : 0,
        isImportant: chosen.includes(prop) ? 1 : 0,
      })),
    ]
  }),
)

const node = (reportMenuCode: string, reportMenuName: string, reportDesc = '', childrenList: object[] = []) => ({
  reportMenuCode,
  reportMenuName,
  reportMenuTableName: reportMenuName.split('-').at(-1),
  reportDesc,
  childrenList,
})
const tree = [
  node('', '整体汇总报表', '', [
    node('cash_input_and_recovery_balance', '整体-表01-资金投入与回收平衡表', '各工程的收款、付款和现金流'),
    node('multidimensional_accounts_receivable_analysis', '整体-表02-多维度应收账款分析表', '各工程的产值、开票和未收款'),
    // The manager may not open it.
    node('labour_cost_report', '整体-表03-人工成本分析表', '各工程的用工和工资'),
    node('analysis_table_of_advance_funding_situation', '整体-表04-垫资情况分析表', '各工程垫付的资金和风险'),
    node('overall_business_analysis_report', '整体-表05-整体经营分析表', '各工程的合同、利润和现金流'),
    node('gross_profit_analysis_report', '整体-表06-毛利分析表', '各工程的目标毛利和动态毛利'),
  ]),
  node('', '专项报表', '', [node('cash_input_and_recovery_balance', '专项-资金表')]),
]

export default area(
  {
    [api.getReportAnalysisListByType]: () => tree,
    [api.getTableHeaderList]: ({ customTypeCode }) => settings.get(customTypeCode) ?? [],
    [api.saveHeaderList]: (rows: ColumnSetting[] & Body) => {
      if (!Array.isArray(rows)) throw new Refusal('参数格式不正确')
      if (rows.length) settings.set(rows[0].customTypeCode, rows)
    },
    [api.getTableHeaderFilter]: ({ filedName }) => ({
      filedContentList: Object.fromEntries(projectMoney.map((project) => [Reflect.get(project, filedName), 1])),
    }),
  },
  Object.fromEntries(codes.map((code) => [reports[code]!.endpoint, report(code)])),
)
