import { reactive } from 'vue'
import { readStorage, writeStorage, type StoredValues } from '@/platform/storage'
import type { Engineering, FileRecord, Job, PushPayload, User } from './types'

export type * from './receipt'
export type * from './types'

/** State that outlives a page and a start of the app: kept in storage under the same names. */
export interface PersistedState {
  user: User
  /** The project the user works on. */
  engineerInfo: Engineering
  /** "0" self-run projects, "1" second-tier projects. */
  engineerType: string
  /** Kind of the unit signed in to; "2" is a supplier's. */
  unitBelongType: string
  btnPermissions: string[]
  reportPerm: string[]
  /** Logo stamped on photos. */
  cameraLogo: string
  systemInfo: SystemInfo
  /** The last push payload, waiting to be opened. */
  payloadInfo: PushPayload
  /** A push said that the account signed in on another device. */
  isExclusiveLogin: boolean
  /** Whether half-finished receipts can be reached from every page. */
  showFloatReceipt: boolean
}

/** The phone's system information and its push client id. */
export interface SystemInfo {
  cid?: string
  platform?: string
  /** Version of the system, such as 11. */
  system?: string
}

declare module '@/platform/storage' {
  interface StoredValues extends PersistedState {
    statusBarHeight: number
    /** The sign-in page's last account; the password only on a phone, in its secure store. */
    userAccount: { userName: string }
    userPassword: { userName: string; password: string }
    /** The home page warns once of a weak password. */
    showWeakPassword: boolean
    /** Which projects each user was working on in each unit when he left them, the last one first: others share the phone. */
    leftProjects: Record<string, string[]>
    /** On which side the confirming button sits. */
    confirmType: 'left' | 'right'
  }
}

/** Stamped on photos as long as the unit's own logo isn't known. */
export const appLogo = '/static/img/logo-white.svg'

const persisted = (): PersistedState => ({
  user: readStorage('user') ?? {},
  engineerInfo: readStorage('engineerInfo') ?? {},
  engineerType: readStorage('engineerType') || '0',
  unitBelongType: readStorage('unitBelongType') || '1',
  btnPermissions: readStorage('btnPermissions') ?? [],
  reportPerm: readStorage('reportPerm') ?? [],
  cameraLogo: readStorage('cameraLogo') || appLogo,
  systemInfo: readStorage('systemInfo') ?? {},
  payloadInfo: readStorage('payloadInfo') ?? {},
  isExclusiveLogin: readStorage('isExclusiveLogin') ?? false,
  showFloatReceipt: readStorage('showFloatReceipt') ?? false,
})

const passing = () => ({
  /** Height of the phone's status bar in pixels. */
  tabBarHeight: readStorage('statusBarHeight') ?? 0,
  /** The current project was found out for the user, who hasn't picked it. */
  isProjectProposed: false,
  jobList: (readStorage('user')?.userInfo?.jobList ?? []) as Job[],
  appVersion: '',
  codeList: [] as string[],

  /** Items waiting for the user; shown as a badge. */
  waitDnoTotal: 0,

  // What one page hands to the next.
  cameraList: [] as FileRecord[],
  /** Kind of problem that a patrol form starts with, and whether that is a patrol of safety ("0") or of quality ("1"). */
  typeItem: {} as { serialNumber?: string; dictName?: string; dataType?: string },
  /** What the assistant has recognised, by the form that it is for. */
  AIContent: {} as Record<string, unknown>,
  /** Order lines for a delivery note. */
  deliveryData: {} as Record<string, unknown>,
  /** Photo and options of the rebar count, for another try after a lost connection. */
  checkNumberBlod: undefined as string | undefined,
  checkNumberOptions: {} as Record<string, string | undefined>,
})

const initial = () => ({ ...persisted(), ...passing() })

/** The central state. Pages read it and assign to it; what must outlive a restart goes through `keep`. */
export const store = reactive(initial())

/** Changes a field of the store together with its value in storage. */
export function keep<K extends keyof PersistedState>(field: K, value: StoredValues[K]) {
  writeStorage(field, value)
  Object.assign(store, { [field]: value })
}

/** Takes the state as storage has it: at the start, and in tests. */
export const restoreStore = () => void Object.assign(store, initial())
