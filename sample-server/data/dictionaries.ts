/**
 * Parses compact strings into trees of entries when the module loads and keeps them in a map by
 * category. `defineDictionary` hands a text to `read`, and the two lookups at the end take their
 * answers from the map. Other modules can add categories later, but a lookup sees only what was
 * defined before it. `serialNumber` is the code within a list, while `dictId` is unique across all
 * lists and is what a child's `parentNode` refers to; at the top that is "0".
 */
export interface DictItem {
  dictId: string
  regimentation: string
  parentNode: string
  serialNumber: string
  dictName: string
  remark?: string
  status: string
  children?: DictItem[]
}

/**
 * The server's code lists: "number name" with commas between. In a tree the entries below one stand
 * in brackets behind it. A note in "=" goes to the entry's remark.
 */
const lists: Record<string, string> = {
  engineering_punishment: '01 无处罚，02 罚款，03 扣分，04 罚款并扣分',
  problem_type: '01 安全防护，02 临时用电，03 脚手架，04 施工机具，05 消防安全，06 文明施工，07 起重吊装，08 基坑工程，09 专项巡检',
  quality_type: '01 钢筋工程，02 模板工程，03 混凝土工程，04 砌体工程，05 防水工程，06 装饰装修，09 专项巡检',
  inspect_type_id: '01 塔吊，02 施工电梯，03 吊篮，04 卸料平台',
  inspection_library: '01 月度安全检查，02 月度质量检查，03 季节性检查',
  use_fire_type: '01 高处电焊一级动火区，02 气割二级动火区，03 防水卷材热熔三级动火区，04 其他明火作业',
  big_template_type: '01 盘扣式钢管支撑，02 扣件式钢管支撑，03 铝合金模板',
  safety_bot_type: '01 管理人员安全交底，02 分部分项工程安全交底，03 工种安全交底，04 项目负责人安全交底',
  abarbeitung_source: '01 监理单位，02 建设单位，03 质安监站，04 住建局',
  strength_level: '01 C15，02 C20，03 C25，04 C30，05 C35，06 C40，07 C50',
  weather_type: '01 晴，02 多云，03 阴，04 小雨，05 大雨，06 雪',
  projectType: '1 建筑工程，2 市政工程，3 装饰工程，4 机电安装工程',
  business_type: '1 自然人，2 法人',
  customer_nature: '01 政府机关，02 国有企业，03 民营企业，04 外资企业',
  enterprise_type: '01 房地产开发，02 工业制造，03 商贸流通，04 事业单位',
  level_code: '01 战略客户，02 重点客户，03 普通客户',
  bill_type: 'simple 费用报销单，businessTrip 差旅费报销单',
  cost_attribution: '0 工程，1 集团',
  reim_cost_type: '01 办公费，02 差旅费，03 业务招待费，04 车辆费',
  reim_traffic_tools: '01 飞机，02 火车，03 汽车，04 轮船，05 其他',
  reimbursement_subjects: '01 现场管理费（0101 办公用品，0102 通讯费，0103 水电费），02 人工费（0201 零星用工，0202 福利费）',
  group_reimbursement_subjects: '11 管理费用（1101 办公费，1102 差旅费，1103 业务招待费），12 财务费用（1201 手续费）',
  general_approval_type:
    'general_approval_type_01 借证申请，general_approval_type_02 借章申请，general_approval_type_03 通用审批，general_approval_type_04 办公设备申请，general_approval_type_05 工作联系单，general_approval_type_06 离职申请，general_approval_type_07 普通用印，general_approval_type_08 投标用印，general_approval_type_09 合同用印，general_approval_type_10 人事异动，general_approval_type_11 设备申购，general_approval_type_12 刻章申请，general_approval_type_13 请示报告，general_approval_type_14 开票申请，general_approval_type_15 制度发布，general_approval_type_16 资料移交',
  general_approval_personal_change: '01 调岗，02 晋升，03 调薪',
  general_approval_seal_cut_type: '01 公章，02 项目章，03 合同章',
  general_seal_data_type: '01 合同，02 证明，03 函件，04 报表',
  unit_certificate: '01 营业执照，02 资质证书，03 安全生产许可证',
  unit_seal: '01 公章，02 法人章，03 财务章',
  conference_type: '01 例会，02 专题会，03 评审会',
  meeting_type: '1 集团会议（101 总裁办公会，102 经营分析会），2 公司会议，3 部门会议，4 项目会议，5 外部会议',
  notice_type: '01 通知，02 公告，03 制度，04 喜报，05 内部文件',
  invoice_type: '01 增值税专用发票，02 增值税普通发票',
  rate: '01 3%，02 6%，03 9%，04 13%',
  levy_method: '01 简易计税，02 一般计税',
  s_invoice_type: '01 增值税专用发票，02 增值税普通发票',
  s_invoice_rate: '01 3%，02 6%，03 9%，04 13%',
  s_project_status: '1 未开工，2 在建，3 停工，4 完工，5 竣工，6 结算',
  loan_type: '01 备用金，02 差旅借款，03 工程借款',
  supplier_type:
    '01 材料供应商（0101 钢材，0102 水泥，0103 木材），02 租赁供应商（0201 周转材料，0202 机械设备），03 劳务分包（0301 木工，0302 钢筋工），04 专业分包（0401 幕墙，0402 消防）',
  supplier_tax_type: '13 一般纳税人，3 小规模纳税人',
  whether_qualified: '01 合格=70，02 不合格',
  certificate_type_new: '01 建造师，02 造价工程师，03 安全员证，04 职称证书',
  probation_period: '01 一个月，02 三个月，03 六个月',
  working_time: '01 一年以下，02 一至三年，03 三至五年，04 五年以上',
  remuneration_scope: '01 5000-8000，02 8000-12000，03 12000-20000',
  employment_information: '1 身份证，2 学历证书，3 银行卡，4 离职证明，5 证件照，6 体检报告，7 其他证书',
  bidding_plan_category: '1 劳务分包，2 专业分包，3 材料采购，4 设备租赁，5 咨询服务，6 快速商务策划',
  daily_report_no_wark: '01 请假，02 外出，03 有其他工作安排，04 当天无此工作',
  item_type: '1 送货单，2 过磅单，3 调拨单，4 退货单，5 其他，6 发货单',
  material_library: 'A 土建材料，B 安装材料，C 周转材料，R 自定义类',
  material_unit: '01 吨，02 立方米，03 平方米，04 米，05 根，06 个，07 kg，08 袋，09 套，10 台，11 工日',
  material_handle: '01 库存领用，02 采购，03 调拨，04 租赁',
  machinery_type_code: '01 挖掘机 60 型，02 挖掘机 200 型，03 装载机，04 汽车吊 25 吨，05 洒水车',
}

