/*
 * Maps the code of an approval to the parts of its form: the rows of the initiator, the items that
 * can be handed out and the card for a later node. useKinds builds the table, and kindOf looks a
 * record up in it. The functions in the rows get the approval itself, and those that change
 * something, such as findKeeper, write straight into it. The handling part also steers what is
 * filled in when a record opens and what is sent back blank on a refusal.
 */
import { amountField, api, dictionaryOptions, post, toThousands, type Row } from '@/app'
import type { ApiPath } from '@/common/request'
import { isEditable } from '@/form/context'
import type { Person } from '@/common/people'
import type { RowPlace } from '@/form/rows'
import type { Approval, TextField } from './approval'

/** What a kind of approval has beside title, text and attachments. */
export interface Kind {
  titleLabel?: string
  /** What the initiator fills in. */
  rows?: readonly Row<Approval>[]
  /** What the handler hands out. */
  items?: { label: string; field: 'unitCertificate' | 'unitSeal' | 'officeEquipmentInfos'; path: ApiPath }
  /** What is recorded at a later node. */
  handling?: Handling
}

interface Handling {
  /** 办理信息, unless it says otherwise. */
  title?: string
  /**
   * Values of processNode. Today's date is filled in, and the blank is sent on a refusal, only at
   * one of these nodes.
   */
  nodes: readonly string[]
  rows: readonly Row<Approval>[]
  /** Once this is filled in, the card stays in sight. */
  key: TextField
  /** The key is a date, and starts with today's. */
  startsToday?: boolean
  /** Sent in place of what was filled in, unless the handler agrees. */
  blank: { [F in keyof Approval]?: Approval[F] | null }
}

/** Opens a row to whoever handles the node. */
export const at =
  (node: string) =>
  ({ processNode }: Approval, { mode }: RowPlace) =>
    mode === 'handle' && processNode === node

const text = (label: string, field: TextField) => ({ label, field, control: 'input', required: true }) as const
const date = (label: string, field: TextField) => ({ label, field, control: 'date', required: true }) as const
/**
 * Meant to be spread into a row, where whatever follows it wins: the bidding rows switch money off
 * again, and another row lowers min.
 */
const money = { ...amountField, required: true } as const
/** Too long for a number. A letter may stand for a digit, so the user has to see it. */
const digits = (label: string, field: TextField) =>
  ({
    ...text(label, field),
    keyboard: 'tel',
    rules: [{ pattern: /^\d+$/, message: '只能填写数字' }],
  }) as const
/**
 * The code goes into field and the words into name, as with certificateTypeCode and
 * certificateType. Swapped, the words would be sent where keepersOf needs the code.
 */
const choice = (label: string, field: TextField, name: TextField, category: string) =>
  ({ label, field, name, control: 'select', options: dictionaryOptions(category), required: true }) as const

const bidTypes = [
  { value: '1', label: '技术标' },
  { value: '2', label: '经济标' },
]

/**
 * Supplied by the caller. useKinds takes a function that returns them and calls it only when a
 * pick runs, so they needn't exist yet when the table is built.
 */
export interface Pickers {
  pickProject: (approval: Approval) => unknown
  pickDepartment: (approval: Approval) => unknown
}

/** Documents that one department asks of another. */
export const documents = 'general_approval_type_16'

