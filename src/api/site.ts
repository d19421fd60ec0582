// Project and people lookups
export const engineeringInfo_info = '/engineeringInfo/list'
export const listUserByEngineeringId = '/user/listUserByEngineeringId'
export const sysJobList = '/sysJob/sysJobList'
/**
 * The path has no "get" in it, so a search for the constant's name won't find the request in a
 * network log.
 */
export const getUserList = '/user/userList'
export const listTeamUserVo = '/user/listTeamUserVo'
export const listTeamUserAndDirectorVo = '/user/listTeamUserAndDirectorVo'

// Daily inspections, inspection logs, and rectification and punishment payments
export const saveOrUpdateAppDailyInspect = '/eDailyInspect/saveOrUpdateAppDailyInspect'
export const listAppDailyInspect = '/eDailyInspect/listAppDailyInspect'
export const getDailyInspect = '/eDailyInspect/getDailyInspect'
export const mergeAppDailyInspect = '/eDailyInspect/mergeAppDailyInspect'
/**
 * punishApiObj repeats this path as text under e_daily_inspect and e_daily_inspect_quality. A
 * changed path has to be changed there too, since nothing ties the two together.
 */
export const getDailyInspectPDF = '/eDailyInspect/getDailyInspectPDF'
export const listDataTime = '/eDailyInspect/listDataTime'
/**
 * The rectification notice has its own endpoint and is not in punishApiObj, which holds the
 * punishment side.
 */
export const getDailyInspectRectificationPDF = '/eDailyInspect/getDailyInspectRectificationPDF'
export const addInspectLog = '/eInspectLog/addInspectLog'
export const listInspectLog = '/eInspectLog/listInspectLog'
export const getInspectLog = '/eInspectLog/getInspectLog'
/**
 * No slash at the end, while the deleteData/ paths further down have one. Code that deletes
 * several kinds of record can't build both requests in the same way.
 */
export const deleteInspectLog = '/eInspectLog/deleteInspectLog'
export const getSafetyRectificationList = '/app/safetyRectification/getSafetyRectificationList'
/**
 * This path and the one above start with /app, unlike the inspection endpoints before them.
 */
export const safetyRectificationPaid = '/app/safetyRectification/paid'

// Concrete slump records and the special checks: foundation trench, high formwork, fire use, dormitory and lift-brand checks
export const saveOrUpdateSlump = '/concreteSlump/saveOrUpdateSlump'
export const getSlumpList = '/concreteSlump/getSlumpList'
/**
 * The closing slash belongs to the value, and what is appended becomes the last segment: with '12'
 * the path is /concreteSlump/getSlumpInfo/12. Adding another slash would double it.
 */
export const getSlumpInfo = '/concreteSlump/getSlumpInfo/'
/**
 * The part before the underscore names the first path segment. Several of these services end in
 * deleteData/, and one module can't export the same name twice.
 */
export const concreteSlump_deleteData = '/concreteSlump/deleteData/'
export const listAppFoundationInspection = '/eFoundationInspection/listAppFoundationInspection'
export const deleteFoundationInspection = '/eFoundationInspection/deleteFoundationInspection'
/**
 * The constant and the path differ here: the last segment is saveOrEditInspection.
 */
export const saveAppFoundationInspection = '/eFoundationInspection/saveOrEditInspection'
/**
 * Without a closing slash an id can't simply be appended, as it can for getSlumpInfo: '12' would
 * give getFoundationInspection12.
 */
export const getFoundationInspection = '/eFoundationInspection/getFoundationInspection'
export const getFoundationRectificationPDF = '/eFoundationInspection/getFoundationRectificationPDF'
/**
 * Also the value of e_foundation_inspection in punishApiObj, although neither the name nor the
 * path speaks of punishment.
 */
export const getFoundationInspectionPDF = '/eFoundationInspection/getFoundationInspectionPDF'
export const getTemplateInfo = '/tallTemplate/getTemplateInfo'
export const saveOrUpdateTemplate = '/tallTemplate/saveOrUpdateTemplate'
/**
 * The prefix sets this apart from the bare appPunishmentList below, which belongs to /fireWork.
 */
