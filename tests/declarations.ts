import { page, userEvent } from 'vitest/browser'
import { attach, text } from './screen'

/** The papers that belong to the amounts of a declaration. */
export async function attachPapers() {
  for (const place of [0, 1]) await attach(`附件${place}.pdf`, page.getByText('上传附件').nth(place))
  await userEvent.click(text('否'))
}
