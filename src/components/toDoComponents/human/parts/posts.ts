/*
 * Loads the posts of a department as one list without pages, empty if the answer has no data, and
 * makes options of them.
 */
import { api, post } from '@/app'

/** A post that a department has. */
export interface Post {
  jobId: string
  jobName: string
  jobType?: string
}

export const asOptions = (posts: readonly Post[]) => posts.map(({ jobId: value, jobName: label }) => ({ value, label }))

export const postsOf = async (deptId: string) => (await post<Post[] | undefined>(api.listByDeptId, { deptId, noPage: true })).data ?? []
