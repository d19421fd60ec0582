import { cal } from '@/common/cal'
import { toThousands } from '@/common/numbers'
import type { Notice } from './notice'

const finesOf = ({ punishmentAmountList }: Notice) => punishmentAmountList ?? []

export const totalOf = (notices: readonly Notice[]) => notices.flatMap(finesOf).reduce<number>((sum, fine) => cal.accAdd(sum, fine), 0)

/** Why a punishment can't be paid. */
export function obstacleOf(notice: Notice) {
  if (notice.scanStatus === '1') return '已扫码'
  return finesOf(notice).some((fine) => Number(fine) > 0) ? undefined : '无需支付'
}

/** Each fine with the points of the same problem. */
export const punishmentsOf = ({ scoreList, ...notice }: Notice) =>
  finesOf(notice)
    .map((fine, index) => `${toThousands(fine)}/${index < (scoreList?.length ?? 0) ? (scoreList![index] ?? '') : '无'}`)
    .join('，')
