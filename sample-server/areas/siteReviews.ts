/*
 * Serves the records that are reviewed step by step: letters and permits, equipment moves,
 * injuries, acceptances, schemes, drawings and the project's plan. The sets are built by records()
 * from a flow, a title and sample rows, often with a `changed` hook that renames the final state.
 * The plan takes a longer way: its flows are defined in a loop beforehand, its step is worked out
 * from the running process, and its handlers are wrapped in the export to rearrange what goes in
 * and out. One plan part is left unsent and moves on through a handler of its own.
 */
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import { dayIn, ownerContracts } from '../data/contracts'
import { takenOn } from '../data/planLibrary'
import { teamMembers } from '../data/projects'
import { flowOf } from '../flow/definitions'
import { processesOf, waitingTasks } from '../flow/engine'
import { awaitFirstStep, takeStep } from '../flow/firstStep'
import {
  approval,
  area,
  branch,
  by,
  day,
  defineFlow,
  during,
  newId,
  oneOf,
  pdf,
  person,
  photo,
  projectOf,
  projects,
  records,
  sent,
  task,
  when,
  type Body,
} from '../kit'

const { engineeringName, engineeringFullName, engineeringAddress, engineeringType } = projects[0]!
const project = projectOf(0)
const built = ownerContracts[0]!
const begun = dayIn(built, 0)

/** The flow of what is made on a PC and reviewed in the app. */
const review = (reviewer = '冯技明') => [approval('技术部审核', by.people(reviewer)), approval('安全主管审批', by.people('郑守成'))]

/** These records call their end by a name of their own. */
const endsAs = (end: string) => (record: Body) => {
  // Just 'over' is replaced, so records in another state keep it, and a second run finds the new
  // name already there and changes nothing.
  if (record.flowStatus === 'over') record.flowStatus = end
}
const changed = endsAs('finish')

/**
 * Builds a set whose rows share the project, a file date and one attachment. The given row is
 * spread last, so it can replace those defaults.
 */
const document = (detail: ApiPath, id: string, flowCode: string, name: string, ...rows: object[]) =>
  records({
    id,
    detail,
    flowCode,
    title: ({ fileType }) => `${engineeringName}的${fileType}`,
    flow: { name, nodes: review() },
    changed,
    rows: rows.map((row) => sent({ ...project, fileDate: day(-9), fileList: [pdf], ...row })),
  })

/**
 * The second approval hangs on `hoistingMachinery`, so the way is given by a function that always
 * names the crane branch, which leads from the technical review to the safety one. With no
 * `changed` hook here, a finished allocation isn't renamed to 'finish' as in the neighbouring
 * sets.
 */
const allocations = records({
  detail: api.eEquipmentManage_getAllocationInfo,
  flowCode: 'e_engineering_equipment_manage_allocation_record',
  title: () => '塔式起重机调拨',
  flow: {
    name: '设备调拨',
    nodes: [
      approval('技术部审核', by.people('冯技明')),
      oneOf('按设备', branch('起重机械', [when('hoistingMachinery', '=', '1')], approval('安全主管审批', by.people('郑守成'))), branch('其他', [])),
    ],
    // What is moved isn't in the allocation's own record.
    ways: { 按设备: () => '起重机械' },
  },
  rows: [sent({ inPlace: '锦绣新城 1#楼北侧', inDate: day(3), remark: '云湖花园 3#楼已封顶' })],
})
const allocation = allocations[api.eEquipmentManage_getAllocationInfo]!
const crane = {
  id: newId(),
  name: '塔式起重机',
  number: 'SB-2024-018',
  model: 'QTZ80(TC5610-6)',
  manufacturer: '中工重机股份有限公司',
  dateOfProduction: '2021-03-18',
  source: '2',
  sourceDate: day(-60),
  propertyUnit: '杭州高升建筑设备租赁有限公司',
  hoistingMachinery: '1',
  placeForStorage: '云湖花园一期 3#楼南侧',
  createBy: '李建军',
  createTime: `${day(-60)} 09:12:00`,
  remark: '',
  photoFiles: [photo, photo],
}

