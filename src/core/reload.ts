const LAST = 'kelvora_last_chunk_reload'

// In the words of Chromium, Firefox and Safari, of bundlers, and of a server that sends a page in place of code.
const words =
  /dynamically imported module|importing a module script|chunkloaderror|loading (css )?chunk|valid javascript mime type|unable to preload/i

/** Whether a screen could not be shown because its code did not arrive. */
export const isMissingCode = (error: unknown) =>
  words.test(error instanceof Error ? `${error.name} ${error.message}` : String(error))

/** Asks what a browser would ask before it leaves the page. Not all phones do: there, what was typed would be gone. */
const holdsWork = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))

/**
 * A new version of the application has other files: loading the page again brings them. At most once in ten seconds, and
 * never over what is not saved: there, whatever lacks its code says so.
 */
export function reloadForMissingCode(error: unknown) {
  if (!isMissingCode(error)) return
  console.warn('A screen could not be loaded:', error)
  const last = Number(sessionStorage.getItem(LAST))
  if (last && Date.now() - last <= 10_000) return
  sessionStorage.setItem(LAST, String(Date.now()))
  void reloadPage(() => !holdsWork())
}

/** Without a network the page stays: what would come in its place is the browser's own error page. */
export async function reloadPage(mayReload = () => true) {
  const isReachable = await fetch(location.origin, { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  )
  if (isReachable && mayReload()) location.reload()
  return isReachable
}

export function installReloadGuard() {
  addEventListener('error', ({ error, message }) => reloadForMissingCode(error ?? message))
  addEventListener('vite:preloadError', (event) => reloadForMissingCode((event as Event & { payload: Error }).payload))
}
