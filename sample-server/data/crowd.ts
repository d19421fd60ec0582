/*
 * Adds fifty generated crews to a copy of the sample organisation, whose own departments stay
 * first. Ids and names follow from the crew's number and the person's index alone, so each run
 * gives the same people.
 */
import { organisation, type Department, type Member } from './people'

const surnames = [...'赵钱孙李周吴郑王冯陈褚卫蒋沈韩杨朱秦尤许何吕施张孔曹严华金魏陶姜']
const names = [...'伟芳娜敏静丽强磊军洋勇艳杰娟涛明超霞平刚']

const crew = (place: number): Department => {
  const deptId = `99${String(place).padStart(16, '0')}`
  const deptName = `第 ${place} 施工队`
  const job = { jobId: `98${place}`, jobCode: 'GR', jobName: '工人', jobType: '3', deptId, deptName, centerId: deptId }
  const member = (index: number): Member => {
    // An index stays below 100, so no two crews share a number: crew 3 has 300 to 399. Its index 7
    // is 307, and 307 % 32 = 19 picks the surname 许; the divisors must match the lengths of the
    // lists.
    const number = place * 100 + index
    return {
      userId: `97${String(number).padStart(16, '0')}`,
      nickName: `${surnames[number % 32]}${names[(number >> 5) % 20]}${names[(place + index) % 20]}`,
      personId: `96${String(number).padStart(16, '0')}`,
      avatar: '',
      phoneNumber: `137${String(number).padStart(8, '0')}`,
      deptId,
      deptName,
      jobId: job.jobId,
      jobCode: job.jobCode,
      jobName: job.jobName,
      jobNames: job.jobName,
    }
  }
  return {
    deptId,
    deptName,
    parentNode: organisation.deptId,
    typeId: '2',
    sortCode: 100 + place,
    childrenList: [],
    userSimpleInfoVoList: Array.from({ length: 100 }, (_, index) => member(index)),
    sysJobList: [job],
  }
}

/** The organisation with 50 crews of 100 people each. */
export const crowdedOrganisation = () => ({
  ...organisation,
  childrenList: [...organisation.childrenList, ...Array.from({ length: 50 }, (_, index) => crew(index + 1))],
})
