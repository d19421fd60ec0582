/*
 * Maps the flow code or the title of a to-do row to the page that handles it, and tells where the
 * record has to be read before the page is known. `forms` answers by the code alone. `firstSteps`,
 * `inspections` and `rectifiedInspections` hold the cases that depend on the record: they say
 * where to read it and which pages come into question. Little runs here besides the small
 * functions that build a source or judge a record; `readRecord` in navigator.ts sends the request.
 * Codes and titles are matched as whole texts, so one that isn't listed yields `undefined`.
 */
import * as api from '@/api'
import type { ApiPath } from '@/common/request'
import type { QueryInput, Route } from '@/platform/pages'

/**
 * One destination in `forms` or of a first step. Several codes may share a route and differ in
 * `query` alone: `go_out_apply` and `leave_apply` open the same page, with `openType` '0' and '3'.
 * Others share both parts, such as `general_approval` and its sixteen types, so a target doesn't
 * tell which code it came from. `readonly` holds for the compiler only. The tables keep their
 * objects for the whole run, so a change forced through a cast would reach each later row with
 * that code.
 */
export interface Target {
  /**
   * Written with its leading slash. `openOnce` in navigator.ts puts a slash before `page.route`
   * and compares the result with this text, to find a form that is already open further down. For
   * '/pages/car/add' the page on the stack has the route 'pages/car/add'. A text without the slash
   * would match no open page, and the same form would be opened a second time.
   */
  readonly route: Route
  /**
   * May be left out, as for `general_approval`, whose form is told nothing more than the record.
   * Most values are texts, but there are numbers and booleans too, such as `phase: 1` or
   * `isTaxDeclare: true`. `openOnce` runs the query through `queryText` and then compares it as a
   * whole with that of an open page: the same record opened with another `type` counts as another
   * page. An added or renamed entry therefore also affects which open form gives way to a new one.
   */
  readonly query?: QueryInput
}

