import * as api from '@/api'
import { cal, type Amount } from '@/common/cal'
import { toThousands } from '@/common/numbers'
import type { ApiPath } from '@/common/request'

export interface Report {
  endpoint: ApiPath
  /** The column whose total stands large above the others. */
  headline: string
  /** Highlighted columns. */
  important: readonly string[]
  /** By their fields, in the order shown: the name, and behind "=" how the server works the value out. */
  columns: Readonly<Record<string, string>>
  /** What the chart can show until the server has said it. */
  indicators?: readonly string[]
}

/** The reports that the app can show, by their codes. */
export const reports: Readonly<Record<string, Report | undefined>> = {
  cash_input_and_recovery_balance: {
    endpoint: api.getCashInputAndRecoveryBalanceDataVo,
    headline: 'cashFlow',
    important: ['cashFlow'],
    columns: {
      receivedAmount: '工程款收款',
      otherReceivedAmount: '其他收款',
      totalReceivedAmount: '收款合计=工程款收款+其他收款',
      paymentAmount: '工程款付款',
      otherPaymentAmount: '其他付款',
      hasReimAmount: '已付费用报销',
      totalPaymentAmount: '付款合计=工程款付款+其他付款+已付费用报销',
      cashFlow: '现金流=收款合计-付款合计',
    },
    indicators: ['totalReceivedAmount', 'totalPaymentAmount', 'cashFlow'],
  },
  multidimensional_accounts_receivable_analysis: {
    endpoint: api.getMultidimensionalAccountsReceivableAnalysisVo,
    headline: 'receivableNotCollectAmount',
    important: ['receivableNotInvoicedAmount', 'receivableNotCollectAmount', 'hasInvoicedNotCollectAmount'],
    columns: {
      contractAmount: '合同金额',
      declaredOutputAmount: '申报产值',
      confirmOutputAmount: '确认产值',
      hasDeclaredNotConfirmAmount: '已申报未确认产值=申报产值-确认产值',
      receivableAmount: '应收金额',
      invoicedAmount: '已开票金额',
      hasCollectAmount: '已收金额',
      receivableNotInvoicedAmount: '应收未开票=应收金额-已开票金额',
      receivableNotCollectAmount: '应收未收=应收金额-已收金额',
      hasInvoicedNotCollectAmount: '已开票未收=已开票金额-已收金额',
    },
    indicators: ['contractAmount', 'hasDeclaredNotConfirmAmount', 'receivableNotInvoicedAmount', 'receivableNotCollectAmount', 'hasInvoicedNotCollectAmount'],
  },
  analysis_table_of_advance_funding_situation: {
    endpoint: api.getAnalysisTableOfAdvanceFundingSituationVo,
    headline: 'advanceRisk',
    important: ['actualAdvancePayment', 'advancePercent', 'advanceRisk'],
    columns: {
      contractAmountOfA: '对甲合同',
      declaredOutputOfAAmount: '对甲产值',
      settlementProgress: '结算进度=对甲产值÷对甲合同',
      receivableAmountOfA: '应收金额',
      hasCollectAmountOfA: '已收金额',
      hasCollectPercent: '收款比例=已收金额÷应收金额',
      contractAmountOfB: '对乙合同',
      declaredOutputOfBAmount: '对乙产值',
      paymentAmountOfB: '应付金额',
      hasPaymentAmountOfB: '已付金额',
      paymentNotPayAmount: '应付未付=应付金额-已付金额',
      paymentPercent: '付款比例=已付金额÷应付金额',
      actualAdvancePayment: '实际垫付=已收金额-已付金额',
      advancePercent: '垫付比例=实际垫付÷对甲合同',
      advanceRisk: '垫付风险=已收金额-对乙产值',
    },
  },
  overall_business_analysis_report: {
    endpoint: api.getOverallBusinessAnalysisReportVo,
    headline: 'cashFlow',
    important: ['contractProfit', 'dynamicProfit', 'cashFlow'],
    columns: {
      contractAmountOfA: '对甲合同',
      declaredOutputOfAAmount: '对甲产值',
      otherReceivableAmountOfA: '其他应收款',
      invoicedAmount: '开票金额',
      receivableAmount: '应收金额',
      hasCollectAmountOfA: '已收金额',
      contractAmountOfB: '对乙合同',
      declaredOutputOfBAmount: '对乙产值',
      otherPaymentAmount: '其他应付款',
      collectInvoicedAmount: '收票金额',
      paymentAmountOfB: '应付金额',
      hasPaymentAmountOfB: '已付金额',
      contractProfit: '合同利润=对甲合同-对乙合同',
      dynamicProfit: '动态利润=对甲产值+其他应收款-对乙产值-其他应付款',
      cashFlow: '现金流=已收金额-已付金额',
    },
  },
  gross_profit_analysis_report: {
    endpoint: api.getGrossProfitAnalysisReportVo,
    headline: 'dynamicProfit',
    important: ['targetGrossProfit', 'targetGrossProfitRate', 'dynamicProfit', 'dynamicProfitRate'],
    columns: {
      contractAmountOfA: '对甲合同',
      declaredOutputOfAAmount: '对甲产值',
      changeSignatureAmountOfA: '对甲变洽签',
      otherReceivableAmountOfA: '其他应收款',
      projectIncomeAmount: '项目收入=对甲产值+其他应收款',
      targetCost: '目标成本',
      declaredOutputOfBAmount: '对乙产值',
      changeSignatureAmountOfB: '对乙变洽签',
      otherPaymentAmount: '其他应付款',
      actualCost: '实际成本=对乙产值+其他应付款',
      targetGrossProfit: '目标毛利=项目收入-目标成本',
      targetGrossProfitRate: '目标毛利率=目标毛利÷项目收入',
      dynamicProfit: '动态毛利=项目收入-实际成本',
      dynamicProfitRate: '动态毛利率=动态毛利÷项目收入',
    },
  },
}

