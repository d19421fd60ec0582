/*
 * Turns short descriptions of orders into flat order lines, then builds delivery notes out of
 * those lines. `order` gives back one record per material, and `orderLines` joins them into a
 * single list, which `delivery` searches by order number. So `orderLines` has to be filled before
 * `deliveries` is built, and a delivery finds its materials by their place in the order. Dates
 * count from today and are worked out once, when the module loads.
 */
import { day, newId, type Body } from '../basics'
import { costOf, materialCalled } from './materials'
import { projects } from './projects'
import { supplierCalled } from './suppliers'

/**
 * Keys are the codes of `procurementMethodCode`; `order` takes the text of `procurementMethod`
 * from here.
 */
const methods: Record<string, string> = { 1: '采购', 2: '租赁', 3: '调拨' }
/** What is leased is leased for half a year. */
const leaseDays = 180

/** Straight rebar "1", reel rebar "2", concrete "3"; anything else is "0". */
const typeOf = (name: string) => ({ 热轧带肋钢筋: '1', 热轧光圆钢筋: '2', 普通混凝土: '3' })[name] ?? '0'

interface Order {
  number: string
  /** Another project when the material is transferred from there. */
  from: string
  /** "1" bought, "2" rented, "3" from another project. */
  method?: string
  /**
   * Sets both dates of the order. The agreed delivery is 27 days after ordering: an order of 20
   * days ago is due in 7 days, one of 45 days ago was due 18 days ago.
   */
  daysAgo: number
  /** Materials as people call them, and how much of each. */
  lines: [material: string, quantity: number][]
}

/**
 * Orders and deliveries here all belong to the first project, so a change to the order of
 * `projects` moves them to another one.
 */
const { engineeringId, engineeringName, engineeringBuildingInfoList: buildings } = projects[0]!

const order = ({ number, from, method = '1', daysAgo, lines }: Order) =>
  lines.map(([called, materialSetQuantity], index): Body => {
    // `typeOf` needs an exact match, so it gets `name` and not `called`, which has the
    // specification in it as well.
    const { materialsEquipmentLibraryId, name, materialSpecification, materialModel, materialUnit, unitPrice } = materialCalled(called)
    // Stays undefined unless the material is rented, so that `costOf` gets a number of days for
    // leases alone.
    const days = method === '2' ? leaseDays : undefined
    // A transfer names the sending project's department as its supplier and skips
    // `supplierCalled`, so it has no `supplierId`. Buildings are dealt out in turn by line: with
    // four of them, the fourth line gets the last and a fifth would start again at the first.
    return {
      purchasePlanCategoryInfoId: newId(),
      orderNumber: number,
      ...(method === '3' ? { supplierName: `${from}项目部` } : supplierCalled(from)),
      engineeringId,
      engineeringName,
      procurementMethodCode: method,
      procurementMethod: methods[method],
      ...(method === '2' && { supplyMethodCode: '1', supplyMethodName: '材料租赁', payingUnit: '天' }),
      ...{ materialsEquipmentLibraryId, name, materialSpecification, materialModel, materialUnit },
      type: typeOf(name),
      materialSetQuantity,
      ...costOf({ unitPrice }, materialSetQuantity, days),
      payWay: '月结 80%，余款竣工后付清',
      taxBill: '增值税专用发票',
      materialSetDate: day(-daysAgo),
      agreementDeliveryTime: day(27 - daysAgo),
      materialSetBrand: materialUnit === '吨' ? '沙钢' : '',
      buildingBasement: buildings[index % buildings.length]!.name,
      detailedPosition: '主体结构',
      isWeigh: materialUnit === '吨' ? '1' : '0',
      concreteWeight: typeOf(name) === '3' ? 2400 : undefined,
    }
  })

