/*
 * Builds the options with which a select lists a company's accounts, shows each as a card and
 * knows it by its `stockId`.
 */
import * as api from '@/api'
import { post } from '@/common/request'
import { cardLayout } from '../KCard/cardLayout'
import type { RichSelectOptions } from '../KRichSelect/KRichSelect.vue'
import type { FundAccount } from './SelectFund.vue'

const layout = cardLayout<FundAccount>({
  header: { textProp: 'accountName' },
  content: {
    list: [
      { label: '开户行', valueProp: 'bank' },
      { label: '开户行账号', valueProp: 'bankAccounts' },
    ],
  },
})

/** Has `KRichSelect` offer the accounts of the record's company. */
export const companyAccounts = ({ companyId }: { companyId?: string | null }): RichSelectOptions<FundAccount> => ({
  title: '选择账户',
  height: '70vh',
  // Asks with the `companyId` that the options were built with, so another company needs new
  // options.
  list: () => post(api.listFCapitalStockChoose, { noPage: true, companyId }),
  layout,
  selectKey: 'stockId',
})
