import { ref, shallowRef, type Ref } from 'vue'
import { api, assign, chooseAction, dayjs, loading, post, store, toast } from '@/app'
import { finishedRun, getJSON } from '@/common/aiReply'
import { extractNumber } from '@/components/KInput/numberEntry'
import { askedField, materialOf, type Demand, type DemandLine } from '@/form/materials/demand'

/** What the assistant has made out of a request. */
interface Content {
  material_name?: string
  material_model?: string
  material_spec?: string
  material_unit?: string
  quantity?: number | string
  plan_procurementDate?: string
  detailed_position?: string
}

const parts = [
  ['材料名称', 'material_name'],
  ['型号', 'material_model'],
  ['规格', 'material_spec'],
  ['单位', 'material_unit'],
] as const

function readContent(text: string | undefined): Content {
  try {
    const content: unknown = JSON.parse(text ?? '')
    return content && typeof content === 'object' && !Array.isArray(content) ? content : {}
  } catch {
    return {}
  }
}

/** What the server is asked to find. */
const requestText = (content: Content) => parts.flatMap(([label, key]) => (content[key] ? `${label}：${content[key]}` : [])).join('；')

/** The materials that an answer proposes, each with what else was asked for. */
function proposalsIn(stream: string | null | undefined, content: Content): Content[] {
  const rows = getJSON(finishedRun(stream)?.data?.outputs?.answer, [])
  const { quantity, plan_procurementDate, detailed_position } = content
  return (Array.isArray(rows) ? rows : []).map((row: Record<string, string>) => ({
    ...Object.fromEntries(parts.map(([label, key]) => [key, row[label]])),
    quantity,
    plan_procurementDate,
    detailed_position,
  }))
}

const textsOf = ({ material_name, material_model, material_spec, material_unit, quantity, plan_procurementDate, detailed_position }: Content) => [
  ...[material_name, material_model, material_spec, material_unit],
  ...[quantity, plan_procurementDate, detailed_position],
]

interface Options {
  /** Opens the form's material library for a line. */
  openLibrary(index: number): unknown
  /** A material has one line; whatever is missing is written "/", and a date must be one. */
  strict?: boolean
}

/** Turns what the assistant was asked for into the first line of a new request. */
export function useAiMaterials(record: Ref<Demand>, { openLibrary, strict }: Options) {
  const proposals = shallowRef<Content[]>([])
  const matching = ref(false)
  const nameOf = (proposal: Content) => (strict ? textsOf(proposal).map((text) => text || '/') : textsOf(proposal).filter(Boolean)).join('，')

  async function match(text: string | undefined) {
    const content = readContent(text)
    const taskContent = requestText(content)
    proposals.value = []
    if (!taskContent) return
    matching.value = true
    try {
      const { token, applyId, conversationId } = store.user
      const body = { token: `Bearer ${token}`, applyId, conversationId: conversationId || undefined, apiType: '2', taskContent }
      const { data } = await post<string | undefined>(api.dealVoice, body)
      const found = proposalsIn(data, content)
      const { engineeringId } = record.value
      if (found.length === 1 && engineeringId) return await fill(found[0]!)
      proposals.value = found
      if (!found.length) toast('AI匹配不到您输入的工料机数据，请修改工料机数据或手动选择！', { duration: 3000 })
      else if (!engineeringId) toast('AI检测到无工程，请先选择工程！', { duration: 3000 })
    } finally {
      matching.value = false
    }
    if (proposals.value.length) void offer()
  }

  async function offer() {
    const place = await chooseAction([...proposals.value.map(nameOf), '都不是，从工料机标准库中选择'], 'AI匹配到多个选项，请选择')
    const proposal = proposals.value[place ?? -1]
    // A second choice while the first is still looked up would lose to it.
    if (proposal) await loading(fill(proposal))
    else if (place !== undefined) openLibrary(0)
  }

  async function fill(proposal: Content) {
    const { material_name: name, material_spec: materialSpecification, material_model: materialModel, material_unit: materialUnit } = proposal
    const query = { name, materialSpecification, materialModel, materialUnit, engineeringId: record.value.engineeringId }
    const { data } = await post<DemandLine | undefined>(api.getAmountVoByEngineeringIdV3, query)
    const found = data ?? {}
    if (!found.name) toast('工料机标准库查询不到数据，请重新选择', { duration: 3000 })
    const [first, ...others] = record.value.purchasePlanCategoryInfoList
    const isKnown = others.some((line) => line.materialsEquipmentLibraryId === found.materialsEquipmentLibraryId)
    if (strict && found.name && isKnown) return toast('存在相同的工料机,请重新选择', { duration: 3000 })
    const { projectApprovalTotal, alreadyPurchaseTotal, stockNum } = found
    const date = dayjs(proposal.plan_procurementDate || '')
    const asked = !strict ? proposal.plan_procurementDate : date.isValid() ? date.format('YYYY-MM-DD') : ''
    assign(first!, materialOf(found), {
      projectApprovalTotal,
      alreadyPurchaseTotal,
      ...(strict && { stockNum }),
      // All proposals say the same here: whatever else the line holds was typed by the user.
      applyQuantity: first!.applyQuantity || extractNumber(String(proposal.quantity ?? ''), askedField.precision),
      planProcurementDate: first!.planProcurementDate || asked,
      detailedPosition: first!.detailedPosition || proposal.detailed_position,
    })
  }

  /** Chooses the material of a line: among what was proposed for the first, otherwise in the library. */
  const choose = (line: DemandLine) => {
    const index = record.value.purchasePlanCategoryInfoList.indexOf(line)
    return index === 0 && proposals.value.length ? offer() : openLibrary(index)
  }
  /** What the empty name of a line says. */
  const hint = (line: DemandLine) =>
    proposals.value.length && record.value.engineeringId && line === record.value.purchasePlanCategoryInfoList[0] ? 'AI匹配到多个选项，请选择' : undefined

  return { matching, match, choose, hint }
}
