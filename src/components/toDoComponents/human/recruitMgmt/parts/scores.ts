import { numAdd } from '@/app'

export interface Scores {
  responsibilityScore?: number | null
  powerScore?: number | null
  attitudeScore?: number | null
  totalScore?: number | null
}

interface ScoreItem {
  projectName: string
  /** What middle and base level staff can get. An entry may reach the larger one. */
  center: string
  base: string
  max?: number
  key: keyof Scores
}

export const scoreItems: readonly ScoreItem[] = [
  { projectName: '岗位职责履行得分', center: '50', base: '40', max: 50, key: 'responsibilityScore' },
  { projectName: '能力得分', center: '20', base: '20', max: 20, key: 'powerScore' },
  { projectName: '态度得分', center: '30', base: '40', max: 40, key: 'attitudeScore' },
  { projectName: '总分', center: '100', base: '100', key: 'totalScore' },
]

export const totalOf = ({ responsibilityScore, powerScore, attitudeScore }: Scores) => numAdd(responsibilityScore, powerScore, attitudeScore)

/** The limits of the items allow for more than there is to get. */
export const problemOf = ({ totalScore }: Scores) => (Number(totalScore) > 100 ? '总分不能超过100' : undefined)
