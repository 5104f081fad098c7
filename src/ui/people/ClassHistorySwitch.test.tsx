/*
 * Checks which class is marked as current and that only an available grade can be chosen. Both
 * tests share three entries: one without a year id, one with it, and one without a class.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'

import { ClassHistorySwitch, type ClassHistoryEntry } from './ClassHistorySwitch'

afterEach(cleanup)

const entries: ClassHistoryEntry[] = [
  { tingkat: 10, label: 'Kelas X', nama_kelas: 'X RPL 1', tahun: '2025/2026', kelas_id: 'a', is_available: true },
  {
    tingkat: 11,
    label: 'Kelas XI',
    nama_kelas: 'XI RPL 1',
    tahun: '2026/2027',
    kelas_id: 'b',
    tahun_pelajaran_id: '2026',
    is_available: true,
  },
  { tingkat: 12, label: 'Kelas XII' },
]

// The third row has the right class but the wrong year. The empty context matches nothing, not
// even the entry that has no class.
test.each([
  // A class without a year is the current one in every year.
  [{ kelasId: 'a', tahunPelajaranId: '2030' }, ['X RPL 1']],
  [{ kelasId: 'b', tahunPelajaranId: '2026' }, ['XI RPL 1']],
  [{ kelasId: 'b', tahunPelajaranId: '2025' }, []],
  [{}, []],
])('in %j the current class is %j', (context, current) => {
  render(<ClassHistorySwitch entries={entries} context={context} onSwitch={() => {}} />)
  expect(screen.queryAllByRole('button', { pressed: true }).map(({ textContent }) => textContent)).toEqual(current)
})

test('a grade without data leads nowhere and says why', async () => {
  const onSwitch = vi.fn<(entry: ClassHistoryEntry) => void>()
  render(<ClassHistorySwitch entries={entries} context={{}} onSwitch={onSwitch} />)
  await userEvent.click(screen.getByTitle('Data Kelas XII belum terdaftar di riwayat akademik'))
  await userEvent.click(screen.getByTitle('Beralih ke XI RPL 1 (2026/2027)'))
  // Comparing the whole list of calls also proves that the click on the disabled grade, which came
  // first, called nothing.
  expect(onSwitch.mock.calls).toEqual([[entries[1]]])
})
