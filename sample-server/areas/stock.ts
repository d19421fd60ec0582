/*
 * Serves the store: what is in stock, requests to take material out, loans and their returns.
 * Picking and borrowing share the same two steps, and their `changed` hooks lower the stock
 * through onceApproved(). A return has no flow: it is checked, added to `returns` and booked at
 * once. What is still out isn't stored but worked out from `borrowings` and `returns` at each
 * request, so returns must stay in their list even when a loan is settled.
 */
import * as api from '@/api'
import { cal } from '@/common/cal'
import { styleOf } from '../data/materials'
import { numberByTime } from '../data/money'
import { onceApproved, stock, storedAs, takeFromStock } from '../data/stock'
import { approval, area, by, day, matches, newId, page, projects, records, Refusal, sent, task, type Body } from '../kit'

const { engineeringId, engineeringName, engineeringCode, assignDeptId, assignDeptName } = projects[0]!
const project = { engineeringId, engineeringName, engineeringCode, assignDeptId, teamId: assignDeptId, teamName: assignDeptName }
const line = (name: string, more: object) => ({ ...storedAs(name), buildingBasement: '综合', buildingBasementId: 'zonghe', ...more })
const nodes = [approval('项目经理审批', by.people('周明远')), task('仓库发料', by.people('云材广'))]

/**
 * The first two loans have just the quantity applied for. `borrowQuantity`, which the stock
 * booking and lent() use, stands on the third, which has both steps behind it.
 */
const borrowings: Body[] = [
  {
    ...project,
    procurementReason: '样板间照明临时用电',
    borrowBy: '李建军',
    submitTime: day(),
    createBy: '李建军',
    fileInfoList: [],
    detailList: [line('铜芯电线 BV-4', { applyBorrowQuantity: 100 })],
  },
  sent(
    {
      ...project,
      procurementReason: '夜间浇筑照明',
      borrowBy: '李建军',
      submitTime: day(-1),
      fileInfoList: [],
      detailList: [line('电力电缆 YJV-4×25', { applyBorrowQuantity: 60 })],
    },
    '李建军',
    1,
  ),
  sent(
    {
      ...project,
      procurementReason: '卸料平台临时支撑',
      borrowBy: '李建军',
      submitTime: day(-3),
      fileInfoList: [],
      detailList: [
        line('盘扣式脚手架 立杆 1.5m', { applyBorrowQuantity: 10, borrowQuantity: 10 }),
        line('盘扣式脚手架 横杆 1.2m', { applyBorrowQuantity: 24, borrowQuantity: 24 }),
      ],
    },
    '李建军',
    2,
  ),
]

const returns: Body[] = []
/**
 * A return's `inventoryPickingId` holds the `inventoryReturnBorrowDetailId` of the borrowed line.
 * The returned and the unreturnable part both count: with 10 and 2 out of 24, 12 are gone and 12
 * still out. Without returns the sum is 0.
 */
const gone = (id: string) =>
  returns
    .filter(({ inventoryPickingId }) => inventoryPickingId === id)
    .reduce((sum, each) => cal.accAdd(sum, cal.accAdd(each.returnPickingQuantity, each.cantReturnPickingQuantity)), 0)

/** What was lent and hasn't come back, line by line. */
const lent = () =>
  borrowings
    .filter(({ isBooked }) => isBooked)
    .flatMap(({ detailList, engineeringId, teamName }) =>
      detailList.map((each: Body) => ({
        ...each,
        engineeringId,
        teamName,
        noReturnQuantity: cal.accSub(each.borrowQuantity, gone(each.inventoryReturnBorrowDetailId)),
      })),
    )

/** The store's rows, also those of one item and one of its specifications. */
function stockRows({ engineeringId, vagueSearch, calculationType, materialsEquipmentId, materialStyleId }: Body) {
  // An empty or missing project, item or style doesn't narrow the result. A style is asked for by
  // the item's type id and the style joined with a hyphen, not by the style alone.
  const isAskedFor = (row: (typeof stock)[number]) =>
    (!engineeringId || row.engineeringId === engineeringId) &&
    matches(row, vagueSearch) &&
    (!materialsEquipmentId || row.materialTypeId === materialsEquipmentId) &&
    (!materialStyleId || materialStyleId === `${row.materialTypeId}-${styleOf(row)}`)
  // `receivingQuantity` is taken out of the rows unless calculation type '2' was asked for.
  return stock.filter(isAskedFor).map(({ receivingQuantity, ...row }) => (calculationType === '2' ? { ...row, receivingQuantity } : row))
}

/**
 * For picking, each save path lists the steps it serves. The last two names are those in `nodes`,
 * so a step has to be renamed in both places.
 */
