/*
 * Serves the way a person comes into the unit: the staffing plan, the application to hire, the
 * hiring and the card filled in at entry. Each is a set of records with its own flow, built from a
 * sample department, project and dictionaries. Cards need more than the standard handlers, so
 * `saveCard` merges their lists with the stored ones before it calls the save handler of
 * `entries`. `goOnWith` runs before that when a process is to continue on a card that already
 * exists. Persons without a card here are read through `fullPerson`.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import {
  approval,
  area,
  by,
  day,
  defineDictionary,
  defineFlow,
  department,
  newId,
  paper,
  person,
  projects,
  records,
  sent,
  task,
  workday,
  type Body,
  type Handler,
} from '../kit'
import { dictionary, dictionaryTree } from '../data/dictionaries'
import { departments } from '../data/people'
import { findProcess } from '../flow/engine'
import { plainStep } from '../inspections'
import { fullPerson } from './organisation'

const [project] = projects
const site = department('云湖花园项目部')
const post = (dept: typeof site, place: number) => {
  const { jobId, jobName } = dept.sysJobList[place]!
  return { jobId, jobName }
}

// The plan of a project's staff.

const entryOf = (category: string, place: number) => dictionary(category)[place]!
const years = entryOf('working_time', 1)
const pay = entryOf('remuneration_scope', 0)
/** Half way between the ends of "5000-8000". */
const meanPay = pay.dictName.split('-').reduce((sum, end) => sum + Number(end) / 2, 0)
/**
 * Both numbers also enter the labor costs: at a mean pay of 6,500, 2 people for 12 months cost
 * 156,000. The work ends 12 months after `begins` less a day, so a start on 4 March ends on 3
 * March.
 */
const [recruitmentCount, workingMonth] = [2, 12]
const begins = workday(20)
const vacancy = {
  ...post(site, 1),
  workingYearsCode: years.dictId,
  workingYearsName: years.dictName,
  recruitmentCount,
  education: '4',
  salaryCode: pay.dictId,
  salaryName: pay.dictName,
  workingStartData: begins,
  workingEndData: dayjs(begins).add(workingMonth, 'month').subtract(1, 'day').format('YYYY-MM-DD'),
  workingMonth,
  laborCosts: meanPay * recruitmentCount * workingMonth,
  recruiterId: '',
  recruiterName: '张招贤',
}
const plan = {
  projectId: project!.engineeringId,
  projectName: project!.engineeringName,
  projectCode: project!.engineeringCode,
  assignDeptId: project!.assignDeptId,
  deadlineDate: workday(15),
  recruitmentJobList: [vacancy],
}
const fillIn = (name: string) => task(name, by.people('周明远'), { phase: 'start', actions: plainStep })

// An application to hire somebody, and the hiring that comes out of it.

const application = (more: object = {}) => ({
  deptId: site.deptId,
  deptName: site.deptName,
  typeId: site.typeId,
  ...post(site, 1),
  source: '0',
  recruitmentCount: 1,
  recruitmentType: '1',
  workPlanDate: workday(20),
  salary: '6000-8000',
  fileInfoList: [paper('岗位说明书')],
  sex: '2',
  maritalStatus: '0',
  workingYears: 2,
  education: '4',
  foreignLanguage: '',
  disposition: '踏实稳重',
  jobRequire: '持施工员证，熟悉主体结构施工。',
  jobResponsibility: '负责现场施工组织、质量和进度。',
  abortFlag: '1',
  ...more,
})
const applications = records({
  detail: api.getRecruitmentManage,
  save: api.addRecruitmentManage,
  id: 'recruitmentManageId',
  flowCode: 'vora_recruitment_manage',
  // An application without a department has an empty name, which `??` would keep, so `||` is
  // needed; the title then reads 集团招聘资料员.
  title: ({ deptName, jobName }) => `${deptName || '集团'}招聘${jobName}`,
  flow: {
    name: '招聘申请',
    nodes: [fillIn('填写招聘申请'), approval('人力总监审批', by.people('施仁和')), task('指定招聘责任人', by.people('周明远'))],
  },
  rows: [
    { recruitmentManageId: 'application', ...application(), createBy: '周明远' },
    sent(application(), '周明远'),
    sent(application({ source: '1', deptId: '', deptName: '', typeId: '', jobName: '资料员' }), '周明远'),
    sent(application(), '李建军', 2),
  ],
})

const newcomers = { 王新来: '330602199805120011', 欧阳慕容: '330106200011230031', 尹初来: '330682199909090015' }
/** An identity number tells the day of birth. */
const bornOn = (idCard: string) => idCard.replace(/^.{6}(....)(..)(..).*/, '$1-$2-$3')
const ageOf = (idCard: string) => dayjs().diff(bornOn(idCard), 'year')

