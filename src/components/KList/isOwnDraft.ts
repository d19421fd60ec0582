import { hasUserId } from '@/common/records'

/** Whether the user has made a record and not submitted it yet. Some flows keep their status in a field of another name. */
export function isOwnDraft(row: object, flowField = 'flowStatus') {
  const { status, createById, [flowField]: flowStatus } = row as Record<string, unknown>
  return (status === '0' || flowStatus === 'start' || flowStatus === '0' || flowStatus === 0) && hasUserId(createById)
}
