/*
 * Serves clients, projects, follow-up notes and return visits as four sets of records with sample
 * rows. The samples hang together by position: a client's index also picks its region, works and
 * site, and the 24 projects are dealt out to the clients in turn. Follow-ups copy from a project
 * and visits from a client, so the arrays have to be built in that order. Only the visits go
 * through an approval flow; the others are plain registers with a draft status.
 */
import * as api from '@/api'
import { approval, area, by, day, newId, pdf, records, sent, workday, type Body } from '../kit'

const region = (cityCode: string, city: string, areaCode: string, area: string) => ({
  ...{ provinceCode: '330000', province: '浙江省', cityCode, city, areaCode, area },
})
/** Where each client is, and builds. */
const regions = [
  region('330100', '杭州市', '330106', '西湖区'),
  region('330600', '绍兴市', '330602', '越城区'),
  region('330700', '金华市', '330782', '义乌市'),
  region('330200', '宁波市', '330212', '鄞州区'),
]
const contact = (name: string, phone: string, job = '') => ({ customerContactId: newId(), name, phone, email: '', job, remark: '' })

/**
 * `place` has to equal the client's index in `clients`, because `regions`, `works` and `sites`
 * follow the same order. Adding or moving a client means changing those lists too.
 */
const client = (place: number, customerName: string, customerNatureName: string, address: string, businessScope: string, contacts: object[] = []) => ({
  ...regions[place],
  customerId: newId(),
  customerName,
  customerNature: '03',
  customerNatureName,
  levelCode: '02',
  levelName: '重点客户',
  enterpriseType: '01',
  enterpriseTypeName: '房地产开发',
  address,
  businessScope,
  remark: '',
  fileInfoList: [pdf],
  projectList: [],
  status: 1,
  createBy: '李建军',
  customerContactList: contacts,
})
const clients: Body[] = [
  client(0, '杭州云湖置业有限公司', '民营企业', '云湖路 1 号', '房地产开发经营，物业管理，商业综合体运营', [
    contact('沈云湖', '13957120101', '工程总监'),
    contact('陆甲方', '13957120102', '现场代表'),
  ]),
  client(1, '绍兴市人民医院', '政府机关', '中兴北路 568 号', '医疗服务', [contact('章基建', '13957120201', '基建科科长')]),
  { ...client(2, '义乌市交通运输局', '政府机关', '稠州北路 699 号', ''), status: 0 },
  { ...client(3, '宁波高新区产业发展集团有限公司', '国有企业', '聚贤路 1299 号', '园区开发', [contact('方投资', '13957120401')]), createBy: '周明远' },
]

/** What each client builds, with the kind of project, its area in m² and its cost in 万元. */
const works: [name: string, type: string, area: number, cost: number][][] = [
  [
    ['云湖住宅小区', '1', 86_400, 25_920],
    ['云湖商业中心', '1', 42_800, 16_260],
    ['云湖售楼处装饰', '3', 1_260, 378],
    ['云湖地下车库机电安装', '4', 31_500, 2_835],
    ['云湖社区农贸市场装饰', '3', 3_200, 640],
    ['云湖幼儿园', '1', 5_600, 1_960],
  ],
  [
    ['越城门急诊医技综合楼扩建工程', '1', 48_600.5, 21_870],
    ['越城感染楼改造', '1', 6_200, 2_480],
    ['越城病房楼装饰', '3', 9_800, 1_470],
    ['越城手术室净化安装', '4', 2_100, 1_260],
    ['越城院区道路及停车场', '2', 12_400, 496],
    ['越城体检中心', '1', 7_300, 2_555],
  ],
  [
    ['稠江快速路综合改造及地下管廊工程', '2', 128_000, 48_640],
    ['稠江公交枢纽站', '1', 15_200, 5_320],
    ['稠江环线人行天桥', '2', 1_900, 1_140],
    ['稠江隧道照明改造', '4', 8_600, 774],
    ['稠江养护中心', '1', 4_400, 1_320],
    ['稠江收费站装饰', '3', 860, 129],
  ],
  [
    ['聚贤二期厂房及配套用房', '1', 64_200, 17_976],
    ['聚贤园区支路', '2', 22_300, 1_784],
    ['聚贤研发楼装饰', '3', 18_700, 3_740],
    ['聚贤变配电安装', '4', 2_600, 910],
    ['聚贤人才公寓', '1', 38_900, 12_448],
    ['聚贤污水泵站', '2', 1_450, 1_015],
  ],
]
const sites = ['城东新区规划一路与云湖路交叉口东北侧地块', '中兴北路 568 号院内', '稠江街道环城北路沿线', '聚贤路 555 号北侧地块']
/** Projects from the first contact with the client on. */
export const projects: Body[] = Array.from({ length: 24 }, (_, index) => {
  // Index 5 is client 1 with work `Math.floor(5 / 4)`, also 1, so 越城感染楼改造. The 24 projects use up
  // four clients with six works apiece; more projects or fewer clients would run past the end of a
  // `works` list and throw.
  const place = index % clients.length
  const { customerId, customerName, customerContactList, address } = clients[place]!
  // Client 2 has no contacts, and destructuring its empty list would throw without the default.
  // Its projects get an empty name and phone instead.
  const [{ customerContactId, name, phone } = contact('', '')] = customerContactList
  const [projectName, projectType, area, cost] = works[place]![Math.floor(index / clients.length)]!
  // Weeks apart: those that are won by now were tendered for since.
  const registrationDate = workday(-4 - 7 * index)
  // Codes run down from 024 at index 0 to 001 at index 23, so the latest registration has the
  // highest number; index 5 is left without a code. `createTime` takes its minute from the index
  // as well, 10 to 33, which needs no padding. `projectType` counts from 1, so '3' finds 装饰工程.
  return {
    projectId: `66600000000000${1000 + index}`,
    projectName,
    projectCode: index === 5 ? '' : `XM-${registrationDate.slice(0, 4)}-${String(24 - index).padStart(3, '0')}`,
    projectType,
    projectTypeName: ['建筑工程', '市政工程', '装饰工程', '机电安装工程'][Number(projectType) - 1],
    ...regions[place],
    address: sites[place],
    constructionArea: String(area),
    projectCost: String(cost),
    ...{ biddingId: customerId, biddingName: customerName, biddingAddress: address },
    ...{ biddingContactId: customerContactId, biddingContactName: name, biddingContactPhone: phone },
    registrationDate,
    createTime: `${registrationDate} 09:${10 + index}:24`,
    status: 1,
    createBy: '李建军',
  }
})

