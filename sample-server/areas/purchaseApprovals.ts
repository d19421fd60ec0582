/*
 * Supplies what purchasing staff approve: claims for payment, orders of material, stock called out
 * to another project, and purchase plans. On loading it defines the flows and builds sample
 * records, whose prices come from the material data and, for one claim, from receipts already
 * archived. Claims, orders and callouts are left to records entirely. Plans go through two
 * wrappers instead, because reading one needs another shape and the quick plan takes its steps by
 * itself.
 */
import * as api from '@/api'
import { flowOf } from '../flow/definitions'
import { awaitFirstStep, takeStep } from '../flow/firstStep'
import { cal } from '@/common/cal'
import { supplyContractOf } from '../data/contracts'
import { costOf, materialCalled, type Material } from '../data/materials'
import { statementTime } from '../data/orders'
import { amountsOf, storedAs } from '../data/stock'
import { archivedLines } from './receipts'
import { approval, area, by, day, defineFlow, during, newId, pdf, person, photo, picture, projectOf, projects, records, sent, task, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringAddress, engineeringType } = projects[0]!
const project = projectOf(0)
/**
 * Gives the handler of the current task a second time, under the name nextStepPersonId. Claims and
 * orders share this view.
 */
const view = ({ taskHandledById }: Body) => ({ nextStepPersonId: taskHandledById })

const ways: Readonly<Record<string, string>> = { '1': '采购', '2': '租赁', '3': '调拨' }
/**
 * Has to have the same codes as ways, since the loop below takes its codes from here and its
 * titles from there.
 */
const kinds: Readonly<Record<string, string>> = { '1': 'purchase', '2': 'rent', '3': 'transfer' }
// Code '2' defines p_material_expense_claim_rent and p_material_set_rent. The flowCode functions
// further down put the same names together from a record's code, so a change of the pattern has to
// be made in both places.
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

/** How much of a claim is due each month; the rest is paid when the project is complete. */
const dueShare = 0.8
/**
 * Raised before it is used, so the first line built gets SL-0021. Every call of claimLine uses up
 * a number, even where the line brings its own.
 */
let receipt = 20
/** A line of a claim: what came, what that costs and so what is asked for now; leased material by the day. */
function claimLine(supplied: { unitPrice: number; materialUnit?: string }, receivingQuantity: number, days?: number) {
  // Without days the cost is left to price and quantity; only leased material passes them on.
  const { unitPrice, taxUnitPrice, taxPoint, tax, taxTotalPrice } = costOf(supplied, receivingQuantity, days)
  // With a taxed total of 1000, 800 is asked for now. Ten tonnes add 150 for unloading, which is
  // due in full, so the request comes to 950.
  const asked = cal.getFloat(cal.accMul(taxTotalPrice, dueShare))
  // Unloading is charged by the tonne, and hasn't been paid before either.
  const unloading = supplied.materialUnit === '吨' ? cal.accMul(15, receivingQuantity) : 0
  // The order of the spreads matters. A number that comes with the supplied line, as with archived
  // receipts, replaces the new one, while the prices, remark and receipts set below it replace
  // those supplied.
  return {
    itemNo: `SL-${String(++receipt).padStart(4, '0')}`,
    ...supplied,
    receivingQuantity,
    materialExpenseInfoId: newId(),
    itemType: '收料单',
    ...{ unitPrice, taxUnitPrice, taxPoint, receivingUnitPrice: unitPrice, confirmPrice: unitPrice, confirmPriceIncludeTax: taxUnitPrice },
    ...{ taxes: tax, receivingTotalPrice: taxTotalPrice, thisRequestAmount: asked, applyReimbursableAmount: asked },
    ...{ otherExpenses: unloading, thisOtherExpenses: unloading, recordedAmount: unloading, thisRequestCountAmount: cal.accAdd(asked, unloading) },
    approvalAmount: null as number | null,
    costSubjects: '材料费',
    costSubjectName: '主体材料',
    remark: '',
    receipts: [picture('送货单')],
  }
}
const bought = (called: string, quantity: number) => claimLine(materialCalled(called), quantity)
/**
 * The thirty days agree with billingDuration in lease and with the rent dates in claim: from 40 to
 * 11 days ago is thirty days, both ends counted.
 */
