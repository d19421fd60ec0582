/*
 * Unpacks space-separated strings into supplier records and keeps a finished list of them.
 * `supplierOf` gives a record as it is entered, with a new id; the `map` over the list then puts a
 * fixed id in its place and adds the inspection, the registration and the approval. Lookups by
 * name go through that list.
 */
import { day, newId, type Body } from '../basics'
import { picture } from '../files'
import { person } from './people'

/** A supplier as it is entered, before anybody has looked at it. Only subcontractors say how many people they have. */
export function supplierOf(supplierName: string, type: string, businessScope: string, place: string, contact: string, laborsNumber: number | '' = ''): Body {
  // Splitting is at every single space, so a type is one code and one name. A leading space, as in
  // ' 废旧物资回收', leaves the code empty and still yields the name.
  const [supplierTypeCode, supplierType] = type.split(' ')
  // What follows the fourth part is the address and is joined again, so '石祥路 59 号' keeps its
  // spaces. Area code 330105 gives province 330000 and city 330100.
  const [areaCode = '', province, city, area, ...address] = place.split(' ')
  const [name, phone, job] = contact.split(' ')
  // A `laborsNumber` of 0 counts like the empty string here and gets the 13 percent set.
  return {
    supplierId: newId(),
    ...{ supplierName, supplierTypeCode, supplierType, businessScope, laborsNumber },
    ...(laborsNumber ? { supplierTaxCode: '3', supplierTaxName: '小规模纳税人', tax: 3 } : { supplierTaxCode: '13', supplierTaxName: '一般纳税人', tax: 13 }),
    ...{ cooperationAreaCode: '330000,320000', cooperationArea: '浙江省,江苏省' },
    ...{ provinceCode: `${areaCode.slice(0, 2)}0000`, province, cityCode: `${areaCode.slice(0, 4)}00`, city, areaCode, area, address: address.join(' ') },
    ...{ referrerName: '云材广', referrerDeptName: '云湖花园项目部', remark: '', fileInfoList: [] },
    supplierContactList: [{ name, phone, email: '', job, remark: '' }],
  }
}

const steel = '0101,0201 材料供应商/钢材,租赁供应商/周转材料'
const seller = person('钱多福')

/** Those that may supply, with what they have shown of themselves. */
export const suppliers = [
  supplierOf(
    '恒远建材有限公司',
    steel,
    '钢材、砌体、管材、电线电缆销售，周转材料租赁',
    '330105 浙江省 杭州市 拱墅区 石祥路 59 号',
    `${seller.nickName} ${seller.phoneNumber} 经理`,
  ),
  supplierOf(
    '杭州绿源再生资源回收有限公司',
    ' 废旧物资回收',
    '废旧金属、木材和包装物的收购与利用',
    '330110 浙江省 杭州市 余杭区 通运路 88 号',
    '陆回收 13957120001 业务员',
  ),
  supplierOf(
    '宁波港城机械租赁有限公司',
    '0202 租赁供应商/机械设备',
    '起重机械、土方机械租赁',
    '330206 浙江省 宁波市 北仑区 黄山路 217 号',
    '贺吊装 13957420016 调度',
  ),
  supplierOf(
    '东山混凝土有限公司',
    '0102 材料供应商/水泥',
    '预拌混凝土、砂浆和水泥的生产与销售',
    '330109 浙江省 杭州市 萧山区 东山路 6 号',
    '潘搅拌 13957130027 站长',
  ),
].map((each, index) => ({
  ...each,
  supplierId: `7753000000000000${index}`,
  ...{ inspectScore: '88', inspectOpinion: '证照齐全，供货能力满足要求', inspectResult: '1' },
  ...{ businessTypeCode: '2', businessType: '法人', legalPerson: each.supplierContactList[0].name, unitCode: `9133010${index}MA2DXXXX${index}K` },
  ...{ certFileInfoList: [picture('资质证书')], businessLicenseFileInfoList: [picture('营业执照')] },
  ...{ status: 1, flowStatus: 'over', endStatus: '1', createBy: '云材广', createTime: `${day(-970 - 40 * index)} 09:30:00` },
}))

/**
 * The name must match exactly; an unknown one throws here, so that no record goes on without a
 * supplier id.
 */
export function supplierCalled(name: string) {
  const found = suppliers.find(({ supplierName }) => supplierName === name)
  if (!found) throw new Error(`No supplier is called ${name}; see data/suppliers.ts`)
  return { supplierId: found.supplierId, supplierName: name }
}
