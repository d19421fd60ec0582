import * as api from '@/api'
import { flowOf } from '../flow/definitions'
import { awaitFirstStep, takeStep } from '../flow/firstStep'
import { materials } from '../data/materials'
import { approval, area, by, day, defineFlow, newId, pdf, person, photo, projectOf, projects, records, sent, task, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringAddress, engineeringType } = projects[0]!
const project = projectOf(0)
const material = (place: number) => {
  const { materialsEquipmentLibraryId, name, materialSpecification, materialModel, materialUnit } = materials[place]!
  return { materialsEquipmentLibraryId, name, materialSpecification, materialModel, materialUnit }
}
const view = ({ taskHandledById }: Body) => ({ nextStepPersonId: taskHandledById })

const ways: Readonly<Record<string, string>> = { '1': '采购', '2': '租赁', '3': '调拨' }
const kinds: Readonly<Record<string, string>> = { '1': 'purchase', '2': 'rent', '3': 'transfer' }
for (const [code, kind] of Object.entries(kinds)) {
  defineFlow(`p_material_expense_claim_${kind}`, {
    name: `${ways[code]}对账`,
    nodes: [approval('采购审批', by.people('许材良')), task('成本办理', by.people('杨成本'), { phase: 'costHandle' })],
  })
  defineFlow(`p_material_set_${kind}`, {
    name: `工料机${ways[code]}`,
    nodes: [approval('采购审批', by.people('许材良')), task(`${ways[code]}办理`, by.people('吕仓平'))],
  })
}

const claimLine = (place: number, more: object = {}) => ({
  ...material(place),
  materialExpenseInfoId: newId(),
  itemNo: `SL-2024-0${place + 10}`,
  itemType: '收料单',
  receivingQuantity: 12.5,
  receivingUnitPrice: 3790,
  confirmPrice: 3790,
  taxes: 57.52,
  receivingTotalPrice: 500,
  thisRequestAmount: 300,
  applyReimbursableAmount: 300,
  thisOtherExpenses: 20,
  thisRequestCountAmount: 320,
  currentRentQuantity: 12,
  recordedAmount: 100,
  otherExpenses: 20,
  approvalAmount: null,
  costSubjects: '材料费',
  costSubjectName: '钢材',
  receipts: [photo],
  ...more,
})
const claim = (procurementMethodCode: string, supplierName: string, materialExpenseInfoListVoList: object[], more: object = {}) => ({
  ...project,
  procurementMethodCode,
  procurementMethod: ways[procurementMethodCode],
  supplierName,
  projectDeptName: '锦绣新城项目部仓库',
  payee: '锦绣新城项目部',
  payWay: '月结 30 天',
  rentStartDate: day(-40),
  rentEndDate: day(-10),
  isLastRent: '0',
  contractNo: 'CG-2024-018',
  contractId: '',
  payAccountName: '示例建设集团第一工程公司',
  remark: '',
  fileInfoList: [pdf],
  materialExpenseInfoListVoList,
  ...more,
})
const lease = { supplyMethodCode: '2', supplyMethodName: '周转材料租赁', payingUnit: '元/天', billingDuration: '30' }
const leased = {
  taxUnitPrice: 5.65,
  unitPrice: 5,
  taxPoint: 13,
  confirmPriceIncludeTax: 5.65,
  payFull: '0',
  remark: '',
  ...{ machineryQuantity: 1, payingUnit: '元/台班', machineryPlanRentQuantity: 20, machineryRealRentQuantity: 18 },
}

const setLine = (place: number, materialSetQuantity: number, procurementMethodCode: string, more: object = {}) => ({
  ...material(place),
  id: newId(),
  engineeringId,
  procurementMethodCode,
  applicationNo: 'SQ20240301002',
  applyQuantity: materialSetQuantity,
  buildingBasement: '1#楼',
  detailedPosition: '二层梁板',
  planProcurementDate: day(5),
  projectDeptName: '锦绣新城项目部仓库',
  materialSetDate: day(2),
  materialSetBrand: '沙钢',
  materialSetQuantity,
  transferOutNum: null,
  unitPrice: 3790,
  totalPrice: 46788.98,
  payingUnit: '元/天',
  payWay: '月结 30 天',
  taxBill: '增值税专用发票',
  taxPoint: 13,
  tax: 6082.57,
  ...more,
})
const supply = (procurementMethodCode: string, orderNumber: string, purchasePlanCategoryInfoList: object[]) => ({
  ...project,
  procurementMethodCode,
  procurementMethod: ways[procurementMethodCode],
  materialApplicant: '李建军',
  entryPerson: '云材广',
  deptName: '采购管理中心',
  remark: '',
  orderNumber,
  contractStatus: '0',
  contractNo: 'CG-2024-018',
  contractId: '',
  supplierName: '恒远建材有限公司',
  materialSetDate: day(-1),
  agreementDeliveryTime: day(6),
  materialRentSetPlanStartDate: day(6),
  materialRentSetPlanEndDate: day(96),
  photoList: [photo],
  purchasePlanCategoryInfoList,
})

