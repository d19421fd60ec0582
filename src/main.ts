import './platform/oldPhones'
import { createApp } from 'vue'
import App from './App.vue'
import { RequestError } from './common/request'
import './pageSource'
import { keepFieldInSight } from './platform/keyboard'
import { listenToBack } from './platform/pages'
import { recoverPictures } from './platform/pictures'
import { loadStorage } from './platform/storage'
import { restoreStore } from './store'
import './styles/base.css'

// The user has been told of a failed request; what waited for it simply doesn't go on.
addEventListener('unhandledrejection', (event) => {
  if (event.reason instanceof RequestError) event.preventDefault()
})

// Without a listener, iOS shows no answer to a touch.
addEventListener('touchstart', () => {}, { passive: true })

/** In a function: the plugins' chunks import this one, and an `await` at its top would make each wait for the other. */
async function start() {
  await loadStorage(['user', 'userPassword', 'systemInfo'])
  restoreStore()
  listenToBack()
  keepFieldInSight()
  recoverPictures()

  const app = createApp(App)
  app.config.errorHandler = (error) => {
    if (!(error instanceof RequestError)) console.error(error)
  }
  app.mount('#app')
}

void start()
