/*
 * Serves the slump tests made on concrete trucks. test() builds a record from the first project,
 * its first building and the first order line of type '3', and judges the measured value by one
 * fixed target. records() adds the list, saving, removal and a flow with one approval.
 */
import * as api from '@/api'
import { dictionary } from '../data/dictionaries'
import { orderLines } from '../data/orders'
import { approval, area, by, hoursAgo, photo, projects, records, sent } from '../kit'

const [project] = projects
const { engineeringId, engineeringName, engineeringCode, engineeringBuildingInfoList } = project!
const [building] = engineeringBuildingInfoList

const concrete = orderLines.find(({ type }) => type === '3')!
/**
 * Both lookups have to succeed, or the module throws on load: the dictionary must have a strength
 * level under exactly the name the order line uses.
 */
const grade = dictionary('strength_level').find(({ dictName }) => dictName === concrete.materialSpecification)!

const requireSlump = 180
const allowDeviation = 30
/** A truck that comes with concrete of another slump has to leave. */
const test = (castingDetail: string, actualSlump: number, hours: number) => {
  const detectionTime = hoursAgo(hours)
  // The limits are included, so 150 to 210 passes: 175 is off by 5 and passes, 250 is off by 70
  // and fails. Code, text and `exitFlag` are all chosen by this one value, so they can't disagree.
  const passes = Math.abs(actualSlump - requireSlump) <= allowDeviation
  return {
    engineeringId,
    engineeringName,
    engineeringCode,
    castingPartId: building!.id,
    castingPartName: building!.name,
    castingDetail,
    supplyNum: 12.5,
    strengthLevelCode: grade.serialNumber,
    strengthLevel: grade.dictName,
    productFactory: concrete.supplierName,
    carNum: '浙A·D1234',
    transferNum: `YS-${detectionTime.slice(0, 10).replaceAll('-', '')}-07`,
    detectionTime,
    createTime: detectionTime,
    ...{ requireSlump, actualSlump, allowDeviation },
    ...(passes ? { detectionResultCode: '1', detectionResult: '合格', exitFlag: '0' } : { detectionResultCode: '0', detectionResult: '不合格', exitFlag: '1' }),
    picFileList: [photo],
  }
}

export default area(
  records({
    id: 'slumpId',
    list: api.getSlumpList,
    detail: api.getSlumpInfo,
    save: api.saveOrUpdateSlump,
    remove: api.concreteSlump_deleteData,
    flowCode: 'e_concrete_slump',
    flow: { name: '坍落度', nodes: [approval('项目经理审核', by.people('周明远'))] },
    title: ({ createBy }) => `${createBy}的坍落度检测`,
    filter: (row, body) => row.engineeringId === body.engineeringId,
    view: ({ status }) => ({ status: String(status) }),
    rows: [{ ...test('二层梁板', 175, 2), createBy: '窦质优' }, sent(test('一层顶板', 170, 13), '窦质优'), sent(test('基础承台', 250, 34), '窦质优', 1)],
  }),
)
