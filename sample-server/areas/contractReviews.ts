/*
 * Serves contracts under review and corrections of a contract's name, each for the group's own
 * contracts and for the secondary ones. A record goes through two flows in turn, which `twoFlows`
 * defines: a legal review, then the steps for signing. Its `changed` hook starts the second flow
 * when the first has ended with '1', and afterwards copies the phase of the waiting step into
 * `flowStatus2`. Contracts that are already signed are added with their final state and no flow.
 */
import * as api from '@/api'
import { clientContracts, contracts, groupContracts, secondTierContracts, supplements } from '../data/contracts'
import { personById } from '../data/people'
import { processesOf, startProcess, waitingTasks } from '../flow/engine'
import { approval, area, by, defineFlow, flowOf, records, sent, workday, type Body } from '../kit'
import type { RecordType } from '../records'

/**
 * The phase of this step and of the next is what shows up in `flowStatus2` while the step waits.
 */
const seal = approval('合同盖章', by.people('严文秘'), { phase: 'seal' })
const archive = approval('合同归档', by.people('严文秘'), { phase: 'archive' })

/** A review and, once that is over, a flow of its own whose phase is `flowStatus2`. */
function twoFlows(code: string, name: string, ...signing: (typeof seal)[]): Pick<RecordType, 'flowCode' | 'title' | 'changed'> {
  defineFlow(`${code}_1`, { name: `${name}评审`, nodes: [approval('法务审批', by.people('周明远'))] })
  // `archive` is used by four flows and `seal` by two, so each flow gets node objects of its own.
  // The copy is shallow: `props` is still shared.
  defineFlow(`${code}_2`, { name: `${name}签订`, nodes: signing.map((node) => ({ ...node })) })
  const title = ({ contractName }: Body) => `${name}：${contractName}`
  // Expects the review before the signing among the record's processes. Testing for the signing
  // first keeps a later change from starting it a second time.
  function changed(record: Body) {
    const [review, signing] = processesOf(record)
    if (signing) {
      // While the seal is awaited this gives 'seal', then 'archive', and 'over' once no task
      // waits. A step without a phase gives 'start'.
      const [task] = waitingTasks(signing)
      Object.assign(record, { flowStatus: 'over', flowStatus2: task ? (task.node.props.phase ?? 'start') : 'over' })
    } else if (review?.endStatus === '1') {
      // The second process keeps the `businessId` of the first and gets the same hook, so its own
      // steps go on updating the record.
      const initiator = personById(record.createById)!
      startProcess({ flow: flowOf(`${code}_2`), title: title(record), businessId: review.businessId, record, initiator, changed })
    }
  }
  return { flowCode: () => `${code}_1`, title, changed }
}

const signed = { flowStatus: 'over', flowStatus2: 'over', endStatus: '1', status: 1 }

/** Some that are reviewed, the second already waiting for its seal, and all that other records name. */
const rowsOf = (agreed: Body[], ...reviewed: string[]) => [
  ...reviewed.map((contractName, place) => {
    // The id is dropped because the same contract is listed again below under it. There must be at
    // least as many contracts as reviewed names.
    const { contractManagementId: _, ...contract } = agreed[place]
    const dates = { contractDraftDate: workday(-3), contractPlanSigningDate: workday(10), signDate: '' }
    // Nothing has been paid for it yet that could be too much.
    return sent({ ...contract, ...dates, contractName, contractCode: '', signatureFileInfoList: [], riskInfoList: [] }, '李建军', place)
  }),
  ...agreed.map((contract, place) => ({ ...contract, ...signed, createTime: `${contract.contractDraftDate} 10:${place + 10}:24` })),
]
/** A correction of a contract's name, which waits for the archive. */
const correctionOf = (contract: Body) =>
  sent({ ...contract, contractName: `${contract.contractName}（修正）`, signDate: '', modifiedFieldName: 'contractName' }, '李建军', 1)

/**
 * A review needs the seal and the archive; a correction, built below, needs the archive alone and
 * has an id field of its own.
 */
const reviews = (detail: RecordType['detail'], save: RecordType['save'], code: string, rows: Body[]) =>
  records({ detail, save, id: 'contractManagementId', ...twoFlows(code, '合同', seal, archive), rows })
const corrections = (detail: RecordType['detail'], save: RecordType['save'], code: string, contract: Body) =>
  records({ detail, save, id: 'contractManagementHistoryId', ...twoFlows(code, '合同修正', archive), rows: [correctionOf(contract)] })

/**
 * `rowsOf` has covered `contracts` already, so the slice adds what follows them in
 * `groupContracts`. That holds as long as `groupContracts` begins with `contracts`.
 */
export default area(
  reviews(api.getContractManagement, api.addContractManagement, 'vora_contract_management', [
    ...rowsOf(contracts, '云湖花园外墙涂料分包合同', '云湖花园一期钢筋绑扎补充班组合同'),
    ...[...supplements, ...groupContracts.slice(contracts.length)].map((contract) => ({ ...contract, ...signed })),
  ]),
  corrections(api.history_getContractManagementHistory, api.history_addContractManagement, 'vora_contract_management_history', contracts[0]),
  reviews(
    api.getSecondaryContractManagement,
    api.addSecondaryContractManagement,
    's_contract_management',
    rowsOf([...secondTierContracts, ...clientContracts], '影视产业园消防工程合同', '商贸仓储中心钢结构合同'),
  ),
  corrections(
    api.contractManagement_history_getContractManagement,
    api.contractManagement_history_addContractManagement,
    's_contract_management_history',
    secondTierContracts[0],
  ),
  {
    // A code that no group contract has gives undefined.
    [api.voraContractManagement_getInfoByContractCode]: ({ contractCode }) => groupContracts.find((contract) => contract.contractCode === contractCode),
  },
)
