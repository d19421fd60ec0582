/**
 * Deployment settings. The build writes them from the environment into the start page
 * (`.env` names and explains them), where a packaged app can still be pointed elsewhere.
 */
interface Settings {
  /** Origin of the business server; empty means the origin that serves the app. */
  server: string
  geocoder: string
  weather: string
  weatherKey: string
  cityWeather: string
  /** The app in Apple's store, which updates it there. */
  appStore: { host: string; id: string }
  /** Public filing number of the app. */
  filingNumber: string
  /** Contact data of the operator, shown in the legal texts. */
  operator: { name: string; address: string; phone: string; email: string }
}

/** People copy addresses with a slash at their end, and every path begins with one. */
const bareAddress = (_: string, value: unknown) => (typeof value === 'string' && /^https?:/.test(value) ? value.replace(/\/+$/, '') : value)

export const settings = JSON.parse(document.querySelector('#settings')?.textContent ?? '{}', bareAddress) as Settings

/** The business server's origin. */
export const Domain = settings.server || location.origin
/** What every endpoint path and stored file address is relative to. */
export const baseUrl = `${Domain}/ivoracs`
