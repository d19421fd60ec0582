/** The value of the first JSON block in an assistant's reply, which is markdown. */
export function getJSON(reply: string | null | undefined, fallback: unknown = {}): unknown {
  const block = /```json([\s\S]*?)```/.exec(reply ?? '')?.[1]?.trim()
  if (!block) return fallback
  try {
    return JSON.parse(block)
  } catch (error) {
    console.warn('JSON解析失败', (error as Error).message)
    return fallback
  }
}

/** What of a reply is for the user to read. */
export const deleteJSON = (reply: string | null | undefined) =>
  reply
    ? reply
        .replace(/```json[\s\S]*?```/gi, '')
        .replace(/^###\s*JSON(模板|响应|数据)\s*/gm, '')
        .trim()
    : '（空文本）'

/** Where the record that begins here ends; braces within its texts don't count. */
function endOfRecord(text: string, start: number) {
  const parts = /"(?:[^"\\]|\\.)*"|[{}]/gs
  parts.lastIndex = start
  let depth = 0
  for (let part; (part = parts.exec(text));) {
    if (part[0] === '{') depth++
    if (part[0] === '}' && !--depth) return parts.lastIndex
  }
}

/** The records of an event stream's text. A record may hold the marker itself, in what somebody has written. */
function* recordsOf(stream: string) {
  const marker = /data:\s*(?=\{)/g
  while (marker.exec(stream)) {
    const start = marker.lastIndex
    const end = endOfRecord(stream, start)
    if (!end) return
    marker.lastIndex = end
    try {
      yield JSON.parse(stream.slice(start, end)) as Record<string, unknown>
    } catch {
      // Braces without a record in them are passed over.
    }
  }
}

interface FinishedRun {
  conversation_id?: string
  message_id?: string
  created_at?: number
  data?: { outputs?: { answer?: string } | null; elapsed_time?: number } | null
}

/** How the assistant's run has ended; nothing when the stream doesn't say. */
export function finishedRun(stream: string | null | undefined) {
  for (const record of recordsOf(stream ?? '')) if (Object.values(record).includes('workflow_finished')) return record as FinishedRun
}
