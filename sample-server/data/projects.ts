/*
 * Builds the group's own projects and the labour teams that work on them. Companies and project
 * departments are looked up by name in the organisation, so a name that isn't there throws while
 * the module loads. Other data picks projects by their place in the list, which makes its order
 * matter. `teamMembers` repeats the same teams for each project: foremen take their id and phone
 * from `person`, while ordinary members get an empty `userId` and a phone number made up from
 * their place.
 */
import { create } from 'qrcode'
import { storeFile } from '../files'
import { dictionary } from './dictionaries'
import { department, person } from './people'

/** A code to scan, as a file. */
function codeOf(text: string) {
  // `data` holds the modules of the code row by row in one flat array, `size` to a row.
  const { size, data } = create(text, {}).modules
  // Each dark module becomes a square of one unit: with a size of 25, place 52 is drawn at 2 2.
  // `Array.from` is needed because `map` on a typed array would turn the strings into numbers.
  const dots = Array.from(data, (isDark, place) => (isDark ? `M${place % size} ${Math.floor(place / size)}h1v1h-1z` : '')).join('')
  // The white margin of four modules on each side is the quiet zone that scanners need, hence -4
  // and `size + 8`.
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="-4 -4 ${size + 8} ${size + 8}"><rect x="-4" y="-4" width="100%" height="100%" fill="#fff"/><path d="${dots}"/></svg>`
  return storeFile(new Blob([picture], { type: 'image/svg+xml' }), '收款二维码.svg')
}

const project = (index: number, name: string, fullName: string, type: '建筑工程' | '市政工程', address: string, company: string, team: string) => {
  // `team` is the department's name without its ending, which may differ from the project's
  // `name`.
  const { deptId } = department(`${team}项目部`)
  // Also goes into the text of the payment code, so the two agree.
  const engineeringCode = `GC-2024-${String(index).padStart(3, '0')}`
  // The organisation lists companies without the group's name in front, so it is cut off before
  // the lookup. `index` counts from 1 and is padded to keep ids equally long.
  return {
    engineeringId: `5530000000000000${String(index).padStart(2, '0')}`,
    engineeringName: name,
    engineeringFullName: fullName,
    engineeringCode,
    engineeringCompanyId: department(company.replace('示例建设集团', '')).deptId,
    engineeringCompanyName: company,
    companyName: company,
    engineeringType: type,
    engineeringTypeCode: dictionary('projectType').find(({ dictName }) => dictName === type)!.serialNumber,
    engineeringAddress: address,
    assignDeptId: deptId,
    assignDeptName: `${team}项目部`,
    status: '1',
    isTemporaryWorkerSelect: '1',
    // The second project has no code to collect fines with.
    qrCode: index === 2 ? [] : [codeOf(`https://pay.example.com/fines/${engineeringCode}`)],
    engineeringBuildingInfoList: (type === '市政工程' ? ['中兴路段', '江晖路段', '江陵路段', '地下管廊'] : ['1#楼', '2#楼', '3#楼', '地下室']).map(
      (buildingName, place) => ({
        id: `5531000000000${String(index).padStart(2, '0')}00${place + 1}`,
        buildingName,
        name: buildingName,
      }),
    ),
  }
}

/**
 * Has to be the group's name followed by a company's name exactly as in the organisation.
 */
const first = '示例建设集团第一工程公司'
const second = '示例建设集团第二工程公司'

/** Projects that the group runs itself. */
export const projects = [
  project(1, '云湖花园一期', '杭州市云湖花园住宅小区一期建安工程', '建筑工程', '浙江省杭州市西湖区云湖路 18 号', first, '云湖花园'),
  project(2, '锦绣新城', '杭州市锦绣新城商住综合体总承包工程', '建筑工程', '浙江省杭州市萧山区市心北路 200 号', first, '锦绣新城'),
  project(3, '滨江大道改造', '杭州市滨江大道（中兴路至江陵路段）综合改造及地下管廊工程', '市政工程', '浙江省杭州市滨江区滨江大道 1186 号', first, '滨江大道'),
  project(4, '科技产业园', '宁波市高新区科技产业园二期厂房及配套用房工程', '建筑工程', '浙江省宁波市高新区聚贤路 555 号', second, '科技产业园'),
  project(5, '人民医院扩建', '绍兴市人民医院门急诊医技综合楼扩建工程', '建筑工程', '浙江省绍兴市越城区中兴北路 568 号', second, '人民医院'),
]

/** What most records say about their project, the first being 0. */
export function projectOf(place: number) {
  // `place` counts from 0 while the codes count from 1: place 0 gives GC-2024-001. A place past
  // the end throws.
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode } = projects[place]!
  return { engineeringId, engineeringName, engineeringFullName, engineeringCode }
}

/** The people of the labour teams. Some have no account, so they can't be given anything to do. */
export const teamMembers = projects.flatMap(({ engineeringId }, place) =>
  [
    ['杭州众诚劳务有限公司', '泥工班组', '班组长', '罗大锤'],
    ['杭州众诚劳务有限公司', '泥工班组', '组员', '毕小砖'],
    ['宁波力行劳务有限公司', '钢筋班组', '班组长', '郝铁筋'],
    ['宁波力行劳务有限公司', '钢筋班组', '组员', '邬绑扎'],
    ['绍兴木艺劳务有限公司', '木工班组', '班组长', '安木林'],
    ['恒通机电安装有限公司', '水电班组', '班组长', '常通电'],
    // Leads two teams here.
    ...(place === 1 ? [['宁波力行劳务有限公司', '抹灰班组', '班组长', '罗大锤']] : []),
  ].map(([supplierName = '', supplierType = '', type = '', name = ''], index, all) => ({
    id: `77500000000000${place + 1}0${index + 1}`,
    userId: type === '组员' ? '' : person(name).userId,
    name,
    nickName: name,
    userType: '1',
    type,
    phone: type === '组员' ? `1395710${place + 1}00${index + 1}` : person(name).phoneNumber,
    supplierId: `7752000000000000${all.findIndex(([company]) => company === supplierName)}`,
    supplierName,
    supplierType,
    contractCode: `BZHT-2024-${place + 1}0${index + 1}`,
    engineeringId,
  })),
)
