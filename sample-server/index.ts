/*
 * Takes a request and finds who answers it: `/sample/` paths go to `test`, paths outside the
 * context to `askService`, a GET that names a file gets the file, and the rest go to a handler
 * that an area registered. Loading the module builds the state first: endpoints from the areas,
 * then the to-dos and the data. `handle` reads the body, `answer` turns results and errors into
 * JSON, and `ask` checks path, method and sign-in before it calls the handler.
 */
import * as api from '@/api'
import { person } from './data/people'
import { readFile } from './files'
import { fillTodos } from './flow/samples'
import { completeData, Envelope, Refusal, type Area, type Body, type Handler } from './basics'
import { askService } from './services'
import { findAccount, findSignIn } from './signIns'
import { answerAsTold, noteRequest, test } from './told'
import verbs from './verbs.json'

export { keepSignIns } from './signIns'

const context = '/ivoracs'

/** What someone who isn't signed in may ask. */
const open = new Set<string>([
  api.login,
  api.checkIsHcLogin,
  api.listLoginUnitList,
  api.generatorImageCaptchaCode,
  api.sendVerificationCode,
  api.forgetPassword,
  api.getAppInfo,
])

const verbOf = new Map(Object.entries(verbs))
const endpoints = new Map<string, Handler>()

// One by one: an area that someone is just writing must not take the others with it.
for (const [file, load] of Object.entries(import.meta.glob<{ default: Area }>(['./areas/*.ts', '!**/*.test.ts']))) {
  try {
    for (const [path, handler] of Object.entries((await load()).default)) {
      if (endpoints.has(path)) console.warn(`${file}: another area answers ${path} too`)
      endpoints.set(path, handler as Handler)
    }
  } catch (error) {
    console.error(`${file} is left out.`, error instanceof Error ? error.stack : error)
  }
}

// The loop above awaits each area, so these two run when all that could be loaded is in place.
fillTodos()
completeData()

/** Answers a request; nothing means that the connection breaks. */
export async function handle(request: Request): Promise<Response | undefined> {
  const { pathname } = new URL(request.url)
  if (pathname.startsWith('/sample/')) return test(request)
  if (!pathname.startsWith(`${context}/`)) return answerAsTold(pathname, async () => askService(request))
  const path = pathname.slice(context.length)
  const file = request.method === 'GET' && readFile(path)
  if (file) return new Response(file)
  const { body, files } = await readBody(request)
  noteRequest(path, body)
  return answerAsTold(path, () => answer(request, path, body, files))
}

async function answer(request: Request, path: string, body: Body, files: File[]) {
  try {
    const data = await ask(request, path, body, files)
    // An Envelope puts its fields beside `code` and `msg`; other results go under `data`. The
    // failures below also leave with HTTP status 200 and tell their number just in `code`.
    return Response.json({ code: 0, msg: '操作成功', ...(data instanceof Envelope ? data.fields : { data }) })
  } catch (error) {
    if (error instanceof Refusal) return Response.json({ code: error.code, msg: error.message })
    console.error(path, error)
    return Response.json({ code: 500, msg: `示例服务器出错 ${path}：${error}` })
  }
}

function ask(request: Request, path: string, body: Body, files: File[]) {
  const cut = path.lastIndexOf('/') + 1
  // An exact path wins; otherwise the last segment is taken for an id. For `/a/b/42`, `cut` is 5,
  // so the handler of `/a/b/` gets the id `42`. With an exact match the id is empty.
  const known = endpoints.has(path) || cut === path.length ? path : path.slice(0, cut)
  const handler = endpoints.get(known)
  if (!handler) throw new Refusal(`示例服务器没有这个接口：${path}`, 404)
  const verb = verbOf.get(known)
  if (verb && verb !== request.method) throw new Refusal(`${known} 只接受 ${verb}，收到 ${request.method}`, 405)
  const signIn = findSignIn(request.headers)
  if (!signIn && !open.has(known)) throw new Refusal('用户认证失败，请重新登录！', 401)
  // Open paths get here without a sign-in, so `user` can be undefined for their handlers, which
  // the cast below hides.
  const account = findAccount(signIn?.userName)
  return handler(body, {
    user: account && person(account.person),
    signIn,
    id: decodeURIComponent(path.slice(known.length)),
    headers: request.headers,
    files,
  } as Parameters<Handler>[1])
}

async function readBody(request: Request): Promise<{ body: Body; files: File[] }> {
  if (request.method === 'GET') return { body: Object.fromEntries(new URL(request.url).searchParams), files: [] }
  if (request.headers.get('Content-Type')?.startsWith('multipart/')) {
    const fields = [...(await request.formData())]
    return {
      body: Object.fromEntries(fields.filter(([, value]) => typeof value === 'string')),
      files: fields.flatMap(([, value]) => (typeof value === 'string' ? [] : [value])),
    }
  }
  const text = await request.text()
  try {
    // An empty body becomes `{}`, since JSON.parse would throw on it.
    return { body: text ? JSON.parse(text) : {}, files: [] }
  } catch {
    throw new Error(`${request.url}: the body is not JSON: ${text.slice(0, 200)}`)
  }
}