export default area(
  records({
    id: 'inventoryPickingApplyId',
    list: api.inventoryPickingApply_getPickingManagementList,
    detail: api.inventoryPickingApply_getInfo,
    save: { [api.inventoryPickingApply_addOrEdit]: ['发起人'], [api.inventoryPickingApply_pickingHandle]: ['项目经理审批', '仓库发料'] },
    reply: 'record',
    flowCode: 'p_inventory_picking_apply',
    flow: { name: '领料申请', nodes },
    filter: (row, body) => row.engineeringId === body.engineeringId,
    // `||=` fills in the number and the date once, and later changes keep them. The stock goes
    // down by `pickingQuantity`, not by the amount applied for.
    changed(record) {
      record.inventoryPickingBillCode ||= numberByTime('LL', record)
      record.submitTime ||= day()
      onceApproved(({ engineeringId, inventoryPickingList }) =>
        inventoryPickingList.forEach((each: Body) => takeFromStock(engineeringId, each.materialsEquipmentLibraryId, each.pickingQuantity)),
      )(record)
    },
    rows: [
      {
        ...project,
        procurementReason: '地下室底板钢筋绑扎',
        pickingBy: '李建军',
        submitTime: day(),
        createBy: '李建军',
        fileInfoList: [],
        inventoryPickingList: [line('热轧带肋钢筋 HRB400E Φ10', { applyPickingQuantity: 12.5 })],
      },
      sent(
        {
          ...project,
          procurementReason: '3#楼二层梁板',
          pickingBy: '李建军',
          fileInfoList: [],
          inventoryPickingList: [line('热轧带肋钢筋 HRB400E Φ10', { applyPickingQuantity: 20 }), line('热轧带肋钢筋 HRB400E Φ16', { applyPickingQuantity: 3 })],
        },
        '李建军',
        1,
      ),
    ],
  }),
  records({
    id: 'inventoryReturnBorrowId',
    list: api.inventoryBorrow_getList,
    detail: api.inventoryReturnBorrow_getInfo,
    save: api.inventoryReturnBorrow_saveOrUpdateData,
    remove: api.inventoryReturnBorrowDel,
    flowCode: 'p_inventory_return_borrow',
    flow: { name: '借用申请', nodes },
    filter: (row, body) => row.engineeringId === body.engineeringId,
    changed(record) {
      record.inventoryBorrowBillCode ||= numberByTime('JY', record)
      record.submitTime ||= day()
      // Returns point to this id, so a line that has one must keep it: a new one at each change
      // would cut earlier returns off from their line.
      record.detailList?.forEach((each: Body) => (each.inventoryReturnBorrowDetailId ||= newId()))
      onceApproved(({ engineeringId, detailList }) =>
        detailList.forEach((each: Body) => takeFromStock(engineeringId, each.materialsEquipmentLibraryId, each.borrowQuantity)),
      )(record)
    },
    rows: borrowings,
  }),
  {
    [api.inventoryManagement_getInventoryManagementList]: (body) => page(stockRows(body), body),
    [api.inventoryReturnBorrow_getList]: (body) =>
      page(
        lent().filter((row) => row.engineeringId === body.engineeringId && row.noReturnQuantity > 0),
        body,
      ),
    [api.inventoryReturnPicking_getList]: (body) =>
      page(
        returns.filter((row) => row.engineeringId === body.engineeringId),
        body,
      ),
    [api.inventoryReturnPicking_getInfo]: (_body, { id }) => {
      const found = returns.find((row) => row.inventoryReturnPickingId === id)
      if (!found) throw new Refusal('记录不存在')
      // lent() itself keeps lines with nothing left to give back, so the borrowed line is still
      // found after its last return.
      return { ...found, inventoryReturnBorrowDetail: lent().find((row) => row.inventoryReturnBorrowDetailId === found.inventoryPickingId) }
    },
    [api.inventoryReturnPicking_addOrEdit]: (body, { user }) => {
      const row = lent().find((each) => each.inventoryReturnBorrowDetailId === body.inventoryPickingId)
      const quantity = cal.accAdd(body.returnPickingQuantity, body.cantReturnPickingQuantity)
      // What is left was worked out before this return is added, so it doesn't count itself. With
      // 4 left, 4 is accepted and 5 refused. An unknown line is refused with the same message.
      if (!row || quantity > row.noReturnQuantity) throw new Refusal('归还数量大于未归还数量')
      returns.unshift({ ...body, inventoryReturnPickingId: newId(), createBy: user.nickName, createById: user.userId, createTime: day() })
      // The negative quantity puts material back, but just the returned part: with 10 returned and
      // 2 that can't be, the stock gains 10 while the open loan shrinks by 12.
      takeFromStock(body.engineeringId, row.materialsEquipmentLibraryId, -body.returnPickingQuantity)
    },
  },
)