export const templateAppPunishmentList = '/tallTemplate/appPunishmentList'
export const templateAppRectificationList = '/tallTemplate/appRectificationList'
export const templateAppTemplateList = '/tallTemplate/appTemplateList'
export const tallTemplate_deleteData = '/tallTemplate/deleteData/'
export const templateRectificationPDF = '/tallTemplate/getRectificationPDF'
/**
 * Repeated as text in punishApiObj under e_tall_template.
 */
export const templatePunishmentPDF = '/tallTemplate/getPunishmentPDF'
export const saveOrUpdateFire = '/fireWork/saveOrUpdateFire'
/**
 * Takes its id as the last path segment, unlike getTemplateInfo above.
 */
export const getFireInfo = '/fireWork/getFireInfo/'
export const appFireList = '/fireWork/appFireList'
/**
 * The path ends in deleteData/ like those of the other checks, even though the constant is named
 * differently.
 */
export const deleteFire = '/fireWork/deleteData/'
export const appRectificationList = '/fireWork/appRectificationList'
/**
 * The four names from appRectificationList to getRectificationPDF carry no prefix but lead to
 * /fireWork. Importing one of them for another check compiles, since all are plain strings, and
 * then asks for fire records.
 */
export const appPunishmentList = '/fireWork/appPunishmentList'
export const getPunishmentPDF = '/fireWork/getPunishmentPDF'
export const getRectificationPDF = '/fireWork/getRectificationPDF'
export const dormitoryAppInspectList = '/dormitoryInspect/appInspectList'
export const dormitoryInspect_deleteData = '/dormitoryInspect/deleteData/'
export const dormitoryAppPunishmentList = '/dormitoryInspect/appPunishmentList'
export const dormitoryAppRectificationList = '/dormitoryInspect/appRectificationList'
export const dormitoryMergeAppInspectList = '/dormitoryInspect/mergeAppInspectList'
/**
 * /dormitoryInspect has two save endpoints, this one and saveOrUpdateInspect below. They are
 * different paths and can't be swapped without a look at what each expects.
 */
export const dormitorySaveOrUpdateAppData = '/dormitoryInspect/saveOrUpdateAppData'
/**
 * In spite of the general name this is the dormitory check; the daily inspection is read through
 * getDailyInspect.
 */
export const getInspectInfo = '/dormitoryInspect/getInspectInfo'
export const saveOrUpdateInspect = '/dormitoryInspect/saveOrUpdateInspect'
export const dormitoryPunishmentPDF = '/dormitoryInspect/getPunishmentPDF'
export const dormitoryRectificationPDF = '/dormitoryInspect/getRectificationPDF'
export const eRaising_engineeringNameList = '/eRaising/engineeringNameList'
export const saveOrUpdateRaising = '/eRaising/saveOrUpdateRaising'
export const listAppRaising = '/eRaising/listAppRaising'
export const deleteRaising = '/eRaising/deleteRaising'
export const getRaising = '/eRaising/getRaising'
/**
 * Stands in punishApiObj twice, under e_raising and e_raising_quality, so both flows get the same
 * document endpoint.
 */
export const getRaisingPDF = '/eRaising/getRaisingPDF'
export const getRaisingRectificationPDF = '/eRaising/getRaisingRectificationPDF'

// Safety and quality disclosures and trainings
export const getDisclosureList = '/safetyDisclosure/appDataList'
/**
 * Disclosure names without a prefix mean safety. The quality counterparts have the same last
 * segments and need a prefix to be exported beside them.
 */
export const getDisclosureInfo = '/safetyDisclosure/getDisclosureInfo'
export const saveOrUpdateDisclosure = '/safetyDisclosure/saveOrUpdateDisclosure'
export const safetyDisclosure_appRectificationList = '/safetyDisclosure/appRectificationList'
export const safetyDisclosure_appPunishmentList = '/safetyDisclosure/appPunishmentList'
export const safetyDisclosure_getRectificationPDF = '/safetyDisclosure/getRectificationPDF'
export const safetyDisclosure_getPunishmentPDF = '/safetyDisclosure/getPunishmentPDF'
export const safetyDisclosure_deleteData = '/safetyDisclosure/deleteData/'
/**
 * Two prefixes, quality_ and qualityDisclosure_, lead to the same /qualityDisclosure service; look
 * for both when its paths change.
 */
