import { watch, type Ref } from 'vue'
import { askHere } from '@/common/back'
import { turnToProject } from '@/common/currentProject'
import { usePage } from '@/platform/pages'
import { store, type Engineering } from '@/store'
import { isEditable } from './context'
import { useFormHost } from './host'
import type { KeptWork } from './keepWork'
import type { Mode } from './modes'
import { textOf } from './recordTexts'
import { nothing } from './unsavedWork'

/** The project that a form is filled in for. Its user may look at others, in the list or on a page above: once he is back, it is the current one again. */
export function useOwnProject() {
  const inHeader = () => ({ project: store.engineerInfo, projectType: store.engineerType })
  let own = inHeader()
  const isCurrent = () => own.project.engineeringId === store.engineerInfo.engineeringId
  return {
    get: () => own,
    isCurrent,
    /** Goes along with the header. */
    follow: () => void (own = inHeader()),
    end: watch(usePage().visible, (isSeen) => isSeen && !isCurrent() && turnToProject(own.project, own.projectType)),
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
  /** Who picks the next site above what he has begun mostly goes on with that one's record. */
  async function moveOrBegin() {
    const content = '移动后，为原工程选择的内容（如材料、部位）会清空。'
    if (!(await askHere({ title: '要把草稿移到新选的工程吗？', content, confirmText: '移动草稿', cancelText: '新建一份' }))) return makeWay()
    kept.follow()
    take()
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
      const stays = follows ? !visible.value && (isBegun || projectType !== store.engineerType) : kept.waitsAtSite
      if (stays) return
      if (takes && isNew) {
        if (kept.waits()) return host && makeWay()
        if (isBegun && host) return void moveOrBegin()
      }
    }
    kept.follow()
    if (takes) take()
  }
  /** The office may have named the department of a new site only after its people have chosen it. */
  function complete() {
    if (isStored.value) return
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
