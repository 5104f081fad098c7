/*
 * Runs the home page inside the app with canned server answers, and checks the order of modules
 * directly on relayOf.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openNewSchool, visit } from '@tests/app'
import { press } from '@tests/screen'
import { beforeEach, expect, test } from 'vitest'

import { visitorCache } from '@/portal/state'

import { ECOSYSTEM_MODULES, relayOf } from './relay'

beforeEach(() => {
  openNewSchool()
  visitorCache.clear()
})

// A failed preset must not block the page, and the null config brings up the notice whose button
// fetches again. The selector passes over the closed small-screen menu, which is inert and repeats
// the same button text.
test('the home page recovers from a missing configuration, and marks its testimonials as examples', async () => {
  answerOnce('get', '/auth/registration-preset', { status: 500 })
  answerOnce('get', '/system/config', { body: { success: true, data: null } })
  visit('/home')
  await press('Segarkan Halaman')
  await screen.findByText('Mulai Gratis', { selector: 'nav:not([inert]) *' })
  expect(await screen.findAllByText('Contoh')).toHaveLength(3)
})

test("a single school's server leads to its login", async () => {
  answerOnce('get', '/auth/registration-preset', { body: { success: true, data: { is_single_tenant: true } } })
  visit('/home')
  await waitFor(() => expect(location.pathname).toBe('/login'))
})

test('modules stand in the order of their first step, idle ones last', () => {
  const order = (lens: string) =>
    relayOf(ECOSYSTEM_MODULES, 'kbm-presensi', lens).map(({ id, stepRangeLabel }) => `${id} ${stepRangeLabel}`)
  expect(order('all').slice(0, 3)).toEqual([
    'curriculum Langkah #1-#6',
    'attendance Langkah #2-#5',
    'affairs Langkah #3',
  ])
  // With no steps in this lens, students gets an empty label, hence the trailing space.
  expect(order('siswa').slice(0, 2)).toEqual(['attendance Langkah #2', 'students '])
})