/** Flow code to the form that handles its records, and what the form is told besides the record's id. */
export const forms: Readonly<Record<string, Target>> = {
  // Office
  vora_contract_registration: { route: '/components/toDoComponents/administration/registration', query: { type: 'handle' } },
  go_out_apply: { route: '/pages/attend/attend-add', query: { openType: '0', type: 'handle' } },
  business_trip_apply: { route: '/pages/attend/attend-add', query: { openType: '1', type: 'handle' } },
  over_time_apply: { route: '/pages/attend/attend-add', query: { openType: '2', type: 'handle' } },
  leave_apply: { route: '/pages/attend/attend-add', query: { openType: '3', type: 'handle' } },
  replacement_card_apply: { route: '/pages/attend/attend-add', query: { openType: '4', type: 'handle' } },
  quash_apply: { route: '/pages/attend/attend-add', query: { openType: '5', type: 'handle' } },
  vora_performance_review: { route: '/pages/attend/investigate/add', query: { type: 'handle' } },
  vehicle_apply_01_1: { route: '/pages/car/add', query: { type: 'handle' } },
  vehicle_apply_01_2: { route: '/pages/car/add', query: { type: 'handle' } },
  vehicle_apply_02_1: { route: '/pages/car/add', query: { type: 'handle' } },
  vehicle_apply_02_2: { route: '/pages/car/add', query: { type: 'handle' } },
  conference_room_reserve: { route: '/pages/meeting/addMeeting/addMeetRoom', query: { type: 'detail' } },
  a_suggestion_box: { route: '/pages/opinionBox/add', query: { type: 'handle' } },
  a_suggestion_box_external: { route: '/pages/opinionBox/add', query: { type: 'handle' } },
  vora_task_arrangement: { route: '/pages/taskArrange/add' },
  general_approval: { route: '/pages/universal/add' },
  general_approval_type_01: { route: '/pages/universal/add' },
  general_approval_type_02: { route: '/pages/universal/add' },
  general_approval_type_03: { route: '/pages/universal/add' },
  general_approval_type_04: { route: '/pages/universal/add' },
  general_approval_type_05: { route: '/pages/universal/add' },
  general_approval_type_06: { route: '/pages/universal/add' },
  general_approval_type_07: { route: '/pages/universal/add' },
  general_approval_type_08: { route: '/pages/universal/add' },
  general_approval_type_09: { route: '/pages/universal/add' },
  general_approval_type_10: { route: '/pages/universal/add' },
  general_approval_type_11: { route: '/pages/universal/add' },
  general_approval_type_12: { route: '/pages/universal/add' },
  general_approval_type_13: { route: '/pages/universal/add' },
  general_approval_type_14: { route: '/pages/universal/add' },
  general_approval_type_15: { route: '/pages/universal/add' },
  general_approval_type_16: { route: '/pages/universal/add' },
  vora_contract_management_1: { route: '/components/toDoComponents/administration/addContract' },
  vora_contract_management_2: { route: '/components/toDoComponents/administration/addContract' },
  incoming_dispatches_manage: { route: '/components/toDoComponents/administration/collectText' },
  vora_contract_management_history_1: { route: '/components/toDoComponents/administration/contractCorrect' },
  vora_contract_management_history_2: { route: '/components/toDoComponents/administration/contractCorrect' },
  vora_team_construction: { route: '/components/toDoComponents/administration/itemConstruct' },
  meeting_minutes_content: { route: '/components/toDoComponents/administration/meetingSummary' },
  vora_notice: { route: '/pages/notice/detail', query: { type: 'handle' } },

  // Human resources
  vora_unit_person_departure: { route: '/components/toDoComponents/human/dimission' },
  vora_recruitment_plan: { route: '/components/toDoComponents/human/recruitPlan' },
  waiting_overtime_appeal: { route: '/components/toDoComponents/human/redlightAppeal', query: { type: 'handle' } },
  vora_training_plan: { route: '/components/toDoComponents/human/trainPlan' },
  vora_recruitment_manage_pre: { route: '/components/toDoComponents/human/recruitMgmt/apply' },
  vora_recruitment_manage: { route: '/components/toDoComponents/human/recruitMgmt/apply' },
  vora_unit_person: { route: '/components/toDoComponents/human/recruitMgmt/entryHandle' },
  vora_person_positive: { route: '/components/toDoComponents/human/recruitMgmt/positive' },
  vora_recruitment_person: { route: '/components/toDoComponents/human/recruitMgmt/staffHire' },
  vora_recruitment_manage_probation: { route: '/components/toDoComponents/human/recruitMgmt/trialPeriod' },
  vora_training_plan_sign: { route: '/components/toDoComponents/human/trainMgmt/handle', query: { type: 'add' } },
  vora_training_plan_sign_notification: { route: '/components/toDoComponents/human/trainMgmt/handle', query: { type: 'detail', notice: 'true' } },

  // Management and tendering
  m_customer_revisit: { route: '/pages/management/clientReview/add' },
  m_certificate_lock_apply: { route: '/components/toDoComponents/manage/addLock' },
  m_certificate_lock_apply_detail: { route: '/components/toDoComponents/manage/addUnLock' },
  m_general_project_plan: { route: '/components/toDoComponents/manage/projectPlan' },
  m_project: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_pre_result: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_apply: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_sign_up: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_1: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_2: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_3: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_margin_apply: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_open: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_winning_notification: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_margin_return: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_pre_result_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_apply_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_sign_up_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_1_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_2_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_3_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_margin_apply_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_tender_open_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_winning_notification_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_margin_return_pre: { route: '/components/toDoComponents/manage/manageMgmt/handle' },
  m_variety_fast_plan: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan4: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan5: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan6: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan7: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan4_pre: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan5_pre: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan6_pre: { route: '/pages/management/plan523/handle' },
  m_variety_fast_plan7_pre: { route: '/pages/management/plan523/handle' },

  // Bidding
  b_supplier: { route: '/pages/bidding/add', query: { type: 'handle' } },
  b_supplier_inspection: { route: '/pages/bidding/explore', query: { type: 'handle' } },
  b_bidding_plan_category: { route: '/components/toDoComponents/bidding/bidPlan' },
  b_bidding_plan_category6: { route: '/components/toDoComponents/bidding/bidPlan' },
  b_bidding_info: { route: '/components/toDoComponents/bidding/biddingManage/handle' },
  b_bidding_document_compile_pre: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_document_compile: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_prequalification_pre: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_prequalification: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_negotiation_pre: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_negotiation: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_document_send: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_document_accept: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bid_open_assessment: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bid_remove: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bid_win_notice: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },
  b_bidding_archive: { route: '/components/toDoComponents/bidding/biddingManage/handle', query: { type: 'handle' } },

  // Purchase and stock
  p_inventory_return_borrow: { route: '/pages/purchase/borrowMgmt/add', query: { type: 'handle' } },
  p_purchase_plan_category_info_directly: { route: '/pages/purchase/directlyReceivingMaterials/detail' },
  p_calculation_warehouse_1: { route: '/pages/purchase/inventory/add', query: { type: 'edit' } },
  p_calculation_scene_1: { route: '/pages/purchase/inventory/add', query: { type: 'edit' } },
  p_calculation: { route: '/pages/purchase/inventory/detail', query: { type: 'handle' } },
  p_calculation_warehouse: { route: '/pages/purchase/inventory/detail', query: { type: 'handle' } },
  p_calculation_scene: { route: '/pages/purchase/inventory/detail', query: { type: 'handle' } },
  p_inventory_picking_apply: { route: '/pages/purchase/picking/add' },
  p_purchase_plan_category_info: { route: '/pages/purchase/warehouse/detail' },
  p_material_receive_rent: { route: '/pages/purchase/warehouseRent/detail' },
  p_material_waste: { route: '/pages/purchase/waste/add', query: { type: 'handle' } },
  p_inventory_callout: { route: '/components/toDoComponents/purchase/callout' },
  p_material_expense_claim: { route: '/components/toDoComponents/purchase/expenseManage' },
  p_material_expense_claim_purchase: { route: '/components/toDoComponents/purchase/expenseManage' },
  p_material_expense_claim_transfer: { route: '/components/toDoComponents/purchase/expenseManage' },
  p_material_set_1: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_2: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_3: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_1_wait: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_2_wait: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_3_wait: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_purchase: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_material_set_transfer: { route: '/components/toDoComponents/purchase/manageAdd' },
  p_purchase_plan_category: { route: '/components/toDoComponents/purchase/purchasePlan' },
  p_material_expense_claim_rent: { route: '/components/toDoComponents/purchase/lease/expenseManage' },
  p_material_set_rent: { route: '/components/toDoComponents/purchase/lease/manageAdd' },
  p_material_set_apply: { route: '/pages/purchase/materialApply/add' },
  p_material_used_apply: { route: '/pages/purchase/materialUseApply/add', query: { type: 'handle' } },
  p_material_set_sporadic_machinery: { route: '/pages/purchase/miscellaneousMachinery/add' },
  p_material_site_apply: { route: '/pages/purchase/sceneMaterialRequisition/add', query: { type: 'handle' } },

  // Construction site
  e_temporary_worker_management_apply_wait: { route: '/components/toDoComponents/projectMgmt/confirmClockIn', query: { type: 'handle', model: '' } },
  e_inspection_rectification_charge: { route: '/pages/companyInspection/monthlyRectification/add', query: { type: 'handle' } },
  e_inspection_rectification_charge_wait: { route: '/pages/companyInspection/monthlyRectification/add', query: { type: 'handle' } },
  e_temporary_worker_management_apply: { route: '/pages/otherProject/handymanMgmt/add', query: { type: 'handle', model: '' } },
  e_temporary_worker_management_register: { route: '/pages/otherProject/handymanMgmt/add', query: { type: 'handle', model: '' } },
  e_temporary_worker_management_register_wait: { route: '/pages/otherProject/handymanMgmt/add', query: { type: 'handle', model: '' } },
  e_supervision_rectification: { route: '/pages/otherProject/superviseRect/add', query: { type: 'handle', current: '0' } },
  e_rectification_task_supervision_rectification: { route: '/pages/otherProject/superviseRect/add', query: { type: 'handle', current: '1' } },
  e_closing_output_management_detail: { route: '/pages/projectMgmt/endingRemove/add', query: { type: 'handle', model: '' } },
  e_urgent_problem_manage: { route: '/pages/projectMgmt/urgentNeed/add' },
  e_technical_construction: { route: '/components/toDoComponents/projectMgmt/constructionScheme' },
  e_engineering_equipment_manage_allocation_record: { route: '/components/toDoComponents/projectMgmt/engineerEquipMgt' },
  e_work_injury: { route: '/components/toDoComponents/projectMgmt/occupationalInjury' },
  e_complete_acceptance: { route: '/components/toDoComponents/projectMgmt/outProjectAccept' },
  e_technical_completion: { route: '/components/toDoComponents/projectMgmt/outWorkImg' },
  e_branch_acceptance: { route: '/components/toDoComponents/projectMgmt/projectAccept' },
  e_engineering_plan_category: { route: '/components/toDoComponents/projectMgmt/projectPlan' },
  e_daily_report: { route: '/components/toDoComponents/projectMgmt/dailyReport/dailyReport' },
  e_contact_file: { route: '/components/toDoComponents/projectMgmt/dataMgt/comeGo' },
  e_internal_file: { route: '/components/toDoComponents/projectMgmt/dataMgt/inside' },
  e_regulatory_file: { route: '/components/toDoComponents/projectMgmt/dataMgt/statutes' },
  e_progress_info_over_time: { route: '/components/toDoComponents/projectMgmt/progressToDo/progressToDo' },

  // Safety and quality
  e_quality_hidden: { route: '/pages/qualityMgmt/hide/add', query: { type: 'handle', source: '1' } },
  e_rectification_task_quality_hidden: { route: '/pages/qualityMgmt/hide/add', query: { type: 'handle', source: '1' } },
  e_quality_disclosure: { route: '/pages/qualityMgmt/securityBot/add', query: { type: 'handle', dataType: '0' } },
  e_rectification_task_quality_disclosure: { route: '/pages/qualityMgmt/securityBot/add', query: { type: 'handle', dataType: '0' } },
  e_inspect_log_quality: { route: '/pages/qualityMgmt/securityLog/handle', query: { type: 'handle', dataType: '1' } },
  e_quality_train: { route: '/pages/qualityMgmt/securityTru/add', query: { type: 'handle', current: '0' } },
  e_rectification_task_quality_train: { route: '/pages/qualityMgmt/securityTru/add', query: { type: 'handle', current: '0' } },
  e_quality_process: { route: '/pages/qualityMgmt/workstage/add', query: { type: 'handle', source: '1' } },
  e_rectification_task_quality_process: { route: '/pages/qualityMgmt/workstage/add', query: { type: 'handle', source: '1' } },
  e_tall_template: { route: '/pages/securityMgmt/bigTemplate/add', query: { type: 'handle' } },
  e_rectification_task_tall_template: { route: '/pages/securityMgmt/bigTemplate/add', query: { type: 'handle' } },
  e_dormitory_inspect: { route: '/pages/securityMgmt/dormitory/add', query: { source: '1', type: 'handle' } },
  e_rectification_task_dormitory_inspect: { route: '/pages/securityMgmt/dormitory/add', query: { source: '1', type: 'handle' } },
  e_daily_inspect: { route: '/pages/securityMgmt/everyDay/add', query: { source: '1', type: 'handle' } },
  e_rectification_task: { route: '/pages/securityMgmt/everyDay/add', query: { source: '1', type: 'handle' } },
  e_rectification_task_inspect: { route: '/pages/securityMgmt/everyDay/add', query: { source: '1', type: 'handle' } },
  e_daily_inspect_quality: { route: '/pages/securityMgmt/everyDay/add', query: { source: '1', type: 'handle' } },
  e_rectification_task_inspect_quality: { route: '/pages/securityMgmt/everyDay/add', query: { source: '1', type: 'handle' } },
  e_rectification_task_foundation_inspection: { route: '/pages/securityMgmt/foundationTrench/add', query: { source: '1', phase: 1, type: 'handle' } },
  e_foundation_inspection: { route: '/pages/securityMgmt/foundationTrench/add', query: { source: '1', type: 'handle' } },
  e_raising: { route: '/pages/securityMgmt/liftBrand/add', query: { type: 'handle', dataType: '0' } },
  e_rectification_task_raising: { route: '/pages/securityMgmt/liftBrand/add', query: { type: 'handle', dataType: '0' } },
  e_raising_quality: { route: '/pages/securityMgmt/liftBrand/add', query: { type: 'handle', dataType: '1' } },
  e_rectification_task_raising_quality: { route: '/pages/securityMgmt/liftBrand/add', query: { type: 'handle', dataType: '1' } },
  e_safety_disclosure: { route: '/pages/securityMgmt/securityBot/add', query: { type: 'handle', dataType: '0' } },
  e_rectification_task_safety_disclosure: { route: '/pages/securityMgmt/securityBot/add', query: { type: 'handle', dataType: '0' } },
  e_inspect_log: { route: '/pages/securityMgmt/securityLog/handle', query: { type: 'handle', dataType: '0' } },
  e_safety_train: { route: '/pages/securityMgmt/securityTru/add', query: { type: 'handle', current: '0' } },
  e_rectification_task_safety_train: { route: '/pages/securityMgmt/securityTru/add', query: { type: 'handle', current: '0' } },
  e_fire_work: { route: '/pages/securityMgmt/useFire/add', query: { type: 'handle' } },
  e_rectification_task_5: { route: '/pages/securityMgmt/useFire/add', query: { type: 'handle' } },
  e_concrete_slump: { route: '/pages/qualityMgmt/beton/add', query: { type: 'handle' } },

  // Cost
  p_material_plan_amend: { route: '/components/toDoComponents/cost/materialApproval/correct', query: { type: 'handle' } },
  c_construction_team_progress_payment_declaration: { route: '/pages/cost/teamProgress/add' },
  c_construction_team_settlement_amount_declaration: { route: '/pages/cost/teamSettle/add' },
  c_first_party_budget_prepared: { route: '/components/toDoComponents/cost/aBudget' },
  c_first_party_change: { route: '/components/toDoComponents/cost/aChange' },
  c_claim_manage: { route: '/components/toDoComponents/cost/aClaim' },
  c_first_party_price_difference_adjustment: { route: '/components/toDoComponents/cost/aDiffer' },
  c_first_party_progress_payment_declaration: { route: '/components/toDoComponents/cost/aProgress' },
  c_first_party_quality_guarantee_deposit: { route: '/components/toDoComponents/cost/aRetentionAdd' },
  c_first_party_quality_guarantee_deposit_apply: { route: '/components/toDoComponents/cost/aRetentionApply' },
  c_first_party_settlement_amount_declaration: { route: '/components/toDoComponents/cost/aSettle' },
  c_first_party_visa: { route: '/components/toDoComponents/cost/aVisa' },
  s_settlement_progress_management: { route: '/components/toDoComponents/cost/settlementProgressMgmt' },
  c_construction_team_price_difference_adjustment: { route: '/components/toDoComponents/cost/teamDiffer' },
  p_material_plan: { route: '/components/toDoComponents/cost/materialApproval/index' },
  c_construction_team_quality_guarantee_deposit: { route: '/components/toDoComponents/cost/teamPreSettle/retention' },
  c_construction_team_reward_penalty_deduction: { route: '/components/toDoComponents/cost/teamPreSettle/reward' },

  // Finance
  initial_payment_input: { route: '/components/toDoComponents/finance/actualPaymentInput', query: { type: 'handle', modelCode: 'initial_payment_input' } },
  team_initial_payment_input: {
    route: '/components/toDoComponents/finance/actualPaymentInput',
    query: { type: 'handle', modelCode: 'team_initial_payment_input' },
  },
  f_proceeds_first_collection: { route: '/components/toDoComponents/finance/aCollect' },
  f_proceeds_first_collection_wait: { route: '/components/toDoComponents/finance/aCollect' },
  f_proceeds_first_proceed: { route: '/components/toDoComponents/finance/aCollectOld' },
  f_proceeds_first_proceed_wait: { route: '/components/toDoComponents/finance/aCollectOld' },
  f_loan_bill: { route: '/components/toDoComponents/finance/borrowMgt' },
  f_team_pay_apply: { route: '/components/toDoComponents/finance/budgetAndSettlementPaymentHandle' },
  f_team_pay_apply_free: { route: '/components/toDoComponents/finance/budgetAndSettlementPaymentHandle' },
  f_team_pay_pre: { route: '/components/toDoComponents/finance/budgetAndSettlementPaymentMgt' },
  f_team_arrangement: { route: '/components/toDoComponents/finance/preFin' },
  f_proceeds_invoice: { route: '/components/toDoComponents/finance/preInvoice' },
  f_proceeds_invoice_handle: { route: '/components/toDoComponents/finance/preInvoice' },
  f_proceeds_invoice_wait: { route: '/components/toDoComponents/finance/preInvoice' },
  purchase_pay_apply: { route: '/components/toDoComponents/finance/procurementPaymentHandle' },
  purchase_pay_apply_free: { route: '/components/toDoComponents/finance/procurementPaymentHandle' },
  purchase_pay_apply_pre: { route: '/components/toDoComponents/finance/procurementPaymentMgt' },
  purchase_pay: { route: '/components/toDoComponents/finance/purchasePayManage' },
  f_team_guarantee: { route: '/components/toDoComponents/finance/retentionFin' },
  f_proceeds_guarantee: { route: '/components/toDoComponents/finance/retentionInvoice' },
  f_proceeds_guarantee_handle: { route: '/components/toDoComponents/finance/retentionInvoice' },
  f_other_pay_info: { route: '/components/toDoComponents/finance/otherPay/index' },
  f_other_pay_info_collection: { route: '/components/toDoComponents/finance/otherPay/receivePaymentModel' },
  f_other_receipts_info: { route: '/components/toDoComponents/finance/otherReceipts/index' },
  f_other_receipts_refund: { route: '/components/toDoComponents/finance/otherReceipts/receivePaymentModel' },
  f_purchase_pre_payment: { route: '/components/toDoComponents/finance/purchasePay/advancePayment' },
  f_pay_purchase_apply: { route: '/components/toDoComponents/finance/purchasePay/apply' },
  f_pay_purchase_refund: { route: '/components/toDoComponents/finance/purchasePay/refund' },
  f_pay_team_apply: { route: '/components/toDoComponents/finance/teamPay/apply' },
  f_pay_team_refund: { route: '/components/toDoComponents/finance/teamPay/refund' },
  f_reimbursement_bill: { route: '/pages/financeMgmt/costReimMgt/add' },

  // Second-tier projects
  s_profit_distribution_management: { route: '/components/toDoComponents/secondary/profit', query: { type: 'handle' } },
  s_contract_management: { route: '/components/toDoComponents/secondary/contractManagement/add', query: { type: 'handle' } },
  s_contract_management_1: { route: '/components/toDoComponents/secondary/contractManagement/add', query: { type: 'handle' } },
  s_contract_management_2: { route: '/components/toDoComponents/secondary/contractManagement/add', query: { type: 'handle' } },
  s_contract_management_history_1: { route: '/components/toDoComponents/secondary/contractManagement/contractCorrect', query: { type: 'handle' } },
  s_contract_management_history_2: { route: '/components/toDoComponents/secondary/contractManagement/contractCorrect', query: { type: 'handle' } },
  s_contract_registration: { route: '/components/toDoComponents/secondary/contractManagement/registration', query: { type: 'handle' } },
  secondary_information_management: { route: '/components/toDoComponents/secondary/data/index', query: { type: 'handle' } },
  s_certificate_lock_apply: { route: '/components/toDoComponents/secondary/document/lock', query: { type: 'handle' } },
  s_certificate_lock_apply_detail: { route: '/components/toDoComponents/secondary/document/unlock', query: { type: 'handle' } },
  s_finance_collection: { route: '/components/toDoComponents/secondary/finance/collection', query: { type: 'handle' } },
  s_economic_certificates: { route: '/components/toDoComponents/secondary/finance/crossCertification', query: { type: 'handle' } },
  s_economic_tax_processing: { route: '/components/toDoComponents/secondary/finance/crossCertification', query: { type: 'handle', isTaxDeclare: true } },
  s_economic_tax_processing_pre: { route: '/components/toDoComponents/secondary/finance/crossCertification', query: { type: 'handle', isTaxDeclare: true } },
  s_economic_certificates_write_off: {
    route: '/components/toDoComponents/secondary/finance/crossCertification',
    query: { type: 'handle', isWriteOff_preOrEdit: true },
  },
  s_economic_certificates_write_off_pre: {
    route: '/components/toDoComponents/secondary/finance/crossCertification',
    query: { type: 'handle', isWriteOff_preOrEdit: true },
  },
  obtain_invoice_write_off_supplement: { route: '/components/toDoComponents/secondary/finance/invoiceVerification', query: { type: 'handle' } },
  s_project_other_pay: { route: '/components/toDoComponents/secondary/finance/otherPay', query: { type: 'handle' } },
  s_finance_taxes: { route: '/components/toDoComponents/secondary/finance/prepaidTaxes', query: { type: 'handle' } },
  s_project_deduction: { route: '/components/toDoComponents/secondary/finance/projectDeduction', query: { type: 'handle' } },
  s_project_financial_account_wait: { route: '/components/toDoComponents/secondary/finance/projectFinanceCal', query: { type: 'add' } },
  s_project_financial_account: { route: '/components/toDoComponents/secondary/finance/projectFinanceCal', query: { type: 'handle' } },
  s_project_loan: { route: '/components/toDoComponents/secondary/finance/projectLoans', query: { type: 'handle' } },
  s_project_payment: { route: '/components/toDoComponents/secondary/finance/projectPayment', query: { type: 'handle' } },
  s_project_account: { route: '/components/toDoComponents/secondary/finance/transAdd', query: { type: 'handle' } },
  s_project_account_refund: { route: '/components/toDoComponents/secondary/finance/transBackAdd', query: { type: 'handle' } },
  s_payment_initial_data_entry: { route: '/components/toDoComponents/secondary/finance/verificate', query: { type: 'handle' } },
  s_rectification_task_inspect: { route: '/components/toDoComponents/secondary/inspection/index', query: { type: 'handle' } },
  s_daily_inspect: { route: '/components/toDoComponents/secondary/inspection/index', query: { type: 'handle' } },
  s_node_schedule_management: { route: '/components/toDoComponents/secondary/progress/index', query: { type: 'handle' } },
  s_node_schedule_management_delay_task: { route: '/components/toDoComponents/secondary/progress/overtime', query: { type: 'add' } },
  s_customer_management_0: { route: '/pages/secondary/customerDatabase/add', query: { type: 'handle', modelType: '0' } },
  s_customer_management_1: { route: '/pages/secondary/customerDatabase/add', query: { type: 'handle', modelType: '1' } },
  s_customer_management_2: { route: '/pages/secondary/customerDatabase/add', query: { type: 'handle', modelType: '2' } },
  s_customer_management: { route: '/pages/secondary/customerInventory/add', query: { type: 'handle' } },
  s_project_record: { route: '/pages/secondary/engineering/add', query: { type: 'handle' } },
  s_project_update_profit_record: { route: '/pages/secondary/engineering/add', query: { type: 'handle' } },
  s_project_update_profit_record_new: { route: '/pages/secondary/engineering/add', query: { type: 'handle' } },
  s_head_management_0: { route: '/pages/secondary/headDatabase/add', query: { type: 'handle', modelType: '0' } },
  s_head_management_1: { route: '/pages/secondary/headDatabase/add', query: { type: 'handle', modelType: '1' } },
  s_head_management_2: { route: '/pages/secondary/headDatabase/add', query: { type: 'handle', modelType: '2' } },
  s_head_management: { route: '/pages/secondary/headInventory/add', query: { type: 'handle' } },
  s_invoice_management: { route: '/pages/secondary/invoicing/add', query: { type: 'handle' } },
  s_invoice_manage_payment_pre: { route: '/pages/secondary/invoicing/add', query: { type: 'handle', isUncollected: true } },
  s_invoice_manage_payment: { route: '/pages/secondary/invoicing/add', query: { type: 'handle', isUncollected: true } },
}

