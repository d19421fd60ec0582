import { openLink } from '@/platform/links'
import { toast } from '@/platform/ui'

/** For a tap in rich text. Followed in place, a link would put its page where the app was. */
export function followLink(event: MouseEvent) {
  const link = (event.target as Element).closest('a, area')
  if (!link) return
  event.preventDefault()
  const address = link.getAttribute('href') ?? ''
  try {
    openLink(address)
  } catch (error) {
    console.warn(error)
    toast(`无法打开链接：${address}`, { duration: 3000 })
  }
}
