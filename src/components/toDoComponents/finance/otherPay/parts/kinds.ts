/*
 * Maps the code of a payment type to what its form shows and lets handlers enter. Rows that
 * several kinds share are constants here; rows that open a picker are built inside `useKinds`,
 * because they call the pickers it is given. A kind with `handling` is paid as a whole, by the
 * rows that `handlingRows` makes from those settings, while other kinds put accounts and subjects
 * on the rows of their lines. `at(step)` ties a row to a step, and properties written after its
 * spread override it.
 */
import { amountField, contractRow, openContract, projectRow, yesNoList, type Row } from '@/app'
import { takeAccount } from './accounts'
import type { Handling, Pickers } from './handling'
import { at, costSubject, isHandling, type Line, type ListField, type Payment, type PaymentRow } from './payment'

/** What a kind of payment shows, and what its handlers fill in. */
export interface Kind {
  title: string
  /**
   * Rows here can ask for an entry too: the amount that is settled on in `declared` is one, at
   * step 1.
   */
  basics: readonly PaymentRow[]
  /** 申请支付信息. */
  request?: readonly PaymentRow[]
  /**
   * `field` names the list of the payment that holds the lines. A kind may have lines and
   * `handling` together: the lines of kind 5 are there to read, and those of `declared` take cost
   * subjects, while the payment itself is made as a whole.
   */
  lines?: { field: ListField; title: string; rows: readonly Row<Line, Payment>[] }
  /** How it is handled as a whole; others are paid line by line. */
  handling?: Handling
}

/**
 * Gives `none` when the value is missing or not in the list, so `is(undefined, '/')` shows a slash
 * and `is(undefined)` an empty text.
 */
const is = (value: string | undefined, none = '') => yesNoList.find((answer) => answer.value === value)?.label ?? none

const head = [
  { label: '付款标题', field: 'payTitle' },
  { label: '付款类型', field: 'payType' },
  { label: '付款单号', field: 'otherPayBill' },
] as const satisfies PaymentRow[]
/**
 * `as const` keeps `field` a literal type instead of any string. That lets one constant serve
 * payments and lines alike, as this one does in the lines of kind 14.
 */
const unit = { label: '付款单位', field: 'payUnitName' } as const
/**
 * Kind 6 shows the same field as 实付金额 and passes that name in `total` as well, so that messages
 * about the split use the word that the user sees on the form.
 */
const amount = { label: '申请金额(元)', field: 'applyAmount', money: true } as const
const month = { label: '申请月份', field: 'applyMonth' } as const
const bills = { label: '票据情况', field: 'billSituation' } as const
const reason = { label: '付款说明', field: 'payDesc' } as const
const contract = { ...contractRow, tap: openContract } as const
const applicant = { label: '申请人', field: 'createBy' } as const
const date = { label: '申请日期', field: 'createTime', control: 'date' } as const
const remark = { label: '备注', field: 'remark' } as const
/**
 * Kind 5 spreads this into its lines under another label; the label has to come after the spread
 * to win.
 */
const files = { label: '附件列表', field: 'fileInfoList', control: 'files' } as const
/**
 * For kinds that end in just this order. Kind 13, with its month after the date, and kind 16, with
 * its reason before the remark, list the rows one by one instead.
 */
const tail = [applicant, date, remark, files] as const

// Who is paid, of a payment and of a line.
const payee = { label: '收款账户名称', field: 'accountName' } as const
const payeeType = { label: '收款账户类型', field: 'accountTypeName' } as const
const payeeNumber = { label: '收款银行账号', field: 'bankAccounts' } as const
/**
 * `accountsBank` is the payee's bank. On a payment, `bank` is overwritten with the paying
 * account's bank by `takeAccount`, so this row must not read it there. Lines are different, see
 * `linePayee`.
 */
const payeeBank = { label: '开户行', field: 'accountsBank' } as const

/**
 * The rows in `more` come before the payee. Kind 17 puts its contract in front of the call, since
 * there it stands before the unit, whereas kind 3 passes it as the last of `more`.
 */
const special = (more: readonly PaymentRow[]) => [...more, payee, payeeType, applicant, date, payeeNumber, payeeBank, reason, remark, files]

const isTemporary = ({ isSuspensePay }: Payment) => isSuspensePay === '1'
/**
 * Shared by kinds 18 and 19. `project` goes between the contract and the unit, `last` after the
 * applicant: 18 passes no project and adds the department, 19 passes the project row. The result
 * has neither title nor handling, which each kind adds beside the spread.
 */
