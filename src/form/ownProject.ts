import { ref, watch, type Ref } from 'vue'
import { askHere } from '@/common/back'
import { formerProjects, turnToProject } from '@/common/currentProject'
import { keptElsewhere, moveKept, readKept } from '@/common/interruptedForms'
import { usePage } from '@/platform/pages'
import { store, type Engineering } from '@/store'
import { isEditable } from './context'
import { useFormHost } from './host'
import type { KeptWork } from './keepWork'
import type { Mode } from './modes'
import { textOf } from './recordTexts'
import { nothing } from './workRules'

/**
 * The project that a form is filled in for. Its user may look at others, in the list or on a page above: once he is back, it is the current
 * one again. With `waitsAtSite` what is begun here is kept by its project: for another one the next form begins empty.
 */
export function useOwnProject(waitsAtSite: boolean, keyAt: (...site: unknown[]) => string) {
  const { visible } = usePage()
  const inHeader = () => ({ project: store.engineerInfo, projectType: store.engineerType })
  let own = inHeader()
  const isCurrent = () => own.project.engineeringId === store.engineerInfo.engineeringId
  const end = watch(visible, (isSeen) => isSeen && !isCurrent() && turnToProject(own.project, own.projectType))

  // After a sign-in the form may be there before the projects are: most likely it will be the last one again.
  const last = formerProjects()[0]
  const keyOf = ({ engineeringId }: Engineering) => (waitsAtSite ? keyAt(engineeringId || last) : keyAt())
  const key = () => keyOf(own.project)
  /** The names of the other projects for which something waits here. */
  const elsewhere = ref<string[]>([])
  const look = () => void (elsewhere.value = waitsAtSite ? keptElsewhere(key()) : [])
  watch(visible, look)

  return {
    waitsAtSite,
    key,
    elsewhere,
    look,
    /** Whether something waits for the project in the header. */
    hasWaiting: () => Boolean(readKept(keyOf(store.engineerInfo))),
    get: () => own,
    isCurrent,
    /** Goes along with the header, and takes along what was kept of it. */
    follow(takesWork: boolean) {
      const former = key()
      own = inHeader()
      if (takesWork) moveKept(former, key())
    },
    end,
  }
}

interface Form<R extends object> {
  record: Ref<R>
  mode: Ref<Mode>
  isNew: boolean
  isStored: Ref<boolean>
}
export interface ProjectOptions<R extends object> {
  /** What a new record takes from the current project, also when the user changes it: with empty values for what belonged to the former one. */
  ofProject?: (project: Engineering, record: R) => Partial<R>
  /** A draft that is edited goes to the project in the header too, once the user changes that at the form. */
  draftsMove?: boolean
}

/** Has a record go to another project: one that is begun here, or a draft, when its user chooses that at the form. */
export function useProjectOf<R extends object>({ record, mode, isNew, isStored }: Form<R>, kept: KeptWork<R>, { ofProject, draftsMove }: ProjectOptions<R>) {
  const { visible } = usePage()
  const host = useFormHost()
  const { own } = kept

  const taken = () => {
    if (!ofProject) return {}
    const { engineeringFullName } = store.engineerInfo
    return { ...('engineeringFullName' in record.value && { engineeringFullName }), ...ofProject(store.engineerInfo, record.value) }
  }
  function take(fields: object = taken()) {
    Object.assign(record.value, fields)
    // A stored draft that is moved has nobody but its user to say so.
    if (!isStored.value) kept.propose(...Object.keys(fields))
  }

  /** Whether a draft goes along: one that was begun here does, a stored one only with `draftsMove`, and none with a project that was only proposed. */
  const isMoved = () => (isNew || draftsMove) && isEditable(mode.value) && !store.isProjectProposed
  const isHere = (one: R) => Boolean(store.engineerInfo.engineeringId) && Reflect.get(one, 'engineeringId') === store.engineerInfo.engineeringId

  function makeWay() {
    kept.putAside()
    host!.makeWay()
  }
  /** Who picks the next site above what he has begun on a start page mostly goes on with that one's record. A draft from the list stays, or moves. */
  async function askToMove() {
    const content = '移动后，为原工程选择的内容（如材料、部位）会清空。'
    if (await askHere({ title: '要把草稿移到新选的工程吗？', content, confirmText: '移动草稿', cancelText: isNew ? '新建一份' : '取消' })) {
      own.follow(true)
      take()
    } else if (isNew) makeWay()
    else turnToProject(own.get().project, own.get().projectType)
  }

  function change() {
    if (own.isCurrent()) return
    const follows = ofProject && (!isStored.value || isMoved())
    // What is of this project already keeps what was chosen for it.
    const takes = follows && !isHere(record.value)
    const isBegun = isStored.value || kept.hasWork()
    const { project, projectType } = own.get()
    if (project.engineeringId) {
      // Out of sight of the form its user only looks at another one. One of the other business mode is nothing for an empty form either.
      const stays = follows ? !visible.value && (isBegun || projectType !== store.engineerType) : own.waitsAtSite
      if (stays) return
      if (takes && isNew && (kept.isAside() || own.hasWaiting())) return host && makeWay()
      // A patrol has no start page: who corrects its site always means to move it.
      if (takes && isBegun && (host || !isNew)) return void askToMove()
    }
    own.follow(!kept.isAside())
    if (takes) take()
  }
  /** The office may have named the department of a new site only after its people have chosen it. */
  function complete() {
    if (isStored.value || !own.isCurrent()) return
    take(Object.fromEntries(Object.entries(taken()).filter(([name]) => textOf(Reflect.get(record.value, name)) === nothing)))
  }
  watch(
    () => store.engineerInfo,
    (project, former) => {
      if (project.engineeringId !== former.engineeringId) change()
      else if (textOf(project) !== textOf(former)) complete()
    },
    // At once: whoever changes the project may fill in the record in the next line.
    { flush: 'sync' },
  )

  return {
    take,
    /** Whether a record that was saved on the way is still that of the former project. */
    hasMoved: (former: R, now: R) => isMoved() && isHere(former) && !isHere(now),
  }
}