const leased = (called: string, quantity: number) => ({
  ...claimLine(materialCalled(called), quantity, 30),
  currentRentQuantity: quantity,
  payFull: '0',
})
/** A machine is charged by its shifts. */
const machine = (name: string, unitPrice: number, planned: number, worked: number) => ({
  ...claimLine({ unitPrice }, worked),
  ...{ name, machineryQuantity: 1, machineryPlanRentQuantity: planned, machineryRealRentQuantity: worked },
  payingUnit: '元/台班',
  costSubjects: '机械费',
})

/** What is ordered here comes under one contract, but for single machines and small amounts. */
const { supplierName: supplier, contractCode: contractNo, contractId, riskInfoList } = supplyContractOf(0)
/**
 * Spread into every order, but into a claim only if its supplier is the one of this contract.
 */
const underContract = { contractNo, contractId, riskInfoList }

/**
 * For another supplier the condition is false, and spreading false adds nothing, so such a claim
 * has no contract fields. Since more is spread last, it can replace anything here, as the leases
 * do with their supply method.
 */
const claim = (procurementMethodCode: string, supplierName: string, materialExpenseInfoListVoList: object[], more: object = {}) => ({
  ...project,
  procurementMethodCode,
  procurementMethod: ways[procurementMethodCode],
  supplierName,
  projectDeptName: '锦绣新城项目部仓库',
  payee: '锦绣新城项目部',
  payWay: `月结 ${dueShare * 100}%`,
  rentStartDate: day(-40),
  rentEndDate: day(-11),
  isLastRent: '0',
  ...(supplierName === supplier && underContract),
  payAccountName: '示例建设集团第一工程公司',
  remark: '',
  fileInfoList: [],
  materialExpenseInfoListVoList,
  ...more,
})
const lease = { supplyMethodCode: '2', supplyMethodName: '周转材料租赁', payingUnit: '元/天', billingDuration: '30' }
/**
 * Replaces the supply method alone; the unit and the billing period stay those of a lease. The
 * claim's lines carry their own unit, by the shift.
 */
const machinery = { ...lease, supplyMethodCode: '3', supplyMethodName: '机械租赁' }

/**
 * Leased lines are priced for 90 days, which is the span that supply plans: from day 6 to day 95,
 * both counted. Other lines pass undefined and have no days in their price.
 */
const setLine = (procurementMethodCode: string, called: string, materialSetQuantity: number) => ({
  ...materialCalled(called),
  ...costOf(materialCalled(called), materialSetQuantity, procurementMethodCode === '2' ? 90 : undefined),
  id: newId(),
  engineeringId,
  procurementMethodCode,
  applicationNo: `SQ${day(-3).replaceAll('-', '')}1002`,
  applyQuantity: materialSetQuantity,
  buildingBasement: '1#楼',
  detailedPosition: '二层梁板',
  planProcurementDate: day(7),
  projectDeptName: '锦绣新城项目部仓库',
  materialSetDate: day(2),
  materialSetBrand: called.includes('钢筋') ? '沙钢' : '',
  materialSetQuantity,
  transferOutNum: null,
  payingUnit: '元/天',
  payWay: `月结 ${dueShare * 100}%`,
  taxBill: '增值税专用发票',
})
/**
 * Each pair in lines is spread into setLine as name and quantity. The contract is filled in for
 * every order first, and more comes last, which lets DD-0019 blank its number and id again.
 */