/** Where a record is read: by its id in the path, or by a body. */
export type RecordSource = { readonly path: typeof api.calculation_getInfo; readonly id?: string } | { readonly path: ApiPath; readonly body: object }
/**
 * The values are `unknown`, so a field has to be compared or converted before it is used.
 * `readRecord` puts an empty object in place of missing data, so a rule that judges a record must
 * have an answer for fields that aren't there. The two rules for first steps do: `flowStatus` is
 * then not 'start', and a missing `processPhase` becomes the text 'undefined' and then `NaN`,
 * which isn't below 1. An empty record thus doesn't count as a first step.
 */
export type BusinessRecord = Readonly<Record<string, unknown>>

/** A flow whose records have another form in their first step. */
export interface FirstStep {
  /**
   * Describes the request without sending it. The shape chosen here picks the method: `readRecord`
   * asks `'body' in from`, posts when the key exists and otherwise fetches with the id in the
   * path. A source by id must therefore not carry a `body` key, not even one set to `undefined`,
   * since `in` looks at the key and not at its value. The id is optional and is passed on as it
   * comes, so a row without one still yields a source.
   */
  source(id?: string): RecordSource
  /**
   * Judges by the record, because the flow code is the same in the first step and in later ones.
   * The implementations answer false when their field is missing, so in doubt a record isn't taken
   * for a first step. The answer has to be a plain boolean and not a promise: a promise is truthy,
   * and each record would then look like a first step.
   */
  isFirst(record: BusinessRecord): boolean
  /**
   * The page for the first step, which differs from the one that `forms` gives for the same code.
   * For `purchase_pay_apply` it is procurementPaymentMgt here and procurementPaymentHandle there.
   * The three targets used for first steps also stand in `forms` under codes of their own, for
   * instance `p_calculation_warehouse_1`, `purchase_pay_apply_pre` and `f_team_pay_pre`. When such
   * a page moves, both places have to follow.
   */
  readonly form: Target
}

