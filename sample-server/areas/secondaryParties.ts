/*
 * Keeps two registers of second-tier parties, clients and heads, which differ in field names,
 * paths and libraries but share the logic in `register`. A party is entered, passes an approval
 * and a review, and is then put into a library according to its score. `changed` does that filing
 * and keeps the derived fields in step, both for the sample rows and for later saves and flows.
 * Being blocked or reevaluated moves a party between libraries by changing its `type` in place.
 */
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import { page } from '../basics'
import { personById } from '../data/people'
import { flowOf } from '../flow/definitions'
import { agreeForSample, startProcess } from '../flow/engine'
import { approval, area, by, matches, newId, pdf, photo, picture, records, sent, task, type Area, type Body } from '../kit'

/**
 * `more` must bring a `secondaryPersonList` with at least one person, since the first one gives
 * the name of the person in charge. It is spread last and so can replace the defaults.
 */
const party = (more: Body) => ({
  provinceCode: '33',
  province: '浙江省',
  cityCode: '3307',
  city: '金华市',
  businessTypeCode: '2',
  businessTypeName: '法人',
  chargePersonName: more.secondaryPersonList[0].personName,
  investigationFileList: [photo],
  certificateFileList: [],
  businessFileList: [picture('营业执照')],
  attachmentFileList: [pdf],
  ...more,
})
/**
 * Raised by 137 for each contact, so the first gets 13957900137 and no two share a number. The
 * order in which contacts are created decides who has which.
 */
let phone = 13_957_900_000
const contact = (personName: string, jobName = '经理', more: object = {}) => ({
  ...{ personId: newId(), personName, phoneNumber: String((phone += 137)), jobName, ...more },
})
/** Where a firm is, and what it is registered for. */
const firm = (area: string, areaCode: string, address: string, businessScope: string, number: string) => ({
  ...{ area, areaCode, address, businessScope, chargePersonCreditCode: `91${areaCode}MA2D${number}` },
})

/**
 * What sets one register apart from the other. The keys are names of record fields, so that the
 * shared code can read and write them.
 */
interface Register {
  idKey: string
  nameKey: string
  /**
   * The field in which a save lists removed persons. `changed` clears it, so the list does not
   * stay on the record.
   */
  removedKey: string
  code: string
  name: string
  /**
   * The position is the `type` of a record, kept as a string. The code relies on the order: 0 for
   * passed, 1 for failed, 2 for blocked.
   */
  libraries: string[]
  /**
   * `save` and `update` get the same handler.
   */
  paths: Record<'page' | 'detail' | 'save' | 'update' | 'remove' | 'block' | 'reevaluate', ApiPath>
  rows: Body[]
}