/**
 * `steps` is how far the report has come in the three-step flow below. It also moves the accident
 * back, so 3 steps put it 7 days ago, and just then the closing opinion and its file are filled
 * in.
 */
const accident = (
  name: string,
  birthday: string,
  type: string,
  place: string,
  part: string,
  reason: string,
  hurtPart: string,
  involveAmount: number,
  steps = 0,
) => {
  // The name has to be in `teamMembers`, or this throws on load. The trade is made from the team's
  // name by swapping the ending for 工: 泥工班组 gives 泥工, and 钢筋班组 gives 钢筋工.
  const { supplierType: teamName } = teamMembers.find((member) => member.name === name)!
  return sent(
    {
      ...project,
      ...{ injuryPersonName: name, injuryPersonSex: '1', injuryPersonBirthday: birthday, teamName, profession: teamName.replace(/工?班组$/, '工') },
      ...{ accidentType: type, accidentPlace: place, accidentPart: part, accidentReason: reason, accidentTime: `${day(-4 - steps)} 15:20:00` },
      ...{ hurtPart, involveAmount, injuryDetermination: '1', picFileList: [photo, photo], chargePersonName: '水清源' },
      handledFileList: steps === 3 ? [pdf] : [],
      handledOpinion: steps === 3 ? '已认定工伤，赔付到位' : '',
    },
    '李建军',
    steps,
  )
}
const injuries = records({
  id: 'injuryId',
  detail: api.getInjuryInfo,
  save: api.saveOrUpdateInjury,
  flowCode: 'e_work_injury',
  title: ({ injuryPersonName }) => `${injuryPersonName}的工伤申报`,
  flow: { name: '工伤申报', nodes: [...review(), task('工伤办理', by.people('施仁和'), { phase: 'handle_handle' })] },
  changed,
  rows: [
    accident('毕小砖', '1986-04-12', '高处坠落', '3#楼二层', '楼梯间临边', '临边防护拆除后未及时恢复，作业人员未系安全带', '右脚踝', 12800.5),
    accident('邬绑扎', '1979-11-03', '物体打击', '钢筋加工棚', '调直机旁', '钢筋端头回弹，作业人员站位不当', '左前臂', 3460, 2),
    accident('安木林', '1982-06-25', '机械伤害', '木工加工棚', '圆盘锯', '防护罩缺失，作业人员戴手套操作', '左手食指', 8200, 3),
  ],
})

const completions = records({
  id: 'acceptanceId',
  detail: api.getAcceptanceInfo,
  save: api.saveOrUpdateAcceptance,
  flowCode: 'e_complete_acceptance',
  title: ({ unitEngineeringName }) => `${unitEngineeringName}竣工验收`,
  flow: { name: '竣工验收', nodes: [approval('领导审批', by.people('冯技明'), { phase: 'leaderAudit' }), task('备案跟进', by.people('章资料'))] },
  changed,
  rows: [
    sent({
      ...project,
      unitEngineeringName: '售楼处',
      acceptanceFinishFlag: '0',
      contentList: [
        ['节能验收', '李建军'],
        ['消防验收', '水清源'],
      ].map(([workType, principalName]) => ({ contentId: newId(), workType, planFinishDate: day(-10), realFinishDate: day(-8), principalName })),
      acceptancePicList: [photo, photo],
      acceptanceDate: day(-2),
      acceptancePlace: '售楼处及项目部会议室',
      acceptancePrincipalName: '周明远',
      acceptancePersonNames: '沈云湖、陆甲方、赵铁柱、窦质优',
      planFinishDate: day(20),
      realFinishDate: '',
      recordPrincipalName: '章资料',
      recordFileList: [],
    }),
  ],
})

