/*
 * Describes the rows that show a project and its tendering party inside records of other kinds.
 */
import { given, type Project } from './tender'

/** The party that invites tenders, in records that hold their project. */
export interface OfProject {
  /**
   * The dotted paths below start at this key, so a record must carry its project under it.
   */
  project: Project
}

export const projectName = { label: '工程名称', field: 'project.projectName', mark: 'project', ...given } as const
/**
 * What given holds is spread last and wins over a row's own setting of the same name.
 */
export const biddingRows = [
  { label: '招标人', field: 'project.biddingName', ...given },
  { label: '招标联系人', field: 'project.biddingContactName', ...given },
  { label: '招标联系人电话', field: 'project.biddingContactPhone', ...given },
  { label: '招标代理单位', field: 'project.biddingAgencyUnit', ...given },
  { label: '招标代理人', field: 'project.biddingAgencyName', ...given },
  { label: '招标代理人联系电话', field: 'project.biddingAgencyPhone', ...given },
] as const
