import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import type { Route } from '@/platform/pages'

/** What the lists of notices need to know of a kind of inspection. */
export interface NoticeKind {
  /** Where the notices are listed: things to put right, and punishments. */
  rectifications: ApiPath
  punishments: ApiPath
  rectificationPDF: ApiPath
  punishmentPDF: ApiPath
  /** What the document of a punishment asks for the inspection by. */
  idKey: string
  /** Page that opens what has to be put right. */
  form: Route
  /**
   * An inspection that was made on a PC opens another page. Whether it was: the notice's `source`
   * tells, or its record, which the to-do centre looks up by this title.
   */
  opens?: 'by source' | { title: string }
  /** Its notices give their status as a number, and open the form of what one person has to put right: to answer it, or only to read. */
  tasks?: 'handle' | 'detail'
}

/** By the folder of the kind's pages; the two sides' disclosures share a name. */
export const noticeKinds = {
  everyDay: {
    rectifications: api.listAppDailyInspect,
    punishments: api.listAppDailyInspect,
    rectificationPDF: api.getDailyInspectRectificationPDF,
    punishmentPDF: api.getDailyInspectPDF,
    idKey: 'inspectId',
    form: '/pages/securityMgmt/components/abarAndPun',
    opens: 'by source',
  },
  securityBot: {
    rectifications: api.safetyDisclosure_appRectificationList,
    punishments: api.safetyDisclosure_appPunishmentList,
    rectificationPDF: api.safetyDisclosure_getRectificationPDF,
    punishmentPDF: api.safetyDisclosure_getPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/securityMgmt/securityBot/add',
  },
  technicalBot: {
    rectifications: api.quality_appRectificationList,
    punishments: api.quality_appPunishmentList,
    rectificationPDF: api.qualityDisclosure_getRectificationPDF,
    punishmentPDF: api.qualityDisclosure_getPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/qualityMgmt/securityBot/add',
  },
  useFire: {
    rectifications: api.appRectificationList,
    punishments: api.appPunishmentList,
    rectificationPDF: api.getRectificationPDF,
    punishmentPDF: api.getPunishmentPDF,
    idKey: 'fireId',
    form: '/pages/securityMgmt/components/abarAndPun',
  },
  foundationTrench: {
    rectifications: api.listAppFoundationInspection,
    punishments: api.listAppFoundationInspection,
    rectificationPDF: api.getFoundationRectificationPDF,
    punishmentPDF: api.getFoundationInspectionPDF,
    idKey: 'inspectionId',
    form: '/pages/securityMgmt/foundationTrench/add',
    opens: { title: '工程管理-安全管理-基坑巡检-班组回复' },
  },
  dormitory: {
    rectifications: api.dormitoryAppRectificationList,
    punishments: api.dormitoryAppPunishmentList,
    rectificationPDF: api.dormitoryRectificationPDF,
    punishmentPDF: api.dormitoryPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/securityMgmt/dormitory/add',
    opens: { title: '宿舍检查-问题整改' },
  },
  bigTemplate: {
    rectifications: api.templateAppRectificationList,
    punishments: api.templateAppPunishmentList,
    rectificationPDF: api.templateRectificationPDF,
    punishmentPDF: api.templatePunishmentPDF,
    idKey: 'templateId',
    form: '/pages/securityMgmt/bigTemplate/add',
  },
  liftBrand: {
    rectifications: api.listAppRaising,
    punishments: api.listAppRaising,
    rectificationPDF: api.getRaisingRectificationPDF,
    punishmentPDF: api.getRaisingPDF,
    idKey: 'raisingId',
    form: '/pages/securityMgmt/liftBrand/add',
  },
  hide: {
    rectifications: api.listAppQualityHidden,
    punishments: api.listAppQualityHidden,
    rectificationPDF: api.getQualityHiddenRectificationPDF,
    punishmentPDF: api.getQualityHiddenPDF,
    idKey: 'hiddenId',
    form: '/pages/qualityMgmt/hide/add',
  },
  safetyTraining: {
    rectifications: api.safetyTrain_appRectificationList,
    punishments: api.safetyTrain_appPunishmentList,
    rectificationPDF: api.safetyTrain_getRectificationPDF,
    punishmentPDF: api.safetyTrain_getPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/securityMgmt/securityTru/add',
    tasks: 'detail',
  },
  qualityTraining: {
    rectifications: api.qualityTrain_appRectificationList,
    punishments: api.qualityTrain_appPunishmentList,
    rectificationPDF: api.qualityTrain_getRectificationPDF,
    punishmentPDF: api.qualityTrain_getPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/qualityMgmt/securityTru/add',
    tasks: 'detail',
  },
  superviseRect: {
    rectifications: api.supervisionRectification_appRectificationList,
    punishments: api.supervisionRectification_appPunishmentList,
    rectificationPDF: api.supervisionRectification_getRectificationPDF,
    punishmentPDF: api.supervisionRectification_getPunishmentPDF,
    idKey: 'parentId',
    form: '/pages/otherProject/superviseRect/add',
    tasks: 'handle',
  },
  workstage: {
    rectifications: api.listAppQualityProcess,
    punishments: api.listAppQualityProcess,
    rectificationPDF: api.getQualityRectificationPDF,
    punishmentPDF: api.getQualityProcessPDF,
    idKey: 'processId',
    form: '/pages/qualityMgmt/workstage/add',
  },
} as const satisfies Record<string, NoticeKind>

export type NoticeHost = keyof typeof noticeKinds
