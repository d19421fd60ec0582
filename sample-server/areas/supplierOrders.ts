/*
 * Gives a supplier the orders placed with him, the delivery notes he sends, the goods returned to
 * him and the statements of what he is owed. Orders are not stored: each request builds them from
 * the order lines, with progress added up from `deliveries` and the receipts, so a saved note
 * shows in the orders at once. Notes are changed in place in the shared `deliveries` array, which
 * the receiving side reads here too, by scanning a receipt number or taking up a receipt put
 * aside. Lists run through the same path of filtering, sorting by a coded order and paging.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { supplyContractOf } from '../data/contracts'
import { costOf, materialCalled, type Material } from '../data/materials'
import { deliveries, orderLines, statementTime } from '../data/orders'
import { supplyingFirm } from '../data/units'
import { area, day, ids, matches, newId, page, pdf, projectOf, projects, Refusal, type Body } from '../kit'
import { archivedLines, isReceived, openLines, receiptsOf, totalsForSupplier } from './receipts'

/**
 * The index is the receive status, so the order of the words matters: 0 nothing received, 1 some,
 * 2 all.
 */
const states = ['未完成', '部分完成', '已完成']

/** A supplier sees his own orders and deliveries, and nobody else's. */
const isOwn = ({ supplierName }: Body) => supplierName === supplyingFirm
/**
 * Fills in the buyer on orders, returns and statements, and on notes that name none themselves.
 */
const purchaser = { purchaseUnit: '示例建设集团有限公司', purchaseUnitId: '7001' }
const { contractCode: contractNo, riskInfoList } = supplyContractOf(0)

/** How much of an order's line has left with the notes that were sent, or with those before a given one. */
const deliveredOf = ({ purchasePlanCategoryInfoId: id }: Body, before = '9') =>
  deliveries
    .flatMap((note) => (note.status === '0' || note.deliveryTime >= before ? [] : (note.deliveryManageDetailList as Body[])))
    .reduce((total, line) => (line.purchasePlanCategoryInfoId === id ? cal.accAdd(total, line.thisDeliveryNumber) : total), 0)

/** How much of an order's line is on its way or has arrived. */
function withProgress(line: Body): Body {
  // The line's own id is also given as `id`, and it is the key by which deliveries and receipts
  // are matched to it.
  const { purchasePlanCategoryInfoId: id, materialSetQuantity } = line
  // With no second argument the cut-off is the string `'9'`, which sorts after a time that starts
  // with the year 2000 or so. Every note that has left status `'0'` therefore counts.
  const alreadyDeliveryNumber = deliveredOf(line)
  const { countAgreedReceivingQuantity, countRefusedReceivingQuantity } = totalsForSupplier(id)
  // The code has two values but the name has three. Of 100 ordered with 40 sent, the code is
  // `'0'`, the name 部分发货 and 60 are left; with 120 sent the code is `'1'` and `Math.max` keeps the
  // remainder at 0.
  const orderStatus = alreadyDeliveryNumber >= materialSetQuantity ? '1' : '0'
  return {
    ...line,
    id,
    orderStatus,
    orderStatusName: orderStatus === '1' ? '已发货' : alreadyDeliveryNumber ? '部分发货' : '未发货',
    alreadyDeliveryNumber,
    unDeliveryNumber: Math.max(0, cal.accSub(materialSetQuantity, alreadyDeliveryNumber)),
    alreadyReceiveNumber: countAgreedReceivingQuantity,
    refuseReceiveNumber: countRefusedReceivingQuantity,
  }
}

/**
 * Ids are handed out once, when the module loads, because orders are rebuilt for each request and
 * must keep the same `materialSetId` from the list to the detail. The `Set` leaves one entry for
 * an order with several lines, and the keys also serve as the list of the supplier's own orders.
 */
const orderIds = new Map([...new Set(orderLines.filter(isOwn).map(({ orderNumber }) => orderNumber as string))].map((number) => [number, newId()]))

/**
 * Puts an order together from its lines. Project, supplier, method and dates are read from the
 * first line, so there must be at least one, and lines under one number must agree on them. The
 * start and end of a rental are filled in when the method is `'2'` and are null otherwise.
 */
