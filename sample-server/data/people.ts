/**
 * The organisation of the sample group: a line is a department, indented below the one it belongs to,
 * with its people after the colon. Someone may stand in two places, each with a post of its own.
 * The firms that work for the group follow it.
 */
const outline = `
示例建设集团有限公司
  总裁办公室：陈志远 董事长、林国栋 总经理、苏婉清 总裁助理
  工程管理中心：周明远 工程总监、赵铁柱 工程经理
    质量安全部：何安平 部门经理、郑守成 安全主管、吴质彬 质量主管
    技术部：冯技明 部门经理、褚图南 技术员
  商务管理中心：沈算清 商务总监、韩预珍 预算员
    成本部：杨成本 部门经理、朱核实 成本会计
  采购管理中心：秦采薇 采购总监、尤购明 采购员
    材料部：许材良 部门经理、吕仓平 仓库管理员
  人力资源管理中心：施仁和 人力总监、张招贤 招聘专员、孔培英 培训专员
  行政管理中心：曹行简 行政总监、严文秘 文员、华司机 专职驾驶员
    证照部：金证齐 证照管理员
  财务管理中心：魏金衡 财务总监、陶出纳 出纳、姜会平 会计
  经营管理中心：戚经纬 经营总监、谢标书 投标专员、邹客来 市场专员
  第一工程公司：喻一帆 公司经理、柏文书 资料员
    云湖花园项目部：周明远 项目经理、李建军 施工员、水清源 安全员、窦质优 质量员、章资料 资料员、云材广 材料员
    锦绣新城项目部：苏大力 项目经理、潘施行 施工员、葛安生 安全员、奚质朴 质量员、范仓实 材料员
    滨江大道项目部：彭江涛 项目经理、郎道平 施工员、鲁安全 安全员、韦量衡 质量员
  第二工程公司：昌二进 公司经理、马文档 资料员
    科技产业园项目部：苗科研 项目经理、凤施工 施工员、花安康 安全员、方质明 质量员
    人民医院项目部：俞医诚 项目经理、任施展 施工员、袁安宁 安全员、柳质坚 质量员
  信息部：孙小弱 系统管理员、鲍编程 程序员
恒远建材有限公司：钱多福 供应商联系人
杭州众诚劳务有限公司：罗大锤 班组长
宁波力行劳务有限公司：郝铁筋 班组长
绍兴木艺劳务有限公司：安木林 班组长
恒通机电安装有限公司：常通电 班组长
`

interface Job {
  jobId: string
  jobCode: string
  jobName: string
  /** Level of the post: 1 leads a company, 2 a department or a project, 3 works in one. */
  jobType: string
  deptId: string
  deptName: string
  centerId: string
}

export interface Person {
  userId: string
  nickName: string
  personId: string
  phoneNumber: string
  avatar: string
  jobs: Job[]
}

/** A person in one place of the organisation, as lists and trees show them. */
export interface Member {
  userId: string
  nickName: string
  personId: string
  avatar: string
  phoneNumber: string
  deptId: string
  deptName: string
  jobId: string
  jobCode: string
  jobName: string
  jobNames: string
}

export interface Department {
  deptId: string
  deptName: string
  parentNode: string
  /** 0 the group, 1 a centre or a company, 2 a department, 3 a project's. */
  typeId: string
  sortCode: number
  childrenList: Department[]
  userSimpleInfoVoList: Member[]
  sysJobList: Job[]
}

/** Centres have the ids that the app's own list of them has. */
const centres: Record<string, string> = {
  工程管理中心: '776415550174793728',
  商务管理中心: '796384635998310400',
  采购管理中心: '776415838830989312',
  人力资源管理中心: '772808026167054336',
  行政管理中心: '776416012210933760',
  财务管理中心: '776416125125791744',
  经营管理中心: '776416226527285248',
}

/** Ids too long for a number, so that a conversion on the way shows. */
const idOf = (kind: number, index: number) => `7764${kind}${String(index).padStart(13, '0')}`

export const people: Person[] = []
export const departments: Department[] = []
const jobCodes = new Map<string, string>()

