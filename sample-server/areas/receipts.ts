/*
 * Keeps the receipts of material on site and works out from them what has come, what is still open
 * and what goes into stock. A line of a delivery is offered until a receipt takes it up, whether
 * it was accepted or refused there. Totals are never stored for good but added up from the
 * receipts at each request, and a line's quantity goes into stock through the hook for changed
 * records. Other modules read the same receipts through the exported functions, some of them while
 * loading.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { materialCalled } from '../data/materials'
import { deliveries, orderLines } from '../data/orders'
import { onceApproved, receive } from '../data/stock'
import { supplierCalled } from '../data/suppliers'
import { approval, area, by, day, defineFlow, matches, newId, page, person, photo, picture, projectOf, records, sent, task, type Body } from '../kit'

/**
 * The only store of receipts. The functions below read it when they are called, so they see what
 * was added later.
 */
const rows: Body[] = []

/** The receipts that count, without those that were refused or withdrawn. */
const valid = () => rows.filter(({ endStatus }) => endStatus !== '2' && endStatus !== '3')
/**
 * The status is compared as text because it may arrive as a number; changed turns it into text
 * when a receipt is stored.
 */
const submitted = () => valid().filter(({ status }) => String(status) === '1')

/**
 * A receipt may lack either list, above all the refused one, and then counts as having no lines
 * there.
 */
const linesIn = (receipt: Body, side: 'agreed' | 'refused') =>
  (side === 'agreed' ? receipt.materialRvIntoStorageList : receipt.refusedMaterialRvIntoStorageList) ?? []
/**
 * Missing or empty values count as 0. Rounding to four places removes the residue of adding
 * fractions: 0.1 and 0.2 give 0.3.
 */
const sum = (lines: Body[], field: string) => Number(lines.reduce((total, line) => total + Number(line[field] || 0), 0).toFixed(4))

const allLines = (receipt: Body): Body[] => [...linesIn(receipt, 'agreed'), ...linesIn(receipt, 'refused')]

/** What an order has brought for good. */
export const archivedLines = (order: string) =>
  rows
    .filter(({ flowStatus, endStatus }) => flowStatus === 'over' && endStatus === '1')
    .flatMap((receipt) => linesIn(receipt, 'agreed').map((line: Body): Body => ({ ...line, itemNo: receipt.applicationNo })))
    .filter(({ orderNumber }) => orderNumber === order)

/** Whether a line of a delivery has come, as its supplier may know it. */
export const isReceived = ({ deliveryManageDetailId: id }: Body) =>
  submitted().some((receipt) => allLines(receipt).some((line) => line.deliveryManageDetailId === id))

/** The lines of a delivery that are still to be received, with those of the draft in hand. */
export function openLines({ deliveryManageDetailList }: Body, draft?: string): Body[] {
  // The draft in hand is left out of what is taken, so its lines can still be chosen while it is
  // edited. Once submitted it blocks them like any other receipt, even if its id is passed.
  const others = valid().filter(({ materialReceiveId, status }) => materialReceiveId !== draft || String(status) === '1')
  // Refused lines are taken as well: the truck has been dealt with, so it isn't offered again.
  const taken = new Set(others.flatMap(allLines).map(({ deliveryManageDetailId }) => deliveryManageDetailId))
  return deliveryManageDetailList.filter(({ deliveryManageDetailId }: Body) => !taken.has(deliveryManageDetailId))
}

/** The receipts to which a delivery's code leads: its own, or those of the list once they have all of it. */
export function receiptsOf(delivery: Body) {
  const { deliveryManageId: id } = delivery
  // Receipts made for this very delivery win. If there are none while lines are still open, the
  // answer is empty, which tells that there is something left to receive.
  const own = valid().filter(({ deliveryManageId }) => deliveryManageId === id)
  if (own.length || openLines(delivery).length) return own
  return valid().filter((receipt) => allLines(receipt).some(({ deliveryManageId }) => deliveryManageId === id))
}

/** What receipts say of an order's line. The site counts its drafts, too; its suppliers don't know them. */
export function totals(purchasePlanCategoryInfoId: string, receipts = valid()) {
  // Looks through one side of all the receipts given for the lines of this order line.
  const on = (side: 'agreed' | 'refused') =>
    receipts.flatMap((receipt) => linesIn(receipt, side)).filter((line: Body) => line.purchasePlanCategoryInfoId === purchasePlanCategoryInfoId)
  const countAgreedReceivingQuantity = sum(on('agreed'), 'receivingQuantity')
  const countRefusedReceivingQuantity = sum(on('refused'), 'receivingQuantity')
  // What was refused doesn't count as received: 880 agreed and 120 refused give a received
  // quantity of 880. A single agreed line marked '1' is enough to close the collection.
  return {
    countAgreedReceivingQuantity,
    countRefusedReceivingQuantity,
    countReceivingQuantity: countAgreedReceivingQuantity,
    cumWeighQuantity: sum(on('agreed'), 'weighQuantity'),
    isCollectEnd: on('agreed').some(({ isCollect }) => isCollect === '1') ? '1' : '0',
  }
}