const other = (project: readonly PaymentRow[], last: readonly PaymentRow[]): Pick<Kind, 'basics' | 'request'> => ({
  basics: [
    ...head,
    { label: '是否有合同', field: 'isContract', text: ({ isContract }) => is(isContract) },
    { ...contract, empty: '/' },
    ...project,
    unit,
    { label: '收款单位', field: 'collectionUnitName' },
    { label: '是否暂付待收', field: 'isSuspensePay', text: ({ isSuspensePay }) => is(isSuspensePay) },
    { label: '暂付款类型', field: 'suspensePayTypeName', shown: isTemporary, empty: '/' },
    applicant,
    ...last,
  ],
  request: [
    { label: '合同金额', field: 'contractAmount', money: true },
    { label: '累计已付', field: 'cumulativePay', money: true },
    { label: '剩余未付', field: 'unCumulativePay', money: true },
    amount,
    { label: '收款人', field: 'collectionBy' },
    payeeBank,
    { label: '开户银行账号', field: 'bankAccounts' },
    bills,
  ],
})

/**
 * A line has a single paying account and no fields for two shares, so paying by bank and in cash
 * at once, which `handlingRows` offers as "3", has no place here.
 */
const methods = [
  { value: '1', label: '银行' },
  { value: '2', label: '现金' },
]

/** Who is paid by a line. */
const linePayee = [payee, payeeType, payeeNumber, { ...payeeBank, text: ({ accountsBank, bank }) => accountsBank || bank }] satisfies Row<Line>[]
/**
 * Lines keep their amount in `applyQuota`, not in `applyAmount` as the payment does, though both
 * carry the same label.
 */
const lineAmount = { label: '申请金额(元)', field: 'applyQuota', money: true } as const

