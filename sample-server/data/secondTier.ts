import { day } from '../basics'
import { invoiceNumber, serial, taxed, totalOf } from './money'
import { secondTierProjects } from './secondaryProjects'

/** What records of second-tier projects say about their project. Some call it engineering. */
const projectAt = (place: number, riskInfoList: object[] = []) => {
  const { id, projectName, projectFullName, projectCode, projectAddress, companyId, companyName } = secondTierProjects[place]!
  return {
    ...{ companyId, companyName, projectId: id, projectName, projectCode },
    engineeringId: id,
    engineeringName: projectName,
    engineeringFullName: projectFullName,
    engineeringCode: projectCode,
    engineeringAddress: projectAddress,
    riskInfoList,
  }
}

export const park = projectAt(0)
export const store = projectAt(1, [{ isClose: '1', level: '2', levelName: '一般风险', riskReason: '累计付款比例接近合同约定上限' }])

/** The contract with a project's client. */
export function clientContractOf({ projectId }: typeof park) {
  const { contractId, contractCode, contractAmount, customerCode, secondaryRegistrationBilling } = secondTierProjects.find(({ id }) => id === projectId)!
  return { contractId, contractCode, contractAmount, customerCode, customerName: secondaryRegistrationBilling!.invoiceName }
}

/** What it needs to invoice in another district. */
export const economicCertificate = { economicCertificatesCode: serial('KQ'), endDate: day(90) }

/** What has been invoiced for the park. Its client pays invoice by invoice, the first two so far. */
export const parkInvoices = [1_800_000, 1_200_000, 800_000, 1_200_000].map((amount) => ({ invoiceNumber: invoiceNumber(), ...taxed(amount) }))
export const parkInvoiced = totalOf(parkInvoices, 'totalPriceTax')
export const collected: Record<string, number> = { [park.projectId]: totalOf(parkInvoices.slice(0, 2), 'totalPriceTax'), [store.projectId]: 40_000 }
