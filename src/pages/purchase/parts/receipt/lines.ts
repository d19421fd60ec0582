import { cal } from '@/common/cal'
import { numAdd } from '@/common/numbers'
import { allLinesOf } from '@/form/materials/delivery'
import { isEmpty } from '@/form/rules'
import type { MaterialReceipt, ReceivingLine } from '@/store'

/** Taken in, or refused. */
export type Side = 'agreed' | 'refused'
export type Sides = Record<Side, ReceivingLine[]>

interface SideFields {
  list: 'materialRvIntoStorageList' | 'refusedMaterialRvIntoStorageList'
  /** Quantity of the order's line with all receipts, and without this one. */
  total: 'countAgreedReceivingQuantity' | 'countRefusedReceivingQuantity'
  before: 'old_countAgreedReceivingQuantity' | 'old_countRefusedReceivingQuantity'
  /** Photos that were taken of the delivery. */
  photos: 'unloadingPhotoList' | 'refusesdUnloadingPhotoList'
}
export const sides: Record<Side, SideFields> = {
  agreed: {
    list: 'materialRvIntoStorageList',
    total: 'countAgreedReceivingQuantity',
    before: 'old_countAgreedReceivingQuantity',
    photos: 'unloadingPhotoList',
  },
  refused: {
    list: 'refusedMaterialRvIntoStorageList',
    total: 'countRefusedReceivingQuantity',
    before: 'old_countRefusedReceivingQuantity',
    photos: 'refusesdUnloadingPhotoList',
  },
}
const bothSides = ['agreed', 'refused'] as const
export const otherSide = (side: Side): Side => (side === 'agreed' ? 'refused' : 'agreed')

export const linesOf = (receipt: MaterialReceipt): Sides => ({
  agreed: receipt.materialRvIntoStorageList ?? [],
  refused: receipt.refusedMaterialRvIntoStorageList ?? [],
})

/** An order's line comes with several deliveries, and each is a line of its own. */
export const keyOf = ({ purchasePlanCategoryInfoId, deliveryManageId }: ReceivingLine) => `${purchasePlanCategoryInfoId ?? ''} ${deliveryManageId ?? ''}`
/** What the server is told of lines that it is to look for. */
export const idsOf = (lines: readonly ReceivingLine[]) =>
  lines.map(({ deliveryManageDetailId, purchasePlanCategoryInfoId }) => ({ deliveryManageDetailId, purchasePlanCategoryInfoId }))
const partnerOf = (line: ReceivingLine, others: readonly ReceivingLine[]) => others.find((other) => keyOf(other) === keyOf(line))

/** The company's rules for how much of a material is received when nobody says otherwise, and from which difference on it warns. */
export interface MaterialSettings {
  directBarRebarReceivedType?: string
  rolledRebarReceivedType?: string
  concreteReceivedType?: string
  directBarRebarWarningNumber?: number | string | null
  rolledRebarWarningNumber?: number | string | null
  concreteWarningNumber?: number | string | null
}

interface Kind {
  /** "0": as much as was sent. "1": as much as was found out here. */
  decides?: keyof MaterialSettings
  found: 'receivedQuantity' | 'weighQuantity' | 'weighNum'
  /** The difference between sent and weighed is told in per cent or per mille. */
  scale?: number
  warning?: keyof MaterialSettings
}
/** By the type of line; other materials follow the receipt's `receivedType`. */
const kinds: Record<string, Kind> = {
  1: { decides: 'directBarRebarReceivedType', found: 'receivedQuantity', scale: 100, warning: 'directBarRebarWarningNumber' },
  2: { decides: 'rolledRebarReceivedType', found: 'weighQuantity', scale: 1000, warning: 'rolledRebarWarningNumber' },
  3: { decides: 'concreteReceivedType', found: 'weighNum', scale: 100, warning: 'concreteWarningNumber' },
}
/** The list that a line stands in; whatever is neither rebar nor concrete is "0". */
export const listTypeOf = ({ type }: ReceivingLine) => (String(type) in kinds ? String(type) : '0')
const kindOf = (line: ReceivingLine) => kinds[listTypeOf(line)] ?? { found: 'weighQuantity' }
const isConcrete = (line: ReceivingLine) => listTypeOf(line) === '3'