export const totalsForSupplier = (purchasePlanCategoryInfoId: string) => totals(purchasePlanCategoryInfoId, submitted())

/** The lines of all delivery notes; suppliers may write more at any time. */
const delivered = () => deliveries.flatMap(({ deliveryManageDetailList }) => deliveryManageDetailList as Body[])
/** A delivery's line as it is to be received: what was weighed by now has this truck in it. */
function receivable({ thisDeliveryNumber, ...line }: Body) {
  const isThis = ({ deliveryManageDetailId: id }: Body) => id === line.deliveryManageDetailId
  // Leaves out any receipt that already has this line. Otherwise its weight would be counted
  // twice, as it is added below: 20 weighed before and 5 on this truck make 25, also when the
  // receipt is opened again.
  const others = valid().filter((receipt) => !allLines(receipt).some(isThis))
  const before = totals(line.purchasePlanCategoryInfoId, others)
  return {
    ...line,
    deliveryQuantity: thisDeliveryNumber,
    ...before,
    cumWeighQuantity: cal.accAdd(before.cumWeighQuantity, line.weighQuantity),
    // Concrete never goes into the store. For all else the receipt decides.
    isIntoStorage: line.type === '3' ? '0' : null,
  }
}

/** A truck as the site took it in on the same day, but for what it refused of its only material. */
function taken(applicationNo: string, deliveryNo: string, { refused = 0, steps = 2 } = {}) {
  const note = deliveries.find((each) => each.deliveryNo === deliveryNo)!
  const { deliveryTime, supplierId, supplierName, engineeringId, engineeringName, procurementMethod, procurementMethodCode } = note
  const lines = note.deliveryManageDetailList as Body[]
  // The collection is complete only if this one truck brought the whole ordered quantity. For
  // bars, 10 received and 9.7 weighed give a negative tolerance of 3 percent.
  const line = (delivered: Body, quantity: number) => ({
    ...receivable(delivered),
    ...{ receivingQuantity: quantity, isCollect: quantity === delivered.materialSetQuantity ? '1' : '0', isIntoStorage: '1', unloadingPhoto: [photo] },
    // Of bars the site tells how much less they weigh than their count says.
    ...(delivered.type === '1' && { receivedQuantity: quantity, negativeTolerance: cal.getFloat(100 - (delivered.weighQuantity / quantity) * 100) }),
  })
  // The refused amount is taken off each line and entered in the other list, so both together make
  // up the delivery. Without a refusal that list is empty. The weighing slip is there only if the
  // note says it was weighed.
  const receipt = {
    ...{ applicationNo, orderNumbers: lines[0]!.orderNumber, deliveryNos: deliveryNo, hasDeliveryNos: '1' },
    ...{ supplierId, supplierName, engineeringId, engineeringName, procurementMethod, procurementMethodCode },
    ...{ supplyMethodCode: note.supplyMethodCode, supplyMethodName: note.supplyMethodName },
    ...{
      receivedType: '0',
      receipts: [picture('送货单')],
      weighingReceipts: note.isWeighed === '1' ? [picture('过磅单')] : [],
      acceptancePhotos: [photo],
      outPhoto: [photo],
    },
    ...{ receivingBy: '李建军', receivingById: person('李建军').userId, receivingDate: deliveryTime.slice(0, 10) },
    createTime: `${deliveryTime.slice(0, 10)} 10:20:00`,
    materialRvIntoStorageList: lines.map((each) => line(each, cal.accSub(each.thisDeliveryNumber, refused))),
    refusedMaterialRvIntoStorageList: refused ? lines.map((each) => line(each, refused)) : [],
  }
  return sent(receipt, '李建军', steps)
}
// Runs on loading, since purchaseApprovals reads archived lines from here while it loads. All
// samples are built before the first is added, so none of them has the others in its stored
// totals; the view adds those up afresh.
rows.push(
  taken('SL-0006', 'FH-0026', { steps: 0 }),
  taken('SL-0005', 'FH-0025', { refused: 120 }),
  // Cement for a day's masonry, which nobody had ordered.
  sent(
    {
      ...{ isDirect: true, applicationNo: 'SL-0004', ...supplierCalled('东山混凝土有限公司'), procurementMethodCode: '1', procurementMethod: '采购' },
      ...{ engineeringId: projectOf(0).engineeringId, engineeringName: projectOf(0).engineeringName },
      ...{ itemTypeCode: '1', itemType: '送货单', itemNo: '0012873', receipts: [picture('送货单')] },
      ...{ receivingBy: '李建军', receivingById: person('李建军').userId, receivingDate: day(-7) },
      createTime: `${day(-7)} 16:05:00`,
      materialRvIntoStorageList: [
        {
          ...materialCalled('普通硅酸盐水泥 P.O 42.5'),
          ...{ receivingQuantity: 5, isIntoStorage: '1', detailedPosition: '砌筑砂浆', materialSetBrand: '', unloadingPhoto: [photo] },
        },
      ],
    },
    '李建军',
    2,
  ),
  taken('SL-0003', 'FH-0022', { refused: 100 }),
  taken('SL-0002', 'FH-0011'),
  taken('SL-0001', 'FH-0001'),
)

