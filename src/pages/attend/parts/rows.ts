/*
 * Describes the form of each kind of application as a list of rows, put together from shared
 * pieces and rows of the kind's own. The functions in the rows read the application and the refs
 * behind range and replacements when they are called, so a list stays valid while days, slots and
 * counts change. The rows keep no state: changed days and times are passed to range, a changed
 * card day to replacements, and the picking of a revoked application to the caller.
 */
import { assign, currentTime, parseTime, type Row } from '@/app'
import { isEditable } from '@/form/context'
import type { Application } from './application'
import { cardTypes } from './cardTypes'
import { kinds, nameOfLinked, type KindCode } from './kinds'
import type { useRange } from './useRange'
import type { useReplacements } from './useReplacements'

/**
 * What the rows share with the caller of rowsOf. Both must work on the same range and
 * replacements, or the form would show a state that its own changes don't reach.
 */
interface Parts {
  range: ReturnType<typeof useRange>
  replacements: ReturnType<typeof useReplacements>
  /** Lets the user pick the application that is revoked. */
  pickApplication: (revoke: Application) => unknown
}

/**
 * The label itself is stored: 飞机 is kept as "飞机", so rewording a label changes the value too.
 */
const asOptions = (labels: readonly string[]) => labels.map((label) => ({ value: label, label }))
/**
 * The place in the list, counted from 1 and as text, is what gets stored.
 */
const numbered = (labels: readonly string[]) => labels.map((label, index) => ({ value: String(index + 1), label }))

/**
 * The order is part of the data: 年假 is "1", 事假 "2". Another type belongs at the end, since one put
 * in between would shift the codes of all that follow.
 */
const leaveTypes = numbered(['年假', '事假', '病假', '丧假', '婚假', '产假', '陪产假', '哺乳假', '生理假', '调休假', '福利假', '其他', '涉疫假'])
/** The first four kinds can be revoked. */
const revocable = (['0', '1', '2', '3'] as const).map((code) => ({ value: Number(code), label: kinds[code].label }))

/** What is read only, and where it comes from. */
const filledIn = { placeholder: '自动带出' }
const reason = { control: 'textarea', maxlength: 200, required: true } as const
/**
 * Cuts "2024-05-06 08:30:00" to "2024-05-06 08:30". Without a time the text is empty, which leaves
 * room for the placeholder.
 */
const minute = (time: string | null) => parseTime(time, '{y}-{m}-{d} {h}:{i}') ?? ''

const applicant: Row<Application>[] = [
  { label: '姓名', field: 'personName', ...filledIn },
  { label: '所属部门', field: 'deptName', ...filledIn },
  { label: '岗位', field: 'jobName', ...filledIn },
]
const remark: Row<Application> = { label: '备注', field: 'remark', control: 'textarea' }
const files = (label = '附件列表'): Row<Application> => ({ label, field: 'fileInfoList', control: 'files', limit: 5 })

/**
 * The end becomes the beginning of four field names: "start" leads to startProvinceCode,
 * startProvinceName, startCityCode and startCityName. They must exist in Application under exactly
 * these names.
 */
const city = (label: string, end: 'start' | 'target'): Row<Application> => ({
  label,
  control: 'region',
  field: `${end}ProvinceCode`,
  name: `${end}ProvinceName`,
  below: [{ field: `${end}CityCode`, name: `${end}CityName` }],
  required: true,
})