/** Clients or heads: taken in by a review, which puts them into a library. */
function register({ idKey, nameKey, removedKey, code, name, libraries, paths, rows }: Register): Area {
  const into = (record: Body, type: string) => Object.assign(record, { type, typeName: libraries[Number(type)] })
  // Can run repeatedly on the same record: codes, ids and a library already set are kept, while
  // name and phone follow the first contact again. An empty contact list leaves both undefined.
  function changed(record: Body) {
    record.businessCode ||= code
    for (const each of record.secondaryPersonList ?? []) each.personId ??= newId()
    const [first] = record.secondaryPersonList ?? []
    Object.assign(record, { personName: first?.personName, phoneNumber: first?.phoneNumber, [removedKey]: undefined })
    // Files a finished party without a library: 86.5 goes to '0', 42 to '1'. A missing score
    // becomes NaN or 0 and also goes to '1'. The type '0' is a non-empty string and counts as set,
    // so a filed or blocked party is not moved by a later save.
    if (record.flowStatus === 'over' && record.endStatus === '1' && !record.type) into(record, Number(record.reviewScore) >= 60 ? '0' : '1')
  }
  // With `reply` set to 'record', the save below gets the stored record back and can go on
  // changing it.
  const type = records({
    detail: paths.detail,
    save: paths.save,
    remove: paths.remove,
    id: idKey,
    flowCode: code,
    title: (record) => `${name}：${record[nameKey]}`,
    flow: { name, nodes: [approval('入库审批', by.people('周明远')), task('入库评审', by.people('周明远'))] },
    changed,
    reply: 'record',
    rows,
  })
  // The sample rows went through `sent` before this register existed, so their derived fields and
  // libraries are filled in here.
  rows.forEach(changed)

  const find = (body: Body) => rows.find((row) => row[idKey] === body[idKey])!
  const save: Area[ApiPath] = (body, call) => {
    // Libraries are changed without a flow.
    if (body.workFlowFlag !== '2' || body.processParam) return type[paths.save]!(body, call)
    // Status 0 saves without starting a flow; the record is then marked finished by hand. The
    // `businessCode` gets the library appended, so type '2' of a client gives
    // 's_customer_management_2'.
    const record = type[paths.save]!({ ...body, status: 0 }, call) as Body
    return Object.assign(record, {
      status: 1,
      flowStatus: 'over',
      endStatus: '1',
      businessCode: `${code}_${record.type}`,
      typeName: libraries[Number(record.type)],
    })
  }
  // The handlers written after the spread replace those of `type` on the same paths.
  return {
    ...type,
    [paths.save]: save,
    [paths.update]: save,
    // Going through a string keeps a library given as the number 0 apart from none given: 0
    // becomes '0' and filters, while undefined becomes empty and lets all rows through.
    [paths.page]: ({ type: library, vagueSearch, endStatus, ...body }: Body) =>
      page(
        rows.filter((row) => (!`${library ?? ''}` || row.type === `${library}`) && (!endStatus || row.endStatus === endStatus) && matches(row, vagueSearch)),
        // The picker of heads asks for no page.
        body.page ? body : { noPage: true },
      ),
    // Only the library changes; score and flow state stay. `void` keeps the record out of the
    // reply.
    [paths.block]: (body: Body) => void into(find(body), '2'),
    [paths.reevaluate](body: Body) {
      const record = find(body)
      // The library has to be emptied before the new flow starts, because `changed` files only a
      // record without a `type`. Clearing the score keeps the old one from deciding again.
      Object.assign(record, { type: '', typeName: '', reviewScore: null, reviewComments: null, businessCode: code })
      // The new flow runs in the name of whoever created the record, so `createById` must belong
      // to a known person.
      const initiator = personById(record.createById)!
      // `changed` is handed over with the process, since this flow is not started through the save
      // of `type`.
      agreeForSample(startProcess({ flow: flowOf(code), title: `${name}：${record[nameKey]}`, businessId: record[idKey], record, initiator, changed }))
    },
  }
}

/**
 * Above the 60 needed, so a finished party with this review lands in the first library.
 */
const reviewed = { reviewScore: 86.5, reviewComments: '履约记录良好，付款及时。' }
/**
 * The objects in `more` are merged in order and later ones win, which is how `roads` and `port`
 * replace the enterprise type. The target is a new object, so shared ones such as `reviewed` are
 * not changed.
 */
const client = (customerName: string, [first = '', second = '']: string[], ...more: object[]) =>
  party(
    Object.assign(
      {
        customerName,
        customerNatureCode: '02',
        customerNatureName: '国有企业',
        customerLevelCode: '01',
        customerLevelName: '战略客户',
        customerLevel: 'A级',
        customerEnterpriseTypeCode: '01',
        customerEnterpriseTypeName: '房地产开发',
        secondaryPersonList: [contact(first, '总经理'), contact(second, '工程部经理')],
      },
      ...more,
    ),
  )
const estate = (area: string, areaCode: string, address: string, number: string) => firm(area, areaCode, address, '房地产开发经营，物业管理', number)
const roads = {
  ...firm('磐安县', '330727', '文溪南路 28 号', '公路、桥梁的投资和建设', 'XXXX7H'),
  customerEnterpriseTypeCode: '04',
  customerEnterpriseTypeName: '事业单位',
}
const film = firm('东阳市', '330783', '横店镇万盛街 42 号', '影视基地开发经营', 'XXXX1A')
const port = {
  ...firm('义乌市', '330782', '四海大道 168 号', '仓储物流，园区开发', 'XXXX2B'),
  customerEnterpriseTypeCode: '03',
  customerEnterpriseTypeName: '商贸流通',
}
const resort = firm('武义县', '330723', '温泉路 16 号', '酒店经营，温泉旅游', 'XXXX6G')
/**
 * The rows range from unsent to finished. The one scored 42 ends up in the second library, while
 * the two with `reviewed` go to the first.
 */
