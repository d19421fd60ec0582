import { computed, nextTick, reactive } from 'vue'
import { footerView, newActionTable, noAction, rowFor, type FooterButton } from './core/actions'
import { buildParams } from './core/bodies'
import { missingApprover, missingDetail, missingValue } from './core/checks'
import { isDetail } from './core/values'
import { appPorts, type Ports } from './ports'
import type { ActionKey, ActionRow, FlowRecord, FooterInputs, HandleQuery, Person, ProcessBody } from './types'
import { useUrge } from './useUrge'
import { renewWay } from './useWay'
import { useWithdrawal } from './useWithdrawal'

type CheckedForm = NonNullable<FooterInputs['formDom']>

export interface FooterEvents {
  save?(status: 0): unknown
  /** Sends the record. When the promise fails, the footer takes the chosen action back. */
  submit?(status: 1, body?: ProcessBody): unknown
  /** The flow has been cancelled or revoked: the page may leave once the user has read of it. */
  success?(goNext: boolean): unknown
  successUrge?(): unknown
}

/**
 * What a record is sent with by the choices in the approval state; without somebody whom the flow needs it is refused.
 * Forms that send several records at once ask for each.
 */
export function paramsFor(state: HandleQuery, record: FlowRecord, ports: Ports = appPorts, table: readonly ActionRow[] = newActionTable()) {
  const body = buildParams(state, record, ports.user().deptId, table)
  return typeof body === 'string' ? ports.refuse(body) : body
}

/**
 * The actions of an approval form: which are offered, what each still needs, and the body that the form sends.
 * It shares `state` with the panel; `inputs` are the footer's props.
 */
export function useApprovalFooter(state: HandleQuery, inputs: FooterInputs, events: FooterEvents, ports: Ports = appPorts) {
  const radioList = reactive(newActionTable())
  const view = computed(() => footerView(state, inputs, radioList))
  const urge = useUrge(state, ports, events.successUrge)
  const withdrawal = useWithdrawal(state, inputs, ports, events.success)

  /** Where the user completes an action. */
  const sheet = reactive({
    open: false,
    title: '',
    /** Nothing for a plain submit. */
    action: '' as ActionKey | '',
    /** People who had the node together that the record returns to: some of them get it back. */
    candidates: [] as { id: string; name: string }[],
  })

  /** Agreeing is also what a plain submit does. */
  const isAgreeing = () => ['agree', ''].includes(sheet.action)
  const needsFiles = computed(() => (inputs.isFiles === 'agree' ? isAgreeing() : Boolean(inputs.isFiles)))

  function press(button: FooterButton) {
    switch (button.key) {
      case 'save':
        return save()
      case 'submit':
        return submit()
      case 'urge':
        return button.disabled ? undefined : urge.open()
      case 'cancel':
      case 'revoke':
        return withdrawal.withdraw(button.key)
      default:
        return prepare(button)
    }
  }

  /** The form may still be drawing what the user has just changed. */
  async function endTyping() {
    ports.endTyping()
    await nextTick()
  }

  async function save() {
    await endTyping()
    if (!inputs.saveDisabled) return events.save?.(0)
    const { saveDisabledTips = '页面有逻辑未处理完，请稍等' } = inputs
    if (saveDisabledTips) ports.toast(saveDisabledTips)
  }

  async function submit() {
    await takeChanges()
    // What was changed last may call for a flow that can't be started. The panel has told the user.
    if (state.hiddenSubmit) return
    if (!state.formCode || inputs.submitNoRulesFlow) {
      await checkForm()
      return send()
    }
    await checkApproval()
    if (state.nodeId && state.nodeId !== 'root') return openSheet('提交')
    return send(getParams())
  }

  async function takeChanges() {
    await endTyping()
    await renewWay(state)
  }

  async function prepare({ key, label }: FooterButton) {
    const { prop, value, label: result } = rowFor(radioList, key)
    // Another action isn't held up by the way of the first.
    if (state.auditStatus && state.auditStatus !== value) Object.assign(state, noAction())
    await takeChanges()
    if (prop === 'agree') await checkApproval()
    Object.assign(state, noAction(), { auditStatus: value, auditResult: result })
    openSheet(label, prop, prop === 'agree' ? inputs.opinion || result : prop === 'refuse' ? result : '')
    // The first to approve can only return it to its initiator.
    if (prop === 'recall' && state.returnNodeList.length === 1) returnTo(state.returnNodeList[0]!.id)
  }

  /** What was typed in each sheet, by its title: it is still there when that opens again, also after a look at another one. */
  const comments = new Map<string, string | undefined>()

  function openSheet(title: string, action: ActionKey | '' = '', opinion = '') {
    if (sheet.title && title !== sheet.title) {
      comments.set(sheet.title, state.opinion)
      state.opinion = comments.get(title)
    }
    state.opinion ||= opinion
    Object.assign(sheet, { open: true, title, action, candidates: [] })
  }

  /** Closes the sheet and takes the chosen action back, or a later plain submit would send it. */
  function closeSheet() {
    sheet.open = false
    if (state.opinion === state.auditResult || state.opinion === inputs.opinion) state.opinion = ''
    if (state.auditStatus) Object.assign(state, noAction())
  }

  /** Sends what the sheet holds, unless one of its files has failed. */
  async function confirm(files?: CheckedForm) {
    await takeChanges()
    await files?.validate()
    if (isAgreeing()) {
      // The action itself may lead to somebody who is named in the panel, and a photo may have failed since. Both are behind the sheet: the action stays chosen.
      await checkApproval().catch((error) => {
        sheet.open = false
        throw error
      })
    }
    demand(missingDetail(state, sheet.action, { returnedTo: sheet.candidates.length > 0, files: needsFiles.value }))
    await send(getParams())
  }

  async function send(body?: ProcessBody) {
    try {
      await events.submit?.(1, body)
    } catch (error) {
      closeSheet()
      throw error
    }
  }

  /** The body for the form's record, or for another one that the form sends with the same choices. */
  const getParams = (record: FlowRecord = inputs.query ?? {}) => paramsFor(state, record, ports, radioList)

  const demand = (problem?: string) => void (problem && ports.refuse(problem))

  async function checkForm() {
    const { formDom, rules, checkFormRules, query = {} } = inputs
    if (formDom) await formDom.validate()
    else if (rules) await ports.checkRules(query, rules)
    else if (checkFormRules) demand(missingValue(checkFormRules))
  }

  async function checkApproval() {
    await checkForm()
    const missing = isDetail(inputs) ? undefined : missingApprover(state)
    if (missing) inputs.formDom?.showAskedPeople?.()
    demand(missing)
  }

  function transferTo(people: Person[]) {
    state.userId = people.map(({ userId }) => userId).join()
    state.userName = people.map(({ nickName }) => nickName).join()
  }

  function returnTo(nodeId?: string) {
    const target = state.returnNodeList.find(({ id }) => id === nodeId)
    const isShared = target?.mode === 'AND' && target.users.length > 1
    sheet.candidates = isShared ? target.users.map(({ userId, nickName }) => ({ id: userId, name: nickName })) : []
    Object.assign(state, { targetNode: target?.id, targetNodeName: target?.title })
    returnToPeople([])
  }

  function returnToPeople(ids: string[]) {
    const chosen = sheet.candidates.filter(({ id }) => ids.includes(id))
    state.targetListUserId = chosen.map(({ id }) => id)
    state.targetListUserNames = chosen.map(({ name }) => name).join()
  }

  return { radioList, view, press, save, sheet, needsFiles, confirm, closeSheet, transferTo, returnTo, returnToPeople, getParams, urge, withdrawal }
}
