import type { QueryInput, Route } from '@/platform/pages'

type Work =
  /** A patrol begins with the kind of problem: "0" safety, "1" quality. */
  | { patrol: '0' | '1' }
  /** A pit's inspection begins with a photo. */
  | { isPit: true }
  | { page: Route; query?: QueryInput }

/** Where the work is done that a report asks for, by its code. */
export const works: Readonly<Record<string, Work>> = {
  e_daily_inspect: { patrol: '0' },
  e_daily_inspect_quality: { patrol: '1' },
  e_foundation_inspection: { isPit: true },
  e_raising: { page: '/pages/securityMgmt/liftBrand/index', query: { dataType: '0' } },
  e_raising_quality: { page: '/pages/securityMgmt/liftBrand/index', query: { dataType: '1' } },
  e_fire_work: { page: '/pages/securityMgmt/useFire/index' },
  e_tall_template: { page: '/pages/securityMgmt/bigTemplate/index' },
  e_inspect_log: { page: '/pages/securityMgmt/securityLog/index' },
  e_safety_disclosure: { page: '/pages/securityMgmt/securityBot/index' },
  e_safety_train: { page: '/pages/securityMgmt/securityTru/index' },
  e_inspect_log_quality: { page: '/pages/qualityMgmt/securityLog/index' },
  e_quality_process: { page: '/pages/qualityMgmt/workstage/index' },
  e_quality_hidden: { page: '/pages/qualityMgmt/hide/index' },
  e_quality_train: { page: '/pages/qualityMgmt/securityTru/index' },
}

/** Why there was none of it, as the server knows the reasons. */
export const reasons = ['请假', '外出', '有其他工作安排', '当天无此工作'].map((reason, index) => ({ reason, reasonCode: `0${index + 1}` }))