const clients = register({
  idKey: 'customerId',
  nameKey: 'customerName',
  removedKey: 'secondaryPersonDeleteIds',
  code: 's_customer_management',
  name: '客户入库',
  libraries: ['合格客户库', '不合格客户库', '黑名单客户库'],
  paths: {
    page: api.customer_management_page,
    detail: api.customer_management_detail,
    save: api.customer_management_addOrUpdate,
    update: api.customer_management_update,
    remove: api.customer_management_delete,
    block: api.customer_management_block,
    reevaluate: api.customer_management_reevaluate,
  },
  rows: [
    client('金华婺江置业有限公司', ['骆家明', '傅采薇'], estate('婺城区', '330702', '双龙南街 800 号', 'XXXX9K')),
    sent(client('永康五金城开发有限公司', ['应铁生', '程锦绣'], estate('永康市', '330784', '五金大道 268 号', 'XXXX8J')), '戚经纬'),
    sent(client('磐安县交通投资集团有限公司', ['羊路平', '卢通达'], roads), '戚经纬', 1),
    sent(client('东阳市横店影视文化发展有限公司', ['厉长风', '金镜台'], film, reviewed), '戚经纬', 2),
    sent(client('义乌市国际陆港集团有限公司', ['楼港生', '朱远航'], port, reviewed), '戚经纬', 2),
    sent(client('武义温泉度假村有限公司', ['汤暖泉', '徐清水'], resort, { reviewScore: 42 }), '戚经纬', 2),
  ],
})

/**
 * Works like `client`, with the minimum profit rate as an extra argument. The two contacts differ
 * in `accountCreateStatus`, '1' for the first and '0' for the second.
 */
const head = (headName: string, minProfitRate: number, [first = '', second = '']: string[], ...more: object[]) =>
  party(
    Object.assign(
      {
        headName,
        minProfitRate,
        headLevel: 'A级',
        recommendUsername: '戚经纬',
        recommendDeptName: '经营管理中心',
        secondaryPersonList: [contact(first, '总经理', { accountCreateStatus: '1' }), contact(second, '项目经理', { accountCreateStatus: '0' })],
      },
      ...more,
    ),
  )
const builder = (area: string, areaCode: string, address: string, number: string) => firm(area, areaCode, address, '房屋建筑和市政工程施工', number)
const heads = register({
  idKey: 'headId',
  nameKey: 'headName',
  removedKey: 'personDeleteIds',
  code: 's_head_management',
  name: '二级负责人入库',
  libraries: ['合格负责人库', '不合格负责人库', '黑名单负责人库'],
  paths: {
    page: api.head_management_page,
    detail: api.head_management_detail,
    save: api.head_management_addOrUpdate,
    update: api.head_management_update,
    remove: api.head_management_delete,
    block: api.head_management_block,
    reevaluate: api.head_management_reevaluate,
  },
  rows: [
    head('兰江建设工程有限公司', 6.5, ['郑兰溪', '方立柱'], builder('兰溪市', '330781', '丹溪大道 66 号', 'XXXX5F')),
    sent(head('婺州古建修缮有限公司', 7.25, ['叶飞檐', '胡青瓦'], builder('婺城区', '330702', '八咏路 12 号', 'XXXX4E')), '戚经纬', 1),
    sent(
      head('金华卓越建设管理有限公司', 8, ['卓一鸣', '盛小满'], builder('婺城区', '330702', '宾虹路 1088 号', 'XXXX3D'), reviewed, {
        headId: '669000000000000001',
      }),
      '戚经纬',
      2,
    ),
    sent(head('浦江宏图工程管理有限公司', 9, ['洪图南', '张水晶'], builder('浦江县', '330726', '人民东路 9 号', 'XXXX2C'), reviewed), '戚经纬', 2),
  ],
})

export default area(clients, heads)
