import type { Body } from '../basics'
import { personById } from '../data/people'
import { flowOf } from './definitions'
import { processesOf, startProcess } from './engine'

type About = Pick<Parameters<typeof startProcess>[0], 'title' | 'businessId' | 'changed'>

/** For `changed` of a record type: what has been approved goes on in a flow of its own. */
export const goesOnIn = (formCode: string, about: (record: Body) => About) => (record: Body) => {
  if (record.endStatus !== '1' || processesOf(record).length > 1) return
  startProcess({ flow: flowOf(formCode), ...about(record), record, initiator: personById(record.createById)! })
}