export interface Column {
  prop: string
  label: string
  formula?: string
}
export const columnsOf = ({ columns }: Report): Column[] =>
  Object.entries(columns).map(([prop, text]) => {
    const [label = '', formula] = text.split('=')
    return { prop, label, formula }
  })

const percents = ['settlementProgress', 'hasCollectPercent', 'paymentPercent', 'advancePercent', 'targetGrossProfitRate', 'dynamicProfitRate']

/** An amount in units of 10,000 yuan. */
function tenThousands(value: Amount) {
  const amount = Number(value)
  if (value == null || !amount) return value == null ? '' : '0'
  return Math.abs(amount) < 10_000 ? '< 1' : toThousands(cal.accDiv(amount, 10_000), 0)
}
export const shownValue = (prop: string, value: Amount) => (percents.includes(prop) ? `${Number(value) || 0}%` : tenThousands(value))

/** The same in the chart, where what is less than a unit is cut off. */
export const barValue = (value: Amount) => Math.trunc(cal.accDiv(value, 10_000)) || 0

/** A column as the server keeps it for the report. What else it holds goes back as it came. */
export interface ColumnSetting {
  customItemCode: string
  customItemString: string
  /** 1: the chart can show it. */
  isImportantSelect?: number | string
  /** 1: the chart shows it. */
  isImportant?: number | string
}
/** Some servers send their flags as texts. */
export const isSet = (flag: number | string | undefined) => Number(flag) === 1

/** What the chart shows, with its colour. */
export interface Target {
  label: string
  prop: string
  circleColor: string
}
const palette = ['#5470C6', '#91CC75', '#73C0DE', '#785db0', '#40B27D']

/** A column keeps its colour whatever else is chosen. */
export const targetsOf = (report: Report, settings: readonly ColumnSetting[]): Target[] =>
  settings
    .filter(({ isImportantSelect }) => isSet(isImportantSelect))
    .flatMap(({ customItemCode: prop, isImportant }, index) => {
      const column = columnsOf(report).find((column) => column.prop === prop)
      return column && isSet(isImportant) ? [{ label: column.label, prop, circleColor: palette[index] ?? '' }] : []
    })
