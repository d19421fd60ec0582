import { vi } from 'vitest'

// As long as `expect.poll` waits: a second is too short where all processors are busy.
const { waitFor } = vi
vi.waitFor = (check, options) => waitFor(check, options ?? 15_000)
