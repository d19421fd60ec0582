/*
 * Moves the signed-in user to another product. Within the present unit just the menu list is
 * fetched and merged into the stored user; for another unit the server returns a new user, and
 * startSession takes over. Both roads wait for the answer before they write to the store, so a
 * failed request leaves it as it was.
 */
import * as api from '@/api'
import { noteFormerProject } from '@/common/currentProject'
import { hasPermi } from '@/common/permission'
import { get, post } from '@/common/request'
import { sourceOf } from '@/common/source'
import { keep, store, type MenuNode, type User } from '@/store'
import { readMenus } from './menus'
import { startSession } from './session'

export interface UnitProduct {
  unitId: string
  productId: string
  productName: string
  applyId?: string
  unitBelongType?: string
}

/** Goes on in another product of a unit. Until the server has agreed, the present one stays. */
export const switchTo = (target: UnitProduct) => (target.unitId === store.user.unitId ? switchProduct(target) : switchUnit(target))

/** The reports are the unit's, and not every product names them. */
const join = (known: string[] = [], named: string[]) => [...new Set([...known, ...named])]

/** Within the unit only the menus and permissions change. */
async function switchProduct({ unitId: _, ...target }: UnitProduct) {
  const { data } = await get<MenuNode[]>(api.listByProductId, { productId: target.productId })
  const { appMenuList, btnPermissions, reportPerm } = readMenus(data ?? [])
  keep('btnPermissions', btnPermissions)
  keep('reportPerm', join(store.reportPerm, reportPerm))
  if (!hasPermi(['app:select:engineer'])) {
    noteFormerProject()
    keep('engineerInfo', {})
  }
  if (target.unitBelongType) keep('unitBelongType', target.unitBelongType)
  // `target` comes after the old user and so replaces its product fields; unitId was taken out, as
  // it stays the same.
  keep('user', { ...store.user, ...target, appMenuList })
}

async function switchUnit({ unitId, productId, applyId = '', unitBelongType }: UnitProduct) {
  const target = { UnitId: unitId, ProductId: productId, ApplyId: applyId, ...sourceOf(unitBelongType) }
  const { data } = await post<User>(api.switchUnitProduct, {}, false, target)
  // Read before startSession, which replaces both in the store.
  const { user, reportPerm } = store
  const reportsByUnit = { ...user.reportsByUnit, [user.unitId!]: reportPerm }
  startSession(data, unitBelongType, user.unitList)
  keep('user', { ...store.user, reportsByUnit })
  // Back in unit '1' with ['cost'] on file and ['sales'] named, this gives ['cost', 'sales'].
  keep('reportPerm', join(reportsByUnit[unitId], store.reportPerm))
}