/**
 * The hiring points to the first application by its fixed id 'application', so that id has to
 * change in both places.
 */
const hiring = (candidateName: keyof typeof newcomers, more: object = {}) => ({
  recruitmentManageId: 'application',
  recruitmentType: '0',
  candidateName,
  sex: '0',
  age: ageOf(newcomers[candidateName]),
  education: '5',
  workPlanDate: workday(10),
  salary: 6000,
  formalSalary: 7500,
  probation: 3,
  fileInfoList: [paper(`${candidateName}简历`)],
  contactPerson: '张招贤',
  contactPersonPhone: person('张招贤').phoneNumber,
  reportingAddress: `${project!.engineeringAddress}${site.deptName}`,
  personnelOpinion: '专业基础扎实。',
  deptOpinion: '同意录用。',
  unitName: '示例建设集团有限公司',
  ...more,
})

// The card of who comes. It is the record of the entry's flow as well.

const lists = { sysUserJobList: 'personJobId', certificateInformationList: 'certificateInformationId', definedFileInfoList: 'definedFileId' }
/** What each list is told to forget, and by which field. */
const deletions = {
  sysUserJobList: ['deleteJobIdList', 'jobId'],
  certificateInformationList: ['certificateInformationIdList', 'certificateInformationId'],
  definedFileInfoList: ['definedFileIdList', 'definedFileId'],
} as const
type ListName = keyof typeof lists

function merged(name: ListName, before: Body[] = [], body: Body) {
  const [told, key] = deletions[name]
  // Rows whose key is on the deletion list go. When no such list is sent, `?.` gives undefined and
  // each row stays. `filter` makes a new array, but its rows are still the stored objects.
  const kept = before.filter((row) => !body[told]?.includes(row[key]))
  for (const row of body[name] ?? []) {
    // `row[key]` is tested first so that a row without a key counts as new and cannot match a
    // stored one that lacks it too. Jobs are matched by `jobId`, though their own id is
    // `personJobId`. On a match, the stored row's own id is read before `Object.assign` writes and
    // is put back last, so a sent row cannot change it.
    const known = row[key] && kept.find((each) => each[key] === row[key])
    if (known) Object.assign(known, row, { [lists[name]]: known[lists[name]] })
    else kept.push({ ...row, [lists[name]]: newId() })
  }
  // With A and B stored, a request that deletes A and sends a changed B and a new C gives B, C.
  // Stored rows that the request does not mention stay.
  return kept
}
const emptyCard = () => ({ voraBaseJob: {}, sysUserJobList: [], certificateInformationList: [], voraHonorInfoList: [], definedFileInfoList: [] })

// Has to run before `dictionaryTree` reads these subjects. `typeOf` needs one place for each
// subject listed here.
defineDictionary('certificate_specialized', '1 建筑工程，2 市政工程，3 机电工程，4 土木建筑，5 专职管理，6 工程师，7 高级工程师')
/** The certificate type of each of these subjects. */
const typeOf = [0, 0, 0, 1, 2, 3, 3]
dictionaryTree('certificate_specialized').forEach((subject, place) => (subject.parentNode = entryOf('certificate_type_new', typeOf[place]!).dictId))

const company = department('第一工程公司')
const certificate = (place: number) => {
  // Certificate 0 takes subject 0 and certificate 1 takes subject 3, which `typeOf` puts under
  // types 0 and 1, so each subject fits its certificate's type.
  const subject = entryOf('certificate_specialized', place ? 3 : 0)
  const { serialNumber, dictName } = entryOf('certificate_type_new', place)
  const releaseDate = '2022-06-01'
  return {
    certificateInformationId: newId(),
    certificateTypeCode: serialNumber,
    certificateType: dictName,
    issueUnit: '浙江省住房和城乡建设厅',
    certificateNumber: `浙 133${place}${releaseDate.slice(0, 4)}`,
    professionalCode: subject.serialNumber,
    professional: subject.dictName,
    releaseDate,
    effectiveType: '1',
    effectiveDate: null,
    fileInfoList: [paper(dictName)],
  }
}
/**
 * The 17th character of the identity number, `idCard[16]`, gives the sex: an odd digit becomes
 * '0', an even one '1'. The end of the contract is counted from the day before its start, so that
 * it covers three full years.
 */
