// The phone app's shell. In a browser none of it exists.

import toast from 'react-hot-toast'

type Shell = { isNativePlatform?: () => boolean }

/** Whether the application runs inside the phone app. The shell announces itself before the page's own code runs. */
export const isNativeApp = () => !!(globalThis as { Capacitor?: Shell }).Capacitor?.isNativePlatform?.()

/**
 * The phone's own store outlives a cleared web view. Browsers do without it. A plugin answers to every name, also to
 * `then`: an `async` function that returned it, and not its module, would never end.
 */
const preferences = async () => (isNativeApp() ? import('@capacitor/preferences') : undefined)

export const nativeStore = {
  get: async (key: string) => (await (await preferences())?.Preferences.get({ key }))?.value ?? null,
  set: async (key: string, value: string) => (await preferences())?.Preferences.set({ key, value }),
  remove: async (key: string) => (await preferences())?.Preferences.remove({ key }),
}

/** The page stands below the phone's clock and battery, not behind them. */
export async function prepareStatusBar() {
  const { StatusBar, Style } = await import('@capacitor/status-bar')
  await Promise.allSettled([
    StatusBar.setOverlaysWebView({ overlay: false }),
    StatusBar.setStyle({ style: Style.Dark }),
    StatusBar.setBackgroundColor({ color: '#ffffff' }),
  ])
}

/** Says in the phone app, where the browser's own reasons would mislead, why no paper comes. */
export const noPaper = (reason = '') =>
  isNativeApp() ? 'Aplikasi HP tidak dapat mencetak. Masuklah lewat browser untuk mencetak.' : reason

/**
 * A web view has one window, and no printer. An empty window, opened for a paper that prints itself, would be the
 * application's own: the paper would take its place, with all that was typed. Whoever opens it is told that it was
 * refused, as by a browser.
 */
export function keepWindow() {
  const open = window.open.bind(window)
  window.open = (address, ...rest) => (address ? open(address, ...rest) : null)
  window.print = () => {
    toast.error(noPaper(), { id: 'no-paper' })
    dispatchEvent(new Event('afterprint')) // for whoever has made the page ready
  }
  addEventListener('click', handOnFile, true)
}

/** A link to a file that the page itself has fetched leads nowhere in a web view. The phone's other apps can open it. */
function handOnFile(event: MouseEvent) {
  const link = event.target instanceof Element && event.target.closest('a')
  if (!link || !link.href.startsWith('blob:')) return
  event.preventDefault()
  const hand = async () => {
    const [{ saveFile }, answer] = await Promise.all([import('./files'), fetch(link.href)])
    const file = await answer.blob()
    await saveFile(file, link.download || 'Berkas')
  }
  hand().catch(() => toast.error('Berkas tidak dapat dibuka.'))
}
