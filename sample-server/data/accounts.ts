/*
 * Holds the sample bank accounts and tills, and finds the account for a name. accountOf looks
 * through the group's own accounts first, then the table of other parties, and makes up a number
 * for a person if neither has the name. Both lookups need the exact name.
 */
import { department, people, person } from './people'

/**
 * The account type decides three things together: only a 银行账户 gets a bank and a number, and its
 * accountTypeId is 1 instead of 0. The place goes into the id and the number, so it has to be
 * unique, and a single digit to keep their length.
 */
const own = (place: number, accountName: string, accountTypeName: string, balanceMoney: number, company = '第一工程公司') => ({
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

/** The group's own accounts. */
export const ownAccounts = [
  own(1, '示例建设集团基本户', '银行账户', 12_345_678.9),
  own(2, '第一工程公司一般户', '银行账户', 860_000),
  own(3, '云湖花园项目备用金', '现金账户', 0),
  own(4, '第二工程公司一般户', '银行账户', 1_280_000, '第二工程公司'),
  own(5, '第二工程公司备用金', '现金账户', 20_000, '第二工程公司'),
]

/** Those of the firms and offices that the group pays, or is paid by. */
const others: Record<string, [bank: string, bankAccounts: string]> = {
  示例建设集团有限公司: ['中国工商银行杭州西湖支行', '1202020019900066666'],
  恒远建材有限公司: ['中国农业银行杭州余杭支行', '19085101040012345'],
  杭州众诚劳务有限公司: ['中国工商银行杭州萧山支行', '1202090109800123456'],
  宁波力行劳务有限公司: ['宁波银行江北支行', '40010122000456789'],
  恒通机电安装有限公司: ['中国农业银行杭州滨江支行', '19085101040077777'],
  宁波港城机械租赁有限公司: ['中国银行宁波北仑支行', '350658330118'],
  东阳众创装饰工程有限公司: ['中国农业银行东阳横店支行', '19640101040056789'],
  杭州绿源再生资源回收有限公司: ['杭州联合银行三墩支行', '201000155550321'],
  杭州云湖置业有限公司: ['中国工商银行杭州西湖支行', '1202020019900088888'],
  杭州锦绣城市开发有限公司: ['中国农业银行杭州萧山支行', '19080101040033333'],
  杭州市滨江区城市建设投资有限公司: ['杭州银行滨江支行', '3301040160000222222'],
  宁波高新区产业发展集团有限公司: ['中国建设银行宁波高新区支行', '33150198513600001111'],
  绍兴市人民医院: ['中国工商银行绍兴越城支行', '1211012009200055555'],
  义乌市国际陆港集团有限公司: ['中国银行义乌分行', '350661020222'],
  东阳市横店影视文化发展有限公司: ['中国工商银行东阳横店支行', '1208012309200056789'],
  兰溪市教育局: ['中国农业银行兰溪支行', '19660101040001234'],
  金华卓越建设管理有限公司: ['中国工商银行金华婺城支行', '1208011009200031415'],
  国家税务总局东阳市税务局: ['国家金库东阳市支库', '110800000003278301'],
  国家税务总局杭州市西湖区税务局: ['国家金库杭州市西湖区支库', '110600000003271001'],
  杭州西溪商务楼宇管理有限公司: ['招商银行杭州分行', '571905566710201'],
  中国建设银行杭州西湖支行: ['中国建设银行杭州西湖支行', '33001616135059990001'],
  杭州市西湖区农民工工资保证金专户: ['杭州银行西湖支行', '3301040160000998877'],
  国网浙江省电力有限公司杭州供电公司: ['中国工商银行杭州分行', '1202021109900013579'],
  浙江省建筑业行业协会: ['中国银行浙江省分行', '361058332211'],
  浙江省直单位住房公积金管理中心: ['中国建设银行浙江省分行', '33001616135050000606'],
}

/** Where a firm, an office or a person is paid. Tills have neither a bank nor a number. */
export function accountOf(accountName: string): { accountName: string; bank: string; bankAccounts: string } {
  const account = ownAccounts.find((each) => each.accountName === accountName)
  // Picks out the three fields, so the balance and the ids stay behind.
  if (account) return { accountName, bank: account.bank, bankAccounts: account.bankAccounts }
  // The position in people makes each person's number: index 12 gives one that ends in 80012.
  // Putting somebody in the middle of that list therefore changes the numbers of all who follow.
  const [bank, bankAccounts] = others[accountName] ?? ['中国农业银行杭州余杭支行', `62284803221567${80_000 + people.indexOf(person(accountName))}`]
  return { accountName, bank, bankAccounts }
}
