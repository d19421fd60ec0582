/*
 * Answers the questions of older pages about the material library by reshaping two flat lists,
 * `categories` and `materials`. Categories form a tree through `parentTypeId`: tops, then groups,
 * then items. An item's id is at the same time the `materialTypeId` of its materials, and from
 * these `detailsOf` gathers the specifications and units.
 */
import * as api from '@/api'
import { categories, materials, styleOf, type Category } from '../data/materials'
import { area, matches, page, Refusal, type Body } from '../kit'

/** The library as older pages browse it: an item has its specifications and units below it. */
const below = (id: string) => categories.filter(({ parentTypeId }) => parentTypeId === id)
/**
 * A set keeps the order in which values first appear, so the lists stay in the order of the
 * materials.
 */
const unique = (texts: string[]) => [...new Set(texts)]

const itemsOf = (group: Category) =>
  below(group.materialTypeId).map((item) => ({ materialsEquipmentId: item.materialTypeId, name: item.name, typeName: group.name }))
const groupOf = (group: Category) => ({ materialTypeId: group.materialTypeId, name: group.name, infoList: itemsOf(group) })

/**
 * An id without materials is refused. A search narrows the specifications alone: if none contains
 * the text, the item still comes back with its units and an empty list of styles.
 */
function detailsOf(id: string, search?: string) {
  const own = materials.filter(({ materialTypeId }) => materialTypeId === id)
  const [first] = own
  if (!first) throw new Refusal('材设不存在')
  const styles = unique(own.map(styleOf)).filter((style) => style.includes(search ?? ''))
  return {
    materialsEquipmentId: id,
    materialsEquipmentCode: first.materialsEquipmentCode,
    name: first.name,
    isIntoStorage: '1',
    isWeigh: '0',
    materialStyleList: styles.map((styleContent) => ({ materialStyleId: `${id}-${styleContent}`, styleContent })),
    materialUnitList: unique(own.map(({ materialUnit }) => materialUnit)).map((unitContent) => ({ materialUnitId: unitContent, unitContent })),
  }
}

/**
 * A top has the parent '0'. Without a `libraryCode` the tops of all libraries are meant.
 */
const tops = ({ libraryCode }: Body) => categories.filter((each) => each.parentTypeId === '0' && (!libraryCode || each.libraryCode === libraryCode))
const groups = (body: Body) => tops(body).flatMap(({ materialTypeId }) => below(materialTypeId).map(groupOf))

export default area({
  [api.getEngineeringMaterialsEquipmentTree]: (body) =>
    page(
      tops({}).map((type) => ({
        materialTypeId: type.materialTypeId,
        materialTypeName: type.name,
        child: below(type.materialTypeId).map((group) => ({
          materialTypeId: group.materialTypeId,
          materialTypeName: group.name,
          engineeringMaterialsEquipmentList: itemsOf(group),
        })),
      })),
      body,
    ),
  // Has the same content as `detailsOf`, with the names of two fields changed for this reply.
  [api.getEngineeringMaterialsEquipmentStyleUnit]: ({ materialsEquipmentId }) => {
    const { materialStyleList, materialUnitList } = detailsOf(materialsEquipmentId)
    return {
      materialsEquipmentStyleList: materialStyleList.map(({ styleContent: specificationsModel, ...rest }) => ({ ...rest, specificationsModel })),
      materialsEquipmentUnitList: materialUnitList.map(({ unitContent: measureUnit, ...rest }) => ({ ...rest, measureUnit })),
    }
  },
  // The added first entry has no `materialTypeId`, unlike the tops that follow it.
  [api.materialType_getDataTree]: (body) => [{ name: '立项清单', materialPlanSign: '1' }, ...tops(body)],
  [api.getMaterialTypeAndInfo]: ({ dataId }) => below(dataId).map(groupOf),
  [api.getMaterialTypeAndInfoByMaterialPlan]: groups,
  // One item whose name matches keeps its whole group, including the items that don't match.
  [api.listVagueSearchData]: (body) => groups(body).filter(({ infoList }) => infoList.some((each) => matches(each, body.vagueSearch, ['name']))),
  [api.right_getInfo]: ({ infoId, vagueSearch }) => detailsOf(infoId, vagueSearch),
  [api.right_getInfoByByMaterialPlan]: ({ infoId, vagueSearch }) => detailsOf(infoId, vagueSearch),
})