const card = (nickName: string, idCard: string, more: object = {}) => ({
  ...emptyCard(),
  nickName,
  idCard,
  sex: Number(idCard[16]) % 2 ? '0' : '1',
  birthday: bornOn(idCard),
  age: ageOf(idCard),
  maritalStatus: '0',
  national: '汉族',
  nativePlace: '浙江绍兴',
  major: '土木工程',
  education: '5',
  degree: '1',
  graduated: '浙江工业大学',
  phoneNumber: '13800000099',
  email: 'new@example.com',
  emergencyName: '王建国',
  emergencyPhone: '13800000098',
  idcardEsidentialAddress: '浙江省绍兴市越城区府山街道 12 号',
  currentEsidentialAddress: '浙江省杭州市西湖区云湖路 20 号 3 幢 1201 室',
  workingState: '0',
  voraBaseJob: {
    entryTime: day(-3),
    laborRelationsId: company.deptId,
    laborRelationsName: company.deptName,
    rankName: 'P3',
    contractStatusId: '1',
    contractStatusName: '固定期限',
    contractStartTime: day(-3),
    contractEndTime: dayjs(day(-4)).add(3, 'year').format('YYYY-MM-DD'),
    probationId: '02',
    probation: '三个月',
    probationSalary: 6000,
    positiveSalary: 7500,
    createAccount: '0',
  },
  sysUserJobList: [1, 4].map((place) => ({
    ...post(site, place),
    deptId: site.deptId,
    deptName: site.deptName,
    isJoinUnderlingExamine: '1',
    personJobId: newId(),
  })),
  certificateInformationList: [certificate(0), certificate(1)],
  ...more,
})

defineFlow('vora_unit_person', { name: '入职办理', nodes: [fillIn('填写人员信息'), approval('人力总监审批', by.people('施仁和'))] })
/**
 * The first card is on its way through the flow, while the second stands outside it. `isEntry`,
 * `saveCard` and the search by name look in this same array.
 */
const cards = [sent(card('王新来', newcomers.王新来), '周明远'), card('赵老归', '330602198003030022', { createBy: '施仁和', major: '工程造价' })] as Body[]
const entries = records({
  detail: api.getUnitPerson,
  save: api.addUpdateUnitPerson,
  id: 'personId',
  flowCode: 'vora_unit_person',
  title: ({ nickName }) => `${nickName}的入职办理`,
  reply: 'record',
  rows: cards,
})
const isEntry = (personId: unknown) => cards.some((each) => each.personId === personId)
/** The entry of somebody whom the unit knows goes on with the card that is there, and belongs to whoever has begun it. */
function goOnWith(card: Body, body: Body): Body {
  const process = findProcess(body.processInstanceId)
  // Read before the process is given its new record below; afterwards `process.record` would be
  // the known card, and who began the entry would be lost.
  const { createById, createBy } = process.record
  card.createById = createById
  Object.assign(process, { record: card, businessId: card.personId })
  return { ...body, createBy }
}
const saveCard: Handler = (given, call) => {
  const known = cards.find(({ personId }) => personId === given.personId)
  const body = known && given.processParam?.processHandlerParams ? goOnWith(known, given) : given
  const rows = Object.keys(lists).map((name) => [name, merged(name as ListName, known?.[name], body)])
  // The merged lists come after the body and replace those it sent, so a list left out of the
  // request is passed on with its stored rows.
  return entries[api.addUpdateUnitPerson]!({ ...body, ...Object.fromEntries(rows) }, call)
}

export default area(
  records({
    detail: api.getVoraRecruitmentPlan,
    save: api.addRecruitmentPlan,
    id: 'recruitmentPlanId',
    flowCode: 'vora_recruitment_plan',
    title: ({ projectName }) => `${projectName}人员配置策划`,
    flow: { name: '项目人员配置策划', nodes: [fillIn('编制人员配置'), approval('人力总监审批', by.people('施仁和'))] },
    rows: [sent({ ...plan, detailId: newId(), varietyFastPlanId: newId(), allowCancel: '1' }, '周明远')],
  }),
  applications,
  records({
    detail: api.getRecruitmentPerson,
    save: api.addRecruitmentPerson,
    id: 'recruitmentPersonId',
    flowCode: 'vora_recruitment_person',
    title: ({ candidateName }) => `录用${candidateName}`,
    flow: {
      name: '人员录用',
      nodes: [fillIn('填写录用信息'), approval('人力总监审批', by.people('施仁和')), approval('准备录用通知书', by.people('周明远'), { phase: 'handle' })],
    },
    rows: [sent(hiring('尹初来'), '周明远'), sent(hiring('欧阳慕容'), '周明远', 2)],
  }),
  entries,
  {
    [api.sysJobList]: ({ deptId }) => departments.find((each) => each.deptId === deptId)?.sysJobList ?? [],
    [api.getUnitPerson]: (body, call) => (isEntry(body.personId) ? entries[api.getUnitPerson]!(body, call) : fullPerson(body.personId, call)),
    // Name and identity number must both match; otherwise a blank card comes back, with its lists
    // present but empty.
    [api.getUnitPersonByName]: ({ personName, idCard }) => cards.find((each) => each.nickName === personName && each.idCard === idCard) ?? emptyCard(),
    [api.addUpdateUnitPerson]: saveCard,
    [api.addUnitPersonRecruit]: saveCard,
  },
)
