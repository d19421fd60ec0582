import { newId } from '../basics'
import { dictionary } from './dictionaries'

export interface Category {
  materialTypeId: string
  parentTypeId: string
  parentTypeName: string
  typeCode: string
  name: string
  libraryCode: string
  libraryName: string
}

export interface Material {
  materialsEquipmentLibraryId: string
  materialsEquipmentCode: string
  name: string
  materialSpecification: string
  materialModel: string
  materialUnit: string
  materialUnitCode: string
  materialTypeId: string
  materialTypeName: string
  materialTypeIds: string
  materialTypeNames: string
  libraryCode: string
  libraryName: string
  status: string
}

/** Three levels of categories; those of the third have their specifications after the colon, and their unit at the end. */
const outline = `
A
  钢材
    钢筋
      热轧带肋钢筋：HRB400E Φ8，HRB400E Φ10，HRB400E Φ12，HRB400E Φ14，HRB400E Φ16，HRB400E Φ18，HRB400E Φ20，HRB400E Φ22，HRB400E Φ25，HRB400E Φ28，HRB400E Φ32，HRB500E Φ12，HRB500E Φ16，HRB500E Φ20 吨
      热轧光圆钢筋：HPB300 Φ6，HPB300 Φ8，HPB300 Φ10 吨
    型钢
      工字钢：Q235B 16#，Q235B 20#，Q235B 25# 吨
      槽钢：Q235B 10#，Q235B 14# 吨
  混凝土及水泥
    商品混凝土
      普通混凝土：C15，C20，C25，C30，C35，C40 立方米
      抗渗混凝土：C30 P6，C35 P8 立方米
    水泥
      普通硅酸盐水泥：P.O 42.5，P.O 52.5 吨
  砌体
    砖
      页岩多孔砖：240×115×90 个
B
  电气
    电线电缆
      铜芯电线：BV-2.5，BV-4，BV-6 米
      电力电缆：YJV-4×25，YJV-4×50 米
  给排水
    管材
      给水管：PPR DN20，PPR DN25，PPR DN32 米
C
  模板支撑
    脚手架
      盘扣式脚手架：立杆 1.5m，立杆 2.0m，横杆 1.2m 根
R
  自采材料
    零星材料
      劳保用品：安全帽，反光背心 个
`

export const categories: Category[] = []
export const materials: Material[] = []

const libraryName = (code: string) => dictionary('material_library').find(({ serialNumber }) => serialNumber === code)?.dictName ?? code

const findCategory = (id: string) => categories.find(({ materialTypeId }) => materialTypeId === id)

/** A new category below another one; "0" is the library itself. */
export function addCategory(name: string, libraryCode: string, parentTypeId = '0') {
  const parent = findCategory(parentTypeId)
  const place = categories.filter((each) => each.libraryCode === libraryCode && each.parentTypeId === parentTypeId).length + 1
  const category = {
    materialTypeId: newId(),
    parentTypeId,
    parentTypeName: parent?.name ?? libraryName(libraryCode),
    typeCode: `${parent?.typeCode ?? libraryCode}${String(place).padStart(2, '0')}`,
    name,
    libraryCode,
    libraryName: libraryName(libraryCode),
  }
  categories.push(category)
  return category
}

/** The path of a category as materials have it: the library and three levels. */
function pathOf(category: Category) {
  const path: Category[] = []
  for (let at: Category | undefined = category; at; at = findCategory(at.parentTypeId)) path.unshift(at)
  return {
    materialTypeIds: ['0', ...path.map(({ materialTypeId }) => materialTypeId)].join(),
    materialTypeNames: [category.libraryName, ...path.map(({ name }) => name)].join('/'),
  }
}

type Line = Pick<Material, 'name' | 'materialUnit'> & Partial<Material>

export function addMaterial(materialTypeId: string, line: Line) {
  const category = findCategory(materialTypeId)!
  const number = materials.filter((each) => each.materialTypeId === materialTypeId).length + 1
  const material = {
    materialSpecification: '',
    materialModel: '',
    materialUnitCode: dictionary('material_unit').find(({ dictName }) => dictName === line.materialUnit)?.serialNumber ?? '',
    status: '1',
    ...line,
    materialsEquipmentLibraryId: newId(),
    materialsEquipmentCode: `${category.typeCode}${String(number).padStart(3, '0')}`,
    materialTypeId,
    materialTypeName: category.name,
    ...pathOf(category),
    libraryCode: category.libraryCode,
    libraryName: category.libraryName,
  }
  materials.push(material)
  return material
}

const path: Category[] = []
let library = ''
for (const line of outline.trim().split('\n')) {
  const depth = line.search(/\S/) / 2
  if (!depth) {
    library = line.trim()
    continue
  }
  const [name = '', specifications] = line.trim().split('：')
  path[depth] = addCategory(name, library, path[depth - 1]?.materialTypeId)
  if (!specifications) continue
  const [list = '', materialUnit = ''] = specifications.split(/ (?=[^ ]+$)/)
  for (const each of list.split('，')) {
    const [materialSpecification = '', materialModel = ''] = each.split(/ (.*)/)
    addMaterial(path[depth]!.materialTypeId, { name, materialSpecification, materialModel, materialUnit })
  }
}
