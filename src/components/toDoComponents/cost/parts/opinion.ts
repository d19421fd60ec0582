import type { ProcessBody } from '@/approval/types'
import { assign } from '@/common/assign'

/** Puts a composed text in place of the handler's comment in a copy that is sent: a second try begins with what he typed. */
export function setOpinion(copy: object, text: string) {
  const body = Reflect.get(copy, 'processParam') as ProcessBody
  if (!('processHandlerParams' in body)) return
  assign(body, { opinion: text })
  body.processHandlerParams.comment.text = text
}
