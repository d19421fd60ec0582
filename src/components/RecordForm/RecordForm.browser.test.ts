import { page } from 'vitest/browser'
import { expect, test } from 'vitest'
import { openTodo } from '../../../tests/inspections'
import { field } from '../../../tests/screen'

test('a rectification opens at the photo that is asked for, an approval at the top', async () => {
  await openTodo('罗大锤', '监督（监理）整改-问题整改')
  await expect.element(field('整改照片')).toBeInViewport({ ratio: 1 })
  await openTodo('郑守成', '李建军的高大模板')
  await expect.element(page.getByText('工程名称')).toBeInViewport()
})
