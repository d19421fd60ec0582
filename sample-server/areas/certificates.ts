/*
 * Provides applications to lock a builder's certificates for a project and to unlock them again,
 * for two tiers of projects. `certificates` runs once per tier with that tier's paths and flow
 * codes, and builds one set of records for locks and one for unlocks. As both sets answer to the
 * same detail path, it puts a handler of its own over theirs to pick the right one.
 */
import type { ApiPath } from '@/common/request'
import * as api from '@/api'
import { secondTierProjects } from '../data/secondaryProjects'
import { approval, area, by, day, paper, person, projects, records, sent, workday, type Area, type Body } from '../kit'

/**
 * Taken from the person's id, so a certificate number stays the same however often a view rebuilds
 * it.
 */
const numberOf = (nickName: string) => person(nickName).personId.slice(-5)
const builderOf = (nickName: string) => ({
  certificateId: '691000000000000001',
  certificateType: '一级建造师注册证书',
  certificateNumber: `浙13320202021${numberOf(nickName)}`,
  professional: '建筑工程',
  effectiveType: '0',
  effectiveDate: `${day(400)} 00:00:00`,
})
const safetyOf = (nickName: string) => ({
  certificateId: '691000000000000002',
  certificateType: '安全生产考核合格证书',
  certificateNumber: `浙建安B（2021）00${numberOf(nickName)}`,
  professional: '项目负责人',
  effectiveType: '1',
  effectiveDate: '',
})

/** A builder's certificates are locked for one project at a time. */
const lockFor = (project: Body, nickName: string) => ({
  ...project,
  nickName,
  idCard: `33010619850615${numberOf(nickName).slice(-3)}1`,
  attributionStatus: '1',
  lockArea: /^.*?市/.exec(project.projectAddress)![0],
  lockTime: day(-30),
  lockCreateByName: '金证齐',
  deptName: '证照部',
  lockCreateTime: `${day(-31)} 09:12:00`,
  lockRemark: '',
  fileInfoList: [paper('中标通知书')],
})

const flow = (name: string) => ({ name, nodes: [approval('行政总监审批', by.people('曹行简'))] })
const title =
  (about: string) =>
  ({ nickName, projectName }: Body) =>
    `${about}：${projectName}，${nickName}`

/** The applications of a tier, to lock and to unlock. One endpoint reads both. */
function certificates(detail: ApiPath, [lock, unlock]: ApiPath[], [lockCode, unlockCode]: string[], project: Body, builders: string[]): Area {
  // The first builder has a lock under way; the second is locked already and has an unlock under
  // way.
  const [locked = '', released = ''] = builders
  const locks = records({
    detail,
    save: lock,
    flowCode: lockCode,
    flow: flow('证件锁定'),
    title: title('证件锁定'),
    // The phase is split into two flags, `lockStatus` and `lockEndStatus`: 'start' gives '0' and
    // '0', 'over' gives '1' and '1', and a phase in between gives '1' and '0'.
    view: (record) => ({
      certificateLockApplyDetailDtoList: [builderOf(record.nickName), safetyOf(record.nickName)],
      lockStatus: record.flowStatus === 'start' ? '0' : '1',
      lockEndStatus: record.flowStatus === 'over' ? '1' : '0',
      lockCreateById: record.createById,
      lockTaskHandledById: record.taskHandledById,
      lockProcessInstanceId: record.processInstanceId,
    }),
    rows: [sent({ ...lockFor(project, locked), lockTime: day(1), lockCreateTime: `${day(-1)} 09:12:00`, createTime: `${day(-1)} 09:12:00` }, '金证齐')],
  })
  const unlocks = records({
    detail,
    save: unlock,
    flowCode: unlockCode,
    flow: flow('证件解锁'),
    title: title('证件解锁'),
    // The outer `flowStatus` is fixed to 'over' and stands for the lock, while the phase of the
    // unlock itself goes into the single list entry.
    view: ({ nickName, flowStatus, createById, taskHandledById, processInstanceId, unlockTime, unlockRemark, createTime }) => ({
      flowStatus: 'over',
      certificateLockApplyDetailDtoList: [
        {
          ...builderOf(nickName),
          flowStatus,
          unlockCreateById: createById,
          unlockTaskHandledById: taskHandledById,
          unlockProcessInstanceId: processInstanceId,
          unlockTime,
          unlockRemark,
          unlockCreateTime: createTime,
        },
      ],
    }),
    rows: [
      { ...lockFor(project, released), id: '692000000000000001', createBy: '金证齐', fileInfoList: [] },
      sent({ ...lockFor(project, released), fileInfoList: [paper('调岗通知')], unlockTime: workday(2), unlockRemark: '人员调岗，证件改锁其他项目' }, '金证齐'),
    ],
  })
  // Both spreads bring a handler for `detail`, so the combined one has to come after them to take
  // effect.
  return {
    ...locks,
    ...unlocks,
    // The comparison is strict: the number 1 reads a lock by `certificateLockApplyId`, and other
    // values read an unlock by `certificateLockApplyDetailId`.
    [detail]: ({ dataType, certificateLockApplyId, certificateLockApplyDetailId }: Body, call: never) =>
      dataType === 1 ? locks[detail]!({ id: certificateLockApplyId }, call) : unlocks[detail]!({ id: certificateLockApplyDetailId }, call),
  }
}

const [{ engineeringId, engineeringName, engineeringFullName, engineeringCode, engineeringAddress }] = projects as [(typeof projects)[0]]
/**
 * The address has to contain 市, since `lockFor` cuts it after the first one and throws if there is
 * none. An address beginning 浙江省杭州市西湖区 gives the area 浙江省杭州市.
 */
const own = { projectId: engineeringId, projectName: engineeringName, engineeringFullName, projectCode: engineeringCode, projectAddress: engineeringAddress }
const { id: projectId, projectName, projectCode, projectAddress } = secondTierProjects[0]!

export default area(
  certificates(api.certLock_detail, [api.certLock_add_lock, api.certLock_add_unlock], ['m_certificate_lock_apply', 'm_certificate_lock_apply_detail'], own, [
    '喻一帆',
    '苏大力',
  ]),
  certificates(
    api.certificateLockApplyGetApplyInfo,
    [api.certificateLockApplySaveOrUpdate, api.certificateLockApplyUnlockApply],
    ['s_certificate_lock_apply', 's_certificate_lock_apply_detail'],
    { projectId, projectName, projectCode, projectAddress },
    ['昌二进', '彭江涛'],
  ),
)
