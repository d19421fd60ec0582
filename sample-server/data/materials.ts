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
  /** In yuan, without tax. */
  unitPrice: number
  materialTypeId: string
  materialTypeName: string
  materialTypeIds: string
  materialTypeNames: string
  libraryCode: string
  libraryName: string
  status: string
}

/**
 * Three levels of categories. Those of the third have their materials after the colon: a grade and a size, or one of both.
 * At the end stand the unit and what it costs, behind a material what that costs instead.
 */
const outline = `
A
  钢材
    钢筋
      热轧带肋钢筋：HRB400E Φ8=3920，HRB400E Φ10=3920，HRB400E Φ12，HRB400E Φ14，HRB400E Φ16，HRB400E Φ18，HRB400E Φ20，HRB400E Φ22，HRB400E Φ25，HRB400E Φ28，HRB400E Φ32，HRB500E Φ12=3980，HRB500E Φ16=3980，HRB500E Φ20=3980 吨=3790
      热轧光圆钢筋：HPB300 Φ6，HPB300 Φ8，HPB300 Φ10 吨=3860
    型钢
      工字钢：Q235B 16#，Q235B 20#，Q235B 25# 吨=4050
      槽钢：Q235B 10#，Q235B 14# 吨=3980
    连接件
      直螺纹套筒：Φ16=1.9，Φ20=2.6，Φ25=3.8 个
  混凝土及水泥
    商品混凝土
      普通混凝土：C15=378，C20=392，C25=406，C30=420，C35=438，C40=462 立方米
      抗渗混凝土：C30P6=435，C35P8=458 立方米
    水泥
      普通硅酸盐水泥：P.O 42.5=410，P.O 52.5=455 吨
  砌体
    砖
      页岩多孔砖：240×115×90 个=0.62
B
  电气
    电线电缆
      铜芯电线：BV-2.5=1.85，BV-4=2.95，BV-6=4.4 米
      电力电缆：YJV-4×25=72，YJV-4×50=136 米
  给排水
    管材
      给水管：PPR DN20=4.2，PPR DN25=6.5，PPR DN32=10.8 米
C
  模板支撑
    脚手架
      盘扣式脚手架：立杆 1.5m=46，立杆 2.0m=60，横杆 1.2m=24 根
R
  自采材料
    零星材料
      劳保用品：安全帽=28，反光背心=12 个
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

/** Grade and size in one text, as people say it: "HRB400E Φ16". */
export const styleOf = ({ materialModel, materialSpecification }: Material) => `${materialModel} ${materialSpecification}`.trim()

/** A material by what people call it: "热轧带肋钢筋 HRB400E Φ16". */
export function materialCalled(text: string) {
  const found = materials.find((each) => `${each.name} ${styleOf(each)}` === text)
  if (!found) throw new Error(`No material is called ${text}; see data/materials.ts`)
  return found
}

const cents = (amount: number) => Math.round(amount * 100) / 100
const taxPoint = 13
/** What so much of a material comes to; of a leased one for so many days. */
export function costOf({ unitPrice: price }: Pick<Material, 'unitPrice'>, quantity: number, days?: number) {
  // A day's rent is a thousandth of the price.
  const unitPrice = days === undefined ? price : Math.max(0.01, cents(price / 1000))
  const totalPrice = cents(unitPrice * quantity * (days ?? 1))
  const tax = cents((totalPrice * taxPoint) / 100)
  return { unitPrice, taxUnitPrice: cents(unitPrice * (1 + taxPoint / 100)), totalPrice, taxPoint, tax, taxTotalPrice: cents(totalPrice + tax) }
}

type Line = Pick<Material, 'name' | 'materialUnit'> & Partial<Material>

export function addMaterial(materialTypeId: string, line: Line) {
  const category = findCategory(materialTypeId)!
  const number = materials.filter((each) => each.materialTypeId === materialTypeId).length + 1
  const material = {
    materialSpecification: '',
    materialModel: '',
    unitPrice: 0,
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
  const [list = '', ending = ''] = specifications.split(/ (?=[^ ]+$)/)
  const [materialUnit = '', usualPrice] = ending.split('=')
  for (const each of list.split('，')) {
    const [style = '', price = usualPrice] = each.split('=')
    const [materialSpecification = '', materialModel = ''] = style.split(' ').reverse()
    addMaterial(path[depth]!.materialTypeId, { name, materialSpecification, materialModel, materialUnit, unitPrice: Number(price) })
  }
}
