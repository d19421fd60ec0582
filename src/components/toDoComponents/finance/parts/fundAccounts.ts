import { api } from '@/app'

/** Has `SelectFund` offer the company's accounts that are in use: all of them, or those of a unit or a kind. */
export const fundAccounts = (title: string, filter?: object) =>
  ({
    title,
    moneyDisplay: true,
    api: api.fCapitalStock_listFCapitalStock,
    param: { status: '1', stopStatus: '0', ...filter },
  }) as const
