/*
 * Applies settings to the test page and reads the result back from the root element's inline style
 * and the document's title.
 */
import { afterEach, expect, test } from 'vitest'

import { applyBrandingFromConfig } from './systemConfig'

const { style, dataset } = document.documentElement
const colour = (name: string) => style.getPropertyValue(`--color-${name}`)

// Without settings the three colours are removed, so no test inherits them from the one before.
afterEach(() => {
  delete dataset.theme
  delete dataset.darkVariant
  applyBrandingFromConfig()
})

test('the school’s colours are worn by day, those of the theme by night', () => {
  const config = { primary_color: ' #0ea5e9 ', accent_color: '' }
  applyBrandingFromConfig(config)
  expect([colour('primary'), colour('accent')]).toEqual(['#0ea5e9', ''])
  // The colour set by day is still there, so this also proves that it is taken away again.
  Object.assign(dataset, { theme: 'dark', darkVariant: 'default' })
  applyBrandingFromConfig(config)
  expect(colour('primary')).toBe('')
})

test('the application’s name stands below the title of the page on screen', () => {
  // The toasts' styles stay: they are written once, for all files that share this page.
  for (const tag of document.head.querySelectorAll(':not(style)')) tag.remove()
  // Browsers show the first title. The name is written into the last one, 'Mulai', and appears
  // once 'Kelas' is gone.
  document.head.insertAdjacentHTML('beforeend', '<title>Kelas</title><title>Mulai</title>')
  applyBrandingFromConfig({ app_name: 'Presensi SMKN 7', tagline: 'Rapi' })
  expect(document.title).toBe('Kelas')
  document.querySelector('title')!.remove()
  expect(document.title).toBe('Presensi SMKN 7 — Rapi')
})