/** Null and an empty text are no phase; `Number` would read them as 0. */
const isFirstPhase = ({ processPhase }: BusinessRecord) => parseFloat(String(processPhase)) < 1

/**
 * One object for `p_calculation_warehouse` and `p_calculation_scene`, so a change here affects
 * both. In the first step the record goes to the add page with `type: 'edit'`; for the same codes
 * `forms` names the detail page with `type: 'handle'`. `p_calculation` has that detail page in
 * `forms` too, but it isn't listed in `firstSteps` and so has no such first step.
 */
const stockTaking: FirstStep = {
  // There is no `body`, so `readRecord` uses `get`, and `pathWithId` joins the path and the id.
  // With id '7' the source is this path and `id: '7'`. `RecordSource` names `calculation_getInfo`
  // as the path for reading by id. Another endpoint that is read this way has to be added to that
  // type first, otherwise the compiler asks for a body.
  source: (id) => ({ path: api.calculation_getInfo, id }),
  // An exact comparison without conversion: 'start' gives true, while 'Start', null or a missing
  // field gives false. `processPhase` plays no part in this flow. A record with phase 0 and
  // another status isn't in its first step here, although `isFirstPhase` would say so.
  isFirst: ({ flowStatus }) => flowStatus === 'start',
  form: { route: '/pages/purchase/inventory/add', query: { type: 'edit' } },
}
/**
 * Serves `purchase_pay_apply` and `purchase_pay_apply_free`. The phase decides: 0, '0' and '0.5'
 * are below 1 and mean the first step, 1 and '1.2' do not. `String` comes before `parseFloat`, so
 * a number and its text give the same answer. Null turns into the text 'null', which parses to
 * `NaN` just as an empty text does, and a comparison with `NaN` is false. Such a record is
 * therefore treated as being past its first step.
 */
