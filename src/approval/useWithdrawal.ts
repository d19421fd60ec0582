import { reactive } from 'vue'
import type { CancelRequest, Ports } from './ports'
import type { FooterInputs, HandleQuery } from './types'

/** Cancelling a flow, and taking one's own last step back. */
export function useWithdrawal(state: HandleQuery, inputs: FooterInputs, ports: Ports, withdrawn?: (goNext: boolean) => unknown) {
  const { api } = ports
  /** Asks why a flow is cancelled. */
  const reasonSheet = reactive({ open: false, reason: '', request: {} as CancelRequest })

  function withdraw(key: 'cancel' | 'revoke') {
    const { instanceId, businessId, formCode } = state
    const process = { processInstanceId: instanceId, businessId, businessCode: formCode }
    if (key === 'revoke') return send('撤回', () => api.revoke(process))
    return inputs.cancelObj?.isCancel ? cancelFromSource(inputs.cancelObj) : send('撤销', () => api.cancel(process))
  }

  /** The flow came from another record, whose rules say how it is cancelled. */
  async function cancelFromSource({ preBusinessId, preBusinessCode, method }: NonNullable<FooterInputs['cancelObj']>) {
    const request = { preBusinessId, preBusinessCode, businessCode: state.formCode, businessId: state.businessId }
    const rules = await api.cancelRules(request)
    if (!rules) return
    const { allowCancel, allowApprove, allowCause } = rules
    if (allowCancel !== '1') return ports.refuse('该流程不允许撤销，请联系管理员！')
    if (allowApprove === '1') return ports.openCancelPage({ ...request, isProcess: allowApprove, type: 'add', method })
    if (allowCause === '1') return void Object.assign(reasonSheet, { open: true, reason: '', request })
    return send('撤销', () => api.requestCancel({ ...request, isProcess: '0' }))
  }

  async function sendReason() {
    const { reason, request } = reasonSheet
    if (!reason) ports.refuse('请填写撤销原因')
    await send('撤销', async () => {
      await api.requestCancel({ ...request, reason, isProcess: '0', status: '1' })
      reasonSheet.open = false
    })
  }

  /** Who only wants to correct his record takes the one for the other. */
  function consequence() {
    const offersRevoke = inputs.isRevoke ?? state.revokeVisible
    return `撤销后流程就此结束，不能恢复。${offersRevoke ? '\n如需修改，请用“撤回”。' : ''}`
  }

  /** The form is busy until its page has left. */
  async function send(word: '撤销' | '撤回', request: () => Promise<unknown>) {
    const choice = await ports.confirm(`确认${word}吗？`, word === '撤销' ? consequence() : undefined)
    if (!choice) return
    state.loading = true
    try {
      await request()
    } catch (error) {
      state.loading = false
      throw error
    }
    ports.toast(`${word}成功`, { icon: 'success', duration: 1000 })
    withdrawn?.(choice.goNext)
  }

  return { withdraw, reasonSheet, sendReason }
}
