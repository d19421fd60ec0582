import type { FileRecord } from '@/store'
import type { CardStatus } from '@/form/flowTag'
import { cardLayout, type CardLine, type Field } from '../KCard/cardLayout'
import { isOwnDraft } from '../KList/isOwnDraft'
import { problemLines } from './notice'

/** An inspection as its list has it, with what came out of it. */
export interface Outcome {
  status?: string
  flowStatus?: string
  teamFlowStatus?: string
  endStatus?: string
  createTime: string
  /** Whether something was ordered or punished, in a word; empty as long as nothing is known. */
  rectificationPunishResult?: string
  problemPicList?: FileRecord[] | null
  problemDescriptionList?: string[] | null
  rectificationOrPunishmentRemark?: string
}

const ends: Readonly<Record<string, CardStatus>> = {
  '1': { text: '已归档', className: 'success' },
  '2': { text: '已撤销', className: 'cancel' },
  '3': { text: '已拒绝', className: 'refuse' },
}
const unsent: CardStatus = { text: '待提交', className: 'ready' }
const phases: Readonly<Record<string, CardStatus>> = {
  start: unsent,
  '0': unsent,
  handle: { text: '待办理', className: 'ready' },
  audit: { text: '待审核', className: 'ready' },
  reply: { text: '待整改', className: 'refuse' },
  review: { text: '待复核', className: 'refuse' },
}
export function outcomeStatus({ status, flowStatus = '', teamFlowStatus = '', endStatus = '' }: Outcome): CardStatus | undefined {
  const said = flowStatus === 'over' ? (phases[teamFlowStatus] ?? ends[endStatus]) : phases[flowStatus]
  // `status` comes last: a save in a later step sets it back to that of a draft.
  return said ?? (status === '0' ? unsent : undefined)
}
/** Whether the user may still delete it. */
export const isRemovable = (row: Outcome) => !row.rectificationPunishResult && isOwnDraft(row) && outcomeStatus(row) === unsent

/** The server's word about it. */
export const resultOf = ({ rectificationPunishResult }: Outcome) => rectificationPunishResult

interface OutcomeOptions<Row> {
  /** Whether a card still tells what is planned. Left out, it does so until there is a result. */
  isPlanned?: (row: Row) => boolean
  statusOf?: (row: Row) => CardStatus | undefined
}

/** `planned`: what a card tells until there is a result. */
export const outcomeLayout = <Row extends Outcome>(
  title: Field<Row>,
  planned: readonly CardLine<Row>[],
  { isPlanned = ({ rectificationPunishResult }) => !rectificationPunishResult, statusOf = outcomeStatus }: OutcomeOptions<Row> = {},
) =>
  cardLayout<Row>({
    header: { textProp: title, icon: true },
    content: {
      leftImageProp: 'problemPicList' as Field<Row>,
      list: (row) =>
        isPlanned(row)
          ? planned
          : [
              ...problemLines(row.problemDescriptionList),
              { valueFun: () => row.rectificationOrPunishmentRemark, showFun: () => Boolean(row.rectificationOrPunishmentRemark) },
            ],
    },
    footer: { textProp: 'createTime' as Field<Row>, parseTime: '{y}-{m}-{d} {h}:{i}', textFun: statusOf },
  })
