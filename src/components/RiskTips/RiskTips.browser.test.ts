/*
 * Renders a text with risks, and checks the class that marks it and the dialog that a tap opens.
 * Where no risk counts, there must be neither a mark nor a button.
 */
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { ui } from '@/platform/ui'
import RiskTips from './RiskTips.vue'

/**
 * Those with `isClose` "0" don't count: of the three risks in the first case, two are told. Level
 * 1 outranks level 2.
 */
const risk = (level: string, isClose = '1') => ({ level, isClose, levelName: `${level}级`, riskReason: '原因' })

test.each([
  ['the highest counts', [risk('2'), risk('1'), risk('1', '0')], 'level-1', '2级：原因\n1级：原因'],
  ['a lower one', [risk('2')], 'level-2', '2级：原因'],
])('risks mark a text: %s', async (_, riskInfoList, mark, told) => {
  render(RiskTips, { props: { cnt: 'HT-1', data: { riskInfoList } } })
  expect(document.querySelector('.risk-tips')).toHaveClass(mark)
  await userEvent.click(page.getByLabelText('风险提示'))
  expect(ui.dialog).toMatchObject({ title: 'HT-1', content: told })
})

test('a risk that does not count leaves the text plain', () => {
  render(RiskTips, { props: { cnt: 'HT-1', data: { riskInfoList: [risk('1', '0')] } } })
  expect(document.querySelector('.risk-tips')!.outerHTML).not.toMatch(/level|button/)
})
