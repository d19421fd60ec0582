/** What the flows without a definition of their own are about, for the to-do list. */
export const flowNames: Record<string, string> = {
  general_approval_type_03: '通用审批',
  m_project: '工程登记',
  s_project_record: '工程备案',
  s_project_update_profit_record: '保底利润变更',
  vora_notice: '通知公告',
}