const parts = records({
  id: 'acceptanceId',
  detail: api.branchAcceptance_getInfo,
  flowCode: 'e_branch_acceptance',
  title: ({ branchEngineeringName }) => `${branchEngineeringName}分部验收`,
  flow: { name: '分部验收', nodes: review() },
  changed,
  rows: [
    sent({
      ...project,
      unitEngineeringName: '2#楼',
      branchEngineeringName: '地基与基础',
      branchAcceptanceContentList: [
        {
          contentId: newId(),
          fileName: '地基与基础分部工程质量验收记录',
          acceptanceDate: day(-3),
          acceptancePicList: [photo],
          acceptanceDataList: [pdf],
          acceptanceDataSealList: [],
        },
      ],
    }),
  ],
})

const scheme = (constructionName: string, more: object = {}) => ({
  ...project,
  constructionName,
  typeId: '4',
  typeName: '超过一定规模的危险性较大工程',
  argument: '0',
  completionDate: day(12),
  requirementEstablishmentDate: day(-12),
  establishmentDate: day(-10),
  remark: '',
  schemeFileInfoList: [],
  argumentFileInfoList: [],
  ...more,
})
const sealed = { sealDate: day(-2), schemeFileInfoList: [pdf] }
/**
 * The three rows stand 0, 1 and 2 steps into the flow, so one waits at each node. The last is past
 * the sealing step, which is why `sealed` replaces the empty file list from scheme().
 */
const schemes = records({
  id: 'constructionId',
  detail: api.getTechnicalConstruction,
  save: api.saveOrUpdateTechnicalConstruction,
  flowCode: 'e_technical_construction',
  title: ({ constructionName }) => `施工方案：${constructionName}`,
  flow: {
    name: '施工方案',
    nodes: [
      approval('技术部审核', by.people('冯技明')),
      task('监理甲方盖章', by.people('章资料'), { phase: 'handle_supervision' }),
      task('专家论证', by.people('章资料'), { phase: 'handle_expert' }),
    ],
  },
  changed,
  rows: [
    sent(scheme('深基坑支护及土方开挖专项施工方案')),
    sent(scheme('悬挑脚手架专项施工方案'), '李建军', 1),
    sent(scheme('高支模专项施工方案', sealed), '李建军', 2),
  ],
})

const drawings = records({
  id: 'completionId',
  detail: api.getTechnicalCompletion,
  save: api.saveOrUpdateTechnicalCompletion,
  flowCode: 'e_technical_completion',
  title: ({ designName }) => `图纸登记：${designName}`,
  flow: { name: '图纸登记', nodes: [approval('技术部审核', by.people('褚图南')), task('资料归档', by.people('章资料'), { phase: 'handled' })] },
  // Drawings use numbers for two of their states: 'over' becomes '3' and 'start' becomes '0'.
  // Other states stay as they are.
  changed(record) {
    endsAs('3')(record)
    if (record.flowStatus === 'start') record.flowStatus = '0'
  },
  rows: [0, 1].map((steps) =>
    sent(
      {
        ...project,
        professionalName: '结构',
        professionalCode: `JS-0${steps + 1}`,
        designName: ['基础平面布置图', '标准层梁板配筋图'][steps],
        professionalNumber: '12',
        completionFileInfoList: [pdf],
        remark: '',
      },
      '李建军',
      steps,
    ),
  ),
})

// A project's plan is drawn up and approved in parts, each by a flow of its own. All of them are listed under one code.
const listedAs = 'e_engineering_plan_category'
/**
 * The flow loop below drops the last key to skip '6', which shares its flow code with '1'.
 * Integer-like keys are listed in ascending order however they are written here, so with a '7'
 * added the loop would skip that one instead and define the shared flow twice.
 */
const categories: Readonly<Record<string, string>> = {
  '1': '工程快速策划',
  '2': '进度策划',
  '3': '质量验收策划',
  '4': '安全验收策划',
  '5': '技术策划',
  '6': 'BIM策划',
}
/**
 * '2' gives e_engineering_plan_category2, while '1' and '6' both give m_variety_fast_plan. In the
 * loop, category '3' passes undefined to review() so that its default reviewer is used.
 */