/**
 * Shared by all categories and never reset, which keeps ids unique across lists. They depend on
 * the order of definition: an entry inserted early shifts the ids of all that are read after it.
 */
let entries = 0

/**
 * Bracketed text goes through the same function, with the outer entry's id as the parent. Text
 * that doesn't fit the pattern is passed over without an error, and a text with no match gives an
 * empty list.
 */
function read(regimentation: string, text: string, parentNode: string): DictItem[] {
  // The code ends at the first space, but a name may contain more: "01 挖掘机 60 型" gives "01" and
  // "挖掘机 60 型". From "01 合格=70" the third group takes "70". Brackets end at the first "）", so
  // there can be only one level of them. Commas and brackets must be full-width; an ASCII comma
  // would become part of the name.
  const found = text.matchAll(/([^\s，]+) ([^，（）=]+)(?:=([^，（）]+))?(?:（([^）]*)）)?/g)
  return [...found].map(([, serialNumber = '', dictName = '', remark, below]) => {
    // Taken before the children are read, because they need it as their parent: if this entry gets
    // 7, its first child gets 8.
    const dictId = `44${String(++entries).padStart(16, '0')}`
    const children = below && read(regimentation, below, dictId)
    // An entry without a remark or children lacks the key altogether.
    return { dictId, regimentation, parentNode, serialNumber, dictName, status: '0', ...(remark && { remark }), ...(children && { children }) }
  })
}

/**
 * The loop below runs on import and needs both this map and the counter, so they have to be
 * declared above it. Defining a category again replaces its list, and the new entries get new ids.
 */
const dictionaries = new Map<string, DictItem[]>()

/** Gives a code list that the server lacks, such as `defineDictionary('car_type', '1 轿车，2 客车')`. */
export const defineDictionary = (category: string, text: string) => void dictionaries.set(category, read(category, text, '0'))
for (const [category, text] of Object.entries(lists)) defineDictionary(category, text)

/** A category as a tree. */
export function dictionaryTree(category: string) {
  // The caller gets the stored array itself, so changes to it show in later lookups.
  const found = dictionaries.get(category)
  // An unknown category gives a warning and an empty list, so callers needn't handle a missing
  // one.
  if (!found) console.warn(`No dictionary ${category}: see data/dictionaries.ts`)
  return found ?? []
}

/** A category as a flat list, an entry before those below it. */
export const dictionary = (category: string): DictItem[] => dictionaryTree(category).flatMap(({ children = [], ...item }) => [item, ...children])
