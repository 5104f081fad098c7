import toast from 'react-hot-toast'
import { create } from 'zustand'

import { getCurrentBundleVersion, getOrCreateDeviceUuid } from './device'
import { updateAddress } from './installation'
import { logger } from './logger'
import { isNativeApp, nativeStore } from './phone'
import { errorText, Failure } from './request'

type Manifest = { version: string; bundle_url: string; checksum_sha256: string }

type OtaState = {
  isChecking: boolean
  currentVersion: string
  manifest: Manifest | undefined
  hasUpdate: boolean
  isDownloading: boolean
  downloadProgress: number
  /** A new bundle is stored and runs from the next start on. */
  isReadyToReload: boolean
  isModalOpen: boolean
  lastCheckedAt: number | undefined
  error: string | undefined
}

/** How the phone app's own content is kept up to date between two releases in the store. */
export const useOta = create<OtaState>()(() => ({
  isChecking: false,
  currentVersion: 'web',
  manifest: undefined,
  hasUpdate: false,
  isDownloading: false,
  downloadProgress: 0,
  isReadyToReload: false,
  isModalOpen: false,
  lastCheckedAt: undefined,
  error: undefined,
}))
const { getState, setState } = useOta

/** The bundle that this run of the app has tried to start. */
const TRIED = 'kelvora_ota_tried'

/** The module, and not the plugin itself: see `nativeStore`. */
const plugin = () => import('@capgo/capacitor-updater')

const uncached = {
  Accept: 'application/json',
  'Cache-Control': 'no-cache, no-store, must-revalidate',
  Pragma: 'no-cache',
}

/** Some editors begin a file with an invisible mark, at which JSON fails. */
const parse = (text: string) => JSON.parse(text.replace(/^\uFEFF/, '').trim()) as Partial<Manifest>

async function fetchOtaManifest(appVersion: string) {
  if (!updateAddress) throw new Failure('')
  const did = await getOrCreateDeviceUuid()
  const query = new URLSearchParams({ _t: String(Date.now()), did, v: appVersion })
  const url = `${updateAddress}/manifest.json?${query}`
  return (await askShell(url, did, appVersion)) ?? (await askBrowser(url))
}

/** The phone's own requests also reach servers that let no foreign page ask. */
async function askShell(url: string, did: string, appVersion: string) {
  if (!isNativeApp()) return undefined
  try {
    const { CapacitorHttp } = await import('@capacitor/core')
    const headers = { ...uncached, 'X-Kelvora-Device-Id': did, 'X-Kelvora-App-Version': appVersion }
    const answer = await CapacitorHttp.get({ url, headers, connectTimeout: 8000, readTimeout: 8000 })
    if (answer.status !== 200 || !answer.data) return undefined
    return typeof answer.data === 'string' ? parse(answer.data) : (answer.data as Partial<Manifest>)
  } catch (error) {
    logger.warn('[OTA] Permintaan manifest lewat perangkat gagal:', error)
    return undefined
  }
}

async function askBrowser(url: string) {
  const answer = await fetch(url, { headers: uncached, signal: AbortSignal.timeout(9000) })
  if (!answer.ok) throw new Failure(`Server OTA mengembalikan HTTP ${answer.status}`)
  return parse(await answer.text())
}

/** Code that cannot be checked is not installed. */
const isComplete = (manifest: Partial<Manifest>): manifest is Manifest =>
  !!(manifest.version && manifest.bundle_url && manifest.checksum_sha256)

/** Looks for new content and loads it in the background. With `notify` the user has asked and is told the result. */
export async function checkForOtaUpdate(_force = false, notify = false): Promise<OtaState> {
  if (!isNativeApp()) {
    setState({ isChecking: false, currentVersion: 'web' })
    if (notify) toast.success('Aplikasi berjalan di browser web, OTA tidak diperlukan.')
    return getState()
  }
  try {
    setState({ isChecking: true, error: undefined })
    const currentVersion = await getCurrentBundleVersion()
    const manifest = await fetchOtaManifest(currentVersion)
    const lastCheckedAt = Date.now()
    await nativeStore.set('kelvora_ota_last_check', String(lastCheckedAt)).catch(() => {})
    if (!isComplete(manifest)) throw new Failure('Format manifest OTA tidak valid.')

    // Also an older version: that is how a release is taken back.
    const hasUpdate = manifest.version !== currentVersion
    const { isReadyToReload, isDownloading } = getState()
    const isModalOpen = isReadyToReload || (hasUpdate && notify)
    setState({ isChecking: false, currentVersion, manifest, hasUpdate, lastCheckedAt, isModalOpen })
    if (!hasUpdate && notify) {
      toast.success(`Aplikasi sudah menggunakan versi terbaru (v${currentVersion}).`, { id: 'ota-up-to-date' })
    }
    if (hasUpdate && !isDownloading && !isReadyToReload) {
      logger.info(`[OTA] Versi baru terdeteksi (v${manifest.version}). Memulai unduhan seamless di background...`)
      void downloadOtaBundle()
    }
  } catch (reason) {
    const isLate = reason instanceof DOMException && ['TimeoutError', 'AbortError'].includes(reason.name)
    const error = isLate ? 'Koneksi ke server OTA timeout.' : errorText(reason, 'Gagal memeriksa pembaruan OTA.')
    logger.warn('[OTA] Pengecekan pembaruan gagal:', reason)
    setState({ isChecking: false, error })
    if (notify) toast.error(error, { id: 'ota-error' })
  }
  return getState()
}

