/*
 * Checks that a principal gets buttons for the reports open to him, and a sentence in place of the
 * button for system usage.
 */
import { screen } from '@testing-library/react'
import { openApp } from '@tests/app'
import { expect, test } from 'vitest'

test('a principal is offered the reports that he may open', async () => {
  await openApp('/reports', 'kepsek@sekolah.test')
  await screen.findByRole('button', { name: 'Buat Laporan' })
  screen.getByRole('button', { name: 'Lihat Akademik' })
  screen.getByText('Hanya terbuka bagi administrator sekolah.')
  expect(screen.queryByRole('button', { name: 'Pantau Aktivitas' })).toBeNull()
})