const supply = (procurementMethodCode: string, orderNumber: string, lines: [called: string, quantity: number][], more: object = {}) => ({
  ...project,
  procurementMethodCode,
  procurementMethod: ways[procurementMethodCode],
  materialApplicant: '李建军',
  entryPerson: '云材广',
  deptName: '采购管理中心',
  remark: '',
  orderNumber,
  contractStatus: '1',
  ...underContract,
  supplierName: supplier,
  materialSetDate: day(-1),
  agreementDeliveryTime: day(6),
  materialRentSetPlanStartDate: day(6),
  materialRentSetPlanEndDate: day(95),
  photoList: [photo],
  purchasePlanCategoryInfoList: lines.map((line) => setLine(procurementMethodCode, ...line)),
  ...more,
})

defineFlow('p_purchase_plan_category', { name: '采购策划', nodes: [approval('采购审批', by.people('许材良')), approval('总监审批', by.people('秦采薇'))] })
/**
 * Each call makes new ids for the plan and for its material line, so two plans never share one.
 */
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
      ...materialCalled('热轧带肋钢筋 HRB400E Φ12'),
      ...amountsOf(materialCalled('热轧带肋钢筋 HRB400E Φ12')),
      id: newId(),
      applyQuantity: 80,
      procurementMethod: '采购',
      buildingBasement: '1#楼,2#楼',
      planProcurementDate: day(12),
    },
  ],
})
/**
 * Only the steel plan is sent here. The quick one is left as it is, because its first step is
 * opened separately below.
 */
const planRows: Body[] = [sent(plan('1', '钢材采购策划'), '尤购明'), plan('6', '采购快速策划')]
/**
 * Not handed to area directly: its two handlers are taken out and called from the wrappers at the
 * end.
 */
const plans = records({
  detail: api.purchasePlan_get,
  save: api.purchasePlan_prepared,
  // Category 6 has a flow code of its own, the same one that quickFlow looks up.
  flowCode: ({ planCategoryCode }) => (planCategoryCode === '6' ? 'p_purchase_plan_category6' : 'p_purchase_plan_category'),
  title: ({ planCategory }) => `${engineeringName}${planCategory}`,
  rows: planRows,
})
const planDetail = plans[api.purchasePlan_get]!
const planSave = plans[api.purchasePlan_prepared]!
/**
 * This is the very object in planRows, not a copy. What is assigned to quick later therefore
 * changes the row that records was given.
 */
const quick = planRows.find(({ planCategoryCode }) => planCategoryCode === '6')!
/**
 * The steps come from the flow of category 6, while listedAs puts the plan among the ordinary
 * purchase plans. The wrapper around saving compares ids with the same quick.id that is the
 * businessId here.
 */
const quickFlow = {
  flow: { ...flowOf('p_purchase_plan_category6'), listedAs: 'p_purchase_plan_category' },
  title: `${engineeringName}采购快速策划`,
  businessId: quick.id,
}
during(quick.createTime, () => awaitFirstStep(quick, quickFlow, person('许材良').userId))

/**
 * Approves a line in full: the amount asked for is copied into approvalAmount, which claimLine
 * leaves null. The original line isn't changed.
 */
const approved = (line: ReturnType<typeof claimLine>) => ({ ...line, approvalAmount: line.applyReimbursableAmount })
/**
 * Works out what would remain without touching the stock: with 50 in store, calling out 12 leaves
 * 38. The stock is read when the sample is built, so the figures don't follow later receipts.
 */
function calledOut(called: string, calloutQuantity: number) {
  const { inventoryQuantity } = storedAs(called)
  return { ...materialCalled(called), inventoryQuantity, calloutQuantity, remainingInventoryQuantity: cal.accSub(inventoryQuantity, calloutQuantity) }
}

