/*
 * Checks where a waiting record's form stands once it is opened: a rectification at its photo
 * field, an approval at its first details.
 */
import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { field, openWaiting } from '../../../tests/screen'

test('a rectification opens at the photo that is asked for, an approval at the top', async () => {
  await openWaiting('监督（监理）整改-问题整改', '郝铁筋')
  await expect.element(field('整改照片')).toBeInViewport({ ratio: 1 })
  await openWaiting('李建军的高大模板', '郑守成')
  await expect.element(page.getByText('工程名称')).toBeInViewport()
})