const purchasePayment: FirstStep = {
  // The id goes into a body, so `readRecord` posts. The name of the key depends on the endpoint:
  // `purchasePayApplyId` here, `applyId` for the team payment below. `body` is typed as a plain
  // `object`, so the compiler accepts whatever key is written, and a misspelt one doesn't show
  // before the server is asked. For id '7' the call becomes `post(path, { purchasePayApplyId: '7'
  // })`.
  source: (id) => ({ path: api.purchasePayApply_getPurchasePayApply, body: { purchasePayApplyId: id } }),
  isFirst: isFirstPhase,
  form: { route: '/components/toDoComponents/finance/procurementPaymentMgt' },
}
/**
 * The counterpart for `f_team_pay_apply` and `f_team_pay_apply_free`, with the same phase rule but
 * an endpoint and a form of its own. Phase 0 means budgetAndSettlementPaymentMgt; from phase 1 on
 * it is budgetAndSettlementPaymentHandle, the page that `forms` has for these codes.
 * `isFirstPhase` is shared with the purchase payment, so a new limit there moves all four payment
 * codes at once. A flow with another limit needs its own function, as `stockTaking` has.
 */
const teamPayment: FirstStep = {
  // The body is built anew for each call, so nothing of an earlier row is kept. For id '12' it is
  // `{ applyId: '12' }`. Without an id the key stays, with the value `undefined`; the source still
  // counts as one with a body and is posted, not fetched.
  source: (id) => ({ path: api.fTeamArrangementNew_getTeamPayInfo, body: { applyId: id } }),
  isFirst: isFirstPhase,
  form: { route: '/components/toDoComponents/finance/budgetAndSettlementPaymentMgt' },
}

