import { hasUserId } from '@/common/records'
import type { UserIds } from '../modes'
import { isRectified, type Phase } from './phase'
import { isOrdered, type Problem } from './problems'

/** Whose turn it is in each phase, as the server says it: one or several people. */
export interface People extends Partial<Record<Phase, UserIds>> {
  /** Who still has to put something right, where the record tells; otherwise whoever is named by a problem. */
  reply?: UserIds
  /** May answer for all of them. */
  deputy?: UserIds
}

export interface Inspected {
  phase: Phase
  people: People
  problems: readonly Problem[]
  /** It was opened where what has to be put right is only read. */
  onlyRecord?: boolean
}

export interface Turn {
  /** What the user has to do now, if anything. */
  turn?: Phase
  /** The problems that this is about. */
  problems: readonly Problem[]
}

/** Whether it is a user's turn. Every way to an inspection goes by this. */
export function turnOf({ phase, people, problems, onlyRecord }: Inspected, userId: string | undefined): Turn {
  const isMe = (ids: UserIds) => hasUserId(ids, userId)
  const others: Turn = { problems: [] }
  if (onlyRecord && isRectified(phase)) return others
  if (phase !== 'reply') return isMe(people[phase]) ? { turn: phase, problems } : others
  if (isMe(people.deputy)) return { turn: phase, problems }
  // Each answers for their own problems. Some kinds name nobody in them.
  const own = problems.filter((problem) => isOrdered(problem) && isMe(problem.rectificationTeamId || people.reply))
  return own.length && (!people.reply || isMe(people.reply)) ? { turn: phase, problems: own } : others
}

/** How a problem shows its rectification: photos and verdict can be edited, read or, where they are left out, aren't shown. */
export interface Rectified {
  photos?: 'edit' | 'read'
  verdict?: 'edit' | 'read'
}

/** `isAsked`: it is the user's turn, and about this problem. */
export function rectifiedIn(phase: Phase, isAsked: boolean): Rectified {
  switch (phase) {
    case 'reply':
      // Photos are there already when a problem has failed a review and comes back.
      return { photos: isAsked ? 'edit' : 'read' }
    case 'review':
      return { photos: 'read', verdict: isAsked ? 'edit' : 'read' }
    case 'report':
    case 'over':
      return { photos: 'read', verdict: 'read' }
    default:
      return {}
  }
}
