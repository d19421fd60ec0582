import { openLink } from '@/platform/links'
import { openPage, readAddress, replacePage, restartAt } from '@/platform/pages'
import { scanCode } from '@/platform/scanner'
import { toast } from '@/platform/ui'
import { readCode } from './scannedCode'

const open = { openPage, replacePage, restartAt }
const showText = (text: string) => openPage('/pages/index/components/QrCodeView', { text })

/** Reads a code, with the camera if nothing else is said, and follows it: to a page of the app, out of it, or to the text itself. */
export async function scanAndFollow(read = scanCode) {
  let text: string | undefined
  try {
    text = await read()
  } catch (error) {
    console.error(error)
    return showText('扫码失败')
  }
  if (text !== undefined) follow(text)
}

function follow(text: string) {
  const code = readCode(text, Date.now())
  if (code.kind === 'expired') return toast(code.tips, { duration: 3000 })
  if (code.kind === 'link') return openLink(code.address.slice(Math.max(0, code.address.search(/https?:/))))
  if (code.kind === 'delivery') return openPage('/pages/supplier/orderMgmt/deliveryMgmt/materialScan', { id: code.id })
  const to = code.kind === 'page' && readAddress(code.address)
  if (to) open[code.how](to.route, { ...to.query, ...code.params })
  else showText(text)
}
