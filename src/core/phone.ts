// The phone app's shell. In a browser none of it exists.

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
