import * as api from '@/api'
import { secondTierContracts } from '../data/contracts'
import { secondTierProjects } from '../data/secondaryProjects'
import { area, matches, page, records, sent, type Body } from '../kit'

const rows: Body[] = secondTierProjects.map((each) => sent(each, '戚经纬', 2))

const secondTier = records({
  list: api.sProjectRecord_page,
  detail: [api.sProjectRecord_detail, api.sProjectRecord_profitWaitDetail],
  save: [api.sProjectRecord_insertUpdate, api.sProjectRecord_updateProfit],
  remove: api.sProjectRecord_delete,
  flowCode: 's_project_record',
  title: ({ projectName }) => `工程备案：${projectName}`,
  view: ({ endStatus, listEndStatus }) => ({ listEndStatus: listEndStatus ?? endStatus }),
  rows,
})

const save = secondTier[api.sProjectRecord_insertUpdate]!

export default area(secondTier, {
  /** An approved project goes into a new flow only for its profit. */
  [api.sProjectRecord_insertUpdate]: (body, call) =>
    save(body.processParam?.processHandlerParams && body.flowStatus === 'over' ? { ...body, processParam: undefined } : body, call),
  [api.sProjectRecord_selectPage]: ({ companyId, projectId, isBindContract, ...body }) =>
    page(
      rows.filter(
        (each) =>
          each.endStatus === '1' &&
          (!companyId || each.companyId === companyId) &&
          (!projectId || each.id === projectId) &&
          (!isBindContract || each.contractCode) &&
          matches(each, body.vagueSearch),
      ),
      body,
    ),
  [api.sProjectRecord_cancel]: ({ id }) =>
    void Object.assign(
      rows.find((each) => each.id === id)!,
      { listEndStatus: '4' },
    ),
  [api.secondary_contractManagement_listContractCode]: ({ partyId, projectId, ...body }) =>
    page(
      rows
        .filter((each) => each.id === projectId && each.companyId === partyId && each.contractCode)
        .flatMap((each) => [
          contractOf(each),
          { ...contractOf(each), contractManagementId: `${each.contractId}9`, contractCode: `${each.contractCode}-补1`, contractAmount: 0 },
        ])
        .filter((each) => matches(each, body.vagueSearch)),
      body,
    ),
  [api.secondary_contractManagement_getInfoByContractCode]: ({ contractCode }) => {
    const found = rows.find((each) => each.projectCode === contractCode || each.contractCode === contractCode)
    return found?.contractCode ? contractOf(found) : secondTierContracts.find((each) => each.contractCode === contractCode)
  },
})

const contractOf = ({ contractId, contractCode, contractAmount, projectName, companyName, secondaryRegistrationBilling }: Body) => ({
  contractManagementId: contractId,
  contractCode,
  contractName: `${projectName}工程施工总承包合同`,
  firstPartyName: secondaryRegistrationBilling?.invoiceName ?? '浦江县水晶产业投资有限公司',
  secondPartyNameOtherName: `示例建设集团${companyName}`,
  contractAmount,
  secondaryRegistrationBilling,
})