/**
 * Three rules, each shared by two codes. Each code listed here also stands in `forms`, and has to:
 * this table supplies the page of the first step, `forms` the page for the time after it. The
 * record must be there before the two can be told apart, so such a row costs a request and may
 * fail where a `leave_apply` row opens straight away. Codes with one fixed form, such as
 * `purchase_pay_apply_pre`, don't belong here; for them the lookup yields `undefined`.
 */
export const firstSteps: Readonly<Record<string, FirstStep>> = {
  p_calculation_warehouse: stockTaking,
  p_calculation_scene: stockTaking,
  purchase_pay_apply: purchasePayment,
  purchase_pay_apply_free: purchasePayment,
  f_team_pay_apply: teamPayment,
  f_team_pay_apply_free: teamPayment,
}

/** Inspections that were filled in with the app go on in its form, all others on a notice page. */
export interface Inspection {
  /**
   * A bare route, without the query that a `Target` can carry. `forms` has the same three routes
   * under several flow codes, there with `source: '1'` and `type: 'handle'`. When one of these
   * pages moves, both places have to change, or the same kind of record would lead to different
   * pages depending on the table that was asked.
   */
  readonly form: Route
  /**
   * Each kind has a notice page of its own. The three paths all end in `abarAndPun` and differ in
   * the folder before it, so a wrong one is easy to overlook when an entry is copied. The field is
   * required: an inspection that has just a form can't be described by this type and belongs in
   * `forms`.
   */
  readonly notice: Route
  /**
   * Endpoint of the record that decides between the two routes. `RecordSource` pairs an `ApiPath`
   * with a body, so the record is asked for with `post`; the tests answer inspections through
   * `post` as well. Until that answer is there, neither page can be chosen. This is why repeated
   * taps and late replies matter for an inspection more than for a row whose form is fixed.
   */
  readonly path: ApiPath
  /**
   * The name of the id differs from kind to kind: `inspectId`, `inspectionId` and `parentId`. Kept
   * as data, it lets the three kinds share one shape. As a plain `string` it isn't checked against
   * the endpoint in `path`, so the two have to be changed together. The first two names are easily
   * taken for each other, and the compiler would accept either.
   */
  readonly idKey: string
}

