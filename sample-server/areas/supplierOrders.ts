import * as api from '@/api'
import { deliveries, orderLines } from '../data/orders'
import { area, day, ids, matches, newId, page, pdf, projects, Refusal, type Body } from '../kit'
import { isReceived, openLines, receiptsOf, totalsForSupplier } from './receipts'

const price = 3820.5
const states = ['未完成', '部分完成', '已完成']

/** How much of an order's line is on its way or has arrived. */
function withProgress(line: Body): Body {
  const { purchasePlanCategoryInfoId: id, materialSetQuantity } = line
  const sent = deliveries
    .flatMap((note) => (note.status === '0' ? [] : (note.deliveryManageDetailList as Body[])))
    .filter((each) => each.purchasePlanCategoryInfoId === id)
  const alreadyDeliveryNumber = sent.reduce((total, { thisDeliveryNumber }) => total + Number(thisDeliveryNumber), 0)
  const { countAgreedReceivingQuantity, countRefusedReceivingQuantity } = totalsForSupplier(id)
  const orderStatus = alreadyDeliveryNumber >= materialSetQuantity ? '1' : '0'
  return {
    ...line,
    id,
    orderStatus,
    orderStatusName: orderStatus === '1' ? '已发货' : '未发货',
    alreadyDeliveryNumber,
    unDeliveryNumber: Math.max(0, materialSetQuantity - alreadyDeliveryNumber),
    alreadyReceiveNumber: countAgreedReceivingQuantity,
    refuseReceiveNumber: countRefusedReceivingQuantity,
    unitPrice: price,
    totalPrice: price * materialSetQuantity,
    taxTotalPrice: price * materialSetQuantity * 1.13,
    tax: price * materialSetQuantity * 0.13,
    taxPoint: 13,
    payWay: '货到验收合格后 30 天内付至 80%，余款竣工后付清',
    taxBill: '增值税专用发票',
    payingUnit: '天',
  }
}

const orderIds = new Map([...new Set(orderLines.map(({ orderNumber }) => orderNumber as string))].map((number) => [number, newId()]))

function orderOf(orderNumber: string): Body {
  const lines = orderLines.filter((line) => line.orderNumber === orderNumber).map(withProgress)
  const [{ engineeringId, engineeringName, supplierId, supplierName, procurementMethod, procurementMethodCode }] = lines as [Body]
  const isDone = lines.every(({ alreadyReceiveNumber, materialSetQuantity }) => alreadyReceiveNumber >= materialSetQuantity)
  const receiveStatus = isDone ? 2 : lines.some(({ alreadyReceiveNumber }) => alreadyReceiveNumber) ? 1 : 0
  return {
    materialSetId: orderIds.get(orderNumber),
    ...{ orderNumber, engineeringId, engineeringName, supplierId, supplierName, procurementMethod, procurementMethodCode },
    purchaseUnit: '示例建设集团有限公司',
    purchaseUnitId: '7001',
    receiveStatus: String(receiveStatus),
    receiveStatusName: states[receiveStatus],
    orderTotalAmount: lines.reduce((total, { taxTotalPrice }) => total + taxTotalPrice, 0).toFixed(2),
    materialSetDate: lines[0]!.materialSetDate,
    agreementDeliveryTime: day(orderNumber.startsWith('ZL') ? 3 : 7),
    materialDescribe: lines
      .map(({ name, materialSpecification, materialModel }) => [name, materialSpecification, materialModel].filter(Boolean).join(' '))
      .join('、'),
    transactor: '尤购明',
    contractStatus: '1',
    contractNo: `HT-${orderNumber}`,
    riskInfoList: [],
    materialRentSetPlanStartDate: procurementMethodCode === '2' ? day(3) : null,
    materialRentSetPlanEndDate: procurementMethodCode === '2' ? day(183) : null,
    purchasePlanCategoryInfoList: lines,
  }
}
const orders = () => [...orderIds.keys()].map(orderOf)

/** By one date, the oldest or the newest first. */
const sorted = (rows: Body[], { orderType }: Body, dates: Readonly<Record<string, string>>, newestFirst: readonly string[]) => {
  const date = dates[orderType]
  if (!date) throw new Refusal(`orderType ${orderType}`)
  const ascending = [...rows].sort((one, other) => String(one[date]).localeCompare(String(other[date])))
  return newestFirst.includes(orderType) ? ascending.reverse() : ascending
}
const find = (rows: Body[], field: string, id: string) => {
  const row = rows.find((each) => each[field] === id)
  if (!row) throw new Refusal('单据不存在')
  return row
}

