import { day, newId, type Body } from '../basics'
import { materials } from './materials'
import { projects } from './projects'

const methods: Record<string, string> = { 1: '采购', 2: '租赁', 3: '调拨' }
const suppliers = ['恒远建材有限公司', '宏基租赁有限公司', '东山水泥有限公司']
const supplier = (supplierName: string) => ({ supplierId: `77600000000000000${suppliers.indexOf(supplierName)}`, supplierName })

/** Straight rebar "1", reel rebar "2", concrete "3"; anything else is "0". */
const typeOf = (name: string) => ({ 热轧带肋钢筋: '1', 热轧光圆钢筋: '2', 普通混凝土: '3' })[name] ?? '0'

interface Order {
  number: string
  supplier: string
  /** "1" bought, "2" rented, "3" from another project. */
  method?: string
  /** A material by name and specification, and how much of it. */
  lines: [name: string, specification: string, quantity: number][]
}

const order = ({ number, supplier: supplierName, method = '1', lines }: Order) =>
  lines.map(([name, specification, materialSetQuantity], index): Body => {
    const material = materials.find((each) => each.name === name && `${each.materialSpecification} ${each.materialModel}`.trim() === specification)
    if (!material) throw new Error(`No material ${name} ${specification}`)
    const { engineeringId, engineeringName } = projects[0]!
    return {
      purchasePlanCategoryInfoId: newId(),
      orderNumber: number,
      ...supplier(supplierName),
      engineeringId,
      engineeringName,
      procurementMethodCode: method,
      procurementMethod: methods[method],
      ...(method === '2' && { supplyMethodCode: '1', supplyMethodName: '材料租赁' }),
      materialsEquipmentLibraryId: material.materialsEquipmentLibraryId,
      name,
      // Orders name the diameter beside the grade.
      materialSpecification: material.materialUnit === '吨' ? specification : material.materialSpecification,
      materialModel: material.materialUnit === '吨' ? '' : material.materialModel,
      materialUnit: material.materialUnit,
      type: typeOf(name),
      materialSetQuantity,
      materialSetDate: day(-20),
      materialSetBrand: index ? '' : '沙钢',
      buildingBasement: `${index + 1}#楼`,
      detailedPosition: '主体结构',
      isWeigh: material.materialUnit === '吨' ? '1' : '0',
      concreteWeight: typeOf(name) === '3' ? 2400 : undefined,
    }
  })

/** What projects have ordered, line by line. */
export const orderLines = [
  order({
    number: 'CG-2024-018',
    supplier: '恒远建材有限公司',
    lines: [
      ['热轧带肋钢筋', 'HRB400E Φ16', 30],
      ['热轧带肋钢筋', 'HRB400E Φ25', 40],
      ['热轧光圆钢筋', 'HPB300 Φ8', 12],
      ['页岩多孔砖', '240×115×90', 10],
    ],
  }),
  order({ number: 'CG-2024-021', supplier: '东山水泥有限公司', lines: [['普通混凝土', 'C30', 120]] }),
  order({
    number: 'ZL-2024-006',
    supplier: '宏基租赁有限公司',
    method: '2',
    lines: [
      ['盘扣式脚手架', '立杆 1.5m', 800],
      ['盘扣式脚手架', '横杆 1.2m', 1200],
    ],
  }),
  order({ number: 'DB-2024-002', supplier: '恒远建材有限公司', method: '3', lines: [['工字钢', 'Q235B 20#', 6]] }),
  order({
    number: 'CG-2024-026',
    supplier: '恒远建材有限公司',
    lines: [
      ['给水管', 'PPR DN20', 100],
      ['铜芯电线', 'BV-4', 20],
      ['电力电缆', 'YJV-4×25', 5],
    ],
  }),
].flat()

const findLine = (name: string, specification: string) =>
  orderLines.find((line) => line.name === name && `${line.materialSpecification} ${line.materialModel}`.trim() === specification)!

/** What a supplier has sent: a truck with lines of orders. */
function delivery(number: number, lines: [line: Body, thisDeliveryNumber: number, weighQuantity?: number][], more: Body = {}) {
  const deliveryManageId = newId()
  const [{ engineeringId, engineeringName, supplierId, supplierName, procurementMethodCode, procurementMethod, supplyMethodCode, supplyMethodName }] = lines[0]!
  const head = {
    deliveryManageId,
    deliveryNo: `FH-2024-${String(number).padStart(3, '0')}`,
    isWeighed: lines.some(([, , weighed]) => weighed) ? '1' : '0',
    deliveryTime: `${day(-number)} 08:30`,
  }
  return {
    ...head,
    receiptNo: String(3170 + number),
    licensePlateNumber: `浙A·${65200 + number}`,
    status: '1',
    ...{ engineeringId, engineeringName, supplierId, supplierName, procurementMethodCode, procurementMethod, supplyMethodCode, supplyMethodName },
    deliveryManageDetailList: lines.map(([line, thisDeliveryNumber, weighQuantity]) => ({
      ...line,
      ...head,
      deliveryManageDetailId: newId(),
      thisDeliveryNumber,
      weighQuantity,
    })),
    ...more,
  } as Body
}

/** Delivery notes, the newest first. */
export const deliveries = [
  delivery(1, [
    [findLine('热轧带肋钢筋', 'HRB400E Φ16'), 0.5, 0.49],
    [findLine('热轧带肋钢筋', 'HRB400E Φ25'), 4.7, 4.6],
    [findLine('热轧光圆钢筋', 'HPB300 Φ8'), 3, 2.95],
    [findLine('页岩多孔砖', '240×115×90'), 3],
  ]),
  delivery(2, [[findLine('普通混凝土', 'C30'), 12, 28560]]),
  delivery(3, [
    [findLine('盘扣式脚手架', '立杆 1.5m'), 400],
    [findLine('盘扣式脚手架', '横杆 1.2m'), 600],
  ]),
  delivery(4, [[findLine('工字钢', 'Q235B 20#'), 2, 1.98]]),
  delivery(9, [[findLine('页岩多孔砖', '240×115×90'), 7]]),
]