const purchaseCode = 'p_purchase_plan_category_info'
const directCode = `${purchaseCode}_directly`
const rentCode = 'p_material_receive_rent'
// All three flows have the same two steps but separate codes, between which flowCode chooses
// below.
for (const [code, name] of [
  [purchaseCode, '收料入库'],
  [rentCode, '租赁进场'],
  [directCode, '直接收料'],
] as const) {
  defineFlow(code, { name, nodes: [approval('材料员审核', by.people('云材广')), task('项目经理确认', by.people('周明远'), { phase: 'audit' })] })
}

/**
 * Only agreed lines go into stock. The booking is wrapped by onceApproved because changed calls it
 * on each change, not just on the one that approves the receipt.
 */
const book = onceApproved((record) => linesIn(record, 'agreed').forEach((line: Body) => receive(record.engineeringId, line)))

/** What came in, unit by unit: tonnes and pieces have no sum. */
const amountIn = (lines: Body[]) =>
  [...new Set(lines.map(({ materialUnit }) => materialUnit))]
    .map((unit) => {
      // Adds up within one unit: 5 and 3 of 吨 with 120 of 根 come out as 8吨，120根.
      const amount = sum(
        lines.filter(({ materialUnit }) => materialUnit === unit),
        'receivingQuantity',
      )
      return `${amount}${unit ?? ''}`
    })
    .join('，')

/**
 * Has to stand after the samples are added: they use SL-0001 to SL-0006, so the next receipt gets
 * SL-0007.
 */
let number = rows.length
function changed(record: Body) {
  book(record)
  // Ids are given to new lines only, on both sides; those from an earlier save stay.
  for (const line of allLines(record)) line.materialRvIntoStorageId ||= newId()
  // Assigned once: a receipt that has a number keeps it through later changes.
  record.applicationNo ??= `SL-${String(++number).padStart(4, '0')}`
  const lines = linesIn(record, 'agreed')
  const name = [...new Set(lines.map((line: Body) => line.name))].filter(Boolean).join('、')
  // The name and the quantity are summaries of the agreed lines, made anew on each change so that
  // the lists show what the receipt now holds.
  Object.assign(record, { name, receivingQuantity: amountIn(lines), status: String(record.status) })
}

/**
 * Returns copies with fresh totals, so the kept lines don't change by being read. Direct receipts
 * get none, since their material was never ordered.
 */
const withTotals = (lines: Body[] | undefined, isDirect: boolean) =>
  // The app's own marks are not kept.
  lines?.map((line) => ({ ...line, isDisabled: undefined, ...(!isDirect && totals(line.purchasePlanCategoryInfoId)) }))

/**
 * Code '2' alone isn't enough: without a supply method the receipt follows the purchase flow.
 */
const isRent = ({ procurementMethodCode, supplyMethodCode }: Body) => procurementMethodCode === '2' && Boolean(supplyMethodCode)

