/*
 * Mounts a filled-in car request in a real browser and saves four pictures of it: as opened for
 * editing, after validation, scrolled to its end, and in the detail view. No assertion is made, so
 * the test fails only when a step throws; the pictures are there to be looked at. Fixed pauses let
 * the page settle before each picture.
 */
import { h, reactive, ref } from 'vue'
import { page, userEvent } from 'vitest/browser'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import type { Row } from '@/form/rows'
import FormCard from '../FormCard/FormCard.vue'
import KView from '../KView/KView.vue'
import KForm from './KForm.vue'
import { provideHost } from './lookHost'

/**
 * Makes a new object at each call, so nothing done to the form under edit shows up in the detail
 * picture. It has no backTime, check or to, which are required rows, so validation has something
 * to complain about.
 */
const record = () =>
  reactive<Record<string, any>>({
    use: '接送监理单位到滨海花园二期施工现场验收地下室顶板钢筋隐蔽工程',
    applicant: '欧阳建国',
    carType: '2',
    seats: 7,
    budget: 1234567.5,
    departTime: '2024-05-06 08:30:00',
    contract: '粤建字2024第0158号滨海花园二期土建及水电安装工程施工总承包合同补充协议（三）',
    remark: '浇筑前请复核钢筋保护层厚度，并通知监理旁站。\n混凝土配合比报告随车携带。',
    people: '张伟,李晓明,王芳',
    peopleIds: '1,2,3',
    zero: 0,
    createTime: '2024-05-01',
  })
const options = [{ value: '1', label: '轿车' }, { value: '2', label: '商务车（含司机）' }]
const rows: Row<any>[] = [
  { label: '申请人', field: 'applicant' },
  { label: '发起日期', field: 'createTime' },
  { label: '合同名称', field: 'contract' },
  { label: '用车事由', field: 'use', control: 'input', required: true },
  { label: '车辆类型', field: 'carType', control: 'select', options, required: true },
  { label: '乘车人数', field: 'seats', control: 'number', precision: 0, min: 1, max: 50, unit: '人' },
  { label: '预计费用（元）', field: 'budget', control: 'number', money: true, precision: 2 },
  { label: '计划出发时间', field: 'departTime', control: 'date', type: 'datetime', required: true, clearable: true },
  { label: '预计返回时间', field: 'backTime', control: 'date', required: true },
  { label: '是否需要监理单位验收', field: 'check', control: 'select', options, required: true },
  { label: '随行人员', field: 'people', id: 'peopleIds', control: 'people', multiple: true },
  { label: '目的地', field: 'to', control: 'input', required: true },
  { label: '备注说明', field: 'remark', control: 'textarea', maxlength: 200 },
]
/**
 * Filled by the ref in draw once the form is mounted; validate is called through it.
 */
const form = ref()
const draw = (model: object, type: string) =>
  render(() => h(provideHost, () => h(KView, { title: '用车申请', background: 'var(--background)' }, () => h(KForm, { ref: form, model, type }, () => [h(FormCard, { title: '基本信息', rows, collapse: true }), h(FormCard, { title: '其他', rows: rows.slice(0, 3) })]))), { container: document.body })

const shot = (name: string) => page.screenshot({ path: `/tmp/kit-forms-${name}.png` })
test('look', async () => {
  document.body.style.height = '100vh'
  const view = draw(record(), 'add')
  await new Promise((r) => setTimeout(r, 600))
  await shot('edit')
  // A rejection is expected with required rows empty. It is swallowed so that the test goes on to
  // picture the result.
  await form.value.validate().catch(() => {})
  await new Promise((r) => setTimeout(r, 800))
  await shot('errors')
  const input = page.getByPlaceholder('请输入').last()
  // 9999 lies beyond the content, and the browser stops at the end.
  document.querySelector('.k-view-content')!.scrollTo(0, 9999)
  await new Promise((r) => setTimeout(r, 300))
  await shot('bottom')
  // Both drawings mount into the body, so the first has to go before the second comes.
  view.unmount()
  draw(record(), 'detail')
  await new Promise((r) => setTimeout(r, 300))
  await shot('detail')
})