/** The kinds of payment by their code. */
export function useKinds(pickers: Pickers): Readonly<Record<string, Kind>> {
  // Hands the line itself to the picker, where the row in `handlingRows` hands over the payment.
  // It says nothing about when it is shown or required: each use has to add `at(step)`, or the
  // equivalent as in kind 20.
  const subjects = { label: '费用科目', field: 'costSubjects', control: 'pick', pick: (line: Line) => pickers.pickSubjects(line) } as const
  /** The account that pays a line. */
  const account = (step: number) =>
    [
      { label: '付款账户名称', field: 'stockAccountName', control: 'pick', pick: (line, { form }) => pickers.pickAccount(line, form), ...at(step) },
      { label: '付款银行账号', field: 'stockBankAccounts', placeholder: '自动带出', ...at(step), required: false },
    ] satisfies Row<Line, Payment>[]

  // Shared by kinds 8 and 10, which go through three steps: the amount is settled at 1, each line
  // is booked at 2, and the payment is made at 3. `total` points to the settled amount, so with
  // 1000 settled and 300 paid by bank, 700 is left for cash. `costs` is left out because the lines
  // carry the cost attribution; `handlingRows` then hides its own rows for it.
  const declared: Omit<Kind, 'title'> = {
    basics: [
      ...head,
      unit,
      amount,
      { label: '人数', field: 'peopleNum' },
      month,
      { label: '实际申请金额(元)', field: 'actualApplyAmount', ...amountField, ...at(1) },
      ...tail,
    ],
    lines: {
      field: 'otherPayCostInfos',
      title: '费用信息',
      rows: [
        { label: '费用归属', field: 'costAttribution' },
        { label: '部门/工程名称', field: 'projectOrDeptName' },
        { label: '申请金额（元）', field: 'applyAmount', money: true },
        remark,
        { ...subjects, ...at(2) },
        costSubject,
      ],
    },
    handling: { from: 3, pays: 3, total: ['actualApplyAmount', '申请金额'], dated: true },
  }
  // Subjects are picked at step 1 and the payment is entered from step 2 on. Kind 12 borrows only
  // the basics, as it is paid from step 1 and asks about the account for wages.
  const taxes: Omit<Kind, 'title'> = { basics: [...head, unit, amount, month, ...tail], handling: { costs: '1', pays: 2 } }

  // Look a kind up by its code, never by its title: 12 and 20 share one, as do 15 and 18, and 16
  // and 19. Number keys are strings at run time, so the code "8" finds kind 8. `unknown` has
  // neither lines nor handling and therefore nothing to fill in.
  return {
    unknown: { title: '其他付款', basics: [...head, unit, amount, ...tail] },
    1: {
      title: '预缴税款 (自营)',
      basics: [...head, unit, { label: '预缴方式', field: 'prepay' }, ...tail],
      lines: {
        field: 'payTaxationList',
        title: '预缴税款（自营）信息',
        rows: [
          projectRow,
          { label: '关联发票', field: 'linkedInvoice' },
          { label: '销售额(元)', field: 'saleQuota', money: true },
          { label: '扣除金额(元)', field: 'deductAmount', money: true },
          { label: '预征率（%）', field: 'preFee' },
          { label: '预征税额(元)', field: 'preQuota', money: true },
          ...linePayee.filter(({ field }) => field !== 'accountTypeName'),
          { ...subjects, ...at(1) },
          costSubject,
          {
            label: '付款方式',
            field: 'paymentMethodCode',
            name: 'paymentMethod',
            control: 'select',
            options: methods,
            // An account picked for one way of paying need not fit the other. The empty account
            // sets `stockId`, the account's name and its number to ''. `bank` is kept if the line
            // has a payee but no `accountsBank`, because it is then the payee's bank.
            change: (line) => takeAccount(line, {}),
            ...at(2),
          },
          ...account(2),
        ],
      },
    },
    2: {
      title: '预缴税款(联营)',
      basics: [
        ...head,
        projectRow,
        unit,
        { label: '预缴方式', field: 'prepay' },
        { label: '关联发票', field: 'linkedInvoice' },
        { label: '销售额(元)', field: 'saleQuota', money: true },
        { label: '扣除金额(元)', field: 'deductAmount', money: true },
        payee,
        { label: '是否收到工程款', field: 'paymentStatus', text: ({ paymentStatus }) => is(paymentStatus, '/') },
        { label: '预征率（%）', field: 'preFee' },
        { label: '预征税额(元)', field: 'preQuota', money: true },
        payeeNumber,
        payeeBank,
        ...tail,
      ],
      handling: { costs: '0', pays: 2, total: ['preQuota', '预征税额'] },
    },
    3: { title: '集团专项付款', basics: [...head, ...special([unit, amount, contract])], handling: { costs: '1', pays: 1 } },
    4: { title: '月供&利息', basics: [...head, ...special([unit, amount])], handling: { costs: '1', pays: 2 } },
    5: {
      title: '内部材料采购',
      basics: [
        ...head,
        unit,
        amount,
        payee,
        payeeType,
        { label: '发票类型', field: 'invoiceType' },
        { label: '税率(%)', field: 'taxPointType' },
        { label: '下浮率(%)', field: 'lowerRate' },
        payeeNumber,
        payeeBank,
        ...tail,
      ],
      lines: {
        field: 'innerMaterialList',
        title: '内部材料采购信息',
        rows: [
          { label: '工料机名称', field: 'materialName' },
          { label: '单位', field: 'materialUnit' },
          { label: '规格', field: 'materialSpecification' },
          { label: '型号', field: 'materialModel' },
          { label: '申请数量', field: 'applyCount' },
          { label: '采购参考价(元)', field: 'price', money: true },
          { label: '总金额(元)', field: 'totalPrice', money: true },
          { label: '供应商名称', field: 'supplierName' },
          { label: '报价', field: 'quotePrice', money: true },
          { label: '采购数量', field: 'purchaseCount' },
          { label: '报价总金额(元)', field: 'totalQuotePrice', money: true },
          { ...files, label: '合同' },
        ],
      },
      handling: { costs: '1', pays: 2 },
    },
    6: {
      title: '二级分包款支付',
      basics: [
        ...head,
        projectRow,
        contract,
        unit,
        { label: '在建情况', field: 'buildSituation' },
        { label: '二级负责人', field: 'secondHead' },
        { label: '开票情况', field: 'invoicingSituation' },
        payee,
        payeeType,
        { label: '收到工程款(元)', field: 'receiveProjectQuota', money: true },
        { label: '应扣其他费用(元)', field: 'deductCost', money: true },
        payeeNumber,
        payeeBank,
        { label: '管理费率(%)', field: 'manageFee' },
        { label: '应付金额(元)', field: 'shouldPay', money: true },
        { ...amount, label: '实付金额(元)' },
        ...tail,
      ],
      handling: { costs: '0', pays: 2, total: ['applyAmount', '实付金额'] },
    },
    7: {
      title: '联营委托代付款',
      basics: [...head, ...tail],
      lines: {
        field: 'engineeringPayerInfoList',
        title: '联营委托代付款信息',
        rows: [
          projectRow,
          lineAmount,
          { label: '资金来源', field: 'fundSource' },
          { label: '费用类别', field: 'feeType' },
          ...linePayee,
          { ...subjects, ...at(1) },
          ...account(2),
        ],
      },
    },
    8: { title: '公积金申报', ...declared },
    9: { title: '企业所得税', ...taxes },
    10: { title: '社保申报', ...declared },
    11: { title: '增值税/附加税/印花税申报', ...taxes },
    12: { title: '集团工资支付', basics: taxes.basics, handling: { costs: '1', pays: 1, wages: true } },
    13: {
      title: '项目管理人员工资支付',
      basics: [...head, applicant, date, month, remark, files],
      lines: {
        field: 'engineeringPayerInfoList',
        title: '项目管理人员工资支付信息',
        rows: [
          projectRow,
          lineAmount,
          { label: '工资摘要', field: 'wagesRemark' },
          { ...subjects, ...at(1) },
          costSubject,
          ...account(1),
          { label: '实付金额', field: 'actualQuota', ...amountField, money: false, ...at(1) },
          { label: '员工月考勤表', field: 'checkingInFileInfoList', control: 'files' },
          { label: '员工工资表', field: 'wageFileInfoList', control: 'files' },
        ],
      },
    },
    14: {
      title: '差额征税',
      basics: [...head, ...tail],
      lines: {
        field: 'engineeringPayerInfoList',
        title: '差额征税信息',
        rows: [projectRow, unit, lineAmount, ...linePayee, { ...subjects, ...at(1) }, costSubject, ...account(2)],
      },
    },
    15: {
      title: '集团其他付款',
      basics: [...head, unit, amount, bills, payee, payeeType, ...tail],
      handling: { costs: '0', pays: 2, madeBefore: true },
    },
    16: {
      title: '项目其他付款',
      basics: [...head, projectRow, unit, amount, payee, bills, applicant, date, reason, remark, files],
      handling: { costs: '0', pays: 2, madeBefore: true },
    },
    17: {
      title: '项目专项付款',
      basics: [...head, projectRow, contract, ...special([unit, amount])],
      handling: { costs: '0', pays: 0, costSubject: true },
    },
    18: {
      title: '集团其他付款',
      ...other([], [{ label: '申请部门', field: 'deptName' }, date, remark, files]),
      handling: { costs: '1', pays: 2, madeBefore: true },
    },
    19: {
      title: '项目其他付款',
      ...other([{ ...projectRow, empty: '/' }], [date, reason, remark, files]),
      handling: { costs: '0', pays: 2, madeBefore: true, costSubject: true },
    },
    20: {
      title: '集团工资支付',
      basics: [...head, unit, amount, { ...month, label: '工资所属月份' }, ...tail],
      lines: {
        field: 'otherPayInfoDetails',
        title: '发放明细 ',
        rows: [
          { label: '发放方式', field: 'paymentMethod' },
          { label: '发放银行名称', field: 'issuedBankName', empty: '/' },
          { label: '发放金额(元)', field: 'issuedAmount', money: true },
          { label: '费用归属', field: 'costAttribution', shown: at(1).shown },
          ...(
            [
              subjects,
              {
                label: '付款账户名称',
                field: 'stockAccountName',
                control: 'pick',
                // The line takes the account; the form is the payment around it. There is no `at`
                // here because the `map` below gives these rows their step. It sets `required:
                // true` before spreading the row, so the account number can opt out with
                // `required: false`, but sets `shown` and `editable` after it, so a row cannot
                // change those.
                pick: (line, { form }) => pickers.pickAccount(line, form),
              },
              { label: '付款银行账户', field: 'stockBankAccounts', placeholder: '自动带出', required: false },
              {
                label: '个人工资专用账户',
                field: 'personalAccountStatus',
                control: 'select',
                options: yesNoList,
                // A missing answer reads as 否, the same as `isYes` in `handlingRows` does for
                // payments handled as a whole.
                text: ({ personalAccountStatus }) => is(personalAccountStatus, '否'),
              },
            ] satisfies Row<Line, Payment>[]
          ).map((row) => ({ required: true, ...row, shown: at(1).shown, editable: isHandling })),
        ],
      },
    },
  }
}
