import { page, userEvent } from 'vitest/browser'
import { expect } from 'vitest'
import { samplePhoto, willChoose } from './sampleFiles'
import { choose, chooseToday, field, pick } from './screen'

/** Takes a photo for a row, which gets its stamp on the way. */
export async function takePhoto(label: string, place = 0) {
  await photographed(async () => {
    await userEvent.click(field(label).nth(place))
    await userEvent.click(page.getByText('拍照'))
  })
}

/** The camera opens by what the user does, and the form gets the photo. */
export async function photographed(open: () => Promise<unknown>) {
  const photos = page.getByLabelText(/^删除照片/)
  const { length } = photos.elements()
  willChoose(await samplePhoto())
  await open()
  await userEvent.click(page.getByText('完成'))
  await expect.element(photos).toHaveLength(length + 1)
}

/** Orders somebody of a team to put one of the problems right. */
export async function order(place: number, rectifier: string) {
  await choose('是否下发整改', '是', place)
  await chooseToday('整改期限', place)
  await pick('责任班组', `姓名：${rectifier}`, place)
  await userEvent.click(page.getByRole('button', { name: /^确认/ }).last())
  await pick('整改人', rectifier, place)
  await userEvent.click(page.getByRole('dialog').getByRole('button', { name: '提交' }))
}

export async function showRectified() {
  await addPhoto('整改照片')
  await expect.element(page.getByLabelText('删除照片1')).toBeVisible()
}
export const pass = () => userEvent.click(page.getByRole('radio', { name: '合格', exact: true }))

export async function addPhoto(label: string, place?: number) {
  willChoose(await samplePhoto())
  await userEvent.click(place === undefined ? field(label).last() : field(label).nth(place))
  await userEvent.click(page.getByText('从相册选图'))
}

/** Takes the photo of a new problem, and says what it is and how the team is punished. */
export async function addProblem(place: number, description: string, punishment: string) {
  willChoose(await samplePhoto())
  await userEvent.click(page.getByText('添加问题'))
  await userEvent.click(page.getByText('完成'))
  await userEvent.fill(field('问题描述').nth(place), description)
  await choose('是否下发整改', '是', place)
  await choose('是否处罚', '是', place)
  await chooseToday('整改期限', place)
  await pick('处罚类型', punishment, place)
}
