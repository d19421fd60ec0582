import { computed, shallowRef, watch, watchEffect, type Ref } from 'vue'
import { api, assign, post, type Mode } from '@/app'
import type { RecordForm } from '@/form/recordForm'
import { addsIssued, applied, dropsIssued, entersIssued, sumsWith, type Invoicing, type Sums } from './invoicing'

/** Keeps an application's share and sums in step with its contract and its invoices. */
export function useAmounts({ record, handleQuery, propose }: RecordForm<Invoicing>, mode: Ref<Mode>) {
  /** What the sums are for; nothing where they are settled, or say nothing. */
  const contract = computed(() => {
    const { companyId, engineeringId, contractId, contractAmount, flowStatus, endStatus, isRedChongInvoice } = record.value
    const isSettled = flowStatus === 'over' && endStatus !== '0'
    const isAsked = !isSettled && companyId && engineeringId && (isRedChongInvoice === '0' || entersIssued(record.value, mode.value))
    return isAsked ? JSON.stringify([companyId, engineeringId, contractId, contractAmount, isRedChongInvoice]) : ''
  })

  const known = shallowRef<{ contract: string; sums: Sums }>()
  // Others invoice the same contract meanwhile: with each amount that is entered, the sums are asked for again.
  watch(
    [contract, () => record.value.detailList?.map(({ totalPriceTax }) => totalPriceTax).join()],
    async ([asked]) => {
      if (!asked) return
      const { companyId, engineeringId, contractAmount } = record.value
      const { data } = await post<Sums | undefined>(api.invoiceManagement_queryInvoiceAmount, { companyId, engineeringId, contractAmount })
      if (asked === contract.value) known.value = { contract: asked, sums: data ?? {} }
    },
    { immediate: true },
  )
  watchEffect(() => {
    const { contractAmount, detailList } = record.value
    const sent = dropsIssued(record.value, handleQuery.auditStatus) ? [] : detailList
    if (contract.value && known.value?.contract === contract.value) {
      const sums = sumsWith(known.value.sums, contractAmount, addsIssued(record.value, mode.value) ? (sent ?? []) : undefined)
      assign(record.value, sums)
      propose(...Object.keys(sums))
    }
  })
  watchEffect(() => {
    if (['add', 'edit'].includes(mode.value)) record.value.applyAmountCompareContract = record.value.isRedChongInvoice === '0' ? applied(record.value) : null
  })
}