/** Puts loaded lines in order: what the order's lines had before this receipt, on both sides. */
export function noteEarlier(lines: Sides) {
  for (const side of bothSides) {
    const { total, before } = sides[side]
    for (const line of lines[side]) {
      // Once the user has chosen it is set as well, and must stay open to a correction.
      line.isDisabled ??= Boolean(line.isIntoStorage)
      line.old_receivingQuantity = line.receivingQuantity
      line.old_cumWeighQuantity = cal.accSub(line.cumWeighQuantity, line.weighQuantity)
      line[before] = cal.accSub(line[total], line.receivingQuantity)
    }
  }
  for (const side of bothSides) {
    const { total, before } = sides[otherSide(side)]
    for (const line of lines[side]) line[before] = partnerOf(line, lines[otherSide(side)])?.[before] ?? cal.accAdd(line[total])
  }
}

const quantity = (line: ReceivingLine | undefined) => line?.receivingQuantity

/** The totals of the order's lines with what this receipt says. */
export function countTotals(lines: Sides) {
  for (const side of bothSides) {
    for (const line of lines[side]) {
      for (const counted of bothSides) {
        const own = counted === side ? line : partnerOf(line, lines[counted])
        line[sides[counted].total] = cal.getFloat(numAdd(line[sides[counted].before], quantity(own), ...besides(line, lines[counted])), 4)
      }
    }
  }
}

/** Each order's line of the receipt once, with what is entered for it: on one side or on both. */
const entries = ({ agreed, refused }: Sides) => [
  ...agreed.map((line) => [line, partnerOf(line, refused)].filter((each) => each !== undefined)),
  ...refused.filter((line) => !partnerOf(line, agreed)).map((line) => [line]),
]

/** What other deliveries of the same order's line have by now, beyond what its totals tell of them. */
const besides = (line: ReceivingLine, others: readonly ReceivingLine[]) =>
  others
    .filter(({ purchasePlanCategoryInfoId: id }) => id && id === line.purchasePlanCategoryInfoId)
    .filter((other) => keyOf(other) !== keyOf(line))
    .map((other) => cal.accSub(quantity(other), other.old_receivingQuantity))

function balance([line, partner]: readonly ReceivingLine[], lines: Sides) {
  const { materialSetQuantity: ordered, old_countAgreedReceivingQuantity, old_countRefusedReceivingQuantity } = line!
  const sum = numAdd(
    old_countAgreedReceivingQuantity,
    old_countRefusedReceivingQuantity,
    quantity(line),
    quantity(partner),
    ...besides(line!, [...lines.agreed, ...lines.refused]),
  )
  return { sum, ordered: cal.accAdd(ordered), limit: cal.accMul(ordered, 1.1) }
}

/** What is more than a tenth over the order: those lines, with their partners. */
export const linesOverLimit = (lines: Sides) =>
  entries(lines)
    .filter((pair) => pair.some((line) => Number(quantity(line)) > 0))
    // Without an ordered quantity there is no limit.
    .filter((pair) => !isEmpty(pair[0]!.materialSetQuantity) && balance(pair, lines).sum > balance(pair, lines).limit)
    .flat()

/** Empties what goes over the limit, and tells whether anything did. Without what was just entered, other deliveries may be within it. */
export function clearOverLimit(lines: Sides, entered: readonly ReceivingLine[]) {
  const keys = entered.map(keyOf)
  const over = linesOverLimit(lines)
  for (const line of over) if (keys.includes(keyOf(line))) line.receivingQuantity = null
  for (const line of linesOverLimit(lines)) line.receivingQuantity = null
  return over.length > 0
}