/** Whether the new bundle is stored. What runs now stays as it is until the next start. */
export async function downloadOtaBundle() {
  const { manifest, isDownloading } = getState()
  if (!manifest || !isNativeApp() || isDownloading) return false
  setState({ isDownloading: true, downloadProgress: 0, error: undefined })
  const { version, bundle_url: url, checksum_sha256: checksum } = manifest
  const { CapacitorUpdater: updater } = await plugin()
  const progress = await updater
    .addListener('download', ({ percent }) =>
      setState({ downloadProgress: Math.min(100, Math.max(0, Math.round(percent))) }),
    )
    .catch(() => undefined)
  try {
    logger.info('[OTA] [Seamless] Memulai unduhan bundle:', url)
    // It may have been loaded before the page was.
    const waiting = await updater.getNextBundle().catch(() => null)
    const { id } = waiting?.version === version ? waiting : await updater.download({ url, version, checksum })
    if (!id) throw new Failure('Hasil unduhan bundle tidak valid.')
    await updater.next({ id })
    logger.info('[OTA] ✅ Bundle baru berhasil disimpan dan siap diterapkan!')
    await nativeStore.set('kelvora_ota_installed_version', version).catch(() => {})
    void reportInstallation(version)
    setState({ isDownloading: false, downloadProgress: 100, isReadyToReload: true, isModalOpen: true })
    return true
  } catch (error) {
    logger.error('[OTA] Gagal mengunduh bundle OTA di background:', error)
    setState({ isDownloading: false, error: errorText(error, 'Gagal mengunduh pembaruan OTA.') })
    return false
  } finally {
    void progress?.remove().catch(() => {})
  }
}

async function reportInstallation(version: string) {
  try {
    const device_id = await getOrCreateDeviceUuid()
    const body = { action: 'ota_installed', device_id, app_version: version, ua: navigator.userAgent }
    const headers = { 'Content-Type': 'application/json' }
    await fetch(`${updateAddress}/installs`, { method: 'POST', headers, body: JSON.stringify(body) })
  } catch {} // only a statistic
}

/** Starts the application anew, with the bundle that waits. */
export const applyOtaUpdate = async () => (await plugin()).CapacitorUpdater.reload()

/** While nothing is typed yet. Once for each bundle: one that does not start must not begin over and over. */
async function startWaitingBundle() {
  const { CapacitorUpdater: updater } = await plugin()
  const waiting = await updater.getNextBundle().catch(() => null)
  if (!waiting || sessionStorage.getItem(TRIED) === waiting.id) return false
  sessionStorage.setItem(TRIED, waiting.id)
  return updater.reload().then(
    () => true,
    () => false,
  )
}

export async function cleanupOldBundles() {
  if (!isNativeApp()) return
  try {
    const { CapacitorUpdater: updater } = await plugin()
    const [{ bundle: running }, { bundles }] = await Promise.all([updater.current(), updater.list()])
    for (const { id, version } of bundles) {
      if (id === running.id || id === 'builtin') continue
      logger.info(`[OTA] 🧹 Membersihkan berkas versi lama: ${id} (v${version || 'unknown'})`)
      await updater.delete({ id }).catch(() => {})
    }
  } catch (error) {
    logger.warn('[OTA] Pembersihan bundle lama dilewati:', error)
  }
}

/** In the phone app, from its start on. The listener hears that the running content has proved to work. */
export async function startOtaLifecycle(onStarted: () => Promise<void>) {
  if (!isNativeApp()) return
  const { CapacitorUpdater: updater } = await plugin()
  // Left to itself the shell brings new content as soon as the user turns to the camera or another app: what was typed
  // would be gone.
  await updater.setMultiDelay({ delayConditions: [{ kind: 'kill' }] }).catch(() => {})
  // Without this sign of life the phone goes back to the content before.
  updater
    .notifyAppReady()
    .then(async () => {
      if (await startWaitingBundle()) return
      void cleanupOldBundles()
      await onStarted()
    })
    .catch(() => {})
  if (!updateAddress) return
  setTimeout(() => void checkForOtaUpdate(), 2000)
  const { App } = await import('@capacitor/app')
  await App.addListener('appStateChange', ({ isActive }) => isActive && void checkForOtaUpdate())
}
