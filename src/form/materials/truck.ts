import { watch } from 'vue'
import * as api from '@/api'
import { givesUpEntry } from '@/common/back'
import { interruptWith, takePages } from '@/common/interruptedForms'
import { fail, post, RequestError } from '@/common/request'
import { lacksFiles } from '@/common/upload'
import { leaveField } from '@/platform/keyboard'
import { currentPage, holdPage, pages, publishOperations, usePage } from '@/platform/pages'
import { loading, toast } from '@/platform/ui'
import { keep, type MaterialReceipt } from '@/store'
import type { RecordForm } from '../recordForm'

/*
 * A scanned truck lives in the draft of its receipt on the server, and nowhere else: the page of the scan and the form behind it
 * are forms on that record, and hand nothing to each other.
 */

interface Truck {
  receipt(): MaterialReceipt
  store(): Promise<unknown>
  /** Stores what was typed and goes; what can't be stored waits until the truck is opened again. */
  leave(go: () => unknown): Promise<void>
}
declare module '@/platform/pages' {
  interface PageOperations {
    truck(): Truck
  }
}
/** The truck of the topmost page that works on one: "浮窗" stores it, bars are counted for it. */
export const truckInHand = () => pages.findLast(({ operations }) => operations.truck)?.operations.truck!()

/** The one that was opened or seen last. */
let latest: Truck | undefined

/** Makes a form one of the pages that work on a truck. */
export function useTruck<R extends MaterialReceipt>({ record, state, hasTyped, saveDraft, refresh }: RecordForm<R>): Truck {
  const truck: Truck = {
    receipt: () => record.value,
    async store() {
      if (state.value !== 'done') fail('收料单没有加载，请重试')
      await saveDraft()
    },
    async leave(go) {
      const page = currentPage()
      leaveField()
      try {
        if (hasTyped()) await loading(holdPage(saveDraft()), '保存中...')
      } catch {
        // Its user has chosen to see what a colleague has entered.
        if (!hasTyped()) return
      }
      // A notice may have led him away meanwhile.
      if (currentPage() === page) await takePages(go)
    },
  }
  publishOperations({ truck: () => truck })
  latest = truck
  watch(usePage().visible, (isSeen) => {
    if (!isSeen) return
    // A page above has worked on the draft. After the camera, or bars that were counted, nobody is to wait.
    if (latest !== truck) void refresh()
    latest = truck
  })
  return truck
}

export const isSubmitted = ({ status, materialReceiveId }: MaterialReceipt) => String(status) === '1' && Boolean(materialReceiveId)

/** Whether what was entered here takes the place of what a colleague has entered. */
async function insists(found: MaterialReceipt) {
  if (isSubmitted(found)) fail('该发货单的收料已提交，请到列表查看', 3000)
  const page = currentPage()
  const isSure = await givesUpEntry({ title: '同事也修改了这张收料单', content: '取消则显示同事填写的内容', confirmText: '以我的为准', cancelText: '取消' })
  // A notice has taken the question away, and nobody has answered it.
  if (!isSure && currentPage() !== page) throw new RequestError('Called off')
  return isSure
}
export const sharedTruck = { by: ({ deliveryManageId }: MaterialReceipt) => deliveryManageId, insists }

/** Stores the truck in hand, which then stays within reach of every page, and leads home. Other forms that are half filled in wait on their pages. */
export async function saveForLater() {
  const page = currentPage()
  const truck = truckInHand()
  if (!truck?.receipt().engineeringId) return fail('请前往首页选择工程')
  if (await lacksFiles(truck.receipt())) fail('有文件没有上传', 3000)
  await loading(holdPage(storeAndLink(truck)), '保存中...')
  keep('showFloatReceipt', true)
  toast('保存成功', { duration: 1000 })
  // A notice may have led the user away meanwhile.
  if (currentPage() === page) await interruptWith('/pages/index/index')
}

async function storeAndLink(truck: Truck) {
  await truck.store()
  const { deliveryManageId, materialReceiveId } = truck.receipt()
  await post(api.material_user_delivery_save, { deliveryManageId, materialReceiveId })
}
