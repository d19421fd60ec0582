/*
 * Serves the material catalogue from the arrays in the data modules: category trees, paged lists,
 * the choices each user keeps, and edits. One tree builder and one list builder answer several
 * endpoints, which differ only in the filter handed to them. The filter is picked per request from
 * the body and also gets the call, so it can depend on who is asking. Edits change the shared
 * arrays in place, so the next tree or list shows them at once.
 */
import * as api from '@/api'
import { addCategory, addMaterial, categories, materials, type Category, type Material } from '../data/materials'
import { amountsOf } from '../data/stock'
import { area, ids, matches, page, Refusal, type Body, type Call, type Handler } from '../kit'

/**
 * Takes the call beside the material because some filters depend on the user who asks.
 */
type Filter = (material: Material, call: Call) => boolean

/** What each user chose lately ("0") and collected ("1"). */
const kept = new Map<string, string[]>()
/**
 * The type goes into the key as text, so 1 and "1" reach the same list. A user without an entry
 * gets an empty list, so callers need no check.
 */
const keptBy = ({ user }: Call, type: unknown) => kept.get(`${user.userId} ${type}`) ?? []
/**
 * Replaces the whole list; callers build the new one from keptBy first.
 */
const keep = ({ user }: Call, type: unknown, list: string[]) => void kept.set(`${user.userId} ${type}`, list)

/**
 * tree compares filters with this very function, so another function that returns true would not
 * have the same effect there: categories without materials would vanish.
 */
const everything: Filter = () => true
/** The materials that the project's approved list holds. */
const approved: Filter = ({ materialsEquipmentCode }) => Number(materialsEquipmentCode.slice(-1)) % 2 === 1
/** What the project uses this month. */
const planned: Filter = ({ materialsEquipmentCode }) => Number(materialsEquipmentCode.slice(-1)) % 3 === 1
/**
 * The list is read when the filter runs, not when it is made, so it reflects what the user keeps
 * by then.
 */
const ownOf =
  (type: unknown): Filter =>
  ({ materialsEquipmentLibraryId }, call) =>
    keptBy(call, type).includes(materialsEquipmentLibraryId)

interface Branch extends Category {
  childrenType: Branch[]
}

/** The categories with materials that fit, and all of them when nothing is asked for. */
function tree({ libraryCodes, vagueSearch }: Body, call: Call, filter: Filter) {
  // Walks down from a parent id within one library. isFound says that a category further up
  // already matched the search. Categories must not form a circle, or this would not end.
  const below = (parentTypeId: string, libraryCode: string, isFound: boolean): Branch[] =>
    categories
      .filter((each) => each.parentTypeId === parentTypeId && each.libraryCode === libraryCode)
      .flatMap((category) => {
        // Below a category that matched, everything counts as matching, so a hit on a parent keeps
        // its branch open.
        const fits = isFound || matches(category, vagueSearch, ['name', 'typeCode'])
        // The children come first, because a category that doesn't match itself still stays when
        // one below it does.
        const childrenType = below(category.materialTypeId, libraryCode, fits)
        const own = materials.some((each) => each.materialTypeId === category.materialTypeId && filter(each, call))
        // A category without children left needs both a match and a material of its own that
        // passes the filter. Only the unfiltered tree shows empty categories, so that new ones can
        // be seen there.
        return childrenType.length || (fits && (own || filter === everything)) ? [{ ...category, childrenType }] : []
      })
  // Without codes, each library appears once, in the order in which the categories first name it.
  const codes = ids(libraryCodes).length ? ids(libraryCodes) : [...new Set(categories.map(({ libraryCode }) => libraryCode))]
  return codes.map((libraryCode) => ({
    libraryCode,
    libraryName: categories.find((each) => each.libraryCode === libraryCode)?.libraryName,
    materialTypeList: below('0', libraryCode, false),
  }))
}

/**
 * The rest of the body goes on to page, without the two fields used up here.
 */
function list({ materialTypeId, vagueSearch, ...body }: Body, call: Call, filter: Filter) {
  // Takes only materials directly in the category, not those of the categories below it.
  const isHere = (each: Material) => !materialTypeId || each.materialTypeId === materialTypeId
  const isMeant = (each: Material) => matches(each, vagueSearch, ['name', 'materialsEquipmentCode'])
  const found = materials.filter((each) => isHere(each) && isMeant(each) && filter(each, call))
  const collected = keptBy(call, '1')
  // Later fields win over earlier ones, so the amounts replace fields of the same name in the
  // material. A planned material with a projectApprovalTotal of 500 shows a monthly usage of 50;
  // others show none.
  const rows = found.map((each) => ({
    ...each,
    isCollect: collected.includes(each.materialsEquipmentLibraryId) ? '1' : '0',
    materialPlanSign: '1',
    ...amountsOf(each),
    monthlyPlanUsage: planned(each, call) ? amountsOf(each).projectApprovalTotal / 10 : undefined,
    isIntoStorage: '1',
    isWeigh: each.materialUnit === '吨' ? '1' : '0',
  }))
  return page(rows, body)
}