const receipts = records({
  list: api.materialReceive_getList,
  detail: [api.materialReceive_getMaterialRvIntoStorage, api.materialReceive_delivery_getMaterialRvIntoStorage],
  save: api.materialReceive_addMaterialReceive,
  remove: api.materialReceive_del,
  id: 'materialReceiveId',
  // Direct comes first, so a receipt marked that way takes the direct flow whatever its
  // procurement method.
  flowCode: (receipt) => (receipt.isDirect ? directCode : isRent(receipt) ? rentCode : purchaseCode),
  title: (receipt) => `${receipt.supplierName ?? ''}${linesIn(receipt, 'agreed')[0]?.name ?? ''}收料`,
  changed,
  // The endStatus asked for is compared with whether the flow is over, not with the field of the
  // same name in the receipt: 1 lists finished ones, 0 the rest. Direct receipts form a list of
  // their own; among the others, '2' picks leases and anything else purchases.
  filter: (receipt, { endStatus, engineeringId, isDirectlyReceive, procurementMethodCode }) =>
    (receipt.flowStatus === 'over' ? 1 : 0) === Number(endStatus) &&
    receipt.engineeringId === engineeringId &&
    Boolean(receipt.isDirect) === (isDirectlyReceive === '1') &&
    (isDirectlyReceive === '1' || isRent(receipt) === (procurementMethodCode === '2')),
  view: ({ isDirect, materialRvIntoStorageList, refusedMaterialRvIntoStorageList }) => ({
    materialRvIntoStorageList: withTotals(materialRvIntoStorageList, isDirect),
    refusedMaterialRvIntoStorageList: withTotals(refusedMaterialRvIntoStorageList, isDirect),
  }),
  rows,
})

export default area(receipts, {
  // Goes through the ordinary save. The mark is set after the body's fields, so it holds whatever
  // was sent, and it decides the flow, the list and whether totals are shown.
  [api.materialReceive_directlyMaterialReceive]: (body, call) => receipts[api.materialReceive_addMaterialReceive]!({ ...body, isDirect: true }, call),
  [api.materialReceive_getMaterialList]: ({ detailIdDtoList = [], type, ...body }) => {
    const wanted = new Set(detailIdDtoList.map(({ deliveryManageDetailId }: Body) => deliveryManageDetailId))
    // Type '0' or none at all lets every kind through. The order is that of the deliveries, not
    // that of the ids asked for.
    const lines = delivered().filter((line) => wanted.has(line.deliveryManageDetailId) && (type === undefined || line.type === type || type === '0'))
    return page(lines.map(receivable), body)
  },
  [api.materialReceive_delivery_manage_list]: ({ type, engineeringId, supplierName, procurementMethodCode, supplyMethodCode, materialReceiveId, ...body }) => {
    // Works on copies that hold open lines only; the draft's id keeps its own lines among them.
    const open = deliveries.map((delivery) => ({
      ...delivery,
      // The note says once who sent it, and how its material comes.
      deliveryManageDetailList: openLines(delivery, materialReceiveId).map((line) => ({
        ...line,
        ...{ supplierId: null, supplierName: null, procurementMethodCode: null },
      })),
    }))
    // Used for deliveries and for order lines alike, so both need these fields. A row without open
    // lines is dropped, and a method that isn't given doesn't restrict.
    const fits = (row: Body) =>
      row.deliveryManageDetailList.length > 0 &&
      row.engineeringId === engineeringId &&
      matches(row, supplierName, ['supplierName']) &&
      (!procurementMethodCode || row.procurementMethodCode === procurementMethodCode) &&
      (!supplyMethodCode || row.supplyMethodCode === supplyMethodCode)
    const lines = open.flatMap(({ deliveryManageDetailList }) => deliveryManageDetailList as Body[])
    // The same open lines, gathered by what was ordered: one order line may collect lines from
    // several deliveries.
    const byOrder = orderLines.map((line) => ({
      ...line,
      deliveryManageDetailList: lines.filter(({ purchasePlanCategoryInfoId: id }) => id === line.purchasePlanCategoryInfoId),
    }))
    return page((type === '1' ? byOrder : open).filter(fits), body)
  },
  [api.material_settings_detail]: () => ({
    directBarRebarReceivedType: '1',
    rolledRebarReceivedType: '1',
    concreteReceivedType: '1',
    directBarRebarWarningNumber: 3,
    rolledRebarWarningNumber: 10,
    concreteWarningNumber: 2,
  }),
  // Takes the agreed lines of all receipts, whatever their state, and adds the receipt's id and
  // time so that a line can be traced back.
  [api.materialSet_getPurchasePlanCategoryInfo]: () => ({
    flowStatus: '1',
    materialRvIntoStorageList: rows.flatMap((receipt) =>
      linesIn(receipt, 'agreed').map((line: Body) => ({ ...line, materialReceiveId: receipt.materialReceiveId, createTime: receipt.createTime })),
    ),
  }),
})