export const quality_saveOrUpdateDisclosure = '/qualityDisclosure/saveOrUpdateDisclosure'
export const quality_appDataList = '/qualityDisclosure/appDataList'
export const quality_getDisclosureInfo = '/qualityDisclosure/getDisclosureInfo'
export const quality_appRectificationList = '/qualityDisclosure/appRectificationList'
export const quality_appPunishmentList = '/qualityDisclosure/appPunishmentList'
export const qualityDisclosure_getPunishmentPDF = '/qualityDisclosure/getPunishmentPDF'
export const qualityDisclosure_getRectificationPDF = '/qualityDisclosure/getRectificationPDF'
export const qualityDisclosure_deleteData = '/qualityDisclosure/deleteData/'
export const safetyTrain_appRectificationList = '/safetyTrain/appRectificationList'
export const safetyTrain_appPunishmentList = '/safetyTrain/appPunishmentList'
export const safetyTrain_appDataList = '/safetyTrain/appDataList'
/**
 * In this group the constant is the path with its first slash dropped and the next one written as
 * an underscore, so either can be derived from the other.
 */
export const safetyTrain_getTrainInfo = '/safetyTrain/getTrainInfo'
export const safetyTrain_saveOrUpdateTrain = '/safetyTrain/saveOrUpdateTrain'
export const safetyTrain_getPunishmentPDF = '/safetyTrain/getPunishmentPDF'
export const safetyTrain_getRectificationPDF = '/safetyTrain/getRectificationPDF'
export const safetyTrain_deleteData = '/safetyTrain/deleteData/'
/**
 * The eight quality training endpoints match the safety ones segment for segment and differ just
 * in the service name. A page can serve both by choosing between the two sets.
 */
export const qualityTrain_appRectificationList = '/qualityTrain/appRectificationList'
export const qualityTrain_appPunishmentList = '/qualityTrain/appPunishmentList'
export const qualityTrain_appDataList = '/qualityTrain/appDataList'
export const qualityTrain_getTrainInfo = '/qualityTrain/getTrainInfo'
export const qualityTrain_saveOrUpdateTrain = '/qualityTrain/saveOrUpdateTrain'
export const qualityTrain_getPunishmentPDF = '/qualityTrain/getPunishmentPDF'
export const qualityTrain_getRectificationPDF = '/qualityTrain/getRectificationPDF'
export const qualityTrain_deleteData = '/qualityTrain/deleteData/'

// Quality processes, concealed works and weekly plans
export const listAppQualityProcess = '/eQualityProcess/listAppQualityProcess'
/**
 * Ends without a slash, as does deleteQualityHidden, so neither path has room for an id at its end
 * as it stands.
 */
export const deleteQualityProcess = '/eQualityProcess/deleteQualityProcess'
export const saveOrUpdateQualityProcess = '/eQualityProcess/saveOrUpdateQualityProcess'
export const getQualityProcess = '/eQualityProcess/getQualityProcess'
/**
 * The last segment is the same as that of getFoundationRectificationPDF; the service in front,
 * /eQualityProcess, tells the two apart.
 */
export const getQualityRectificationPDF = '/eQualityProcess/getFoundationRectificationPDF'
export const getQualityProcessPDF = '/eQualityProcess/getQualityProcessPDF'
export const listAppQualityHidden = '/eQualityHidden/listAppQualityHidden'
export const deleteQualityHidden = '/eQualityHidden/deleteQualityHidden'
export const saveOrUpdateQualityHidden = '/eQualityHidden/saveOrUpdateQualityHidden'
export const getQualityHidden = '/eQualityHidden/getQualityHidden'
/**
 * Listed among the concealed works, but served by /scheduleProcessWeek.
 */
