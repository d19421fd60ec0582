import { shallowRef, type Ref } from 'vue'
import { api, post, store, toast } from '@/app'
import type { ChosenPerson } from '@/components/TkiTree/people'
import type { Job } from '@/store'
import { departmentsOf, jobsIn } from '../../parts/standards'
import { noAssessments, type Review } from './review'

const noJobs = {
  examinationCandidateUserJobIdList: [],
  examinationCandidateUserJobId: '',
  examinationCandidateUserJobCode: '',
  examinationCandidateUserJobName: '',
}
const joined = (texts: (string | undefined)[]) => [...new Set(texts.filter(Boolean))].join(',')

/** Who is assessed, in which department and jobs. Each choice empties what depends on it. */
export function usePerson(record: Ref<Review>) {
  /** All posts of the person. */
  const posts = shallowRef<readonly Job[]>([])
  const set = (fields: Partial<Review>) => void Object.assign(record.value, fields)

  let latest = 0
  async function loadPosts() {
    const request = ++latest
    posts.value = []
    const { data } = await post<{ sysUserJobList?: Job[] | null } | null>(api.selectUserJobMessage, { userId: record.value.examinationCandidateUser })
    if (request !== latest) return false
    posts.value = data?.sysUserJobList ?? []
    return true
  }

  async function changePerson({ userId, nickName, deptId }: Pick<ChosenPerson, 'userId' | 'nickName' | 'deptId'>) {
    if (userId === store.user.userId) return toast('发起人与被考核人不能相同！')
    set({ examinationCandidateUser: userId, examinationCandidateUserName: nickName })
    changeDepartment()
    if (!(await loadPosts())) return
    const departments = departmentsOf(posts.value)
    changeDepartment(departments.find((each) => deptId.split(',')[0] === each.deptId) ?? (departments.length === 1 ? departments[0] : undefined))
  }

  function changeDepartment({ deptId = '', deptName = '' }: Partial<Job> = {}) {
    set({ examinationCandidateUserDeptId: deptId, examinationCandidateUserDept: deptName, ...noJobs, ...noAssessments() })
    const jobs = deptId ? jobsIn(posts.value, deptId) : []
    if (jobs.length === 1) changeJobs(jobs)
  }

  function changeJobs(jobs: readonly Job[]) {
    const ids = jobs.map(({ jobId }) => jobId)
    set({
      examinationCandidateUserJobIdList: ids,
      examinationCandidateUserJobId: ids.join(','),
      examinationCandidateUserJobCode: joined(jobs.map(({ jobCode }) => jobCode)),
      examinationCandidateUserJobName: joined(jobs.map(({ jobName }) => jobName)),
      ...noAssessments(),
    })
  }

  return { posts, loadPosts, changePerson, changeDepartment, changeJobs }
}