const material = (index: number) => {
  const { name, materialSpecification, materialModel, materialUnit, engineeringName } = orderLines[index]!
  return { name, materialSpecification, materialModel, materialUnit, engineeringName }
}
const returns = [0, 3].map((index, place) => ({
  inventoryReturnGoodsId: newId(),
  orderNo: `TH-2024-00${place + 1}`,
  returnUnit: '示例建设集团有限公司',
  engineeringCode: projects[0]!.engineeringCode,
  ...material(index),
  returnGoodsQuantity: place + 0.5,
  returnGoodsReason: '表面锈蚀，复检不合格',
  returnGoodsDate: day(-3 - place),
}))
const statements = [
  {
    materialExpenseClaimId: newId(),
    orderNo: 'DZ-2024-001',
    expenseClaimUnit: '示例建设集团有限公司',
    engineeringName: projects[0]!.engineeringName,
    procurementMethod: '采购',
    payWay: '月结 80%',
    contractNo: 'HT-CG-2024-018',
    riskInfoList: [{ isClose: '1', level: '1', levelName: '重大风险', riskReason: '付款比例超过合同约定' }],
    applyReimbursableAmount: 25902.99,
    submitTime: day(-2),
    transactor: '尤购明',
    createTime: `${day(-2)} 09:12:00`,
    remark: '',
    materialExpenseInfoListVoList: [0, 3].map((index) => ({
      ...material(index),
      receivingQuantity: 6,
      taxUnitPrice: price * 1.13,
      unitPrice: price,
      confirmPrice: price,
      taxes: price * 6 * 0.13,
      receivingTotalPrice: price * 6 * 1.13,
      approvalAmount: price * 6 * 1.13,
      payFull: index ? '1' : '0',
    })),
  },
]

/** A note as lists show it. */
function noteRow(note: Body): Body {
  const lines = note.deliveryManageDetailList as Body[]
  const progress = lines.every(isReceived) ? 2 : lines.some(isReceived) ? 1 : 0
  return {
    ...note,
    purchaseUnit: note.purchaseUnit ?? '示例建设集团有限公司',
    appOrderStatus: String(progress),
    appOrderStatusName: ['待收料', '部分收料', '已收料'][progress],
    submitDate: note.deliveryTime?.slice(0, 10),
    materialDescribe: lines.map(({ name, thisDeliveryNumber, materialUnit }) => `${name} ${thisDeliveryNumber ?? 0}${materialUnit}`).join('、'),
  }
}
/** Receipts that somebody has put aside. */
const parked: Body[] = []

/** A note as the site receives it: what the list has taken of it is no longer there. */
function scannable(note: Body): Body {
  const materialReceiveId = receiptsOf(note)[0]?.materialReceiveId
  return { ...note, materialReceiveId, deliveryManageDetailList: openLines(note, materialReceiveId) }
}
const findNote = (id: string) => find(deliveries, 'deliveryManageId', id)

/** Keeps a note; a submit gives it its numbers. */
function saveNote(body: Body) {
  const known = deliveries.find(({ deliveryManageId }) => deliveryManageId === body.deliveryManageId)
  const note: Body = known ?? { deliveryManageId: newId() }
  if (!known) deliveries.unshift(note)
  const { deliveryManageId, deliveryTime } = note
  Object.assign(note, body, { deliveryManageId, status: String(body.status) })
  note.deliveryTime ??= deliveryTime
  if (note.status === '1' && !note.deliveryNo) {
    note.deliveryNo = `FH-2024-${String(100 + deliveries.length)}`
    note.receiptNo = String(3300 + deliveries.length)
  }
  note.deliveryManageDetailList = (note.deliveryManageDetailList ?? []).map((line: Body) => ({
    ...line,
    deliveryManageId,
    deliveryManageDetailId: line.deliveryManageDetailId ?? newId(),
    ...(note.deliveryNo && { deliveryNo: note.deliveryNo }),
    deliveryTime: note.deliveryTime,
  }))
  return note
}