/** The rows of each kind of application. */
export function rowsOf(openType: KindCode, { range, replacements, pickApplication }: Parts): Row<Application>[] {
  const day = (label: string, field: 'sDate' | 'eDate', min: (application: Application) => string | undefined): Row<Application> => ({
    label,
    field,
    control: 'date',
    min,
    // The wheels of the last day open at the first day, so a range within one day needs only a
    // confirmation.
    start: ({ sDate }) => sDate,
    required: true,
    // The row only tells which field moved; what follows for the other fields and the duration is
    // left to range.
    change: () => range.change(field),
  })
  const hour = (label: string, end: 's' | 'e', missing: (application: Application) => string | false): Row<Application> => ({
    label,
    field: `${end}Time`,
    control: 'slot',
    // Read at each call, because another day can bring other slots.
    within: () => range.slots.value[end === 's' ? 'start' : 'end'],
    closed: missing,
    required: true,
    change: () => range.change(`${end}Time`),
  })
  const times = (missing: (application: Application) => string | false) => [hour('开始时间', 's', missing), hour('结束时间', 'e', missing)]

  // A function, so that the bound is read when a picker needs it and not when the rows are built.
  const earliest = () => range.earliest.value
  // The last day can't lie before the first. The hours name the first thing missing: without sDate
  // 请选择开始日期, with only sDate 请选择结束日期, and with both the result is false, which opens them.
  const period = [
    day('开始日期', 'sDate', earliest),
    day('结束日期', 'eDate', ({ sDate }) => sDate || earliest()),
    ...times(({ sDate, eDate }) => (!sDate ? '请选择开始日期' : !eDate && '请选择结束日期')),
  ]
  const duration: Row<Application> = {
    label: '时长(小时)',
    field: 'duration',
    control: 'pick',
    required: true,
    // Nothing measured reads 0.0 while idle. After a failure the text has to be empty, or the
    // placeholder that offers the retry would not show.
    text: ({ duration }) => duration || (range.state.value === 'idle' ? '0.0' : ''),
    placeholder: '没有算出，点按重试',
    // Only the error state has no text and so leaves the row open; a tap then runs range.check
    // again. While idle or loading the text says why there is nothing to tap.
    closed: () => ({ idle: '由开始和结束时间算出', loading: '正在计算', error: undefined })[range.state.value],
    pick: range.check,
  }

  switch (openType) {
    case '0':
      return [...applicant, ...period, duration, { label: '外出事由', field: 'reasonsOut', ...reason }, remark, files()]
    case '1':
      return [
        ...applicant,
        ...period,
        duration,
        city('出发城市', 'start'),
        city('目的城市', 'target'),
        { label: '交通工具', field: 'vehicle', control: 'select', options: asOptions(['飞机', '火车', '汽车', '其他']), required: true },
        { label: '出差事由', field: 'reasonsBusinessTrip', ...reason },
        remark,
        files(),
      ]
    case '2':
      // Overtime has a single day and no row for eDate, so its hours wait for sDate alone.
      return [
        ...applicant,
        day('加班日期', 'sDate', earliest),
        ...times(({ sDate }) => !sDate && '请先选择加班日期'),
        {
          label: '提醒',
          field: 'message',
          editable: false,
          look: 'red',
          // The reminder is for whoever fills in the form; where it is only read, the row stays
          // away even with a message.
          shown: ({ message }, { mode }) => Boolean(message) && isEditable(mode),
        },
        duration,
        { label: '加班地点', field: 'overTimePlace', control: 'input', required: true },
        { label: '加班事由', field: 'reasonsOverTime', ...reason },
        remark,
        files(),
      ]
    case '3':
      return [
        ...applicant,
        { label: '请假类型', field: 'leaveType', control: 'select', options: leaveTypes, required: true },
        ...period,
        duration,
        { label: '请假事由', field: 'reasonsLeave', ...reason },
        remark,
        files('上传附件'),
      ]
    case '4':
      return [
        ...applicant,
        {
          label: '补卡日期',
          field: 'replacementCardTime',
          control: 'date',
          min: earliest,
          max: currentTime,
          required: true,
          // The card chosen for the former day may not exist on the new one, so it is emptied
          // before the new day's cards are asked for.
          change(application) {
            application.replacementCardType = ''
            return replacements.count()
          },
        },
        { label: '本月剩余补卡次数', field: 'repairNum', placeholder: ({ replacementCardTime }) => (replacementCardTime ? '' : '自动带出') },
        {
          label: '补卡类型',
          field: 'replacementCardType',
          control: 'select',
          // On offer is only what the day still lacks, but a form that is merely read needs the
          // full list to find the label of its stored type.
          options: (_, { mode }) => (isEditable(mode) ? replacements.offered.value : cardTypes),
          closed: ({ replacementCardTime }) => !replacementCardTime && '请选择补卡日期',
          required: true,
        },
        { label: '补卡事由', field: 'reasonsReplacementCard', ...reason },
        remark,
        files(),
      ]
    case '5':
      return [
        ...applicant,
        {
          label: '关联类型',
          field: 'relevancyType',
          control: 'select',
          options: revocable,
          required: true,
          // All that came from the application linked before is dropped, so times of one kind
          // can't stay under another. The name is set at once, such as 请假申请单 for 3, while the
          // required times stay empty until one is picked.
          change: (revoke) =>
            assign(revoke, {
              relevancyId: '',
              startTime: null,
              endTime: null,
              duration: null,
              name: nameOfLinked(revoke.relevancyType!),
            }),
        },
        {
          label: '关联申请单',
          field: 'name',
          control: 'pick',
          // 外出 has the code 0, so a plain truth test would keep the row closed for it.
          closed: ({ relevancyType }) => typeof relevancyType !== 'number' && '请先选择关联类型',
          pick: pickApplication,
          required: true,
        },
        { label: '开始撤销时间', field: 'startTime', text: ({ startTime }) => minute(startTime), ...filledIn, required: true },
        { label: '结束撤销时间', field: 'endTime', text: ({ endTime }) => minute(endTime), ...filledIn, required: true },
        { label: '撤销时长', field: 'duration', text: ({ duration }) => duration || '0.0', required: true },
        { label: '撤销事由', field: 'reasonsQuash', ...reason },
        remark,
        files('上传附件'),
      ]
  }
}
