import { ref, shallowRef, watch } from 'vue'
import { api, assign, post, store, toast } from '@/app'
import type { ChosenPerson } from '@/common/people'
import type { LoadedOptions } from '@/form/dictionaryOptions'
import type { RecordForm } from '@/form/recordForm'
import { useSubject } from '@/form/subject'
import type { Job } from '@/store'
import { departmentsOf, jobsIn, type HandOver } from '../../parts/standards'
import { noAssessments, type Review } from './review'

const noJobs = {
  examinationCandidateUserJobIdList: [],
  examinationCandidateUserJobId: '',
  examinationCandidateUserJobCode: '',
  examinationCandidateUserJobName: '',
}
const joined = (texts: (string | undefined)[]) => [...new Set(texts.filter(Boolean))].join(',')

type Person = Pick<ChosenPerson, 'userId' | 'nickName' | 'deptId'>

/** Who is assessed, in which department and jobs. Another choice empties what depends on it. */
export function usePerson({ record, editable }: Pick<RecordForm<Review>, 'record' | 'editable'>) {
  const { first, takes } = useSubject<Person>('被考核人', '考核')
  /** All posts of the person. */
  const posts = shallowRef<readonly Job[]>([])
  /** Whose they are, also while they are on their way. */
  let owner: string | undefined
  const set = (fields: Partial<Review>) => void assign(record.value, fields)
  const withoutAssessments = () => noAssessments(record.value.performanceExaminationLogSubScoreList)

  const state = ref<'loading' | 'done' | 'error'>('done')
  let latest = 0
  async function loadPosts() {
    const request = ++latest
    if (posts.value.length) posts.value = []
    owner = record.value.examinationCandidateUser
    state.value = 'loading'
    try {
      const { data } = await post<{ sysUserJobList?: Job[] | null } | undefined>(api.selectUserJobMessage, { userId: owner })
      if (request !== latest) return false
      posts.value = data?.sysUserJobList ?? []
      state.value = 'done'
      return true
    } catch (error) {
      if (request === latest) state.value = 'error'
      throw error
    }
  }
  const departments: LoadedOptions = Object.assign(
    () => departmentsOf(posts.value).map(({ deptId = '', deptName = '' }) => ({ value: deptId, label: deptName })),
    { state, retry: () => void loadPosts() },
  )

  // A draft has its person from the start, and so has a form that comes back after the phone has ended the app.
  watch(
    () => editable.value && record.value.examinationCandidateUser,
    (userId) => void (userId && userId !== owner && loadPosts()),
  )

  watch(editable, () => void (first && changePerson(first)), { once: true })

  /** Takes somebody whose posts are known. */
  function takePerson({ userId, nickName }: HandOver['user'], jobs: readonly Job[]) {
    owner = userId
    posts.value = jobs
    state.value = 'done'
    set({ examinationCandidateUser: userId, examinationCandidateUserName: nickName })
  }

  async function changePerson(person: Person) {
    const { userId, nickName, deptId } = person
    if (userId === store.user.userId) return toast('发起人与被考核人不能相同！')
    const { examinationCandidateUser, examinationCandidateUserDeptId } = record.value
    // Without a department his posts may have been refused: they are asked for once more.
    if (userId === examinationCandidateUser && examinationCandidateUserDeptId) {
      // He may be meant in another of his posts. Only confirmed, he comes with the departments of them all.
      const other = departmentsOf(posts.value).find((each) => each.deptId === deptId && deptId !== examinationCandidateUserDeptId)
      return other && changeDepartment(other)
    }
    if (!(await takes(person))) return
    set({ examinationCandidateUser: userId, examinationCandidateUserName: nickName })
    changeDepartment()
    if (!(await loadPosts())) return
    const departments = departmentsOf(posts.value)
    changeDepartment(departments.find((each) => deptId.split(',')[0] === each.deptId) ?? (departments.length === 1 ? departments[0] : undefined))
  }

  function changeDepartment({ deptId = '', deptName = '' }: Partial<Job> = {}) {
    set({ examinationCandidateUserDeptId: deptId, examinationCandidateUserDept: deptName, ...noJobs, ...withoutAssessments() })
    const jobs = deptId ? jobsIn(posts.value, deptId) : []
    if (jobs.length === 1) changeJobs(jobs)
  }

  function changeJobs(jobs: readonly Job[]) {
    const ids = jobs.map(({ jobId }) => jobId)
    const { examinationCandidateUserJobIdList: former } = record.value
    if (ids.length === former.length && ids.every((id) => former.includes(id))) return
    set({
      examinationCandidateUserJobIdList: ids,
      examinationCandidateUserJobId: ids.join(','),
      examinationCandidateUserJobCode: joined(jobs.map(({ jobCode }) => jobCode)),
      examinationCandidateUserJobName: joined(jobs.map(({ jobName }) => jobName)),
      ...withoutAssessments(),
    })
  }

  return { posts, departments, loadPosts, takePerson, changePerson, changeDepartment, changeJobs }
}
