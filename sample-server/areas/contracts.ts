import * as api from '@/api'
import { area, projects, records } from '../kit'

const contracts = projects.flatMap(({ engineeringId, engineeringName }, place) =>
  [
    ['劳务分包合同', '杭州众诚劳务有限公司'],
    ['钢筋工程分包合同', '宁波力行劳务有限公司'],
    ['机电安装分包合同', '恒通机电安装有限公司'],
  ].map(([name, secondPartyName], index) => ({
    contractManagementId: `67000000000000${place + 1}0${index + 1}`,
    contractCode: `HT-2024-${place + 1}0${index + 1}`,
    contractName: `${engineeringName}${name}`,
    secondPartyName,
    projectId: engineeringId,
    contractAmount: 1_250_000.5 * (index + 1),
    // One contract of each colour.
    riskInfoList: index
      ? [{ isClose: '1', level: String(index), levelName: index === 1 ? '重大风险' : '一般风险', riskReason: '分包单位付款比例超过合同约定' }]
      : [],
  })),
)

const account = (place: number, accountName: string, accountTypeName: string, balanceMoney: number) => ({
  stockId: `68000000000000000${place}`,
  accountName,
  accountTypeName,
  bank: accountTypeName === '银行账户' ? '中国建设银行杭州西湖支行' : '',
  bankAccounts: accountTypeName === '银行账户' ? `330016161350530${place}8888` : '',
  balanceMoney,
  status: '1',
  stopStatus: '0',
})

const accounts = [
  account(1, '示例建设集团基本户', '银行账户', 12_345_678.9),
  account(2, '第一工程公司一般户', '银行账户', 860_000),
  account(3, '云湖花园项目备用金', '现金账户', 0),
]

export default area(
  records({ list: api.listContractCode, id: 'contractManagementId', rows: contracts }),
  records({ list: [api.listFCapitalStockChoose, api.fCapitalStock_listFCapitalStock], id: 'stockId', rows: accounts }),
)