/**
 * Name and code are copied when the module loads, so a later change to the project doesn't reach
 * the note.
 */
const followUp = (place: number, followUpSituation: string) => {
  const { projectId: businessId, projectName, projectCode } = projects[place]!
  return { businessCode: 'm_project', businessId, projectName, projectCode, followUpDate: day(-3), followUpSituation, fileInfoList: [], createBy: '李建军' }
}

/**
 * Unlike the projects, this has no fallback contact, so `place` has to be a client that has one.
 */
const visit = (place: number, revisitRecord: string) => {
  const { customerId, customerName, customerContactList } = clients[place]!
  const [{ customerContactId, name, phone }] = customerContactList
  return { customerId, customerName, customerContactId, name, phone, revisitDate: day(-2), revisitRecord, fileInfoList: [] }
}

/** Registers without a flow tell a draft by this text alone. */
const view = ({ status }: Body) => ({ status: String(status) })

export default area(
  records({
    id: 'customerId',
    list: api.customer_list,
    detail: api.customer_detail,
    save: api.customer_add,
    remove: api.customer_del,
    reply: 'record',
    view,
    // New contacts get their id here; `||=` leaves existing ids alone, so projects and visits that
    // refer to one still match.
    changed: ({ customerContactList }) => customerContactList.forEach((each: Body) => (each.customerContactId ||= newId())),
    rows: clients,
  }),
  { [api.customer_contact]: (_body, { id }) => clients.find(({ customerId }) => customerId === id)?.customerContactList },
  records({
    id: 'projectId',
    list: api.manageMgt_list,
    detail: api.mgtProject_detail,
    save: api.mgtProject_add,
    remove: api.mgtProject_del,
    reply: 'record',
    view,
    changed(project) {
      project.registrationDate ??= day()
      // A draft gets no code until it is saved with a status other than 0. The number is the
      // current length of `projects` in three digits, so 25 projects give 025. `??=` keeps a code
      // that is there, even an empty one.
      if (Number(project.status)) project.projectCode ??= `XM-${day().slice(0, 4)}-${String(projects.length).padStart(3, '0')}`
    },
    rows: projects,
  }),
  records({
    id: 'followUpRecordsId',
    list: api.followRec_list,
    detail: api.followRec_detail,
    save: api.followRec_add,
    remove: api.followRec_del,
    reply: 'record',
    view,
    rows: [
      { ...followUp(0, '业主已完成施工图审查，预计下月挂网招标。'), status: 1 },
      followUp(5, '与代理单位确认资格预审条件'),
      { ...followUp(2, '现场踏勘'), createBy: '周明远' },
    ],
  }),
  records({
    list: api.customerRev_list,
    detail: api.customerRev_detail,
    save: api.customerRev_add,
    remove: api.customerRev_del,
    reply: 'record',
    flowCode: 'm_customer_revisit',
    flow: { name: '客户回访', nodes: [approval('经营部审批', by.people('周明远'))] },
    title: ({ customerName }) => `回访${customerName}`,
    view: ({ status, endStatus }) => ({ status: String(status), endMark: endStatus }),
    rows: [
      { ...visit(0, '交付后的渗漏问题已全部处理，对物业移交资料无异议。'), createBy: '李建军' },
      sent(visit(1, '医院二期计划明年启动，已约定共同参加前期论证。')),
      sent(visit(0, '结算争议项约定于月底前书面答复。'), '李建军', 1),
    ],
  }),
)
