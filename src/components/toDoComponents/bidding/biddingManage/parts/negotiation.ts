/** A supplier with whom the price of his bid is negotiated. */
export interface Bidder {
  supplierId: string
  supplierName: string
  supplierContact?: string
  supplierPhone?: string
  bidPrice?: number
  tenderScore?: number
  negotiatePrice?: number | null
  negotiateRanking?: number | null
  /** "1" wins, "0" doesn't; nothing is said yet otherwise. */
  isWinning?: string
  validFlag: string
}

const wins = ({ isWinning }: Bidder) => isWinning === '1'

/** The price of a negotiation is its winner's. */
export const priceOf = (bidders: readonly Bidder[]) => bidders.find(wins)?.negotiatePrice

interface Asks {
  /** Whether the win moves to this supplier. */
  moves: (supplierName: string) => Promise<boolean>
  refuse: (problem: string) => unknown
}

/** Says whether a supplier wins. There is at most one who does, and he goes only when another takes his place. */
export async function decide(bidders: readonly Bidder[], bidder: Bidder, isWinning: string, { moves, refuse }: Asks) {
  const winner = bidders.find(wins)
  if (isWinning !== '1') {
    if (bidder === winner) refuse('至少一个中标')
    else bidder.isWinning = '0'
    return
  }
  if (winner && winner !== bidder && !(await moves(bidder.supplierName))) return void (bidder.isWinning = '0')
  for (const each of bidders) each.isWinning = each === bidder ? '1' : '0'
}

/** What follows from a rank that another supplier has already: all are given anew, or only this one. */
export async function clearRanks(bidders: readonly Bidder[], bidder: Bidder, all: () => Promise<boolean>) {
  const isTaken = bidders.some((other) => other !== bidder && other.negotiateRanking === bidder.negotiateRanking)
  if (!isTaken) return
  for (const each of (await all()) ? bidders : [bidder]) each.negotiateRanking = null
}