const planCode = ({ planCategoryCode: code }: Body) => (['1', '6'].includes(code) ? 'm_variety_fast_plan' : `${listedAs}${code}`)
for (const code of Object.keys(categories).slice(0, -1))
  defineFlow(planCode({ planCategoryCode: code }), { name: '工程策划', listedAs, nodes: review(code === '3' ? undefined : '褚图南') })

const acceptance = (acceptanceCategory: string, place: string, acceptanceRequirements: string, acceptanceInit = 1) => ({
  planSubentry: '主体结构',
  acceptanceRequirements,
  acceptanceCategory,
  place,
  acceptanceNumber: 0,
  acceptanceInit,
})
const written = (more: object) => ({ ...more, establishmentUserName: '李建军', establishmentDate: day(20) })
/**
 * Keyed by category code. '4' and '6' have no entry, so plan() spreads undefined for them, which
 * adds nothing. The list for '6' comes later, with the addOrEdit call.
 */
const contents: Readonly<Record<string, object>> = {
  '1': { engineeringFivePlanList: takenOn('code_01', { 项目部组建: '赵铁柱', 施工组织设计编制: '冯技明', 临时设施搭设: '李建军' }) },
  '2': { engineeringProgressPlanList: ['1#楼', '地下室'].map((place) => written({ place, commencementDate: day(10), completionDate: day(300) })) },
  '3': {
    engineeringQualitySafetyPlan: [
      acceptance('模板', '1#楼', '每层浇筑前', 18),
      acceptance('钢筋', '1#楼', '每层隐蔽前', 18),
      acceptance('模板', '地下室', '每层浇筑前', 0),
    ],
  },
  '5': {
    engineeringProgressTechnicalList: [
      written({ schemeTypeName: '危大工程', divisionComponent: '基坑', schemeNameName: '深基坑支护及土方开挖专项施工方案' }),
      written({ schemeTypeName: '危大工程', divisionComponent: '模板', schemeNameName: '高支模专项施工方案' }),
      written({ schemeTypeName: '一般方案', divisionComponent: '', schemeNameName: '临时用电方案' }),
    ],
  },
}
const plan = (planCategoryCode: string) => ({
  ...project,
  id: newId(),
  engineeringAddress,
  engineeringType,
  planCategoryCode,
  state: '1',
  preparedBy: '李建军',
  planCompleteDate: day(30),
  commencementDate: day(),
  ...contents[planCategoryCode],
})
const planTitle = ({ planCategoryCode }: Body) => `${engineeringName}${categories[planCategoryCode]}`
/** How far a part is stands in it as a number. */
function planChanged(record: Body) {
  // If the record has several processes, the last in the list counts.
  const process = processesOf(record).at(-1)
  const node = process && waitingTasks(process)[0]?.node
  // '0' stands for a part that has no process or waits at the root node. Otherwise the step is the
  // waiting node's place in the flow's map, counted from 1, so the node at index 1 gives '2'. When
  // a process has nothing left waiting, `node` is undefined and the step is '4'. The process has
  // to be tested first, since `node` is undefined without one too.
  record.step = !process || node?.type === 'ROOT' ? '0' : node ? String([...process.flow.nodes.keys()].indexOf(node.id) + 1) : '4'
}
/**
 * '6' isn't put through sent(), because awaitFirstStep() takes care of it below.
 */
const planRows: Body[] = [...['1', '2', '3', '5'].map((code) => sent(plan(code))), plan('6')]
const plans = records({
  detail: api.engineeringcPlan_byId,
  save: api.engineeringcPlan_prepared,
  flowCode: planCode,
  title: planTitle,
  changed: planChanged,
  view: ({ id, planCategoryCode, state, preparedBy, planCompleteDate, commencementDate, step }) => ({
    flows: [],
    engineeringPlanCategory: {
      ...{ id, planCategoryCode, planCategory: categories[planCategoryCode], state, preparedBy, planCompleteDate, commencementDate },
      processNode: step,
    },
  }),
  rows: planRows,
})
const planDetail = plans[api.engineeringcPlan_byId]!
const planSave = plans[api.engineeringcPlan_prepared]!
/**
 * The same object as in `planRows`, not a copy, so what addOrEdit writes to it lands in that row.
 */
