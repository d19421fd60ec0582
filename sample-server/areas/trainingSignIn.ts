import * as api from '@/api'
import type { Person } from '../data/people'
import { area, day, Envelope, Refusal } from '../kit'

const training = { courseName: '高处作业安全教育', lecturer: '孔培英' }
/** Whoever isn't listed is no trainee. */
const states = new Map([
  ['李建军', '0'],
  ['水清源', '1'],
])

/** What a training says to whoever signs in; `trainingPlans` answers with it. */
export const signInOf = (user: Person, id: string) => ({
  trainingPlanSignId: id,
  trainingPlanSign: training,
  trainingDate: day(),
  trainingTime: '14:00',
  trainingType: states.get(user.nickName) ?? '2',
})

export default area({
  [api.voraTrainingPlanSignPerson_signPerson]: (_body, { user }) => {
    if (states.get(user.nickName) !== '0') throw new Refusal('非培训人员无法签到')
    states.set(user.nickName, '1')
    return new Envelope({ msg: '签到成功' })
  },
})
