import { fetching } from '@/platform/ui'
import { post, type ApiPath } from './request'
import { viewFile } from './viewFile'

/** Has the server make the document of a notice. What is returned shows it, or says that there is none. */
export async function readNotice(path: ApiPath, body: object, name: string) {
  const { data } = await post<{ fileUrl?: string } | undefined>(path, body)
  return () => viewFile({ fileUrl: data?.fileUrl, fileOriginalName: `${name}.pdf` })
}

export const viewNotice = async (...notice: Parameters<typeof readNotice>) => (await fetching(() => readNotice(...notice), '请稍等...'))?.()