const drawnUp = planRows.find(({ planCategoryCode }) => planCategoryCode === '6')!
/**
 * flowOf() looks the flow up by its code, so this has to come after the loop that defines it. The
 * object serves both awaitFirstStep() and takeStep(), which keeps title, id and hook the same for
 * the two.
 */
const planFlow = { flow: flowOf('m_variety_fast_plan'), title: planTitle(drawnUp), businessId: drawnUp.id, changed: planChanged }
during(drawnUp.createTime, () => awaitFirstStep(drawnUp, planFlow, person(drawnUp.preparedBy).userId))

/**
 * Some figures are worked out: the week is the day of the month divided by 7 and rounded up, so
 * the 15th falls in week 3, and the contract price is the amount divided by 10,000. The plain
 * object after `allocations` repeats its detail path to answer with the crane and put the
 * allocation under `record`.
 */
export default area(
  document(api.contactFile_getInfo, 'contactId', 'e_contact_file', '往来文件', {
    ...{ fileTypeCode: '06', fileType: '设计变更单', drawingMajor: '结构', changeOrderNum: 'BG-007', changeOrderDate: day(-12) },
    ...{ drawingName: '地下室底板配筋图', drawingNum: 'JS-03', changePart: '5-8轴/A-C轴', signInDate: day(-10), countersignPersonName: '陆甲方、李建军' },
  }),
  document(api.internalFile_getInfo, 'internalId', 'e_internal_file', '内部文件', {
    ...{
      fileTypeCode: '02',
      fileType: '工程周报',
      reportMonth: day(-9).slice(0, 7),
      reportDate: day(-9),
      weeklyNum: `第 ${Math.ceil(Number(day(-9).slice(-2)) / 7)} 周`,
    },
  }),
  document(api.getRegulatoryInfo, 'regulatoryId', 'e_regulatory_file', '法规性文件', {
    ...{
      fileTypeCode: 'construction_permit',
      fileType: '施工许可证',
      permitEngineeringName: engineeringFullName,
      permitCode: `330106${begun.replaceAll('-', '')}0101`,
    },
    ...{ issuingDate: begun, scale: '21500', contractPrice: String(built.contractAmount / 10_000), contractSchedule: String(built.contractLimit) },
    ...{ startDate: begun, endDate: dayIn(built, 1) },
  }),
  allocations,
  { [api.eEquipmentManage_getAllocationInfo]: (body, call) => ({ ...crane, record: allocation(body, call) }) },
  injuries,
  completions,
  parts,
  schemes,
  drawings,
  {
    // Moves `processParam` and `processInstanceId` from the top level of the answer into
    // `engineeringPlanCategory`, next to the part's own fields, and leaves out the message list.
    [api.engineeringcPlan_byId](body, call) {
      const { processMessagesList: _, processParam, processInstanceId, ...record } = planDetail(body, call) as Body
      return { ...record, engineeringPlanCategory: { ...record.engineeringPlanCategory, processParam, processInstanceId } }
    },
    // The id arrives as `engineeringPlanCategoryId` and is renamed for the save. It is set after
    // the spread, so it wins over an `id` in the body.
    [api.engineeringcPlan_prepared]: ({ engineeringPlanCategoryId: id, ...body }, call) => planSave({ ...body, id }, call),
    // Works on `drawnUp` whatever id is sent, and takes just the list and the process parameters
    // from the body. The list is stored first, so the step is taken on a record that already has
    // it.
    [api.engineeringcPlan_addOrEdit]({ engineeringFivePlanList, processParam }, { user }) {
      Object.assign(drawnUp, { engineeringFivePlanList })
      takeStep(drawnUp, { ...planFlow, processParam }, user)
    },
  },
)
