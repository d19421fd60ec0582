import { ref, shallowRef } from 'vue'
import { api, fullTime, loading, post, toast } from '@/app'
import { deepCopy } from '@/common/records'
import { holdPage } from '@/platform/pages'
import type { LeaseLine } from './lease'
import { isComplete, settleTimes, type Machine, type Work } from './work'

/** What one machine has done. The first save of a line without machines forms one. */
interface Sheet {
  machine?: Machine
  works: Work[]
  /** The ids of all records that the server has told, also of those removed since. */
  told: (string | undefined)[]
}

const idOf = (work: Work) => work.materialSetSporadicMachineryEquipmentDetailId
const isNew = (work: Work) => !idOf(work)

/** The machines of a lease line and their work. Each change is saved at once; `changed` hears when it may have changed the line's hours. */
export function useWorkRecords(line: LeaseLine, changed: () => unknown) {
  const purchasePlanCategoryInfoId = line.id
  const machines = shallowRef<Machine[]>([])
  const place = ref(0)
  const sheet = ref<Sheet>()
  /** Nothing can be added before the list is in: a save sends it whole. */
  const state = ref<'loading' | 'done' | 'error'>('loading')
  const hasFailed = ref(false)

  async function readMachines() {
    const { data } = await post<Machine[] | undefined>(api.listMaterialSetSporadicMachineryEquipment, { noPage: true, purchasePlanCategoryInfoId })
    machines.value = data ?? []
    // The open machine may have been renamed: with its old name the next save would undo that.
    const id = sheet.value?.machine?.materialSetSporadicMachineryEquipmentId
    const known = machines.value.find((machine) => machine.materialSetSporadicMachineryEquipmentId === id)
    if (known) sheet.value!.machine = known
  }
  async function readWorks(machine: Machine | undefined) {
    if (!machine) return []
    const { materialSetSporadicMachineryEquipmentId } = machine
    const { data } = await post<Work[] | undefined>(api.listMaterialSetSporadicMachineryEquipmentDetail, { materialSetSporadicMachineryEquipmentId })
    return data ?? []
  }

  let latest = 0
  async function open(index = place.value) {
    const request = ++latest
    place.value = index
    state.value = 'loading'
    try {
      // The list has to hold what a save that is still on its way stores.
      await saving
      await readMachines()
      const machine = machines.value[index]
      const works = await readWorks(machine)
      if (request !== latest) return
      sheet.value = { machine, works, told: works.map(idOf) }
      hasFailed.value = false
      state.value = 'done'
    } catch (error) {
      if (request === latest) state.value = 'error'
      throw error
    }
  }

  /** Saves go one at a time. */
  let saving: Promise<unknown> = Promise.resolve()
  function save(status: '0' | '1' = '0', reports = true) {
    const saved = sheet.value!
    const sending = saving.then(() => send(saved, status, reports))
    saving = sending.then(
      () => (hasFailed.value = false),
      () => (hasFailed.value = true),
    )
    return holdPage(sending)
  }

  /** Whether anything `hasFailed` is known once the saves on their way have ended. */
  const settled = () => saving

  async function findMachine(saved: Sheet) {
    await readMachines()
    saved.machine = machines.value[place.value]
  }

  /**
   * Sent without their ids once more, new records would be stored twice. Nothing else is taken: the screen may hold more than was stored.
   * An id that was told before is that of another record, whose deletion may have failed.
   */
  async function takeIds(saved: Sheet) {
    const ids = (await readWorks(saved.machine)).map(idOf).filter((id) => !saved.told.includes(id))
    saved.told.push(...ids)
    for (const work of saved.works.filter(isNew)) work.materialSetSporadicMachineryEquipmentDetailId = ids.shift()
  }

  async function send(saved: Sheet, status: '0' | '1', reports: boolean) {
    // The save that failed may have worked all the same: a second machine would double the hours, and so would a second record.
    if (hasFailed.value && !saved.machine) await findMachine(saved)
    if (hasFailed.value && saved.works.some(isNew)) await takeIds(saved)
    const { materialSetSporadicMachineryEquipmentId = '', equipmentName, equipmentSerialNo } = saved.machine ?? {}
    const materialSetSporadicMachineryEquipmentDetailList = deepCopy(saved.works).map((work) => ({
      ...work,
      detailStartTime: fullTime(work.detailStartTime),
      detailEndTime: fullTime(work.detailEndTime),
      status: isComplete(work) ? '1' : status,
    }))
    await post(api.saveOrUpdateMaterialSetSporadicMachineryEquipment, {
      ...{ materialSetSporadicMachineryEquipmentId, equipmentName, equipmentSerialNo, purchasePlanCategoryInfoId, status },
      materialSetSporadicMachineryEquipmentDetailList,
    })
    if (!saved.machine) await findMachine(saved)
    if (saved.works.some(isNew)) await takeIds(saved)
    if (reports) changed()
  }

  function add() {
    sheet.value!.works.push({ equipmentTypeName: line.name })
    // Saved at once, the new record comes back with its id.
    return loading(save('0', false))
  }
  function remove(left: Work[]) {
    const removed = sheet.value!.works.find((work) => !left.includes(work))
    sheet.value!.works = left
    return save('0', Boolean(removed?.detailStartTime || removed?.detailEndTime || removed?.detailTotalTime))
  }
  function changeTime(work: Work) {
    const problem = settleTimes(work, sheet.value!.works)
    if (problem) toast(problem, { duration: 3000 })
    return save()
  }
  const changePhotos = (work: Work) => save('0', isComplete(work))

  /** The machines whose work is still to be recorded. */
  async function missing() {
    const { data } = await post<Machine[] | undefined>(api.listNoSubmitMaterialSetSporadicMachineryEquipment, { purchasePlanCategoryInfoId })
    return (data ?? []).filter(({ status }) => status !== '1')
  }

  return { machines, place, sheet, state, hasFailed, open, save, settled, add, remove, changeTime, changePhotos, missing, readMachines }
}
