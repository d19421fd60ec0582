import { page } from 'vitest/browser'

/** Takes a picture of what a test has drawn, when VITE_PICTURES names a folder for it. */
export async function picture(name: string) {
  const folder = import.meta.env.VITE_PICTURES as string | undefined
  if (folder) await page.screenshot({ path: `${folder}/${name}.png` })
}
