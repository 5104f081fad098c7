/*
 * Walks once through the activity log page: it reads two entries, enters a search that is too
 * long, clears it and picks a kind of action. Requests are checked along the way as well as what
 * is on the screen.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests } from '@tests/app'
import { expect, test } from 'vitest'

/**
 * The second entry has no user, which brings up the name 'Sistem Otomatis'.
 */
const logs = [
  {
    id: '1',
    action: 'USER_DELETED',
    description: 'Menghapus akun',
    created_at: '2026-12-26T00:05:09Z',
    user: { name: 'Ratna' },
  },
  { id: '2', action: 'ACADEMIC_STUDENT_SYNC', description: 'Selesai', created_at: '' },
]

test('the log names who did what at which time of the school, and refuses a filter that is too long', async () => {
  const data = { logs, pagination: { total_pages: 1, total: 2 } }
  const opening = openApp('/academic/staff-logs')
  await opening
  answerOnce('get', '/activity-logs', { body: { success: true, data } })
  await screen.findByText('Ratna')
  // WIB is seven hours ahead of UTC, so 00:05:09Z reads 07.05.09.
  screen.getByText('07.05.09 WIB')
  screen.getByText('Sistem Otomatis')
  expect(requests('get', '/activity-logs')[0]!.query).toEqual({ page: '1', limit: '25' })

  const user = userEvent.setup()
  await user.click(screen.getByLabelText('Cari aktivitas'))
  // One character over the limit of 100.
  await user.paste('x'.repeat(101))
  await screen.findByText('Parameter filter tidak valid')
  // Still just the first request: the invalid filter was stopped before anything was sent.
  expect(requests('get', '/activity-logs')).toHaveLength(1)

  await user.click(screen.getByText('Hapus saringan'))
  await user.click(screen.getByRole('combobox', { name: 'Semua Jenis Aksi' }))
  await user.click(await screen.findByText('Pembuatan Pengguna'))
  // The request follows the choice with a delay, hence the wait, and only the latest one is looked
  // at.
  await waitFor(() => expect(requests('get', '/activity-logs').at(-1)!.query.action).toBe('USER_CREATED'))
})
