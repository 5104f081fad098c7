import { createContext, use, useLayoutEffect, useMemo, useState, type ReactNode } from 'react'

import { applyBrandingFromConfig, rememberedSystemConfig } from '@/core/systemConfig'

export type Theme = 'light' | 'dark-default'

const KEY = 'kelvora_theme_preference'
/** Where earlier versions kept it. */
const OLD_KEY = 'theme_preference'

const normalise = (text: string): Theme => (text === 'dark-default' ? text : 'light')

function readPreference(): Theme {
  try {
    const current = localStorage.getItem(KEY)
    if (current !== null) return normalise(current)
    const earlier = localStorage.getItem(OLD_KEY)
    if (earlier !== null) {
      localStorage.setItem(KEY, normalise(earlier))
      localStorage.removeItem(OLD_KEY)
      return normalise(earlier)
    }
  } catch {
    // Without storage the page is light.
  }
  return 'light'
}

type ThemeValue = { theme: Theme; toggle: () => void; setTheme: (theme: Theme) => void }

const ThemeContext = createContext<ThemeValue>({ theme: 'light', toggle: () => {}, setTheme: () => {} })

export const useTheme = () => use(ThemeContext)

/** Keeps the whole page in the chosen theme. */
export function ThemeProvider({ children }: { children: ReactNode }) {
  const [theme, setTheme] = useState(readPreference)
  useLayoutEffect(() => applyTheme(theme), [theme])
  const value: ThemeValue = useMemo(
    () => ({ theme, setTheme, toggle: () => setTheme((now) => (now === 'light' ? 'dark-default' : 'light')) }),
    [theme],
  )
  return <ThemeContext value={value}>{children}</ThemeContext>
}

const root = document.documentElement
/** Style sheets, the school's among them, look for the theme on any of these. */
const carriers = () => [root, document.body, document.getElementById('root')].filter((element) => element !== null)

/** Returns what ends its watch over the page. */
function applyTheme(theme: Theme) {
  const isDark = theme === 'dark-default'
  paint(isDark)
  setBrand(isDark)
  try {
    if (!isDark) localStorage.removeItem('darkVariant')
    localStorage.setItem(KEY, theme)
    localStorage.removeItem(OLD_KEY)
  } catch {
    // The choice then lasts as long as the page.
  }

  const watch = new MutationObserver(() => {
    const isKept =
      root.dataset.theme === nameOf(isDark) &&
      carriers().every(({ classList }) => classList.contains('dark') === isDark)
    if (!isKept) paint(isDark)
  })
  for (const element of carriers()) watch.observe(element, { attributeFilter: ['class'] })
  return () => watch.disconnect()
}

const nameOf = (isDark: boolean) => (isDark ? 'dark' : 'light')

function paint(isDark: boolean) {
  const { body } = document
  root.removeAttribute('data-theme-mode')
  root.removeAttribute('data-mode')
  for (const { classList } of carriers()) classList.toggle('dark', isDark)
  root.dataset.theme = nameOf(isDark)
  root.style.colorScheme = body.style.colorScheme = nameOf(isDark)
  body.style.backgroundColor = isDark ? '#111827' : '#ffffff'
  body.style.color = isDark ? '#f3f4f6' : '#64748B'
  document.querySelector('meta[name=color-scheme]')?.setAttribute('content', nameOf(isDark))
  if (isDark) root.dataset.darkVariant = 'default'
  else delete root.dataset.darkVariant
}

/** The school's colours are chosen for a light page; the dark one has its own. */
function setBrand(isDark: boolean) {
  if (!isDark) return applyBrandingFromConfig(rememberedSystemConfig())
  for (const name of ['primary', 'secondary', 'accent']) root.style.removeProperty(`--color-${name}`)
}