/** How the material comes to the project, as its labels and messages say. */
export const methodOf = ({ procurementMethod }: MaterialReceipt) => procurementMethod || '采购'
export const overLimitText = (receipt: MaterialReceipt) => `收料数量+拒收数量不能多于${methodOf(receipt)}数量的110%，请重新填写！`

/** With this line the order's line has all that was ordered. */
export function completes(line: ReceivingLine, lines: Sides) {
  const pair = entries(lines).find((pair) => pair.includes(line))
  return Boolean(pair?.some((each) => Number(quantity(each)) > 0)) && balance(pair!, lines).sum === balance(pair!, lines).ordered
}

const mirrored = [
  'deliveryQuantity',
  'weighQuantity',
  'negativeTolerance',
  'weighNum',
  'cumWeighQuantity',
  'old_cumWeighQuantity',
  'weighbridgeStreamId',
  'netWeight',
] as const

const isSet = (value: unknown) => !isEmpty(value) && Number(value) !== 0

/** Both sides tell of one delivery: what one of them knows, the other one knows too. */
function share(line: ReceivingLine, partner: ReceivingLine | undefined) {
  if (!partner) return
  for (const field of mirrored) {
    if (isSet(line[field])) Object.assign(partner, { [field]: line[field] })
    else if (isSet(partner[field])) Object.assign(line, { [field]: partner[field] })
  }
}

/** What the scales say, in the unit of what was sent. Concrete is sent by volume; without its weight there is none. */
function weighed(line: ReceivingLine) {
  const { weighQuantity, concreteWeight } = line
  if (!isConcrete(line)) return cal.accAdd(weighQuantity)
  return isSet(concreteWeight) ? cal.accDiv(weighQuantity, concreteWeight) : null
}

function countVolume(line: ReceivingLine) {
  if (!isConcrete(line)) return
  const volume = weighed(line)
  line.weighNum = volume === null ? null : cal.getFloat(volume, 3)
}

/** How much less was weighed than sent, as a share of what was sent. */
function countDifference(line: ReceivingLine) {
  const { scale } = kindOf(line)
  if (!scale) return
  const { deliveryQuantity: sent } = line
  const found = weighed(line)
  const share = isSet(sent) && found !== null ? cal.accDiv(cal.accSub(sent, found), sent) : 0
  line.negativeTolerance = cal.getFloat(cal.accMul(share, scale), 3)
}

/** Works out what follows from the quantities that were sent and weighed. */
export function recount(lines: Sides, side: Side) {
  for (const line of lines[side]) {
    countVolume(line)
    countDifference(line)
    share(line, partnerOf(line, lines[otherSide(side)]))
  }
  countTotals(lines)
}

/** Proposes how much is taken in, by the company's rules. */
export function proposeReceived(line: ReceivingLine, settings: MaterialSettings, receivedType: string | undefined) {
  const { decides, found } = kindOf(line)
  countVolume(line)
  const rule = String(decides ? settings[decides] : receivedType)
  if (rule === '0') line.receivingQuantity = line.deliveryQuantity
  // Concrete whose weight isn't known has no volume that could be taken over.
  else if (rule === '1' && !(isConcrete(line) && isEmpty(line.weighNum))) line.receivingQuantity = line[found] ?? null
}

/** The difference is larger than the company lets pass without a word. */
export function isFarOff(line: ReceivingLine, settings: MaterialSettings) {
  const { warning } = kindOf(line)
  const limit = warning && settings[warning]
  return !isEmpty(limit) && Math.abs(Number(line.negativeTolerance)) > Number(limit)
}

const deliveredOf = ({ deliveryManageDetailList }: MaterialReceipt, { deliveryManageDetailId: id }: ReceivingLine) =>
  deliveryManageDetailList?.find((each) => id && each.deliveryManageDetailId === id)