const levelOf = (jobName: string) => (/董事长|总经理|总监|公司经理/.test(jobName) ? '1' : /经理/.test(jobName) ? '2' : '3')

function personOf(nickName: string): Person {
  const known = people.find((each) => each.nickName === nickName)
  if (known) return known
  const index = people.length + 1
  const person: Person = {
    userId: idOf(1, index),
    nickName,
    personId: idOf(2, index),
    phoneNumber: `138${String(10000000 + index * 7919)}`,
    avatar: '',
    jobs: [],
  }
  people.push(person)
  return person
}

function memberOf(person: Person, { deptId, deptName, jobId, jobCode, jobName }: Job): Member {
  const { jobs: _, ...rest } = person
  return { ...rest, deptId, deptName, jobId, jobCode, jobName, jobNames: jobName }
}

function readOutline() {
  const path: Department[] = []
  for (const line of outline.trim().split('\n')) {
    const depth = line.search(/\S/) / 2
    const [deptName = '', members = ''] = line.trim().split('：')
    const parent = path[depth - 1]
    const department: Department = {
      deptId: centres[deptName] ?? idOf(3, departments.length + 1),
      deptName,
      parentNode: parent?.deptId ?? '0',
      typeId: deptName.endsWith('项目部') ? '3' : String(depth),
      sortCode: departments.length,
      childrenList: [],
      userSimpleInfoVoList: [],
      sysJobList: [],
    }
    path.length = depth
    path.push(department)
    parent?.childrenList.push(department)
    departments.push(department)
    for (const member of members ? members.split('、') : []) {
      const [nickName = '', jobName = ''] = member.split(' ')
      const jobCode = jobCodes.get(jobName) ?? `J${String(jobCodes.size + 1).padStart(3, '0')}`
      jobCodes.set(jobName, jobCode)
      const job = {
        jobId: idOf(4, departments.length * 100 + department.sysJobList.length),
        jobCode,
        jobName,
        jobType: levelOf(jobName),
        deptId: department.deptId,
        deptName,
        centerId: path[1]?.deptId ?? department.deptId,
      }
      const person = personOf(nickName)
      person.jobs.push(job)
      department.sysJobList.push(job)
      department.userSimpleInfoVoList.push(memberOf(person, job))
    }
  }
}
readOutline()

/** The whole organisation. */
export const organisation = departments[0]!
export const members = departments.flatMap(({ userSimpleInfoVoList }) => userSimpleInfoVoList)

/** Someone of the sample group, by name. */
export function person(nickName: string) {
  const found = people.find((each) => each.nickName === nickName)
  if (!found) throw new Error(`Nobody is called ${nickName}; see data/people.ts`)
  return found
}

export const personById = (userId: unknown) => people.find((each) => each.userId === String(userId))

export const department = (name: string) => {
  const found = departments.find(({ deptName }) => deptName === name)
  if (!found) throw new Error(`No department is called ${name}; see data/people.ts`)
  return found
}

const parentOf = ({ parentNode }: Department) => departments.find(({ deptId }) => deptId === parentNode)

/** A department and those above it, from the inside out. */
export function pathUp(deptId: string): Department[] {
  const path: Department[] = []
  for (let at = departments.find((each) => each.deptId === deptId); at; at = parentOf(at)) path.push(at)
  return path
}

/** A person with all departments at once, each list joined as the server's flat lists have it. */
export function withDepartments({ userId, nickName, avatar, personId, phoneNumber, jobs }: Person) {
  const joined = (values: string[]) => [...new Set(values)].join(',')
  return {
    userId,
    nickName,
    avatar,
    personId,
    phoneNumber,
    deptId: joined(jobs.map(({ deptId }) => deptId)),
    deptName: joined(jobs.map(({ deptName }) => deptName)),
    jobCode: joined(jobs.map(({ jobCode }) => jobCode)),
    jobName: joined(jobs.map(({ jobName }) => jobName)),
    jobNames: joined(jobs.map(({ jobName }) => jobName)),
  }
}
