/*
 * Checks in a browser what two pickers hand over when the user has chosen. In one test the choice
 * shows up in the form that lies below the picker; in the other a mock stands in for the operation
 * that receives it, so the exact payload can be compared.
 */
import { page, userEvent } from 'vitest/browser'
import { beforeEach, expect, test, vi } from 'vitest'
import { right_getInfoByByMaterialPlan } from '@/api'
import { offerOperations, pages, pressBack } from '@/platform/pages'
import { freshServer, requestsOf, showPage, signIn } from '../../../../tests/screen'

beforeEach(async () => {
  await freshServer()
  await signIn('engineer')
})
const tap = (name: string) => userEvent.click(page.getByRole('button', { name, exact: true }))

test('a material of the store goes into the line of the form below that asked for it', async () => {
  showPage('/pages/purchase/picking/index', {})
  await expect.element(page.getByText('云湖花园一期').first()).toBeVisible()
  showPage('/pages/purchase/picking/select', { index: 0 }, '/pages/purchase/picking/index')
  await tap('热轧带肋钢筋')
  await tap('HRB400E Φ12')
  await userEvent.click(page.getByText('吨', { exact: true }).last())
  // One page left means that the picker has closed itself and the form is on top again.
  await expect.poll(() => pages.length).toBe(1)
  await expect.element(page.getByText('Φ12', { exact: true })).toBeVisible()
})

test('an item comes back with the specifications and the unit that were chosen', async () => {
  const take = vi.fn()
  showPage('/pages/purchase/sceneMaterialRequisition/components/Select', { index: 2, engineeringId: 'p1' })
  offerOperations(pages[0]!, { selectMaterial: take })
  await tap('热轧光圆钢筋')
  await expect.element(page.getByText('规格型号')).toBeVisible()
  // Going back from the first item must leave nothing of it in the result below.
  pressBack()
  await tap('热轧带肋钢筋')
  await tap('HRB400E Φ10')
  await tap('确认')
  await vi.waitFor(() => expect(take).toHaveBeenCalled())
  // Φ10 alone is tapped, yet Φ8 comes back too: it counts as chosen beforehand, and a tap adds to
  // it. The index went in as a number and returns as text.
  expect(take.mock.lastCall![0]).toMatchObject({
    index: '2',
    name: '热轧带肋钢筋',
    dictName: '土建材料',
    selectMaterialStyleList: [{ styleContent: 'HRB400E Φ8' }, { styleContent: 'HRB400E Φ10' }],
    selectMaterialUnitList: [{ unitContent: '吨' }],
  })
  expect((await requestsOf(right_getInfoByByMaterialPlan)).at(-1)).toMatchObject({ engineeringId: 'p1', materialPlanSign: '1' })
})
