/*
 * Serves two plain lists to choose from: contracts, and the group's own accounts, which answer
 * under two paths.
 */
import * as api from '@/api'
import { ownAccounts } from '../data/accounts'
import { contracts } from '../data/contracts'
import { area, records } from '../kit'

export default area(
  records({ list: api.listContractCode, id: 'contractManagementId', rows: contracts }),
  records({ list: [api.listFCapitalStockChoose, api.fCapitalStock_listFCapitalStock], id: 'stockId', rows: ownAccounts }),
)
