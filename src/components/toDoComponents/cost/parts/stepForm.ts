import { computed } from 'vue'
import { post, unlessRefused, useRecordForm } from '@/app'
import type { RecordForm, RecordFormOptions } from '@/form/recordForm'
import { isBehind, stepRule, type Step, type SteppedRecord, type Steps } from './steps'

interface StepFormOptions<R extends SteppedRecord> extends Omit<RecordFormOptions<R>, 'idKey' | 'mode' | 'send'> {
  steps: Steps
  /** In place of `stepRule`. */
  mode?: RecordFormOptions<R>['mode']
}

export type StepForm<R extends SteppedRecord> = RecordForm<R> & { steps: Steps }

/** A record form that sends each step to an endpoint of its own. Its mode is the name of the user's step, or "detail". */
export function useStepForm<R extends SteppedRecord>({ steps, ...options }: StepFormOptions<R>): StepForm<R> {
  const form = useRecordForm<R>({
    mode: stepRule(steps),
    ...options,
    idKey: 'id',
    statusKey: 'state',
    // How a joint venture shares the amounts is real work: whoever takes over goes on with it.
    body: (copy, sending) => ({ ...(options.body?.(copy, sending) ?? copy), unionDetailList: unlessRefused(copy, sending).unionDetailList }),
    send(body, { mode, record }) {
      const { send } = steps[mode]!
      return post(typeof send === 'function' ? send(record) : send, body)
    },
  })
  return { ...form, steps }
}

/** For a part of the form that belongs to a step: it is there from that step on, and edited while the step is due. */
export function useStep<R extends SteppedRecord>({ record, mode, steps }: StepForm<R>, step: Step) {
  const isDue = computed(() => steps[mode.value] === step)
  return { isDue, isShown: computed(() => isDue.value || isBehind(record.value, step)) }
}