export default area(
  records({
    id: 'materialExpenseClaimId',
    detail: api.materialExpenseClaim_getInfo,
    save: api.materialExpenseClaim_auditMaterialExpense,
    flowCode: ({ procurementMethodCode }) => `p_material_expense_claim_${kinds[procurementMethodCode]}`,
    title: ({ procurementMethod, supplierName }) => `${supplierName}${procurementMethod}对账`,
    view,
    rows: [
      sent(
        claim(
          '1',
          supplier,
          archivedLines('CG-0009').map((line) => claimLine(line as Material, line.receivingQuantity)),
          { createTime: statementTime },
        ),
        '尤购明',
      ),
      sent(claim('1', '杭州钢联贸易有限公司', [approved(bought('热轧带肋钢筋 HRB400E Φ14', 10))]), '尤购明', 1),
      sent(claim('2', supplier, [leased('盘扣式脚手架 立杆 2.0m', 1500), leased('盘扣式脚手架 横杆 1.2m', 3000)], lease), '尤购明'),
      sent(claim('2', '杭州高升建筑设备租赁有限公司', [machine('汽车吊 25 吨', 1600, 20, 18)], machinery), '尤购明'),
      sent(claim('3', '锦绣新城', [bought('热轧带肋钢筋 HRB400E Φ22', 6)]), '尤购明'),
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
      sent(supply('3', 'DD-0020', [['热轧带肋钢筋 HRB400E Φ12', 8.5]]), '尤购明', 1),
      sent(supply('2', 'DD-0019', [['盘扣式脚手架 立杆 1.5m', 600]], { contractStatus: '0', contractNo: '', contractId: '' }), '尤购明'),
      sent(
        supply('1', 'DD-0018', [
          ['热轧带肋钢筋 HRB400E Φ18', 12.3454],
          ['热轧带肋钢筋 HRB400E Φ20', 3],
          ['热轧带肋钢筋 HRB400E Φ8', 120],
        ]),
        '尤购明',
      ),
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
          ...calledOut('热轧带肋钢筋 HRB400E Φ10', 12),
          calloutCause: '该规格余量较多，调往锦绣新城使用',
          inEngineeringName: '锦绣新城',
          calloutName: '云材广',
          entryPerson: '范仓实',
          calloutDate: day(1),
          inventoryCalloutNo: 'DC-0006',
          fileInfoList: [],
        },
        '云材广',
      ),
    ],
  }),
  {
    /** The flow's fields of a plan stand in its category. */
    [api.purchasePlan_get](body, call) {
      // The flow's fields are taken out of the plan so that they appear in its category only. The
      // messages of the process are dropped from the reply altogether.
      const { processMessagesList: _, processParam, processInstanceId, processNode, taskHandledById, ...found } = planDetail(body, call) as Body
      const { id, planCategory, planCategoryCode, planCompleteDate, preparedBy, preparedById, purchasePrincipalBy, purchasePrincipalById } = found
      // These fields are sent twice, at the top level through found and again within the category.
      const about = { planCategory, planCategoryCode, planCompleteDate, preparedBy, preparedById, purchasePrincipalBy, purchasePrincipalById }
      // As long as no process has started, the node is reported as '0', whatever the record says.
      const flow = { processParam, processInstanceId, processNode: processInstanceId ? processNode : '0', taskHandledById }
      return { ...found, purchasePlanCategoryVo: { id, ...about, commencementDate: found.commencementDate, ...flow } }
    },
    [api.purchasePlan_prepared](body, call) {
      // Two conditions lead to the quick plan's own path: its id, and parameters that start a
      // process. All else goes to the usual save. The id is compared first, so processParam isn't
      // looked into for other plans.
      if (body.id !== quick.id || !body.processParam.processStartParams) return planSave(body, call)
      // Of what the page sends, only this list and the process parameters are used here. The list
      // is stored before the step is taken, so the step works on the plan as submitted.
      quick.ppurchaseFivePlanList = body.ppurchaseFivePlanList
      return takeStep(quick, { ...quickFlow, processParam: body.processParam }, call.user)
    },
  },
)
