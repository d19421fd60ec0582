import { setBadge } from '@/platform/badge'
import { closeCovered, currentPage, openPage, pages, replacePage, restartAt, type PageEntry } from '@/platform/pages'
import { onPushClicked, onPushReceived, pushClientId, showNotification, type PushMessage } from '@/platform/push'
import { toast } from '@/platform/ui'
import { keep, store, type PushPayload, type SystemInfo } from '@/store'
import { interruptWith, takePages } from './interruptedForms'
import { loginOut } from './loginOut'
import { getUuid } from './records'

/** Takes messages of the push service, and tells the phone's id at the next sign-in. */
export async function startPush(info: SystemInfo) {
  // Many phones have no push service. Their accounts go by an id that nobody can guess, since it lets in without a password.
  keep('systemInfo', { cid: getUuid(), ...store.systemInfo, ...info })
  void onPushReceived(receive)
  void onPushClicked(follow)
  const cid = await pushClientId()
  if (cid) keep('systemInfo', { ...store.systemInfo, cid })
}

function receive(message: PushMessage) {
  const payload = keepPayload(message)
  if (!payload) return
  const waiting = Number(payload.taskCount) || 0
  store.waitDnoTotal = waiting
  void setBadge(waiting)
  if (payload.isExclusiveLogin) {
    // The sign-in is forgotten before signing out: telling the server of its end would end the one on the other phone.
    keep('user', { ...store.user, token: undefined })
    void loginOut(false)
  }
  if (!message.shown) void showNotification({ title: message.title, content: payload.content, payload })
}

/** The user tapped a notification. The to-do centre, and the home page after a sign-in, go on to the kept item. */
function follow(message: PushMessage) {
  const payload = keepPayload(message)
  if (!payload) return
  const { token, userId, weakPassword } = store.user
  if (!token) {
    void setBadge(0)
    restartAt('/pages/login/login')
  } else if (payload.receiverId !== userId) {
    // It was left on the phone by somebody who has signed out, and may lead to what only he may read.
    keep('payloadInfo', {})
    toast('这是其他账号的通知')
  } else if (weakPassword === 0) {
    // The page where the password must be changed has to stay.
  } else if (payload.isPcRemoteLogin || payload.isExclusiveLogin) {
    setTimeout(() => interruptWith('/pages/index/index'), 200)
  } else if (currentPage()?.route === 'components/toDo/toDo') {
    replacePage('/components/toDo/toDo')
  } else if (currentPage()) {
    closeFormer()
    openPage('/components/toDo/toDo')
  }
}

/**
 * Each notice opens two pages, a to-do centre and its item. Once further ones have led away from there, only the last two of them stay,
 * above the page that the first has led away from. What was typed in the others is kept.
 */
function closeFormer() {
  const isOfNotice = ({ route }: PageEntry, place: number) =>
    route === 'components/toDo/toDo' && ![undefined, 'pages/index/index'].includes(pages[place - 1]?.route)
  const places = pages.flatMap((page, place) => (isOfNotice(page, place) ? [place] : []))
  const [first = 0, last = first] = [places[0], places.at(-1)]
  // What is being sent stays.
  if (!pages.slice(first, last).some(({ held }) => held)) void takePages(() => closeCovered(first, last))
}

function keepPayload({ payload, content }: PushMessage): PushPayload | undefined {
  const record = typeof payload === 'string' ? parse(payload) : (payload ?? {})
  if (!record || typeof record !== 'object') return undefined
  const told = record as Partial<Record<keyof PushPayload, unknown>>
  const kept = {
    // Tells whom the message was for: the notification may be tapped when somebody else has signed in.
    receiverId: store.user.userId,
    ...told,
    content: told.content || content,
    isExclusiveLogin: isYes(told.isExclusiveLogin),
    isPcRemoteLogin: isYes(told.isPcRemoteLogin),
  } as PushPayload
  keep('payloadInfo', kept)
  keep('isExclusiveLogin', kept.isExclusiveLogin!)
  return kept
}

/** Push services hand on every field as a text, "false" too. */
const isYes = (value: unknown) => ['true', '1'].includes(String(value))

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
