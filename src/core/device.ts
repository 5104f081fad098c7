import { isNativeApp, nativeStore } from './phone'

const KEY = 'kelvora_device_uuid'
/** Anything shorter was not made by us. */
const SHORTEST = 8

let known: Promise<string> | undefined

/** Tells this installation from others. A phone's own store keeps it when the web view is cleared. */
export const getOrCreateDeviceUuid = () => (known ??= readOrCreate())

async function readOrCreate() {
  const onPhone = (await nativeStore.get(KEY).catch(() => null))?.trim() ?? ''
  if (onPhone.length >= SHORTEST) return onPhone
  const inBrowser = localStorage.getItem(KEY)?.trim() ?? ''
  const id = inBrowser.length >= SHORTEST ? inBrowser : newDeviceId()
  await nativeStore.set(KEY, id).catch(() => {})
  try {
    localStorage.setItem(KEY, id)
  } catch {} // full: the next start makes another one
  return id
}

/** Browsers make UUIDs only on pages that came by https. */
const newDeviceId = () =>
  'randomUUID' in crypto
    ? crypto.randomUUID()
    : `dev-${Math.random().toString(36).slice(2, 10).padEnd(8, '0')}-${Date.now().toString(36)}`

/** The web content that runs now, by the name under which the update service publishes it. */
export async function getCurrentBundleVersion() {
  if (!isNativeApp()) return 'web'
  const { CapacitorUpdater } = await import('@capgo/capacitor-updater')
  const { bundle, native } = await CapacitorUpdater.current()
  return bundle.id === 'builtin' ? native : bundle.version
}

/** With which phone, and which versions, somebody uses the application. */
export type AppTelemetry = {
  is_installed: boolean
  platform: string
  app_version: string
  ota_version: string
  device_model: string
  device_os: string
  device_uuid: string
}
