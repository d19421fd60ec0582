import { api } from '@/app'

/** Has `SelectFund` offer the company's accounts that are in use. */
export const fundAccounts = (title: string) =>
  ({
    title,
    moneyDisplay: true,
    api: api.fCapitalStock_listFCapitalStock,
    param: { status: '1', stopStatus: '0' },
  }) as const