/**
 * Exported by itself besides its place in `inspections`, because it is also the answer for a
 * rectification title that stands in no table. The title '安全培训' without its ending, for example,
 * isn't a key of the tables below and counts as a daily inspection's. The code `e_daily_inspect`
 * and such titles thus share one object, and a new endpoint or page here changes both.
 */
export const dailyInspection: Inspection = {
  form: '/pages/securityMgmt/everyDay/add',
  notice: '/pages/securityMgmt/components/abarAndPun',
  path: api.getDailyInspect,
  idKey: 'inspectId',
}
/**
 * Used twice: under the code `e_foundation_inspection` in `inspections`, and under the title
 * '工程管理-安全管理-基坑巡检-班组回复' in `rectifiedInspections`. Both lead to this one object, so a change
 * covers the inspection and its rectification together. In `forms` the code
 * `e_rectification_task_foundation_inspection` has the same page with `phase: 1`, which this
 * object doesn't carry.
 */
const trenchInspection: Inspection = {
  form: '/pages/securityMgmt/foundationTrench/add',
  notice: '/pages/securityMgmt/foundationTrench/components/abarAndPun',
  path: api.getFoundationInspection,
  idKey: 'inspectionId',
}
/**
 * Stands in `rectifiedInspections` alone, under the title '宿舍检查-问题整改'. The code
 * `e_dormitory_inspect` has a target in `forms` but no entry in `inspections`, unlike the codes of
 * the daily and the trench inspection. Looked up by its code, a dormitory inspection therefore has
 * one fixed form; looked up by that title, it has a choice of two pages.
 */
