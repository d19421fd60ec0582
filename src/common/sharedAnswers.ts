import { post, signInHeaders, type ApiPath, type ResponseEnvelope } from './request'

const answers = new Map<string, Promise<ResponseEnvelope<unknown>>>()

/**
 * Posts a question with a large answer that hardly changes: the whole organisation takes seconds on a poor network.
 * One answer serves for a minute, as long as the sign-in is the same. An empty one doesn't: whoever is given his first project
 * asks again at once. Whoever gets an answer leaves it as it is.
 */
export function postShared<T>(path: ApiPath, body: object) {
  const key = JSON.stringify([path, body, signInHeaders()])
  const known = answers.get(key) as Promise<ResponseEnvelope<T>> | undefined
  if (known) return known
  const answer = post<T>(path, body)
  answers.set(key, answer)
  const forget = () => answers.delete(key)
  answer.then(({ data }) => ((Array.isArray(data) ? data.length : data) ? setTimeout(forget, 60_000) : forget()), forget)
  return answer
}