export const listWeekPlan = '/scheduleProcessWeek/listWeekPlan'
export const getQualityHiddenRectificationPDF = '/eQualityHidden/getQualityHiddenRectificationPDF'
/**
 * The value of e_quality_hidden in punishApiObj; the rectification document above is a separate
 * endpoint.
 */
export const getQualityHiddenPDF = '/eQualityHidden/getQualityHiddenPDF'

// Urgent problems
export const urgentProblem_list = '/urgentProblem/list'
export const urgentProblem_addOrEdit = '/urgentProblem/addOrEdit'
/**
 * Takes an id at its end, as getProblemPhoto does, while list and addOrEdit are complete paths.
 */
export const urgentProblem_get = '/urgentProblem/get/'
/**
 * One endpoint covers both escalating and handling, so the path alone doesn't tell which of them
 * is meant.
 */
export const escalationOrHandled = '/urgentProblem/escalationOrHandled'
export const getProblemPhoto = '/urgentProblem/getProblemPhoto/'

// Supervision rectification
export const supervisionRectification_appDataList = '/supervisionRectification/appDataList'
export const supervisionRectification_appPunishmentList = '/supervisionRectification/appPunishmentList'
export const supervisionRectification_appRectificationList = '/supervisionRectification/appRectificationList'
/**
 * Complete without an id, in contrast to scheduleImageProgressMenu_getInfo below, whose getInfo
 * ends in a slash.
 */
export const supervisionRectification_getInfo = '/supervisionRectification/getInfo'
export const supervisionRectification_saveOrUpdateData = '/supervisionRectification/saveOrUpdateData'
/**
 * Repeated as text in punishApiObj under e_supervision_rectification.
 */
export const supervisionRectification_getPunishmentPDF = '/supervisionRectification/getPunishmentPDF'
export const supervisionRectification_getRectificationPDF = '/supervisionRectification/getRectificationPDF'
export const supervisionRectification_deleteData = '/supervisionRectification/deleteData/'

// Progress reporting and image-progress acceptance
export const listScheduleProgressTotal = '/eScheduleProgressTotal/listScheduleProgressTotal'
/**
 * The path says imageProgress, without the "show" that showBaseDetail keeps.
 */
export const showImageProgress = '/eScheduleProgressTotal/imageProgress'
export const showBaseDetail = '/eScheduleProgressTotal/showBaseDetail'
export const scheduleImageProgressAcceptance_saveOrUpdateData = '/scheduleImageProgressAcceptance/saveOrUpdateData'
export const scheduleImageProgressMenu_getInfo = '/scheduleImageProgressMenu/getInfo/'
/**
 * Shares its last segment with the acceptance endpoint two lines above. The records are saved
 * through different services, so the Menu in the name matters.
 */
export const scheduleImageProgressMenu_saveOrUpdateData = '/scheduleImageProgressMenu/saveOrUpdateData'

// Closing output
export const closing_output_management_saveOrUpdateData = '/closing/output/management/saveOrUpdateData'
/**
 * One segment deeper than the save above it: /detail/ stands between management and
 * saveOrUpdateData.
 */
export const closing_output_management_detail_saveOrUpdateData = '/closing/output/management/detail/saveOrUpdateData'
export const closing_output_management_engineering_draft = '/closing/output/management/engineering/draft'
/**
 * With '5' appended this gives /closing/output/management/detail/5, right beside the fixed path
 * detail/saveOrUpdateData.
 */
export const closing_output_management_detail = '/closing/output/management/detail/'
export const closing_output_management_delete = '/closing/output/management/delete/'
export const closing_output_management_app_detail_page = '/closing/output/management/app/detail/page'

// Company inspection and its rectification and recovery
export const inspectionRectification_getInspectionRectificationAndRecoverVoList = '/inspectionRectification/getInspectionRectificationAndRecoverVoList'
/**
 * This path is the beginning of the list's path above, which goes on with VoList. Matching
 * requests by their beginning would take one for the other.
 */
export const inspectionRectification_getInspectionRectificationAndRecover = '/inspectionRectification/getInspectionRectificationAndRecover'
export const companyInspectionTypeInfo_getGroupList = '/companyInspectionTypeInfo/getGroupList'
export const inspectionRectification_addOrUpdateInspectionRectificationAndRecover = '/inspectionRectification/addOrUpdateInspectionRectificationAndRecover'

