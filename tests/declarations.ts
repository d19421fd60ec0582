import { page, userEvent } from 'vitest/browser'
import { expect } from 'vitest'
import { willChoose } from './sampleFiles'
import { pages } from '@/platform/pages'
import { agree, button, field } from './screen'

// What tests do at the steps of a declaration.

export const text = (of: string) => page.getByText(of, { exact: true }).last()

export async function today(label: string) {
  await userEvent.click(field(label))
  await userEvent.click(button('确定'))
}

/** The papers that belong to the amounts. */
export async function attachPapers() {
  for (const place of [0, 1]) {
    willChoose(new File(['1'], `附件${place}.pdf`))
    await userEvent.click(page.getByText('上传附件').nth(place))
    await userEvent.click(page.getByText('从文件夹选择'))
    await expect.element(page.getByText(`附件${place}.pdf`)).toBeVisible()
  }
  await userEvent.click(text('否'))
}

/** Takes the step. */
export async function take(action: string) {
  await userEvent.click(button(action))
  await userEvent.click(button('确定'))
  await agree()
  await expect.poll(() => pages.length).toBe(1)
}
