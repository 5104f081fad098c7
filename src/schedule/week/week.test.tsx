/*
 * Tests the merging of cells directly, and then the rendered widget with its requests. The widget
 * tests sign in before they render, because the hook takes the teacher's id from the session, and
 * they use the app's own `cache`.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { user } from '@tests/screen'
import { expect, test } from 'vitest'

import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import type { JadwalKbm } from '@/schedule/rules'

import { columnCount, mergeConsecutiveSlots } from './rules'
import StaffWeeklyScheduleWidget from './StaffWeeklyScheduleWidget'

/**
 * The end time names its slot, so an expected 'end 4' shows which hour it was taken from.
 */
const hour = (slot_index: number, more: Partial<JadwalKbm> = {}): JadwalKbm => ({
  id: `${slot_index}`,
  kelas_id: 'x',
  mapel_id: 'mtk',
  guru_id: 'g',
  hari: 'SENIN',
  jenis_kegiatan: 'KBM',
  jam_mulai: '',
  jam_selesai: `end ${slot_index}`,
  slot_index,
  ...more,
})

// Each expected cell is its first slot, its span and its merged end. 'KBM' and 'kbm' join because
// the key compares them in upper case.
test.each([
  ['neighbours join', [hour(3), hour(4, { jenis_kegiatan: 'kbm' })], [[3, 2, 'end 4']]],
  ['the last known end holds', [hour(3), hour(4, { jam_selesai: '' })], [[3, 2, 'end 3']]],
  [
    'a gap parts them',
    [hour(3), hour(5)],
    [
      [3, 1, 'end 3'],
      [5, 1, 'end 5'],
    ],
  ],
  [
    'so does another unit',
    [hour(3), hour(4, { unit_pengajaran_id: 'u' })],
    [
      [3, 1, 'end 3'],
      [4, 1, 'end 4'],
    ],
  ],
])('%s', (_, rows, cells) => {
  // Seven columns also yield cells without a lesson, which are dropped before comparing.
  const filled = mergeConsecutiveSlots(rows, 'SENIN', 7).filter(({ item }) => item)
  expect(filled.map(({ slot, colSpan, item }) => [slot, colSpan, item?.jam_selesai_merged])).toEqual(cells)
})

test('a week has 7 to 12 columns', () => {
  expect([[], [hour(9)], [hour(14)]].map(columnCount)).toEqual([7, 9, 12])
})

const showWidget = () =>
  render(
    <QueryClientProvider client={cache}>
      <StaffWeeklyScheduleWidget />
    </QueryClientProvider>,
  )

test("load and times are the running semester's", async () => {
  await signIn('guru@sekolah.test')
  // `true` sorts as 1 and so comes first, which makes `now` the running semester.
  const [now, before] = (await cache.fetchQuery(semesterQueries.whole())).toSorted(
    (a, b) => Number(b.is_active) - Number(a.is_active),
  )
  // Slots 1 and 2 are of the running semester and slot 3 is of another. Two hours are left to
  // count, and they merge into the one button that `getByRole` needs further down.
  const data = [now, now, before].map((semester, place) =>
    hour(place + 1, { guru_id: 'guru-guru', semester_id: semester!.id }),
  )
  answerOnce('get', '/kurikulum/jadwal-kbm', { body: { success: true, data } })
  showWidget()
  expect(await screen.findByText(/^Beban/)).toHaveProperty('textContent', 'Beban: 2 JP / Minggu')
  await waitFor(() => expect(cache.isFetching()).toBe(0)) // the lesson hours come beside
  await user.click(screen.getByRole('button', { name: /^Kelas/ }))
  // The rows were built with an empty start and ends such as 'end 1', so a clock time here must
  // come from the lesson hours. That is why the test first waits until nothing is being fetched.
  expect((await screen.findByText('Jam Mengajar')).nextSibling?.textContent).toMatch(/^07\.\d\d–0\d\.\d\d$/)
})

// The last column lists the teacher ids that were asked for. The student has none, so no request
// may go out at all.
test.each([
  ['guru', /^Beban: [1-9]\d JP/, ['guru-guru']],
  ['siswa', 'Beban: 0 JP / Minggu', []],
])("the load of %s is never the whole school's", async (account, load, asked) => {
  await signIn(`${account}@sekolah.test`)
  showWidget()
  await screen.findByText(load)
  expect(requests('get', '/kurikulum/jadwal-kbm').map(({ query }) => query.guru_id)).toEqual(asked)
})