/** What projects have ordered, line by line. */
export const orderLines = [
  order({
    number: 'CG-0009',
    from: '恒远建材有限公司',
    daysAgo: 45,
    lines: [
      ['热轧带肋钢筋 HRB400E Φ16', 12.5],
      ['热轧带肋钢筋 HRB400E Φ25', 8.2],
      ['直螺纹套筒 Φ25', 600],
    ],
  }),
  order({
    number: 'CG-0018',
    from: '恒远建材有限公司',
    daysAgo: 20,
    lines: [
      ['热轧带肋钢筋 HRB400E Φ16', 30],
      ['热轧带肋钢筋 HRB400E Φ25', 40],
      ['热轧光圆钢筋 HPB300 Φ8', 12],
      ['直螺纹套筒 Φ25', 1000],
    ],
  }),
  order({ number: 'CG-0021', from: '东山混凝土有限公司', daysAgo: 18, lines: [['普通混凝土 C30', 120]] }),
  order({ number: 'CG-0023', from: '恒远建材有限公司', daysAgo: 16, lines: [['页岩多孔砖 240×115×90', 60000]] }),
  order({
    number: 'ZL-0006',
    from: '恒远建材有限公司',
    method: '2',
    daysAgo: 24,
    lines: [
      ['盘扣式脚手架 立杆 1.5m', 800],
      ['盘扣式脚手架 横杆 1.2m', 1200],
    ],
  }),
  order({ number: 'DB-0002', from: '锦绣新城', method: '3', daysAgo: 12, lines: [['工字钢 Q235B 20#', 6]] }),
  order({
    number: 'CG-0026',
    from: '恒远建材有限公司',
    daysAgo: 10,
    lines: [
      ['给水管 PPR DN20', 100],
      ['铜芯电线 BV-4', 200],
      ['电力电缆 YJV-4×25', 150],
    ],
  }),
].flat()

/** What a supplier has sent: a truck with lines of orders. */
function delivery(daysAgo: number, orderNumber: string, amounts: [sent: number, weighed?: number][], first = 0) {
  // Amounts are paired with these lines by place, so the order of materials matters. `first` skips
  // lines that weren't on the truck: with 3, the 700 of CG-0018 falls on its fourth line, the
  // sleeves.
  const lines = orderLines.filter((line) => line.orderNumber === orderNumber).slice(first)
  const deliveryManageId = newId()
  // An unknown order number, or a `first` past the last line, leaves no line here and throws while
  // the module loads.
  const { supplierId, supplierName, procurementMethodCode, procurementMethod, supplyMethodCode, supplyMethodName } = lines[0]!
  // Shared by the note and each of its lines. Numbers rise towards today: 30 days ago gives
  // FH-0001, yesterday FH-0030. One weighed amount is enough to mark the whole note as weighed.
  const head = {
    deliveryManageId,
    deliveryNo: `FH-${String(31 - daysAgo).padStart(4, '0')}`,
    isWeighed: amounts.some(([, weighed]) => weighed) ? '1' : '0',
    deliveryTime: `${day(-daysAgo)} 08:30`,
  }
  // Order lines without an amount are left out of the note. Steel weights are close to the
  // quantity sent, such as 4.6 for 4.7, but concrete has 28560 for 12, near 12 × 2400.
  return {
    ...head,
    receiptNo: String(3170 + daysAgo),
    licensePlateNumber: `浙A·${65200 + daysAgo}`,
    status: '1',
    ...{ engineeringId, engineeringName, supplierId, supplierName, procurementMethodCode, procurementMethod, supplyMethodCode, supplyMethodName },
    deliveryManageDetailList: amounts.map(([thisDeliveryNumber, weighQuantity], index) => ({
      ...lines[index],
      ...head,
      deliveryManageDetailId: newId(),
      thisDeliveryNumber,
      weighQuantity,
    })),
  } as Body
}

/** Delivery notes, the newest first. */
export const deliveries = [
  delivery(1, 'CG-0018', [[0.5, 0.49], [4.7, 4.6], [3, 2.95], [300]]),
  delivery(2, 'CG-0021', [[12, 28560]]),
  delivery(3, 'ZL-0006', [[400], [600]]),
  delivery(4, 'DB-0002', [[2]]),
  delivery(5, 'CG-0018', [[10, 9.97]]),
  delivery(6, 'CG-0023', [[8000]]),
  delivery(9, 'CG-0018', [[700]], 3),
  delivery(20, 'ZL-0006', [[200], [300]]),
  delivery(30, 'CG-0009', [[12.5, 12.46], [8.2, 8.15], [600]]),
]

/** When the buyer drew up the statement of what was paid for last: the supplier and the site read the same day. */
export const statementTime = `${day(-2)} 09:12:00`
