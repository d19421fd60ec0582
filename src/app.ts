/** What pages import. Components need no import; see docs/architecture.md. */
export * as api from './api'
export { agrees } from './approval/core/actions'
export { back } from './common/back'
export { cal } from './common/cal'
export * from './common/dictionaries'
export { EventBus, useEvent } from './common/eventBus'
export * from './common/files'
export * from './common/numbers'
export * from './common/options'
export { hasPermi } from './common/permission'
export * from './common/records'
export { get, pathWithId, post, storing } from './common/request'
export * from './common/time'
export { cardLayout } from './components/KCard/cardLayout'
export { usePagedList } from './components/KList/usePagedList'
export * from './form/commonRows'
export { dictionaryOptions } from './form/dictionaryOptions'
export { flowTag, handleTypeOf, inRed } from './form/flowTag'
export { ifAgreed } from './form/ifAgreed'
export { holderOf, modeBy, toPc, type Mode } from './form/modes'
export { heldBack } from './form/sending'
export { useRecordForm, type FlowFields } from './form/recordForm'
export type { Row, SelectOption } from './form/rows'
export {
  goBack,
  onBackPress,
  onPageHide,
  onPageShow,
  openPage,
  pageBelow,
  publishOperations,
  replacePage,
  restartAt,
  usePage,
  type Query,
} from './platform/pages'
export { chooseAction, fetching, loading, openDialog, toast } from './platform/ui'
export { keep, store, type FileRecord } from './store'
export { hintDel, hintSub } from './store/modal'
