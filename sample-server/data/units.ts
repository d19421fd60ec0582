import type { LoginUnit } from '@/store/types'

const products: Record<string, string> = { project: '项目管理', office: '协同办公', supply: '供应链协同' }

function unit(value: string, label: string, productIds: string[], more: Partial<LoginUnit> = {}) {
  const unitBelongType = more.unitBelongType ?? '1'
  const childrenList = productIds.map((productId) => ({
    value: `${value}-${productId}`,
    label: products[productId]!,
    parentId: value,
    unitBelongType,
    extraParams: JSON.stringify({ unitProductName: `${label}-${products[productId]}`, applyId: `apply-${productId}` }),
  }))
  return { value, label, unitBelongType, childrenList, ...more }
}

const group = unit('1001', '示例建设集团有限公司', ['project', 'office'])
/** Its organisation has 5000 people, to see what that does to a page. */
export const crowded = unit('1002', '示例劳务有限公司（5000 人）', ['project'])
const closed = unit('1003', '示例装饰有限公司', ['project'], { disabled: true, extraParams: '该企业服务已到期，请联系管理员！' })
const supplier = unit('2001', '恒远建材有限公司', ['supply'], { unitBelongType: '2' })

/** The firm that a supplier signs in for. */
export const supplyingFirm = supplier.label

/** The units that an account may sign in to, its usual one first. */
export const unitsOf = (userName: string) => ({ manager: [group, crowded, closed, supplier], supplier: [supplier] })[userName] ?? [group]
