/*
 * Opens waiting items whose detail lacks one part and expects the rest to be shown. The real
 * record is read first, through the businessId of the waiting row, and served again with that part
 * emptied before the screen opens.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { eEquipmentManage_getAllocationInfo, getTrainingPlanSign, meetingMinutesContent_getInfo } from '@/api'
import { get, pathWithId } from '@/common/request'
import { answerWith, openWaiting, signIn, waitingFor } from '../../../../tests/screen'

test.each([
  ['周明远', '会议决议', meetingMinutesContent_getInfo, 'meetingMinutesContentUserList', '决议事项'],
  ['冯技明', '塔式起重机调拨', eEquipmentManage_getAllocationInfo, 'record', '设备名称'],
  ['周明远', '培训：临时用电', getTrainingPlanSign, 'implementation', '临时用电安全'],
] as const)('%s reads the rest of %s where a part of it is null', async (user, title, detail, part, shown) => {
  await signIn(user)
  const [row] = await waitingFor(title)
  const { data } = await get<object>(pathWithId(detail, row!.businessId))
  // The part has to follow the spread, or the real value would overwrite the null.
  await answerWith(detail, { answer: { data: { ...data, [part]: null } }, times: 9 })
  await openWaiting(title)
  await expect.element(page.getByText(shown, { exact: true })).toBeVisible()
})