const dormitoryInspection: Inspection = {
  form: '/pages/securityMgmt/dormitory/add',
  notice: '/pages/securityMgmt/dormitory/components/abarAndPun',
  path: api.getInspectInfo,
  idKey: 'parentId',
}

/**
 * Both codes have a target in `forms` as well, so the tables overlap: that one gives a fixed form,
 * this one a choice that needs the record. The order of the lookup matters for them, since `forms`
 * would already have an answer and the notice page would not come into question. Related codes
 * such as `e_daily_inspect_quality` stand in `forms` alone, although they lead to the same form as
 * `e_daily_inspect`.
 */
export const inspections: Readonly<Record<string, Inspection>> = {
  e_daily_inspect: dailyInspection,
  e_foundation_inspection: trenchInspection,
}

/*
 * Rectification tasks share a flow code: their whole title tells what is to be put right.
 * A title that stands in none of these tables is a daily inspection's.
 */
export const rectifiedRecords: Readonly<Record<string, Route>> = {
  '监督（监理）整改-问题整改': '/pages/otherProject/superviseRect/add',
  '监督（监理）整改管理-整改复核': '/pages/otherProject/superviseRect/add',
  '安全培训-问题整改': '/pages/securityMgmt/securityTru/add',
  '质量培训-问题整改': '/pages/qualityMgmt/securityTru/add',
}
/**
 * The key is the title in full: '高大模板-问题整改' is found, while '高大模板' or a title with an extra space
 * is not. Several titles may share a form, as the safety and the quality title of 举牌验收 do. `forms`
 * tells those two apart by `dataType` '0' and '1', but a bare route has no query, so this table
 * alone doesn't say which is meant. No title stands in two of the three tables, so it doesn't
 * matter which is asked first; a duplicate would change that.
 */
export const rectifiedAcceptances: Readonly<Record<string, Route>> = {
  '高大模板-问题整改': '/pages/securityMgmt/bigTemplate/add',
  '高大模板-整改复核': '/pages/securityMgmt/bigTemplate/add',
  '工程管理-安全管理-举牌验收-班组回复': '/pages/securityMgmt/liftBrand/add',
  '工程管理-质量管理-举牌验收-班组回复': '/pages/securityMgmt/liftBrand/add',
  '安全交底-问题整改': '/pages/securityMgmt/securityBot/add',
  '技术交底-问题整改': '/pages/qualityMgmt/securityBot/add',
  '工程管理-质量管理-工序交接验收-班组回复': '/pages/qualityMgmt/workstage/add',
  '工程管理-质量管理-隐蔽验收-班组回复': '/pages/qualityMgmt/hide/add',
}
/**
 * The values are whole inspections and not routes, since the title alone doesn't settle the page
 * for these. '宿舍检查-问题整改', for example, yields the dormitory's object: its record comes from
 * `getInspectInfo`, and the choice is between the dormitory form and the dormitory notice. A title
 * that is missing here causes no error of its own. It counts as a daily inspection's, so
 * `getDailyInspect` and `inspectId` would be used for a record of another kind.
 */
export const rectifiedInspections: Readonly<Record<string, Inspection>> = {
  '工程管理-安全管理-基坑巡检-班组回复': trenchInspection,
  '宿舍检查-问题整改': dormitoryInspection,
}
