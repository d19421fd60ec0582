import { openDialog } from '@/platform/ui'
import type { Engineering } from '@/store'

/** Tells a project's full name. */
export const showFullName = ({ engineeringFullName, engineeringName }: Engineering) =>
  openDialog({ title: '工程名称', content: engineeringFullName || engineeringName, confirmText: '知道了', cancelText: '' })
