import type { ProcessBody } from '@/approval/types'

/** Puts a composed text in place of the handler's comment in a copy that is sent: a second try begins with what he typed. */
export function setOpinion(copy: object, text: string) {
  const body = Reflect.get(copy, 'processParam') as ProcessBody
  if (!('processHandlerParams' in body)) return
  Object.assign(body, { opinion: text })
  body.processHandlerParams.comment.text = text
}
