/*
 * Keeps the choices that narrow the standards and loads the matching groups. Posts and department
 * give the jobs, the picked ones narrow them to those in force, and these go into one filter with
 * category and search text. Each change of a choice ends in a load, which drops the chosen
 * standard and asks for the groups anew. The standards of a group are fetched with the same
 * filter, but only when it is first opened.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { api, loading, post, toast } from '@/app'
import { useLoaded } from '@/components/LoadState/useLoaded'
import type { Job } from '@/store'
import { departmentsOf, jobsIn, starredFirst, type Standard } from './standards'

export interface Group {
  workStandardType: string
  workStandardTypeName?: string
  /** Nothing until the group has been opened. */
  standards?: Standard[]
  isOpen?: boolean
}

interface Library {
  /** "0" for those who answer for the work, "1" for those who share in that. */
  type: string
  standardType: string
}

/** The standards that apply to some jobs, in their groups. Whatever is chosen above them loads them anew. */
export function useStandards(library: Library) {
  const posts = shallowRef<readonly Job[]>([])
  /** A department, or all of them. */
  const deptId = ref('')
  const jobs = computed(() => jobsIn(posts.value, deptId.value))
  /** Jobs that were chosen one by one; nothing for all of them. */
  const picked = ref<string[]>()
  // An empty list is truthy, so it leaves no job in force, whereas undefined leaves all of them.
  const jobsInForce = computed(() => (picked.value ? jobs.value.filter(({ jobId }) => picked.value!.includes(jobId)) : jobs.value))
  const category = ref('')
  let vagueSearch = ''

  const chosen = shallowRef<Standard>()

  const filter = () => ({
    workStandardCategory: category.value,
    jobIds: jobsInForce.value.map(({ jobId }) => jobId),
    jobCodes: jobsInForce.value.map(({ jobCode }) => jobCode),
    vagueSearch,
    ...library,
  })

  const {
    data: groups,
    state,
    load: ask,
    retry,
  } = useLoaded(async () => {
    // With no job in force the server isn't asked, and the list is simply empty.
    if (!jobsInForce.value.length) return []
    const { data } = await post<Group[] | undefined>(api.standard_item_list, filter())
    // Opening and starring write into the groups in place, so they have to be reactive.
    return reactive(data ?? [])
  })
  function load() {
    chosen.value = undefined
    return ask()
  }

  async function toggle(group: Group) {
    // Standards that were fetched once are kept over closing and opening, even an empty list. The
    // group opens only after the answer, so a failed request leaves it closed.
    if (!group.isOpen && !group.standards) {
      const { workStandardType } = group
      const { data } = await loading(post<Standard[] | undefined>(api.standard_page, { ...filter(), workStandardType, noPage: true }))
      group.standards = data ?? []
    }
    group.isOpen = !group.isOpen
  }

  /** Starts with somebody's posts. The only department is chosen at once. */
  function choosePosts(own: readonly Job[]) {
    posts.value = own
    const departments = departmentsOf(own)
    return chooseDepartment(departments.length === 1 ? departments[0]!.deptId : '')
  }
  function chooseDepartment(id = '') {
    deptId.value = id
    // Picks belong to the former department and might not exist in the new one.
    picked.value = undefined
    return load()
  }

  // While all jobs are in force, the first tap picks just that one. Of jobs 1, 2 and 3, tapping 2
  // gives ["2"]; tapping 1 and 3 as well makes three, which turns back into undefined, that is
  // all.
  function toggleJob(jobId: string) {
    const before = picked.value ?? []
    const now = before.includes(jobId) ? before.filter((id) => id !== jobId) : [...before, jobId]
    return chooseJobs(now.length === jobs.value.length ? undefined : now)
  }
  // From all it goes to none; from any picks, even an empty list, to all.
  const toggleAllJobs = () => chooseJobs(picked.value ? undefined : [])
  function chooseJobs(ids: string[] | undefined) {
    picked.value = ids
    if (ids && !ids.length) toast('请至少选择1个岗位！')
    return load()
  }

  function chooseCategory(code: string) {
    category.value = code
    return load()
  }
  function find(text: string) {
    vagueSearch = text
    return load()
  }

  async function star(group: Group, standard: Standard) {
    const isCollect = Number(standard.isCollect) === 1 ? 0 : 1
    await post(api.voraWorkStandard_saveOrUpdateWorkStandard, { workStandardId: standard.workStandardId, isCollect })
    // Changed only after the server has taken it, and before the sorting, which reads the new
    // star. The standard has to be the very object in the group: it is taken out by identity, so a
    // copy would end up beside the original.
    standard.isCollect = isCollect
    group.standards = starredFirst(group.standards!, standard)
  }

  return {
    posts,
    deptId,
    jobs,
    picked,
    jobsInForce,
    category,
    groups,
    state,
    chosen,
    retry,
    toggle,
    choosePosts,
    chooseDepartment,
    toggleJob,
    toggleAllJobs,
    chooseCategory,
    find,
    star,
  }
}
