/*
 * Keeps sales of waste as records with a single approval, and answers with the material types that
 * can be chosen. `sale` works out the amounts of the sample records with the same number helpers
 * that live in the app's common code.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { categories, materialCalled, materials } from '../data/materials'
import { numberByTime } from '../data/money'
import { supplierCalled } from '../data/suppliers'
import { approval, area, by, day, page, person, photo, projects, records, sent, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringCode } = projects[0]!
const { materialTypeId, materialTypeName, materialTypeIds, materialTypeNames, materialUnit, materialUnitCode } = materialCalled('热轧带肋钢筋 HRB400E Φ25')
const { supplierId: acquirerId, supplierName: acquirer } = supplierCalled('杭州绿源再生资源回收有限公司')

/** Scrap of rebar: what it is, how many tonnes, and the price of one. */
function sale(...lines: [name: string, specificationModel: string, wasteNum: number, wastePrice: number][]) {
  // The amount of a line is weight times price: 2.35 × 2150 = 5052.5.
  const wasteDetailList = lines.map(([name, specificationModel, wasteNum, wastePrice]) => ({
    ...{ materialTypeId, materialTypeName, materialTypeIds, materialTypeNames, materialUnit, materialUnitCode },
    ...{ name, specificationModel, wasteNum, wastePrice, amount: cal.getFloat(cal.accMul(wasteNum, wastePrice)), photoList: [photo] },
  }))
  // The total adds up the finished line amounts and not the raw products, so it agrees with the
  // lines. The sale with two lines has 2616 and 943, together 3559.
  return {
    ...{ engineeringId, engineeringName, engineeringCode, acquirer, acquirerId },
    weighUserName: '李建军,云材广',
    weighUserId: ['李建军', '云材广'].map((name) => person(name).userId).join(),
    weighDate: day(-1),
    weighPhotoList: [photo],
    totalAmount: cal.getFloat(numAdd(...wasteDetailList.map(({ amount }) => amount))),
    wasteDetailList,
    definedFileInfoList: ['废品收购报价单', '过磅单'].map((definedFileName) => ({ definedFileName, definedFileType: '9', fileInfoList: [] })),
  }
}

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
    // Lets every row through, whatever the query says.
    filter: () => true,
    // The number is kept on the record with each change, and `view` works it out again by the same
    // call, so what is read doesn't depend on a change having come first.
    changed: (record: Body) => (record.wasteNo = numberByTime('FP', record)),
    view: (record) => ({ wasteNo: numberByTime('FP', record) }),
    rows: [
      { ...sale(['钢筋头', 'Φ12～Φ25，长 0.3 m 以下', 2.35, 2150]), createBy: '李建军' },
      sent(sale(['钢筋头', 'Φ16～Φ32，长 0.5 m 以下', 1.2, 2180], ['盘条余料', 'Φ8～Φ10', 0.46, 2050]), '李建军'),
    ],
  }),
  {
    [api.materialEquipment_indicator_page]: (body) =>
      page(
        categories.flatMap(({ materialTypeId }) => {
          // The first material of a category lends its type fields to the entry. A category
          // without materials gives an empty array, which `flatMap` leaves out of the list before
          // it is paged.
          const one = materials.find((each) => each.materialTypeId === materialTypeId)
          return one
            ? [{ materialTypeId, materialTypeName: one.materialTypeName, materialTypeIds: one.materialTypeIds, materialTypeNames: one.materialTypeNames }]
            : []
        }),
        body,
      ),
  },
)
