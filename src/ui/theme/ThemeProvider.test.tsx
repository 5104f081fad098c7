/*
 * Checks which theme the provider starts with from what is stored, and how toggling changes the
 * page's root element. A small button shows the current theme and switches it, so the tests read
 * and change the theme through the hook.
 */
import { cleanup, render, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, beforeEach, expect, test } from 'vitest'

import { ThemeProvider, useTheme } from './ThemeProvider'

const root = document.documentElement
const preference = 'kelvora_theme_preference'

// A preference stored by one test would decide the starting theme of the next.
beforeEach(() => localStorage.clear())
afterEach(cleanup)

function Toggle() {
  const { theme, toggle } = useTheme()
  return <button onClick={toggle}>{theme}</button>
}

// The key without the prefix counts only when the other is absent. Whatever was stored, the theme
// in use ends up under the prefixed key and the other is removed.
test.each([
  [{}, 'light'],
  [{ [preference]: 'dark' }, 'light'],
  [{ [preference]: 'dark-default' }, 'dark-default'],
  [{ theme_preference: 'dark-default' }, 'dark-default'],
  [{ [preference]: 'light', theme_preference: 'dark-default' }, 'light'],
])('%o starts %s', (stored, theme) => {
  Object.entries(stored).forEach(([key, value]) => localStorage.setItem(key, value))
  const page = render(<Toggle />, { wrapper: ThemeProvider })
  page.getByText(theme)
  expect([localStorage.getItem(preference), localStorage.getItem('theme_preference')]).toEqual([theme, null])
})

test("the dark theme keeps the school's colours away, and other scripts cannot mix the two", async () => {
  localStorage.setItem('active_system_config', '{"primary_color":"#0ea5e9"}')
  const page = render(<Toggle />, { wrapper: ThemeProvider })
  const brand = () => root.style.getPropertyValue('--color-primary')
  expect(brand()).toBe('#0ea5e9')
  document.body.classList.add('dark')
  // The class is taken off again some time after the change, so the test has to wait for it.
  await waitFor(() => expect(document.body.className).toBe(''))

  await userEvent.click(page.getByText('light'))
  expect([brand(), root.dataset.theme, root.dataset.darkVariant]).toEqual(['', 'dark', 'default'])
  root.classList.remove('dark')
  await waitFor(() => expect(root.className).toBe('dark'))

  await userEvent.click(page.getByText('dark-default'))
  // Back in the light theme, the stored colour returns and the root loses its class.
  expect([brand(), root.dataset.theme, root.className]).toEqual(['#0ea5e9', 'light', ''])
})
