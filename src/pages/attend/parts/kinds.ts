import { api } from '@/app'

/** The kinds of application, each with a flow, a permission and endpoints of its own. */
export const kinds = {
  '0': {
    label: '外出',
    flowCode: 'go_out_apply',
    perms: 'attendMgt:attend:goout',
    save: api.goOut_add,
    detail: api.goOut_detail,
    list: api.goOut_list,
    remove: api.deleteGoOutApply,
    /** Measures the hours. */
    hours: api.attend_seconds,
  },
  '1': {
    label: '出差',
    flowCode: 'business_trip_apply',
    perms: 'attendMgt:attend:trip',
    save: api.trip_add,
    detail: api.trip_detail,
    list: api.trip_list,
    remove: api.deleteBusinessTripApply,
    hours: api.attend_seconds,
  },
  '2': {
    label: '加班',
    flowCode: 'over_time_apply',
    perms: 'attendMgt:attend:overtime',
    save: api.workOver_add,
    detail: api.workOver_detail,
    list: api.workOver_list,
    remove: api.deleteOverTimeApply,
    hours: api.getSubSeconds,
  },
  '3': {
    label: '请假',
    flowCode: 'leave_apply',
    perms: 'attendMgt:attend:leave',
    save: api.leave_add,
    detail: api.leave_detail,
    list: api.leave_list,
    remove: api.deleteLeaveApply,
    hours: api.getAttendancePersonDateSubHours,
  },
  '4': {
    label: '补卡',
    flowCode: 'replacement_card_apply',
    perms: 'attendMgt:attend:reissueCard',
    save: api.repCard_add,
    detail: api.repCard_detail,
    list: api.repCard_list,
    remove: api.deleteReplacementCardApply,
    hours: undefined,
  },
  '5': {
    label: '撤销',
    flowCode: 'quash_apply',
    perms: 'attendMgt:attend:revocation',
    save: api.revoke_add,
    detail: api.revoke_detail,
    list: api.revoke_list,
    remove: api.deleteQuashApply,
    hours: undefined,
  },
} as const

export type KindCode = keyof typeof kinds

/** The kind that a page is opened for; going out is the first one. */
export const kindOf = (openType = '0') => (openType in kinds ? (openType as KindCode) : '0')

/** What an application is called that another one revokes. */
export const nameOfLinked = (relevancyType: number) => `${kinds[String(relevancyType) as KindCode].label}申请单`