function orderOf(orderNumber: string): Body {
  const lines = orderLines.filter((line) => line.orderNumber === orderNumber).map(withProgress)
  const [first] = lines as [Body]
  const { engineeringId, engineeringName, supplierId, supplierName, procurementMethod, procurementMethodCode, materialSetDate, agreementDeliveryTime } = first
  // Each line has to reach its own quantity; a surplus on one doesn't make up for another.
  const isDone = lines.every(({ alreadyReceiveNumber, materialSetQuantity }) => alreadyReceiveNumber >= materialSetQuantity)
  // With two lines of 10 each, receipts of 10 and 10 give 2, 10 and 0 give 1, and 0 and 0 give 0.
  const receiveStatus = isDone ? 2 : lines.some(({ alreadyReceiveNumber }) => alreadyReceiveNumber) ? 1 : 0
  return {
    materialSetId: orderIds.get(orderNumber),
    ...{ orderNumber, engineeringId, engineeringName, supplierId, supplierName, procurementMethod, procurementMethodCode },
    ...purchaser,
    receiveStatus: String(receiveStatus),
    receiveStatusName: states[receiveStatus],
    orderTotalAmount: numAdd(...lines.map(({ taxTotalPrice }) => taxTotalPrice)).toFixed(2),
    materialSetDate,
    agreementDeliveryTime,
    materialDescribe: lines
      .map(({ name, materialModel, materialSpecification }) => [name, materialModel, materialSpecification].filter(Boolean).join(' '))
      .join('、'),
    transactor: '尤购明',
    contractStatus: '1',
    ...{ contractNo, riskInfoList },
    materialRentSetPlanStartDate: procurementMethodCode === '2' ? agreementDeliveryTime : null,
    materialRentSetPlanEndDate: procurementMethodCode === '2' ? day(183) : null,
    purchasePlanCategoryInfoList: lines,
  }
}
/**
 * Computed anew on each call, so that deliveries and receipts made since the last one are counted.
 */
const orders = () => [...orderIds.keys()].map(orderOf)

/** By one date, the oldest or the newest first. */
const sorted = (rows: Body[], { orderType }: Body, dates: Readonly<Record<string, string>>, newestFirst: readonly string[]) => {
  // `orderType` is a code that each caller maps to a field. A code missing from that map is
  // refused, so a page that asks for an unknown order gets an error and not an unsorted list.
  const date = dates[orderType]
  if (!date) throw new Refusal(`orderType ${orderType}`)
  // Sorts a copy, since `rows` may be an array that lives on between requests. `String` lets rows
  // without a date be compared: they become `'undefined'` and come after the dates that begin with
  // a digit.
  const ascending = [...rows].sort((one, other) => String(one[date]).localeCompare(String(other[date])))
  // Reversing turns round rows of equal date as well, and drafts without a date come first here.
  return newestFirst.includes(orderType) ? ascending.reverse() : ascending
}
/**
 * Refuses when nothing matches, so callers can use the row, or its index, without a check of their
 * own.
 */
const find = (rows: Body[], field: string, id: string) => {
  const row = rows.find((each) => each[field] === id)
  if (!row) throw new Refusal('单据不存在')
  return row
}

/**
 * Built once, which keeps the ids valid between list and detail. The day offsets are negative, so
 * the returns lie in the past, and the numbers follow the index: `TH-0001`, then `TH-0002`.
 */
const returns = (
  [
    ['页岩多孔砖 240×115×90', 260, '缺棱掉角，尺寸偏差超标', -5],
    ['直螺纹套筒 Φ25', 40, '螺纹精度复检不合格', -3],
  ] as const
).map(([called, returnGoodsQuantity, returnGoodsReason, days], index) => ({
  inventoryReturnGoodsId: newId(),
  orderNo: `TH-000${index + 1}`,
  returnUnit: purchaser.purchaseUnit,
  ...projectOf(0),
  ...materialCalled(called),
  returnGoodsQuantity,
  returnGoodsReason,
  returnGoodsDate: day(days),
}))

/** Asks for four fifths of what an order has brought. */
function statementOf(order: string) {
  // The quantity is taken out of the line because `costOf` wants it apart from the material, and
  // it is put back into the result below.
  const materialExpenseInfoListVoList = archivedLines(order).map(({ receivingQuantity, ...line }) => {
    // The four fifths are taken from the total with tax: a line of 1000 asks for 800.
    const { unitPrice, taxUnitPrice, tax, taxTotalPrice } = costOf(line as Material, receivingQuantity)
    const { name, materialSpecification, materialModel, materialUnit } = line
    return {
      ...{ name, materialSpecification, materialModel, materialUnit, receivingQuantity, unitPrice, taxUnitPrice },
      ...{ confirmPrice: unitPrice, taxes: tax, receivingTotalPrice: taxTotalPrice, payFull: '0' },
      approvalAmount: cal.getFloat(cal.accMul(taxTotalPrice, 0.8)),
    }
  })
  // The sum asked for is added up from the lines' own `approvalAmount`, not taken as a share of
  // the grand total, so that it agrees with the lines shown.
  return {
    materialExpenseClaimId: newId(),
    orderNo: 'DZ-0001',
    expenseClaimUnit: purchaser.purchaseUnit,
    engineeringName: projects[0]!.engineeringName,
    procurementMethod: '采购',
    payWay: '月结 80%',
    ...{ contractNo, riskInfoList },
    applyReimbursableAmount: numAdd(...materialExpenseInfoListVoList.map(({ approvalAmount }) => approvalAmount)),
    submitTime: statementTime.slice(0, 10),
    transactor: '尤购明',
    createTime: statementTime,
    remark: '',
    materialExpenseInfoListVoList,
  }
}
/**
 * Worked out at load, so receipts that come later don't change a statement already made.
 */
