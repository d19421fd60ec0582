/*
 * Describes the form rows for one receiving line, given the type of its list and the side it
 * stands on. The caller passes callbacks for typed quantities, the weighing pick and the bars, so
 * their consequences are worked out elsewhere. The answer on completeness is the exception: it is
 * copied to the partner line right here. Labels, texts and colours that depend on the line or the
 * form are functions and read their values when called.
 */
import { yesNoList, type Row } from '@/app'
import { isEditable } from '@/form/context'
import type { ReceivingLine } from '@/store'
import type { Receipt, ReceiptKind } from './kinds'
import { isFarOff, linesOf, methodOf, otherSide, shareCollected, sides, type MaterialSettings, type Side } from './lines'

/**
 * Whatever is not the string "1" reads as 否, an unanswered undefined included.
 */
export const yesOrNo = (value: unknown) => (value === '1' ? '是' : '否')

/** Without a delivery note nobody else knows how much was sent. */
const isSentTyped = (line: ReceivingLine) => !line.deliveryManageDetailId && 'deliveryQuantity' in line

interface Context {
  kind: ReceiptKind
  side: Side
  /** Of the list. */
  type: string
  /**
   * A function, so the warning limit is looked up when a row's colour is worked out, not when the
   * rows are built.
   */
  settings: () => MaterialSettings
  /** The user has entered how much was sent, or how much of it is taken. */
  sentChanged: (line: ReceivingLine) => unknown
  receivedChanged: (line: ReceivingLine) => unknown
  pickWeighing: () => unknown
  /** Shows of which bars the weight was made up. */
  readBars: (line: ReceivingLine) => unknown
}

/** The rows of a line that is received or refused. */
export function lineRows({ kind, side, type, settings, ...on }: Context): Row<ReceivingLine, Receipt>[] {
  const agreed = side === 'agreed'
  const inKg = type === '3' || type === '0' ? '(kg)' : ''
  const photos = agreed ? '卸货照片' : '拒收照片'
  // Compares the label, not the code: `takeChoice` writes 调拨 for code "3".
  const isTransfer = ({ procurementMethod }: Receipt) => procurementMethod === '调拨'
  /** Rented material tells an approver by which measure it was received. */
  const measure = ({ receivedType }: Receipt) => (receivedType === '1' ? '(按过磅)' : '(按发货)')

  return [
    {
      label: type === '1' ? '送货理计数量' : '本次发货数量',
      field: 'deliveryQuantity',
      control: 'number',
      precision: 3,
      // `isSentTyped` asks whether the key exists, not whether it has a value: an empty
      // `deliveryQuantity` on a line without a delivery id still counts as typed.
      closed: (line) => !isSentTyped(line) && '自动带出',
      required: isSentTyped,
      change: on.sentChanged,
    },
    {
      label: agreed ? '收货理计重量' : '拒收理计重量',
      field: 'receivedQuantity',
      look: 'bold',
      shown: type === '1',
      required: true,
      tap: { when: ({ materialRvIntoStorageReceiptList: bars }) => Boolean(bars?.length), run: on.readBars },
    },
    {
      label: `本次过磅重量${inKg}`,
      field: 'weighQuantity',
      control: 'pick',
      text: ({ weighQuantity }) => weighQuantity || '0.000',
      pick: on.pickWeighing,
    },
    { label: '本次过磅方量', field: 'weighNum', look: 'bold', shown: type === '3', placeholder: '自动带出' },
    {
      label: { 1: '负公差(%)', 2: '磅差(‰)', 3: '方差(%)' }[type] ?? '',
      field: 'negativeTolerance',
      shown: type !== '0',
      text: ({ negativeTolerance }) => negativeTolerance || '0.00',
      // Reaching the limit is not enough, it must be exceeded; lists of type "0" have no limit.
      look: (line, { mode }) => (isEditable(mode) && isFarOff(line, settings()) ? 'red' : undefined),
    },
    {
      label: (_, { mode, form }) => `${agreed ? '本次实收数量' : '本次拒收数量'}${kind.isRent && agreed && !isEditable(mode) ? measure(form) : ''}`,
      field: 'receivingQuantity',
      control: 'number',
      min: 0,
      precision: 4,
      look: 'bold',
      required: true,
      change: on.receivedChanged,
    },
    {
      label: '累计是否收齐',
      field: 'isCollect',
      control: 'select',
      options: yesNoList,
      text: ({ isCollect }) => yesOrNo(isCollect),
      required: true,
      // The other side is read from the form at the time of the change, because `takeLines` and
      // `removeLine` put new arrays in the receipt.
      change: (line, { form }) => shareCollected(line, linesOf(form)[otherSide(side)]),
    },
    {
      label: '是否入库',
      field: 'isIntoStorage',
      control: 'select',
      options: yesNoList,
      text: ({ isIntoStorage }) => yesOrNo(isIntoStorage),
      shown: agreed && !kind.isRent,
      // `noteEarlier` sets `isDisabled` for lines that were loaded with an answer, and "0" counts
      // as one, being a non-empty string. An answer given now leaves the row open.
      editable: ({ isDisabled }, { mode }) => !isDisabled && isEditable(mode),
      required: true,
    },
    { label: '必须过磅', field: 'isWeigh', text: ({ isWeigh }) => yesOrNo(isWeigh), look: ({ isWeigh }) => (isWeigh === '1' ? 'red' : undefined) },
    { label: '工料机品牌', field: 'materialSetBrand', empty: '/' },
    { label: (_, { form }) => (isTransfer(form) ? '调入数量' : `${methodOf(form)}数量`), field: 'materialSetQuantity' },
    { label: '调出数量', field: 'transferOutNum', shown: (_, { form }) => isTransfer(form) },
    { label: { 1: '累计过磅', 2: '累计过磅', 3: '累计过磅方量' }[type] ?? '累计过磅重量(kg)', field: 'cumWeighQuantity' },
    { label: agreed ? '已收数量' : '累计拒收数量', field: sides[side].total },
    { label: photos, field: 'unloadingPhoto', control: 'photos', stamp: photos, required: true },
  ]
}
