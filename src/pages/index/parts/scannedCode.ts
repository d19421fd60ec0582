import dayjs from 'dayjs'

/** What a code asks for; the one who scanned it decides whether it may. */
export type ScannedCode =
  | { kind: 'expired'; tips: string }
  | { kind: 'page'; address: string; params: Record<string, string>; how: 'openPage' | 'replacePage' | 'restartAt' }
  | { kind: 'link'; address: string }
  | { kind: 'delivery'; id: string }
  | { kind: 'text'; text: string }

interface Instruction {
  url?: string
  params?: unknown
  jumpType?: string
  disableTime?: string | number
  disableTips?: string
}

const ways: Record<string, 'replacePage' | 'restartAt'> = { redirectTo: 'replacePage', reLaunch: 'restartAt' }

/** Reads a scanned text: an instruction of ours, a link, a delivery note, or just text. */
export function readCode(text: string, now: number): ScannedCode {
  const instruction = asInstruction(text)
  if (instruction) return readInstruction(instruction, text, now)
  // It may be all of the code, or stand among words, which mostly go on without a blank.
  const [link] = /^(https?|ftp):\/\/\S+$|(https?|ftp):\/\/[^\s，。；）]+/.exec(text) ?? []
  if (link) return { kind: 'link', address: link }
  if (text.startsWith('deId=')) return { kind: 'delivery', id: text.split('=')[1]! }
  return { kind: 'text', text }
}

function readInstruction({ url, params, jumpType = '', disableTime, disableTips }: Instruction, text: string, now: number): ScannedCode {
  if (disableTime && now > dayjs(disableTime).valueOf()) return { kind: 'expired', tips: disableTips || '二维码已过期' }
  if (!url) return { kind: 'text', text }
  const pairs = params && typeof params === 'object' && !Array.isArray(params) ? Object.entries(params).map(([key, value]) => [key, String(value)]) : []
  if (jumpType !== 'openURL') return { kind: 'page', address: url, params: Object.fromEntries(pairs), how: ways[jumpType] ?? 'openPage' }
  const query = new URLSearchParams(pairs).toString()
  return { kind: 'link', address: query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url }
}

function asInstruction(text: string): Instruction | undefined {
  try {
    const value: unknown = JSON.parse(text)
    return value && typeof value === 'object' ? value : { url: undefined }
  } catch {
    return undefined
  }
}
