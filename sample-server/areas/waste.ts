import * as api from '@/api'
import { categories, materials } from '../data/materials'
import { suppliers } from '../data/suppliers'
import { approval, area, by, day, page, person, photo, projects, records, sent, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringCode } = projects[0]!

const sale = (acquirer: string, wasteNum: number, wastePrice: number) => {
  const { materialTypeId, materialTypeName, materialTypeIds, materialTypeNames, materialUnit, materialUnitCode } = materials[0]!
  const amount = Math.round(wasteNum * wastePrice * 100) / 100
  return {
    engineeringId,
    engineeringName,
    engineeringCode,
    acquirer,
    acquirerId: suppliers[1]!.supplierId,
    weighUserName: '李建军,云材广',
    weighUserId: ['李建军', '云材广'].map((name) => person(name).userId).join(),
    weighDate: day(-1),
    weighPhotoList: [photo],
    totalAmount: amount,
    wasteDetailList: [
      {
        ...{ materialTypeId, materialTypeName, materialTypeIds, materialTypeNames, materialUnit, materialUnitCode },
        ...{ name: '钢筋头', wasteNum, wastePrice, amount, photoList: [] },
      },
    ],
    definedFileInfoList: ['废品收购报价单', '过磅单'].map((definedFileName) => ({ definedFileName, definedFileType: '9', fileInfoList: [] })),
  }
}

let number = 0
export default area(
  records({
    id: 'wasteId',
    list: api.waste_page,
    detail: api.waste_detail,
    save: api.waste_add_update,
    remove: api.waste_delete,
    reply: 'record',
    flowCode: 'p_material_waste',
    flow: { name: '废品处理', nodes: [approval('项目经理审批', by.people('周明远'))] },
    filter: () => true,
    changed: (record: Body) => (record.wasteNo ||= `FP${day().replaceAll('-', '')}${String(++number).padStart(2, '0')}`),
    rows: [{ ...sale('杭州绿源再生资源回收有限公司', 2.35, 1850), createBy: '李建军' }, sent(sale('杭州绿源再生资源回收有限公司', 1.2, 1900), '李建军')],
  }),
  {
    [api.materialEquipment_indicator_page]: (body) =>
      page(
        categories.flatMap(({ materialTypeId }) => {
          const one = materials.find((each) => each.materialTypeId === materialTypeId)
          return one
            ? [{ materialTypeId, materialTypeName: one.materialTypeName, materialTypeIds: one.materialTypeIds, materialTypeNames: one.materialTypeNames }]
            : []
        }),
        body,
      ),
  },
)