/**
 * Turns a choice of filter into a handler; the choice is made anew for each request, since ownOf
 * needs the type from the body.
 */
const trees =
  (filter: (body: Body) => Filter): Handler =>
  (body, call) =>
    tree(body, call, filter(body))
const lists =
  (filter: (body: Body) => Filter): Handler =>
  (body, call) =>
    list(body, call, filter(body))

/**
 * Returns the stored object itself, not a copy, so a caller that changes it changes the catalogue.
 */
function find(id: unknown) {
  const material = materials.find(({ materialsEquipmentLibraryId }) => materialsEquipmentLibraryId === String(id))
  if (!material) throw new Refusal('工料机不存在')
  return material
}

export default area({
  [api.materialType_list_dataTree]: trees(() => everything),
  [api.materialEquipment_plan_list]: trees(() => approved),
  [api.monthlyPlanMenuList]: trees(() => planned),
  [api.monthlyPlanDetailList]: lists(() => planned),
  [api.materialEquipment_type_list]: trees(({ type }) => ownOf(type)),
  [api.right_library_page]: lists(() => everything),
  [api.materialEquipment_plan_page]: lists(() => approved),
  [api.materialEquipment_equipment_page]: lists(({ type }) => ownOf(type)),

  /** The type tells how the material is now: a collected one ("1") is given up. */
  [api.materialEquipment_collect]: ({ type, materialsEquipmentLibraryId: id }, call) => {
    // The id is taken out first in either case, so collecting twice leaves one entry, which moves
    // to the front.
    const others = keptBy(call, '1').filter((each) => each !== String(id))
    keep(call, '1', type === '1' ? others : [String(id), ...others])
  },
  // The new ids come first, and the Set keeps the first of each, so choosing b and d over a kept
  // a, b gives b, d, a. Beyond 50 the oldest fall off.
  [api.materialEquipment_save_batch]: ({ type, materialsEquipmentLibraryIds }, call) =>
    keep(call, type, [...new Set([...ids(materialsEquipmentLibraryIds), ...keptBy(call, type)])].slice(0, 50)),

  [api.materialType_getParentNodeList]: ({ libraryCode }, call) => tree({ libraryCodes: libraryCode }, call, everything)[0]!.materialTypeList,
  [api.materialType_saveOrUpdateTypeData]: ({ materialTypeId, parentTypeId, name, libraryCode }) => {
    // A known category only gets a new name; its parent and library stay as they are, whatever the
    // body says.
    const known = categories.find((each) => each.materialTypeId === materialTypeId)
    if (known) known.name = name
    else addCategory(name, libraryCode, parentTypeId)
  },
  [api.materialType_deleteData]: ({ dataId }) => {
    // Subcategories and materials refer to a category by its id, so they would be left without a
    // parent if it went.
    const isUsed = categories.some(({ parentTypeId }) => parentTypeId === dataId) || materials.some(({ materialTypeId }) => materialTypeId === dataId)
    if (isUsed) throw new Refusal('该类别下有数据，不能删除')
    categories.splice(
      categories.findIndex(({ materialTypeId }) => materialTypeId === dataId),
      1,
    )
  },
  [api.right_library_save]: ({ materialTypeId, materialEquipmentLibraryInfoList }) =>
    materialEquipmentLibraryInfoList.forEach((line: Material) => addMaterial(materialTypeId, line)),
  // Material that is counted in pieces has to be returned.
  [api.right_library_detail]: ({ materialsEquipmentLibraryId: id }) => ({ ...find(id), isReturn: ['根', '个'].includes(find(id).materialUnit) ? '1' : '0' }),
  [api.right_library_update]: (body) => void Object.assign(find(body.materialsEquipmentLibraryId), body),
  // find refuses an unknown id before splice runs, so indexOf can't yield -1 and remove the last
  // material instead.
  [api.right_library_delete]: (_body, { id }) => void materials.splice(materials.indexOf(find(id)), 1),
})
