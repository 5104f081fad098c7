import { lazy, useState, useSyncExternalStore, type ComponentType } from 'react'

import type { ScreenRoute } from '@/core/screen'
import { routes as home } from '@/dashboards/overview/routes'

let loaded: ScreenRoute[] | undefined
let loading: Promise<ScreenRoute[]> | undefined
/** For a moment, so that the page says what failed before it asks again. */
let failure: { error: unknown } | undefined
const waiting = new Set<() => void>()

/** Every path there is. Together these lists weigh as much as a screen: most people begin at home, and need them later. */
export const loadScreens = () =>
  (loading ??= import('./screens').then(
    ({ screens }) => {
      loaded = screens
      waiting.forEach((tell) => tell())
      return screens
    },
    (error: unknown) => {
      loading = undefined
      failure = { error }
      setTimeout(() => (failure = undefined), 1000)
      throw error
    },
  ))

/** Whoever leaves the home before the other paths are there sees the frame, and in it that something is coming. */
const firstScreens: ScreenRoute[] = [
  ...home,
  { path: '*', screen: () => loadScreens().then(() => ({ default: () => null })) },
]

function whenLoaded(tell: () => void) {
  waiting.add(tell)
  return () => void waiting.delete(tell)
}

/** The paths among which one is looked up. A visit that begins elsewhere than at home waits for them all. */
export function useScreens(path: string) {
  const isHome = home.some((route) => route.path === path)
  const [beganAtHome] = useState(isHome)
  const all = useSyncExternalStore(whenLoaded, () => loaded)
  if (isHome) return firstScreens
  if (all) return all
  if (beganAtHome) return firstScreens
  if (failure) throw failure.error
  // oxlint-disable-next-line typescript/only-throw-error -- `use` would have to be called again once the list is there
  throw loadScreens()
}

const components = new Map<ScreenRoute['screen'], ComponentType>()

/** Made once for each screen: another component in its place would lose what was typed. */
export function componentOf({ screen }: ScreenRoute) {
  const Screen = components.get(screen) ?? lazy(screen)
  components.set(screen, Screen)
  return Screen
}
