/*
 * Holds the rows and the shared options of the forms that lock certificates for a project or
 * unlock one of them. A lock is an application with a list of certificates; an unlocking is kept
 * in the first entry of that list, with a flow of its own. For it, `prepare` copies the entry's
 * fields up into the record where rows and `body` find them, and `flowOf` presents the entry's
 * flow as the record's. The id answered by `send` is remembered for a later `prepare`.
 */
import { assign, attributionStatus, formatOptions, post, type FileRecord, type Row } from '@/app'
import type { ApiPath } from '@/common/request'
import type { Flow, RecordFormOptions } from '@/form/recordForm'

interface Certificate {
  certificateId: string
  certificateType: string
  certificateNumber: string
  professional: string
  /** "1" for good. */
  effectiveType: string
  effectiveDate: string

  // Of the application to unlock it
  flowStatus?: string
  /**
   * `flowOf` in `unlocking` translates these into the names that a flow has in general;
   * `CertificateLock` has the same for locking under `lock…`.
   */
  unlockCreateById?: string
  unlockTaskHandledById?: string
  unlockProcessInstanceId?: string
  unlockTime?: string
  unlockRemark?: string
  unlockCreateTime?: string
}

/** An application to lock somebody's certificates for a project, or to unlock the first of them. */
export interface CertificateLock extends Flow {
  id: string
  projectId: string
  projectName: string
  projectCode: string
  projectAddress: string
  nickName: string
  idCard: string
  attributionStatus: string
  lockArea: string
  lockTime: string
  lockCreateById: string
  lockCreateByName: string
  deptName: string
  lockCreateTime: string
  lockRemark?: string
  lockStatus?: string
  lockEndStatus?: string
  lockTaskHandledById?: string
  lockProcessInstanceId?: string
  fileInfoList: FileRecord[]
  certificateLockApplyDetailDtoList: Certificate[]

  // Of the application to unlock
  certificateId?: string
  /**
   * Filled by `prepare` from the first certificate, since rows address fields of the record itself
   * and not of its list.
   */
  unlockTime?: string
  unlockRemark?: string
  unlockCreateTime?: string
  unlockProcessInstanceId?: string
  unlockTaskHandledById?: string
}

/** Whose certificates they are, and where they are locked. */
export const holderRows: readonly Row<CertificateLock>[] = [
  { label: '工程地址', field: 'projectAddress' },
  { label: '证件人员姓名', field: 'nickName' },
  { label: '身份证号', field: 'idCard' },
  { label: '人员状态', field: 'attributionStatus', text: (lock) => formatOptions(lock.attributionStatus, attributionStatus, 'value') ?? '' },
  { label: '证件锁定地区', field: 'lockArea' },
  { label: '证件锁定日期', field: 'lockTime' },
]
const initiatorRows: readonly Row<CertificateLock>[] = [
  { label: '发起人', field: 'lockCreateByName' },
  { label: '发起部门', field: 'deptName' },
]
export const lockRows: readonly Row<CertificateLock>[] = [...initiatorRows, { label: '发起日期', field: 'lockCreateTime', control: 'date' }]
export const unlockRows: readonly Row<CertificateLock>[] = [
  { label: '证件解锁日期', field: 'unlockTime', control: 'date', clearable: false, required: true },
  ...initiatorRows,
]

/**
 * Only a certificate of type "1" gets the text 长期 in place of a date; for others the function
 * returns undefined.
 */
export const certificateRows: readonly Row<Certificate>[] = [
  { label: '证件名称', field: 'certificateType' },
  { label: '证件编号', field: 'certificateNumber' },
  { label: '专业', field: 'professional' },
  { label: '有效日期', field: 'effectiveDate', control: 'date', text: ({ effectiveType }) => (effectiveType === '1' ? '长期' : undefined) },
]

type Options = Pick<RecordFormOptions<CertificateLock>, 'idKey' | 'load' | 'prepare' | 'flowOf' | 'panel' | 'statusKey' | 'body' | 'send'>
const panel = { engineeringProp: 'projectId' }

/** What forms to lock certificates have in common: `...locking(api.certLock_detail)`. */
export const locking = (path: ApiPath): Options => ({
  idKey: 'id',
  // The id that the page was opened with is the application's here, whereas `unlocking` takes it
  // for that of a single certificate's entry.
  load: ({ id: certificateLockApplyId }) => post(path, { certificateLockApplyId, dataType: 1 }),
  // The record keeps its creator, handler and process under names of its own; `flowStatus` already
  // has the general name and comes with the spread.
  flowOf: (lock) => ({
    ...lock,
    createById: lock.lockCreateById,
    taskHandledById: lock.lockTaskHandledById,
    processInstanceId: lock.lockProcessInstanceId,
  }),
  panel,
})

/** The same for forms to unlock one certificate, which comes first in the record and says how far that is. */
export const unlocking = (path: ApiPath, save: ApiPath): Options => {
  /** The application's own, once a save has answered it. */
  let savedId: string | undefined
  // `savedId` lives as long as this object, so each form needs its own call: sharing one would
  // send the id of one application with another.
  return {
    idKey: 'id',
    // An answer without certificates counts as no record at all. `prepare` relies on this, as it
    // reads the first entry without checking.
    async load({ id: certificateLockApplyDetailId }) {
      const answer = await post<CertificateLock>(path, { certificateLockApplyDetailId, dataType: 2 })
      return answer.data?.certificateLockApplyDetailDtoList?.length ? answer : ({ ...answer, data: undefined } as never)
    },
    // An id from an earlier save wins over the one the page was opened with: opened with "7" and
    // answered "12", the next run puts "12" into the record. Missing values become empty strings.
    prepare(lock, { id = '' }) {
      const { certificateId, unlockTime, unlockRemark, unlockCreateTime } = lock.certificateLockApplyDetailDtoList[0]!
      assign(lock, {
        id: savedId ?? id,
        certificateId,
        unlockTime: unlockTime ?? '',
        unlockRemark: unlockRemark ?? '',
        unlockCreateTime: unlockCreateTime ?? '',
      })
    },
    // Overrides the flow of the lock, which the spread would otherwise pass on as if it were that
    // of the unlocking. Without an entry these fields are undefined.
    flowOf(lock) {
      const { flowStatus, unlockCreateById, unlockTaskHandledById, unlockProcessInstanceId } = lock.certificateLockApplyDetailDtoList?.[0] ?? {}
      return { ...lock, flowStatus, createById: unlockCreateById, taskHandledById: unlockTaskHandledById, processInstanceId: unlockProcessInstanceId }
    },
    panel,
    statusKey: false,
    // Sends only the unlocking, not the lock around it. Submitting makes `unlockStatus` 1 and
    // takes `processParam` along; saving makes it 0 and leaves that undefined.
    body: ({ certificateId, fileInfoList, id, unlockProcessInstanceId, unlockRemark, unlockTaskHandledById, unlockTime, processParam }, { submits }) => ({
      ...{ certificateId, fileInfoList, id, unlockProcessInstanceId, unlockRemark, unlockTaskHandledById, unlockTime },
      unlockStatus: Number(submits),
      processParam: submits ? processParam : undefined,
    }),
    // A reply without an id keeps the one known so far, so a later save still refers to the same
    // application.
    async send(body) {
      const reply = await post<{ id?: string } | undefined>(save, body)
      savedId = reply.data?.id ?? savedId
      return reply
    },
  }
}