/** The kinds of approval, by their code. */
export function useKinds(pickers: () => Pickers) {
  /** Who keeps the chosen certificates or seals: nobody before a type is chosen. */
  async function keepersOf({ typeCode: businessCode, certificateTypeCode }: Approval) {
    // This also spares the server a request that has no type to go by.
    if (!certificateTypeCode) return []
    const { data } = await post<Person[] | undefined>(api.getCertificateAdministrator, { businessCode, certificateTypeCode })
    return data ?? []
  }

  /** A keeper who still is one stays, and the only one is taken. */
  async function findKeeper(approval: Approval) {
    // Read before setKeeper empties the fields: the old id decides who may stay, and the two codes
    // tell later whether the answer still fits the record.
    const { typeCode, certificateTypeCode, certificateAdministratorId: before } = approval
    // Cleared before the request, so that the keeper of the former type isn't left behind while it
    // runs or when it fails.
    setKeeper(approval)
    const keepers = await keepersOf(approval)
    // Drops an answer that comes too late. If the user picks one type and then another, the answer
    // for the first finds the second in the record and changes nothing.
    const isCurrent = approval.typeCode === typeCode && approval.certificateTypeCode === certificateTypeCode
    // The user may have chosen one meanwhile.
    if (!isCurrent || approval.certificateAdministratorId) return
    const [first, ...others] = keepers
    // With keepers A and B and B chosen before, B stays. With A and B and C before, the field
    // stays empty for the user to decide. With A alone, A is taken, and an empty list leaves
    // nobody.
    setKeeper(approval, keepers.find(({ userId }) => userId === before) ?? (others.length ? undefined : first))
  }
  // Writes id and name together, so they can't point to different people. Without a keeper both
  // become empty strings.
  function setKeeper(approval: Approval, keeper?: Person) {
    approval.certificateAdministratorId = keeper?.userId ?? ''
    approval.certificateAdministratorName = keeper?.nickName ?? ''
  }

  // What certificates and seals have in common; they differ in the label and the dictionary of the
  // type. Choosing a type runs findKeeper, which fills in the row below it.
  const lending = (label: string, category: string): Kind => ({
    rows: [
      { ...choice(label, 'certificateTypeCode', 'certificateType', category), change: findKeeper },
      {
        label: '证章管理人',
        field: 'certificateAdministratorName',
        id: 'certificateAdministratorId',
        control: 'people',
        // The request is made when load is called, so it goes by the type that the record has at
        // that moment.
        from: (approval) => ({ load: () => keepersOf(approval) }),
        required: true,
      },
    ],
    handling: {
      title: '归还信息',
      nodes: ['return'],
      rows: [date('归还日期', 'returnDate')],
      key: 'returnDate',
      startsToday: true,
      blank: { returnDate: null },
    },
  })

  // Shared by the bidding kinds and type 07, so a change here reaches all of them. The empty array
  // in blank is shared too: replace it in a record, don't push to it.
  const stamping: Handling = {
    nodes: ['handle'],
    rows: [date('盖章日期', 'sealDate'), { label: '上传凭证', field: 'businessFileList', control: 'files' }],
    key: 'sealDate',
    startsToday: true,
    blank: { sealDate: null, businessFileList: [] },
  }

  // One object serves codes 08 and 09, so the two can't differ unless it is split.
  const bidding: Kind = {
    rows: [
      { label: '工程名称', field: 'bidFile', control: 'pick', pick: (approval) => pickers().pickProject(approval), required: true },
      {
        label: '投标类型',
        field: 'bidTypeCode',
        name: 'bidType',
        control: 'select',
        options: bidTypes,
        required: true,
        // Once the record has a process instance its type is fixed, even where the rest of the
        // form can be edited.
        editable: ({ processInstanceId }, { mode }) => isEditable(mode) && !processInstanceId,
        // An amount typed for type "2" would otherwise stay behind in a row that type "1" closes.
        change: (approval) => (approval.amount = ''),
      },
      {
        label: '涉及金额(元)',
        field: 'amount',
        ...money,
        money: false,
        // Of the two bid types only "2" opens the amount. It stays closed for "1" and as long as
        // no type is chosen.
        editable: ({ bidTypeCode }, { mode }) => isEditable(mode) && Boolean(bidTypeCode) && bidTypeCode !== '1',
        // An empty amount is shown as words, so a closed row doesn't look forgotten.
        text: ({ amount }) => toThousands(amount) || '无需填写',
      },
    ],
    handling: stamping,
  }

  // Items and handling don't depend on each other: 01 and 02 have both, with the card at the
  // return node, 04 only hands out devices, and 10 has neither.
  const kinds: Readonly<Record<string, Kind>> = {
    general_approval_type_01: {
      ...lending('证件类型', 'unit_certificate'),
      items: { label: '证件', field: 'unitCertificate', path: api.unitCertificate_list },
    },
    general_approval_type_02: {
      ...lending('印章类型', 'unit_seal'),
      items: { label: '印章', field: 'unitSeal', path: api.unitSeal_list },
    },
    general_approval_type_04: {
      rows: [{ label: '预估金额', field: 'estimatedPrice', ...money }],
      items: { label: '设备', field: 'officeEquipmentInfos', path: api.officeEquipmentInfo_getList },
    },
    general_approval_type_06: {
      handling: {
        nodes: ['confirm'],
        rows: [
          { label: '工作交接人', field: 'workHandover', id: 'workHandoverId', control: 'people', required: true },
          { label: '工作交接文件', field: 'workHandoverRemark', control: 'input' },
          { label: '上传离职确认书', field: 'businessFileList', control: 'files' },
        ],
        key: 'workHandoverId',
        blank: { workHandover: null, workHandoverId: null, workHandoverRemark: null, businessFileList: [] },
      },
    },
    general_approval_type_07: {
      rows: [
        choice('资料类型', 'dataTypeCode', 'dataType', 'general_seal_data_type'),
        // What is taken off a price is negative, and the keyboard needs its sign.
        { label: '涉及金额(元)', field: 'amount', ...money, min: -Infinity },
      ],
      handling: stamping,
    },
    general_approval_type_08: bidding,
    general_approval_type_09: bidding,
    general_approval_type_10: {
      rows: [
        choice('异动类型', 'changeTypeCode', 'changeType', 'general_approval_personal_change'),
        { label: '异动人员', field: 'changePersonName', id: 'changePersonId', control: 'people', required: true },
        date('异动日期', 'changeDate'),
      ],
    },
    general_approval_type_11: {
      rows: [text('设备名称', 'equipmentName'), text('规格型号', 'equipmentStyle'), { label: '申购金额', field: 'subscribeAmount', ...money }],
      handling: {
        nodes: ['handle'],
        rows: [date('设备申购日期', 'subscribeDate'), { label: '上传申购凭证', field: 'businessFileList', control: 'files', required: true }],
        key: 'subscribeDate',
        startsToday: true,
        blank: { subscribeDate: null, businessFileList: [] },
      },
    },
    general_approval_type_12: {
      titleLabel: '刻章标题',
      rows: [choice('刻章类型', 'sealCutTypeCode', 'sealCutType', 'general_approval_seal_cut_type')],
      handling: {
        nodes: ['handle'],
        rows: [date('刻章日期', 'sealCutDate'), { label: '上传刻章截图', field: 'businessFileList', control: 'photos' }],
        key: 'sealCutDate',
        startsToday: true,
        blank: { sealCutDate: null, businessFileList: [] },
      },
    },
    general_approval_type_14: {
      rows: [
        { label: '申请开票金额(元)', field: 'invoiceAmount', ...money },
        text('单位名称', 'unitName'),
        choice('增值税发票类型', 'invoiceTypeId', 'invoiceTypeName', 'invoice_type'),
        choice('增值税税率', 'addedTaxId', 'addedTax', 'rate'),
        choice('增值税征税方法', 'addedMethodId', 'addedMethod', 'levy_method'),
        text('开票名称', 'invoiceName'),
        text('纳税人识别编号', 'identificationNumber'),
        text('开户行', 'bank'),
        digits('开户账号', 'accountOpeningAnAccount'),
        text('地址', 'address'),
      ],
      handling: {
        nodes: ['handle'],
        rows: [digits('发票号码', 'invoiceNumber'), date('开票日期', 'invoiceDate')],
        key: 'invoiceNumber',
        blank: { invoiceNumber: null, invoiceDate: null },
      },
    },
    [documents]: {
      rows: [
        text('资料名称', 'dataName'),
        {
          label: '资料所属部门',
          field: 'dataDeptName',
          control: 'pick',
          // The picker has to set dataDeptId besides the name, because the people offered for
          // 资料办理人 are looked up by it.
          pick: (approval) => pickers().pickDepartment(approval),
          required: true,
          placeholder: '请选择部门',
        },
      ],
      handling: {
        title: '资料办理',
        nodes: ['handle', 'deptHandle'],
        rows: [
          {
            label: '资料办理人',
            field: 'dataDealByName',
            id: 'dataDealById',
            control: 'people',
            // Read from the record, so that the people offered belong to the department it names.
            from: ({ dataDeptId }) => ({ deptIds: dataDeptId }),
            required: true,
            editable: at('handle'),
          },
          { ...date('要求办理日期', 'dealDate'), editable: at('handle') },
          {
            label: '资料',
            field: 'dataFiles',
            control: 'files',
            required: true,
            empty: '请到附件列表查看',
            editable: at('deptHandle'),
            // At the handle node the files are in sight only when isAfterHandle is set; at other
            // nodes they are shown in any case. They can be changed at deptHandle alone.
            shown: ({ isAfterHandle, processNode }) => Boolean(isAfterHandle) || processNode !== 'handle',
          },
        ],
        key: 'dataDealById',
        blank: { dataDealById: null, dataDealByName: null, dealDateTime: null, dataFiles: [] },
      },
    },
  }
  // A code that isn't in the table gives an empty kind, so callers can take items and handling
  // from it without a check, and the form has just title, text and attachments.
  return { kindOf: ({ typeCode }: Approval): Kind => kinds[typeCode] ?? {}, findKeeper }
}