const statements = [statementOf('CG-0009')]

/** A note as lists show it. */
function noteRow(note: Body): Body {
  // What was delivered earlier, seen from this note: the cut-off is its own time and the
  // comparison is strict, so the note doesn't count itself. A draft has no time yet, which brings
  // in the default cut-off and counts all that was sent.
  const lines = (note.deliveryManageDetailList as Body[]).map((line) => ({ ...line, alreadyDeliveryNumber: deliveredOf(line, note.deliveryTime) }))
  // The same scale of 0 to 2 as for orders, but judged by whether each line is received and not by
  // quantities.
  const progress = lines.every(isReceived) ? 2 : lines.some(isReceived) ? 1 : 0
  return {
    ...note,
    deliveryManageDetailList: lines,
    purchaseUnit: note.purchaseUnit ?? purchaser.purchaseUnit,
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
  // The first receipt of the note is the one to go on with. Its id is passed to `openLines` as
  // well, so both speak of the same receipt; if there is none yet, both get `undefined`.
  const materialReceiveId = receiptsOf(note)[0]?.materialReceiveId
  return { ...note, materialReceiveId, deliveryManageDetailList: openLines(note, materialReceiveId) }
}
/**
 * Searches all notes and not just the supplier's own, because the receiving side uses it too.
 */
const findNote = (id: string) => find(deliveries, 'deliveryManageId', id)

/** Keeps a note; a submit gives it its numbers. */
function saveNote(body: Body) {
  // A body without a known id makes a new note.
  const known = deliveries.find(({ deliveryManageId }) => deliveryManageId === body.deliveryManageId)
  const note: Body = known ?? { deliveryManageId: newId() }
  // The new note goes into the list before it is filled in, at the front. Later lines change this
  // same object, so it needs no second insertion, and the search for the highest number has at
  // least one entry.
  if (!known) deliveries.unshift(note)
  // Read before the body is merged in, since the body may carry its own values for both.
  const { deliveryManageId, deliveryTime } = note
  // Id and status stand last so that they win over the body: the id can't be changed by a save,
  // and the status is a string even when the page sends a number, as the comparisons with `'0'`
  // and `'1'` require.
  Object.assign(note, body, { deliveryManageId, status: String(body.status) })
  // A body with an empty time (null or undefined) has just overwritten the old one; this puts it
  // back.
  note.deliveryTime ??= deliveryTime
  note.supplierName ||= supplyingFirm
  // Numbers are given at the first submit and kept after that, so submitting again doesn't
  // renumber a note that may already be printed.
  if (note.status === '1' && !note.deliveryNo) {
    // Goes by the highest number and not by the count, so deleting an older note causes no
    // duplicate. `FH-0012` gives 12 and a draft gives 0; the next note is then `FH-0013` with
    // receipt number 3183.
    const number = Math.max(...deliveries.map(({ deliveryNo = '' }) => Number(deliveryNo.slice(3)))) + 1
    note.deliveryNo = `FH-${String(number).padStart(4, '0')}`
    note.receiptNo = String(3170 + number)
  }
  // Comes after the numbering because the lines repeat the note's number and time. Lines keep an
  // id they already have, and a draft's lines get no `deliveryNo` from the note.
  note.deliveryManageDetailList = (note.deliveryManageDetailList ?? []).map((line: Body) => ({
    ...line,
    deliveryManageId,
    deliveryManageDetailId: line.deliveryManageDetailId ?? newId(),
    ...(note.deliveryNo && { deliveryNo: note.deliveryNo }),
    deliveryTime: note.deliveryTime,
  }))
  return note
}

/**
 * Handlers get the body first and, second, what belongs to the call, such as the `id` and the
 * user.
 */
export default area({
  [api.supplier_deliveryManage_appList]: (body) => {
    const rows = deliveries
      .filter(isOwn)
      .map(noteRow)
      .filter((row) => matches(row, body.vagueSearch, ['receiptNo', 'purchaseUnit', 'engineeringName']))
    // Codes come in pairs on one field: 0 and 1 sort by submit date, 4 and 5 by delivery time,
    // with the even one newest first. This page expects `list` and `total`, so the fields of the
    // paged result are repacked.
    const { data, total } = page(sorted(rows, body, { 0: 'submitDate', 1: 'submitDate', 4: 'deliveryTime', 5: 'deliveryTime' }, ['0', '4']), body).fields
    return { list: data, total }
  },
  // `'0'` asks for the buyers to choose from; any other value gets the projects in the same shape.
  [api.supplier_deliveryManage_getSelectMap]: ({ selectType }) =>
    selectType === '0'
      ? [{ Namevalue: purchaser.purchaseUnit, IdKey: purchaser.purchaseUnitId }]
      : projects.map(({ engineeringId, engineeringName }) => ({ Namevalue: engineeringName, IdKey: engineeringId })),
  [api.supplier_deliveryManage_getInfo]: (_body, { id }) => noteRow(findNote(id)),
  // Who receives it goes on with the receipt that there is.
  [api.supplier_deliveryManage_unit_getInfo]: (_body, { id }) => scannable(findNote(id)),
  // Three answers are possible: an empty object if no note of this project has the number, the
  // receipts if receiving has begun, or else the note itself ready to be received. The two keys
  // tell the page which of the last two it got.
  [api.materialReceive_getByReceiptNo]: ({ receiptNo, engineeringId }) => {
    const note = deliveries.find((each) => each.receiptNo === receiptNo && each.engineeringId === engineeringId)
    if (!note) return {}
    const receipts = receiptsOf(note)
    return receipts.length ? { materialReceiveVOList: receipts } : { deliveryManageVo: scannable(note) }
  },
  // One entry for each receipt: putting the same one aside again adds nothing.
  [api.material_user_delivery_save]: ({ deliveryManageId, materialReceiveId }, { user }) => {
    const known = parked.find((each) => each.materialReceiveId === materialReceiveId)
    if (!known) parked.unshift({ id: newId(), deliveryManageId, materialReceiveId, userId: user.userId })
  },
  [api.material_user_delivery_list]: (body, { user }) => {
    // Entries are kept for all users together, so the user's own are picked out before paging;
    // otherwise the totals would count those of others.
    const own = parked.filter(({ userId }) => userId === user.userId)
    // The entry stores just the note's id, and what is shown of the note is looked up at each
    // request, so it is up to date.
    const withNote = ({ deliveryManageId, ...row }: Body) => {
      const { licensePlateNumber, receiptNo, deliveryManageDetailList } = findNote(deliveryManageId)
      return { ...row, licensePlateNumber, receiptNo, materialDeliveryManageDetailVoList: deliveryManageDetailList }
    }
    return page(own.map(withNote), body)
  },
  // `find` throws before `splice` runs. Without that, an unknown id would give index -1 and remove
  // the last entry.
  [api.material_user_delivery_delete]: (_body, { id }) => void parked.splice(parked.indexOf(find(parked, 'id', id)), 1),
  [api.material_equipment_library_listIsIntoStorage]: ({ materialsEquipmentLibraryIds }) =>
    ids(materialsEquipmentLibraryIds).map((materialsEquipmentLibraryId) => ({ materialsEquipmentLibraryId, isIntoStorage: null })),
  // Lines and not whole orders: here the supplier picks what to put on a note, for one project and
  // one method.
  [api.supplier_deliveryManage_list]: ({ engineeringId, procurementMethodCode }) =>
    orderLines.filter((line) => isOwn(line) && line.engineeringId === engineeringId && line.procurementMethodCode === procurementMethodCode).map(withProgress),
  [api.supplier_deliveryManage_addOrUpdate]: (body) => noteRow(saveNote(body)),
  // Removes the note from the shared array, so its quantities no longer count as delivered on the
  // order lines. As above, an unknown id is refused before anything is removed.
  [api.supplier_deliveryManage_delete]: (_body, { id }) => void deliveries.splice(deliveries.indexOf(findNote(id) as never), 1),
  // Drafts have nothing to print yet.
  [api.supplier_deliveryManage_print]: ({ deliveryManageId }) => (findNote(deliveryManageId).deliveryNo ? pdf : {}),
  [api.supplier_materialSet_listMaterialSet]: (body) => {
    const { appVagueSearch, procurementMethodCode, receiveStatusList = [] } = body
    // Status is tested on the finished order, because it exists only after the receipts of its
    // lines have been counted.
    const rows = orders().filter(
      (order) =>
        order.procurementMethodCode === procurementMethodCode &&
        ids(receiveStatusList).includes(order.receiveStatus) &&
        matches(order, appVagueSearch, ['orderNumber', 'purchaseUnit', 'engineeringName']),
    )
    const dates = { 0: 'agreementDeliveryTime', 1: 'agreementDeliveryTime', 4: 'materialSetDate', 5: 'materialSetDate' }
    return page(sorted(rows, body, dates, ['0', '4']), body)
  },
  // The orders are built afresh, yet the id from an earlier list still fits, since it comes from
  // `orderIds`.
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
