import * as api from '@/api'
import { contracts } from '../data/contracts'
import { area, department, records } from '../kit'

const account = (place: number, accountName: string, accountTypeName: string, balanceMoney: number, company = '第一工程公司') => ({
  stockId: `68000000000000000${place}`,
  accountName,
  accountTypeName,
  bank: accountTypeName === '银行账户' ? '中国建设银行杭州西湖支行' : '',
  bankAccounts: accountTypeName === '银行账户' ? `330016161350530${place}8888` : '',
  balanceMoney,
  status: '1',
  stopStatus: '0',
  // What pickers filter by.
  accountTypeId: accountTypeName === '银行账户' ? '1' : '0',
  subordinateUnitId: department(company).deptId,
  companyId: department(company).deptId,
})

const accounts = [
  account(1, '示例建设集团基本户', '银行账户', 12_345_678.9),
  account(2, '第一工程公司一般户', '银行账户', 860_000),
  account(3, '云湖花园项目备用金', '现金账户', 0),
  account(4, '第二工程公司一般户', '银行账户', 1_280_000, '第二工程公司'),
  account(5, '第二工程公司备用金', '现金账户', 20_000, '第二工程公司'),
]

export default area(
  records({ list: api.listContractCode, id: 'contractManagementId', rows: contracts }),
  records({ list: [api.listFCapitalStockChoose, api.fCapitalStock_listFCapitalStock], id: 'stockId', rows: accounts }),
)