defineFlow('p_purchase_plan_category', { name: '采购策划', nodes: [approval('采购审批', by.people('许材良')), approval('总监审批', by.people('秦采薇'))] })
const plan = (planCategoryCode: string, planCategory: string) => ({
  ...project,
  id: newId(),
  engineeringAddress,
  engineeringType,
  planCategoryCode,
  planCategory,
  planCompleteDate: day(30),
  preparedBy: '尤购明',
  preparedById: person('尤购明').userId,
  purchasePrincipalBy: '秦采薇',
  purchasePrincipalById: person('秦采薇').userId,
  commencementDate: day(),
  files: [pdf],
  ppurchaseFivePlanList: [],
  purchasePlanCategoryInfoVos: [
    {
      ...material(2),
      id: newId(),
      projectApprovalTotal: 500,
      alreadyPurchaseTotal: 120,
      applyQuantity: 80,
      procurementMethod: '采购',
      buildingBasement: '1#楼,2#楼',
      planProcurementDate: day(12),
    },
  ],
})
const planRows: Body[] = [sent(plan('1', '钢材采购策划'), '尤购明'), plan('6', '采购快速策划')]
const plans = records({
  detail: api.purchasePlan_get,
  save: api.purchasePlan_prepared,
  flowCode: ({ planCategoryCode }) => (planCategoryCode === '6' ? 'p_purchase_plan_category6' : 'p_purchase_plan_category'),
  title: ({ planCategory }) => `${engineeringName}${planCategory}`,
  rows: planRows,
})
const planDetail = plans[api.purchasePlan_get]!
const planSave = plans[api.purchasePlan_prepared]!
const quick = planRows.find(({ planCategoryCode }) => planCategoryCode === '6')!
const quickFlow = {
  flow: { ...flowOf('p_purchase_plan_category6'), listedAs: 'p_purchase_plan_category' },
  title: `${engineeringName}采购快速策划`,
  businessId: quick.id,
}
awaitFirstStep(quick, quickFlow, person('许材良').userId)

export default area(
  records({
    id: 'materialExpenseClaimId',
    detail: api.materialExpenseClaim_getInfo,
    save: api.materialExpenseClaim_auditMaterialExpense,
    flowCode: ({ procurementMethodCode }) => `p_material_expense_claim_${kinds[procurementMethodCode]}`,
    title: ({ procurementMethod, supplierName }) => `${supplierName}${procurementMethod}对账`,
    view,
    rows: [
      sent(claim('1', '恒远建材有限公司', [claimLine(0), claimLine(1), claimLine(2)]), '尤购明'),
      sent(claim('1', '杭州钢联贸易有限公司', [claimLine(3, { approvalAmount: 300 })]), '尤购明', 1),
      sent(claim('2', '杭州脚手架租赁有限公司', [claimLine(4, leased), claimLine(5, { ...leased, approvalAmount: 0 })], lease), '尤购明'),
      sent(claim('2', '杭州高升建筑设备租赁有限公司', [claimLine(6, leased)], { ...lease, supplyMethodCode: '3', supplyMethodName: '机械租赁' }), '尤购明'),
      sent(claim('3', '锦绣新城', [claimLine(7)]), '尤购明'),
    ],
  }),
  records({
    id: 'materialSetId',
    detail: api.materialSet_getInfo,
    save: api.materialSet_addOrEdit,
    flowCode: ({ procurementMethodCode }) => `p_material_set_${kinds[procurementMethodCode]}`,
    title: ({ procurementMethod, orderNumber }) => `工料机${procurementMethod} ${orderNumber}`,
    view,
    rows: [
      sent(supply('1', 'DD-0018', [setLine(5, 12.3454, '1'), setLine(6, 3, '1'), setLine(0, 120, '1')]), '尤购明'),
      sent(supply('2', 'DD-0019', [setLine(1, 600, '2')]), '尤购明'),
      sent(supply('3', 'DD-0020', [setLine(2, 8.5, '3')]), '尤购明', 1),
    ],
  }),
  records({
    id: 'inventoryCalloutId',
    detail: api.inventoryCallout_getInfo,
    save: api.inventoryCallout_addOrEdit,
    flowCode: 'p_inventory_callout',
    title: ({ inventoryCalloutNo }) => `库存调出 ${inventoryCalloutNo}`,
    flow: { name: '库存调出', nodes: [approval('采购审批', by.people('许材良')), approval('总监审批', by.people('秦采薇'))] },
    rows: [
      sent(
        {
          ...project,
          ...material(3),
          inventoryQuantity: 42.5,
          calloutQuantity: 12,
          remainingInventoryQuantity: 30.5,
          calloutCause: '主体已封顶，余料调往锦绣新城使用',
          inEngineeringName: '锦绣新城',
          calloutName: '云材广',
          entryPerson: '范仓实',
          calloutDate: day(1),
          inventoryCalloutNo: 'DC-2024-006',
          fileInfoList: [],
        },
        '云材广',
      ),
    ],
  }),
  {
    /** The flow's fields of a plan stand in its category. */
    [api.purchasePlan_get](body, call) {
      const { processMessagesList: _, processParam, processInstanceId, processNode, taskHandledById, ...found } = planDetail(body, call) as Body
      const { id, planCategory, planCategoryCode, planCompleteDate, preparedBy, preparedById, purchasePrincipalBy, purchasePrincipalById } = found
      const about = { planCategory, planCategoryCode, planCompleteDate, preparedBy, preparedById, purchasePrincipalBy, purchasePrincipalById }
      const flow = { processParam, processInstanceId, processNode: processInstanceId ? processNode : '0', taskHandledById }
      return { ...found, purchasePlanCategoryVo: { id, ...about, commencementDate: found.commencementDate, ...flow } }
    },
    [api.purchasePlan_prepared](body, call) {
      if (body.id !== quick.id || !body.processParam.processStartParams) return planSave(body, call)
      quick.ppurchaseFivePlanList = body.ppurchaseFivePlanList
      return takeStep(quick, { ...quickFlow, processParam: body.processParam }, call.user)
    },
  },
)