export default area({
  [api.supplier_deliveryManage_appList]: (body) => {
    const rows = deliveries.map(noteRow).filter((row) => matches(row, body.vagueSearch, ['receiptNo', 'purchaseUnit', 'engineeringName']))
    const { data, total } = page(sorted(rows, body, { 0: 'submitDate', 1: 'submitDate', 4: 'deliveryTime', 5: 'deliveryTime' }, ['0', '4']), body).fields
    return { list: data, total }
  },
  [api.supplier_deliveryManage_getSelectMap]: ({ selectType }) =>
    selectType === '0'
      ? [{ Namevalue: '示例建设集团有限公司', IdKey: '7001' }]
      : projects.map(({ engineeringId, engineeringName }) => ({ Namevalue: engineeringName, IdKey: engineeringId })),
  [api.supplier_deliveryManage_getInfo]: (_body, { id }) => noteRow(findNote(id)),
  // Who receives it goes on with the receipt that there is.
  [api.supplier_deliveryManage_unit_getInfo]: (_body, { id }) => scannable(findNote(id)),
  [api.materialReceive_getByReceiptNo]: ({ receiptNo, engineeringId }) => {
    const note = deliveries.find((each) => each.receiptNo === receiptNo && each.engineeringId === engineeringId)
    if (!note) return {}
    const receipts = receiptsOf(note)
    return receipts.length ? { materialReceiveVOList: receipts } : { deliveryManageVo: scannable(note) }
  },
  [api.material_user_delivery_save]: ({ deliveryManageId, materialReceiveId }, { user }) => {
    const known = parked.find((each) => each.materialReceiveId === materialReceiveId)
    if (!known) parked.unshift({ id: newId(), deliveryManageId, materialReceiveId, userId: user.userId })
  },
  [api.material_user_delivery_list]: (body, { user }) => {
    const own = parked.filter(({ userId }) => userId === user.userId)
    const withNote = ({ deliveryManageId, ...row }: Body) => {
      const { licensePlateNumber, receiptNo, deliveryManageDetailList } = findNote(deliveryManageId)
      return { ...row, licensePlateNumber, receiptNo, materialDeliveryManageDetailVoList: deliveryManageDetailList }
    }
    return page(own.map(withNote), body)
  },
  [api.material_user_delivery_delete]: (_body, { id }) => void parked.splice(parked.indexOf(find(parked, 'id', id)), 1),
  [api.material_equipment_library_listIsIntoStorage]: ({ materialsEquipmentLibraryIds }) =>
    ids(materialsEquipmentLibraryIds).map((materialsEquipmentLibraryId) => ({ materialsEquipmentLibraryId, isIntoStorage: null })),
  [api.supplier_deliveryManage_list]: ({ engineeringId, procurementMethodCode }) =>
    orderLines.filter((line) => line.engineeringId === engineeringId && line.procurementMethodCode === procurementMethodCode).map(withProgress),
  [api.supplier_deliveryManage_addOrUpdate]: (body) => noteRow(saveNote(body)),
  [api.supplier_deliveryManage_delete]: (_body, { id }) => void deliveries.splice(deliveries.indexOf(findNote(id) as never), 1),
  // Drafts have nothing to print yet.
  [api.supplier_deliveryManage_print]: ({ deliveryManageId }) => (findNote(deliveryManageId).deliveryNo ? pdf : {}),
  [api.supplier_materialSet_listMaterialSet]: (body) => {
    const { appVagueSearch, procurementMethodCode, receiveStatusList = [] } = body
    const rows = orders().filter(
      (order) =>
        order.procurementMethodCode === procurementMethodCode &&
        ids(receiveStatusList).includes(order.receiveStatus) &&
        matches(order, appVagueSearch, ['orderNumber', 'purchaseUnit', 'engineeringName']),
    )
    const dates = { 0: 'agreementDeliveryTime', 1: 'agreementDeliveryTime', 4: 'materialSetDate', 5: 'materialSetDate' }
    return page(sorted(rows, body, dates, ['0', '4']), body)
  },
  [api.supplier_materialSet_getInfo]: (_body, { id }) => find(orders(), 'materialSetId', id),
  [api.supplier_inventoryReturnGoods_listInventoryReturnGoods]: (body) =>
    page(
      sorted(
        returns.filter((row) => matches(row, body.appVagueSearch)),
        body,
        { 0: 'returnGoodsDate', 1: 'returnGoodsDate' },
        ['0'],
      ),
      body,
    ),
  [api.supplier_inventoryReturnGoods_getInfo]: (_body, { id }) => find(returns, 'inventoryReturnGoodsId', id),
  [api.supplier_materialExpenseClaim_listMaterialExpenseClaim]: (body) =>
    page(
      sorted(
        statements.filter((row) => matches(row, body.appVagueSearch)),
        body,
        { 0: 'submitTime', 1: 'submitTime' },
        ['0'],
      ),
      body,
    ),
  [api.supplier_materialExpenseClaim_detail]: (_body, { id }) => find(statements, 'materialExpenseClaimId', id),
})
