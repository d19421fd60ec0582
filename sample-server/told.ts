import type { Body } from './basics'

/** What a test wants the next answers of a path to be. */
interface Told {
  path: string
  /**
   * A code, a text that stands for a page of HTML, "lost" for a broken connection, or fields of the envelope.
   * "unheard" is a page of HTML too, but the server has done its work behind it.
   */
  answer?: number | string | Record<string, unknown>
  /** Milliseconds until the answer leaves. */
  delay?: number
  /** The answer leaves when the test says `release`, however slow the machine is. */
  held?: boolean
  times?: number
}

const orders: Told[] = []
const held: (() => void)[] = []
const requests: { path: string; body: Body }[] = []

/** A path that ends in "/" stands for every record's. */
const isMeant = (wanted: string, path: string) => path === wanted || (wanted.endsWith('/') && path.startsWith(wanted))

export function noteRequest(path: string, body: Body) {
  requests.push({ path, body: structuredClone(body) })
  if (requests.length > 1000) requests.shift()
}

/** Whether the app has sent such a body to a path. */
export const hasReceived = (fits: (body: Body, path: string) => boolean) => requests.some(({ path, body }) => fits(body, path))

export async function answerAsTold(path: string, answer: () => Promise<Response>) {
  const order = orders.find((each) => isMeant(each.path, path))
  if (!order) return answer()
  order.times = (order.times ?? 1) - 1
  if (!order.times) orders.splice(orders.indexOf(order), 1)
  if (order.answer === 'unheard') await answer()
  const reply = order.answer === undefined ? await answer() : toldReply(order.answer)
  if (order.delay) await new Promise((resolve) => setTimeout(resolve, order.delay))
  if (order.held) await new Promise<void>((resolve) => held.push(resolve))
  return reply
}

function toldReply(answer: NonNullable<Told['answer']>) {
  if (answer === 'lost') return undefined
  if (typeof answer === 'string') {
    const page = answer === 'text' ? '<!doctype html><title>502</title><h1>502 Bad Gateway</h1>' : answer
    return new Response(page, { headers: { 'Content-Type': 'text/html' } })
  }
  if (typeof answer !== 'number') return Response.json({ code: 'data' in answer ? 0 : 500, ...answer })
  return Response.json({ code: answer, msg: answer === 401 ? '用户认证失败，请重新登录！' : '系统繁忙，请稍后再试！' })
}

/** The paths below /sample/, for tests. */
export async function test(request: Request) {
  const { pathname, searchParams } = new URL(request.url)
  if (pathname === '/sample/answer') orders.push((await request.json()) as Told)
  if (pathname === '/sample/release') {
    held.splice(0).forEach((letGo) => letGo())
    // Also for requests that haven't arrived yet.
    for (const order of orders) order.held = false
  }
  if (pathname !== '/sample/requests') return Response.json({})
  const path = searchParams.get('path')
  return Response.json(requests.filter((each) => !path || isMeant(path, each.path)).map(({ body }) => body))
}
