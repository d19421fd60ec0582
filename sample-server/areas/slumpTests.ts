import * as api from '@/api'
import { approval, area, by, now, photo, projects, records, sent } from '../kit'

const [project] = projects
const { engineeringId, engineeringName, engineeringCode, engineeringBuildingInfoList } = project!
const [building] = engineeringBuildingInfoList

const test = (castingDetail: string, actualSlump: number, exitFlag = '0') => ({
  engineeringId,
  engineeringName,
  engineeringCode,
  castingPartId: building!.id,
  castingPartName: building!.name,
  castingDetail,
  supplyNum: 12.5,
  strengthLevelCode: '04',
  strengthLevel: 'C30',
  productFactory: '恒远建材有限公司',
  carNum: '浙A·D1234',
  transferNum: 'YS-20240918-07',
  detectionTime: now(),
  requireSlump: 180,
  actualSlump,
  allowDeviation: 30,
  detectionResultCode: exitFlag === '1' ? '0' : '1',
  detectionResult: exitFlag === '1' ? '不合格' : '合格',
  exitFlag,
  picFileList: [photo],
})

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
    rows: [{ ...test('一层顶板', 175), createBy: '窦质优' }, sent(test('二层梁板', 170), '窦质优'), sent(test('基础承台', 250, '1'), '窦质优', 1)],
  }),
)
