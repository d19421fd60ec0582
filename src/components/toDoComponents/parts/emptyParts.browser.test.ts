import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { eEquipmentManage_getAllocationInfo, getTrainingPlanSign, meetingMinutesContent_getInfo, WAITING_LIST } from '@/api'
import { get, pathWithId, post } from '@/common/request'
import type { TodoRow } from '@/store'
import { answerWith, openWaiting, signIn } from '../../../../tests/screen'

test.each([
  ['周明远', '会议决议', meetingMinutesContent_getInfo, 'meetingMinutesContentUserList', '决议事项'],
  ['冯技明', '塔式起重机调拨', eEquipmentManage_getAllocationInfo, 'record', '设备名称'],
  ['周明远', '培训：临时用电', getTrainingPlanSign, 'implementation', '临时用电安全'],
] as const)('%s reads the rest of %s where a part of it is null', async (user, title, detail, part, shown) => {
  await signIn(user)
  const { data: rows } = await post<TodoRow[]>(WAITING_LIST, { type: 0, vagueSearch: title, noPage: true })
  const { data } = await get<object>(pathWithId(detail, rows[0]!.businessId))
  await answerWith(detail, { answer: { data: { ...data, [part]: null } }, times: 9 })
  await openWaiting(title)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
})
