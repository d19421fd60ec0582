import '@/styles/base.css'
import { config } from 'vitest-browser-vue'

// Stand-ins would take room in rows and columns.
config.global.stubs = { transition: false, 'transition-group': false }
