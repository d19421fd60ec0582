/** What a bidding plan puts out to tender: a package of work with its dates. */
export interface PlanRow {
  templateId?: string
  /** Of a template. */
  projectName?: string
  biddingProject?: string
  /** The template that the row comes from. */
  biddingProjectCode?: string
  /** "0": somebody has added the row by hand. */
  templateSource?: string
  biddingCodeName?: string
  tenderee?: string
  stageName?: string
  stageRange?: string
  biddingMethod?: string
  biddingBy?: string
  planStartDate?: string
  planCompileEndDate?: string
  planEndDate?: string
  planEnterDate?: string
}

/** The rows of a plan that is being compiled: the saved ones among the templates that nobody has filled in yet. */
export function withTemplates(saved: readonly PlanRow[], templates: readonly PlanRow[]): PlanRow[] {
  if (!saved.length) return templates.map((row) => ({ ...row, biddingProject: row.projectName, biddingProjectCode: row.templateId, templateSource: '1' }))

  const rows = [...templates]
  for (const row of saved.filter(({ templateSource }) => templateSource === '0')) {
    const above = rows.findLast(({ templateId }) => templateId === row.biddingProjectCode)
    if (above) rows.splice(rows.indexOf(above) + 1, 0, row)
  }
  const filled = rows.map((row) => {
    const isFilled = ({ biddingProjectCode, stageName }: PlanRow) => biddingProjectCode === row.templateId && stageName === row.stageName
    return (row.templateId && saved.findLast(isFilled)) || row
  })
  const isNew = ({ templateId, stageName }: PlanRow) =>
    filled.every((each) => !(templateId && each.biddingProjectCode === templateId) && each.stageName !== stageName)
  return [...filled, ...saved.filter(isNew)]
}
