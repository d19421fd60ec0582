import { api, assign, post } from '@/app'
import { isGroup, type Stage, type Storey } from './progress'

/** The stages of a place as they are reported by now, with the parts of their groups. */
export async function readStages(totalId: string) {
  const { data: stages = [] } = await post<Stage[] | undefined>(api.showImageProgress, { totalId })
  await Promise.all(
    stages.flatMap((stage) =>
      (stage.detailVoList ?? []).filter(isGroup).map(async ({ taskId }) => {
        const { data: parts } = await post<Storey[] | undefined>(api.showBaseDetail, { taskId, totalId })
        assign(stage, { detailVoList: parts ?? [], name: 'basic' })
      }),
    ),
  )
  return stages
}