// Temporary workers: applications, registration, attendance records and sign-in
export const temporaryWorkerAttendanceRecord_getList = '/temporaryWorkerAttendanceRecord/getList'
export const temporaryWorkerManagementApply_getList = '/temporaryWorkerManagementApply/getList'
/**
 * An id goes at the end. Three getInfo/ paths of temporary workers differ just in the service:
 * attendance record, apply and register.
 */
export const temporaryWorkerAttendanceRecord_getInfo = '/temporaryWorkerAttendanceRecord/getInfo/'
export const temporaryWorkerAttendanceRecord_attendanceLog = '/temporaryWorkerAttendanceRecord/attendanceLog'
export const temporaryWorkerManagementRegister_register = '/temporaryWorkerManagementRegister/register'
export const temporaryWorkerManagementApply_addOrEdit = '/temporaryWorkerManagementApply/addOrEdit'
/**
 * The apply service is the one of the three temporary worker services listed here with a delete
 * endpoint.
 */
export const temporaryWorkerManagementApply_deleteData = '/temporaryWorkerManagementApply/deleteData/'
export const temporaryWorkerManagementApply_getInfo = '/temporaryWorkerManagementApply/getInfo/'
/**
 * Served by /voraRealNameJob, not by one of the temporary worker services around it.
 */
export const listRealNamePerson = '/voraRealNameJob/listRealNamePerson'
export const temporaryWorkerAttendanceRecord_calculateSignTime = '/temporaryWorkerAttendanceRecord/calculateSignTime'
/**
 * Although named after the apply id, the path ends without a slash, so unlike getInfo/ it leaves
 * no place for the id at its end.
 */
export const temporaryWorkerAttendanceRecord_getListByApplyId = '/temporaryWorkerAttendanceRecord/getListByApplyId'
export const temporaryWorkerAttendanceRecord_correctAttendanceBatch = '/temporaryWorkerAttendanceRecord/correctAttendanceBatch'
export const temporaryWorkerAttendanceRecord_endApplyWaitingProcessThing = '/temporaryWorkerAttendanceRecord/endApplyWaitingProcessThing'
export const temporaryWorkerAttendanceRecord_checkAttendance = '/temporaryWorkerAttendanceRecord/checkAttendance'
export const temporaryWorkerAttendanceRecord_getRecentlySignApplyId = '/temporaryWorkerAttendanceRecord/getRecentlySignApplyId'
/**
 * Reads from the register service; the same id appended to the apply service's getInfo/ would
 * address another kind of record.
 */
export const temporaryWorkerManagementRegister_getInfo = '/temporaryWorkerManagementRegister/getInfo/'

// Equipment
export const eEquipmentManage_list = '/eEquipmentManage/list'

/** Flow code to the endpoint of its punishment notice. */
export const punishApiObj: Readonly<Record<string, string>> = {
  e_daily_inspect: '/eDailyInspect/getDailyInspectPDF',
  e_daily_inspect_quality: '/eDailyInspect/getDailyInspectPDF',
  e_safety_disclosure: '/safetyDisclosure/getPunishmentPDF',
  e_quality_disclosure: '/qualityDisclosure/getPunishmentPDF',
  e_safety_train: '/safetyTrain/getPunishmentPDF',
  e_quality_train: '/qualityTrain/getPunishmentPDF',
  e_supervision_rectification: '/supervisionRectification/getPunishmentPDF',
  e_foundation_inspection: '/eFoundationInspection/getFoundationInspectionPDF',
  e_tall_template: '/tallTemplate/getPunishmentPDF',
  e_fire_work: '/fireWork/getPunishmentPDF',
  e_quality_process: '/eQualityProcess/getQualityProcessPDF',
  e_quality_hidden: '/eQualityHidden/getQualityHiddenPDF',
  e_dormitory_inspect: '/dormitoryInspect/getPunishmentPDF',
  e_raising: '/eRaising/getRaisingPDF',
  e_raising_quality: '/eRaising/getRaisingPDF',
}
