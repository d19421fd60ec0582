/** Shows a number on the app's icon; 0 shows none. */
export async function setBadge(count: number) {
  try {
    const { Badge } = await import('@capawesome/capacitor-badge')
    if ((await Badge.isSupported()).isSupported) await Badge.set({ count })
  } catch (error) {
    console.warn('Badge', error)
  }
}