/** Some servers say only of a scanned delivery, not of each of its lines, which one it is. */
export function nameDelivery(receipt: MaterialReceipt, lines: readonly ReceivingLine[]) {
  for (const line of lines) if (deliveredOf(receipt, line)) line.deliveryManageId ||= receipt.deliveryManageId
}

const withNumber = (numbers: string | undefined, added: string) => [...new Set([...(numbers?.split(',') ?? []), added])].filter(Boolean).join(',')
const without = (numbers: string | undefined, gone: string) => [...new Set(numbers?.split(','))].filter((number) => number !== gone).join(',')

/** Takes a line off the receipt, with the numbers that only it had. */
export function removeLine(receipt: MaterialReceipt, side: Side, line: ReceivingLine) {
  const { list } = sides[side]
  receipt[list] = (receipt[list] ?? []).filter((other) => other !== line)
  const delivered = deliveredOf(receipt, line)
  if (delivered) delivered[sides[side].photos] = []
  const rest = allLinesOf(receipt)
  const { orderNumber, deliveryNo, deliveryManageDetailId } = line
  if (orderNumber && !rest.some((other) => other.orderNumber === orderNumber)) receipt.orderNumbers = without(receipt.orderNumbers, orderNumber)
  if (deliveryManageDetailId && deliveryNo && !rest.some((other) => other.deliveryNo === deliveryNo)) {
    receipt.deliveryNos = without(receipt.deliveryNos, deliveryNo)
    if (!receipt.deliveryNos) receipt.hasDeliveryNos = undefined
  }
  countTotals(linesOf(receipt))
}

/** Puts chosen lines on one side of the receipt. Those that are there already stay as they are. */
export function takeLines(receipt: MaterialReceipt, side: Side, chosen: readonly ReceivingLine[]) {
  const before = linesOf(receipt)
  const known = (line: ReceivingLine) => before[side].find((other) => keyOf(other) === keyOf(line))
  const added = chosen.filter((line) => !known(line))
  const { list, photos } = sides[side]
  for (const line of added) line.unloadingPhoto = line[photos] ?? deliveredOf(receipt, line)?.[photos] ?? []
  noteEarlier({ agreed: [], refused: [], [side]: added })
  // Chosen in the list of another type, a line comes twice.
  receipt[list] = [...new Set(chosen.map((line) => known(line) ?? line))]
  // Those that had been taken off come back with the numbers that went with them.
  for (const { orderNumber, deliveryNo, deliveryManageDetailId } of added) {
    if (orderNumber) receipt.orderNumbers = withNumber(receipt.orderNumbers, orderNumber)
    if (!deliveryManageDetailId || !deliveryNo) continue
    receipt.deliveryNos = withNumber(receipt.deliveryNos, deliveryNo)
    receipt.hasDeliveryNos ||= '1'
  }

  const lines = linesOf(receipt)
  for (const line of lines[side]) {
    const partner = partnerOf(line, lines[otherSide(side)])
    if (!partner) continue
    // What the server counts holds the partner's own quantity, once that is saved.
    line[sides[otherSide(side)].before] = partner[sides[otherSide(side)].before]
    partner[sides[side].before] = line[sides[side].before]
    line.isCollect ??= partner.isCollect
    partner.isCollect ??= line.isCollect
  }
  return lines[side].filter((line) => added.some((other) => keyOf(other) === keyOf(line)))
}

/** The answer to "is all there" is one of the order's line, on whichever side it is given. */
export function shareCollected(line: ReceivingLine, others: readonly ReceivingLine[]) {
  const partner = partnerOf(line, others)
  if (partner) partner.isCollect = line.isCollect
}

/** As the server wants them: other materials first, then the special ones. */
export const inOrder = (lines: readonly ReceivingLine[]) => [...lines].sort((one, other) => Number(listTypeOf(one)) - Number(listTypeOf(other)))
