/*
 * Holds three kinds of record around a project's planning: the plan of its materials, an amendment
 * to such a plan, and the milestones of its settlement. All share the project's particulars from
 * `about`, and each has a flow with a single approval by the company. Amounts and totals are
 * computed when the rows are built, and the milestones are counted from the completion date of the
 * first owner contract.
 */
import dayjs from 'dayjs'
import * as api from '@/api'
import { dayIn, ownerContractOf, ownerContracts } from '../data/contracts'
import { materialCalled } from '../data/materials'
import { approval, area, by, day, pdf, projects, records, sent, type Body } from '../kit'

// A project's plans before it buys or settles anything.

const about = (place: number) => {
  const { engineeringId, engineeringName, engineeringFullName, engineeringCode } = projects[place]!
  // Only the project at place 0 names a part of the building; for the others the name is empty.
  const buildingName = place ? '' : '地下室'
  return {
    ...{ engineeringId, projectName: engineeringName, engineeringFullName, projectCode: engineeringCode },
    ...{ ruleTypeName: '按楼栋立项', buildingName, materialTypeName: '主体结构材料', fileInfoList: [pdf] },
  }
}
/**
 * Without a price the material's own unit price applies, as for the concrete among the rows. The
 * total follows from both: 120.5 at 3850 makes 463925.
 */
const material = (called: string, planCount: number, price = materialCalled(called).unitPrice, brand = '') => {
  const { name: materialName, materialSpecification, materialModel, materialUnit } = materialCalled(called)
  return { materialName, materialSpecification, materialModel, materialUnit, planCount, price, brand, totalPrice: planCount * price }
}
/**
 * The order is that of the parameters of `material` after the name, so that a tuple can be spread
 * into the call.
 */
type Terms = [count: number, price: number, brand: string]
/**
 * Computes the material twice and keeps the old figures under `before` names beside the new ones.
 * From 100 at 3800 to 120 at 3850, the total goes from 380000 to 462000. The rows also show a
 * lower count alone and a change of brand alone.
 */
const change = (called: string, before: Terms, after: Terms) => {
  const { planCount: beforePlanCount, price: beforePrice, totalPrice: beforeTotalPrice, brand: beforeBrand } = material(called, ...before)
  return { ...material(called, ...after), beforePlanCount, beforePrice, beforeTotalPrice, beforeBrand }
}

const built = ownerContracts[0]!
const completeDate = dayIn(built, 1)
/**
 * Counts calendar days, not workdays. The second milestone uses 45 because its 30 days follow the
 * 15 of the first.
 */
const soonAfter = (days: number) => dayjs(completeDate).add(days, 'day').format('YYYY-MM-DD')

/**
 * The amendment spreads this into a new object with another name, so the approval is the same for
 * both and this name stays untouched.
 */
const flow = { name: '材设立设', nodes: [approval('公司审批', by.people('周明远'))] }

export default area(
  records({
    id: 'materialPlanId',
    detail: api.materialPlanInfo_getMaterialPlan,
    save: api.materialPlanInfo_addOrEdit,
    flowCode: 'p_material_plan',
    title: ({ projectName }) => `材设立设：${projectName}`,
    flow,
    rows: [
      sent({
        ...about(0),
        ...{ preparedBy: '云材广', preparedDate: day(-2), createTime: `${day(-2)} 16:20:00` },
        materialPlanInfos: [material('热轧带肋钢筋 HRB400E Φ20', 120.5, 3850, '沙钢'), material('普通混凝土 C35', 2600)],
      }),
    ],
  }),
  records({
    id: 'materialPlanAmendId',
    detail: api.getMaterialPlanAmend,
    save: api.saveOrUpdateMaterialPlanAmend,
    flowCode: 'p_material_plan_amend',
    title: ({ projectName }) => `材设立设修正：${projectName}`,
    flow: { ...flow, name: '材设立设修正' },
    // An amendment stays at the start of its phases until it is through.
    changed: (record: Body) => void (record.flowStatus === 'audit' && Object.assign(record, { flowStatus: 'start', status: 1 })),
    rows: [
      sent({
        ...about(1),
        dataVersion: 1,
        materialPlanAmendInfoAddList: [material('直螺纹套筒 Φ25', 800)],
        materialPlanAmendInfoChangeList: [
          change('热轧带肋钢筋 HRB400E Φ20', [100, 3800, '沙钢'], [120, 3850, '沙钢']),
          change('热轧带肋钢筋 HRB400E Φ8', [50, 4000, '永钢'], [40, 4000, '永钢']),
          change('热轧光圆钢筋 HPB300 Φ8', [10, 3900, '永钢'], [10, 3900, '沙钢']),
        ],
        materialPlanAmendInfoDelList: [material('盘扣式脚手架 横杆 1.2m', 260)],
      }),
    ],
  }),
  records({
    detail: api.settlementProgress_Management_detail,
    save: api.settlementProgress_Management_insertUpdate,
    flowCode: 's_settlement_progress_management',
    title: ({ projectName }) => `结算重大节点：${projectName}`,
    flow: { name: '结算重大节点管理', nodes: [approval('公司审批', by.people('周明远'))] },
    rows: [
      sent({
        ...ownerContractOf(0),
        ...about(0),
        ...{ projectTypeName: '房屋建筑工程', architectureUnit: ownerContractOf(0).architectureUnitName, supervisionUnit: '浙江求实工程监理有限公司' },
        ...{ constructionUnit: '示例建设集团有限公司', startDate: dayIn(built, 0), completeDate, workDay: built.contractLimit },
        itemList: [
          { id: '1', taskNum: 1, nodeName: '竣工图编制', remark: '竣工验收后 15 天内完成', endDate: soonAfter(15) },
          { id: '2', taskNum: 2, nodeName: '结算书报送', remark: '竣工图确认后 30 天内报送建设单位', endDate: soonAfter(45) },
        ],
      }),
    ],
  }),
)
