export interface Deduction {
  id: string
  jobCategory: string
  deductionReason: string
  deductionTime: string
  score: number
  businessId: string
  businessCode: string
  /** "1": the delay was a fault of the system. */
  sysErrFlag?: string
}

/** The answer to the first deduction holds for all, until one is answered otherwise. */
export function answerDeduction(appeal: { itemList: Deduction[]; sysErrFlag?: string }, index: number, answer: string) {
  const answered = index ? [appeal.itemList[index]!] : appeal.itemList
  for (const deduction of answered) deduction.sysErrFlag = answer
  appeal.sysErrFlag = appeal.itemList.some(({ sysErrFlag }) => sysErrFlag === '1') ? '1' : '0'
}
