/*
 * Puts together the bill that a new form starts from: the user's name, the present time, the first
 * of the accounts given and empty lists. Whatever waits in the store is spread in last, so its
 * rows replace an empty list, and only then does count get the whole bill. Taking the rows empties
 * the store, so the next new bill starts without them.
 */
import { currentTime, getDataDictList, store } from '@/app'
import { count, isTravel, type Bill, type Expense } from './bill'
import type { Account } from './choices'
import { settled, type Trip } from './trips'

export const accountFields = ({ collectMember, collectAccount, collectBank }: Partial<Account> = {}) => ({
  receiptAccountName: collectMember,
  receiptAccount: collectAccount,
  receiptAccountBank: collectBank,
})

/** What the assistant has read from receipts: it waits in the store for the next new bill. */
interface Recognised {
  billTypeCode?: Bill['billTypeCode']
  reimDetailList?: (Expense | Trip)[]
}

async function takeRecognised(): Promise<Partial<Bill>> {
  const { billTypeCode, reimDetailList = [] } = (store.AIContent.costReimMgt ?? {}) as Recognised
  if (!billTypeCode) return {}
  // Its name goes out with the bill.
  const types = await getDataDictList('bill_type')
  // Cleared only once the dictionary has come: if that call throws, the rows still wait for
  // another try.
  store.AIContent.costReimMgt = null
  // Rows after the eighth are dropped, as the store no longer has them.
  const rows = reimDetailList.slice(0, 8)
  return {
    billTypeCode,
    billType: types.find(({ serialNumber }) => serialNumber === billTypeCode)?.dictName,
    ...(isTravel({ billTypeCode })
      ? { reimBusinessTripList: (rows as Trip[]).map(settled) }
      : { reimDetailList: (rows as Expense[]).map(({ content, amount }) => ({ content, amount, fileNum: null })) }),
  }
}

export async function newBill([account]: readonly Account[] = []) {
  const { nickName, userInfo: { deptId, deptName, deptIdList } = {} } = store.user
  return count({
    createBy: nickName,
    dataDate: currentTime(),
    ...(deptIdList?.length === 1 && { deptId, deptName }),
    ...accountFields(account),
    reimDetailList: [],
    reimBusinessTripList: [],
    reimLoanList: [],
    fileInfoList: [],
    obtainInvoiceWriteOffList: [],
    ...(await takeRecognised()),
  } as Partial<Bill> as Bill)
}
