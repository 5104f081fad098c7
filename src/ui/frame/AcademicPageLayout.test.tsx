/*
 * Checks where the way back leads, and what different accounts see of the same page. Each page is
 * rendered under one account, unmounted, and rendered again under another, with the query cache
 * shared between them.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen } from '@testing-library/react'
import { signIn } from '@tests/app'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { AcademicPageLayout } from './AcademicPageLayout'
import { backTarget } from './backTarget'
import { PageLayout } from './PageLayout'
import { useInstruction } from './pageState'

// Capitals and a slash at the end make no difference, and the same path can lead elsewhere for a
// principal.
test.each([
  ['/academic/kelas', false, '/dashboard'],
  ['/cbt/bank-soal', false, '/dashboard?tab=kurikulum&subtab=cbt'],
  ['/cbt/bank-soal', true, '/dashboard'],
  ['/Kesiswaan/prestasi/', false, '/kesiswaan/monitoring'],
  ['/kesiswaan/monitoring', false, '/dashboard'],
  ['/rapor/nilai', false, '/dashboard'],
])('the way back from %s (principal: %s) leads to %s', (path, isKepsek, target) => {
  expect(backTarget(path, isKepsek)).toBe(target)
})

test('a page is shown to those who may see it, with its guide while it is open', async () => {
  const page = (
    <QueryClientProvider client={cache}>
      <MemoryRouter initialEntries={['/academic/kelas']}>
        <AcademicPageLayout canView={false} instruction={{ title: 'Panduan' }}>
          Isi halaman
        </AcademicPageLayout>
      </MemoryRouter>
    </QueryClientProvider>
  )
  // `canView` is false for both accounts, so the content can appear only through the
  // administrator's right, which `signIn` without an address gives.
  await signIn('guru@sekolah.test')
  const { unmount } = render(page)
  screen.getByText('Akses Ditolak')
  expect(screen.queryByText('Isi halaman')).toBeNull()
  unmount()

  await signIn()
  const shown = render(page)
  screen.getByText('Isi halaman')
  expect(useInstruction.getState().instructionData?.title).toBe('Panduan')
  // The guide lies in a store outside the page, so leaving the page has to clear it.
  shown.unmount()
  expect(useInstruction.getState().instructionData).toBeNull()
})

test("the platform sees which standards a page keeps, a school's people work undisturbed", async () => {
  const page = (
    <QueryClientProvider client={cache}>
      <MemoryRouter initialEntries={['/academic/kelas']}>
        <PageLayout toolbar="Alat" />
      </MemoryRouter>
    </QueryClientProvider>
  )
  await signIn('superadmin@kelvora.test')
  const { unmount } = render(page)
  await screen.findByRole('button', { name: /^Standar \d+\/\d+$/ })
  // Otherwise this page's button would still be in the document and the last check would find it.
  unmount()

  await signIn()
  render(page)
  // Shows that the page was drawn, so the missing button is not due to an empty one.
  screen.getByText('Alat')
  expect(screen.queryByRole('button', { name: /Standar/ })).toBeNull()
})
