/** A report, or a group of reports, as the server's catalogue has them. */
export interface ReportNode {
  reportMenuCode: string
  reportMenuName: string
  reportMenuTableName?: string
  reportDesc?: string
  childrenList?: ReportNode[] | null
}
interface Rule {
  /** Names of the groups that count. */
  groups: readonly string[]
  /** The user's permissions. One that holds a report's code anywhere permits it. */
  perms: readonly string[]
}

/** The groups with the reports that the user may open, each with its place among all of its group. What stands below a report comes with it. */
export const permittedReports = (tree: readonly ReportNode[] | null | undefined, { groups, perms }: Rule) =>
  (tree ?? [])
    .filter(({ reportMenuName }) => groups.includes(reportMenuName))
    .map((group) => ({
      ...group,
      childrenList: (group.childrenList ?? [])
        .map((report, index) => ({ ...report, place: index + 1 }))
        .filter(({ reportMenuCode }) => perms.some((perm) => perm.includes(reportMenuCode))),
    }))
    .filter(({ childrenList }) => childrenList.length)

export interface ListedReport extends ReportNode {
  number: string
  /** Stands below another report. */
  isChild: boolean
}

const withThoseBelow = (report: ReportNode, number: string, isChild = false): ListedReport[] => [
  { ...report, number, isChild },
  ...(report.childrenList ?? []).flatMap((child, index) => withThoseBelow(child, `${number}.${index + 1}`, true)),
]

/** The reports of a group as the home page lists them, numbered by their places. */
export function listed(reports: readonly (ReportNode & { place: number })[]): ListedReport[] {
  let skipped = 0
  return reports.flatMap((report) => {
    // Two reports about the same records: the app lists one for both.
    if (report.reportMenuCode === 's_project_record_type') {
      skipped++
      return []
    }
    const named =
      report.reportMenuCode === 's_project_record_area'
        ? { ...report, reportMenuName: '二级-表04-工程备案汇总表', reportMenuTableName: '工程备案汇总表' }
        : report
    return withThoseBelow(named, String(report.place - skipped).padStart(2, '0'))
  })
}
