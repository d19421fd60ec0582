import * as api from '@/api'
import { approval, area, by, day, newId, pdf, records, sent, type Body } from '../kit'

const region = { provinceCode: '330000', province: '浙江省', cityCode: '330100', city: '杭州市', areaCode: '330106', area: '西湖区' }
const contact = (name: string, phone: string, job = '') => ({ customerContactId: newId(), name, phone, email: '', job, remark: '' })

const client = (customerName: string, customerNatureName: string, businessScope: string, customerContactList: object[] = []) => ({
  ...region,
  customerId: newId(),
  customerName,
  customerNature: '03',
  customerNatureName,
  levelCode: '02',
  levelName: '重点客户',
  enterpriseType: '01',
  enterpriseTypeName: '房地产开发',
  address: '云湖路 1 号',
  businessScope,
  remark: '',
  fileInfoList: [pdf],
  projectList: [],
  status: 1,
  createBy: '李建军',
  customerContactList,
})
const clients: Body[] = [
  client('杭州云湖置业有限公司', '民营企业', '房地产开发经营，物业管理，商业综合体运营', [
    contact('沈云湖', '13957120101', '工程总监'),
    contact('陆甲方', '13957120102', '现场代表'),
  ]),
  client('绍兴市人民医院', '政府机关', '医疗服务', [contact('章基建', '13957120201', '基建科科长')]),
  { ...client('义乌市交通运输局', '政府机关', ''), status: 0 },
  { ...client('宁波高新区产业发展集团有限公司', '国有企业', '园区开发', [contact('方投资', '13957120401')]), createBy: '周明远' },
]

const works = ['住宅小区', '门急诊医技综合楼扩建工程', '快速路综合改造及地下管廊工程', '二期厂房及配套用房', '实验小学迁建', '农贸市场装饰']
/** Projects from the first contact with the client on. */
export const projects: Body[] = Array.from({ length: 24 }, (_, index) => {
  const { customerId, customerName, customerContactList, address } = clients[index % clients.length]!
  const [{ customerContactId, name, phone } = contact('', '')] = customerContactList
  return {
    projectId: `66600000000000${1000 + index}`,
    projectName: `${['云湖', '越城', '稠江', '聚贤'][index % 4]}${works[index % works.length]}`,
    projectCode: index === 5 ? '' : `XM-2024-${String(index + 1).padStart(3, '0')}`,
    projectType: String((index % 4) + 1),
    projectTypeName: ['建筑工程', '市政工程', '装饰工程', '机电安装工程'][index % 4],
    ...region,
    address: '城东新区规划一路与云湖路交叉口东北侧地块',
    constructionArea: '48600.5',
    projectCost: '12600',
    ...{ biddingId: customerId, biddingName: customerName, biddingAddress: address },
    ...{ biddingContactId: customerContactId, biddingContactName: name, biddingContactPhone: phone },
    registrationDate: day(-index),
    status: 1,
    createBy: '李建军',
  }
})

const followUp = (place: number, followUpSituation: string) => {
  const { projectId: businessId, projectName, projectCode } = projects[place]!
  return { businessCode: 'm_project', businessId, projectName, projectCode, followUpDate: day(-3), followUpSituation, fileInfoList: [], createBy: '李建军' }
}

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
