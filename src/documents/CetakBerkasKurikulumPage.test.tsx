import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import type { ComponentProps } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import CetakBerkasKurikulumPage from './CetakBerkasKurikulumPage'

type Props = ComponentProps<typeof CetakBerkasKurikulumPage>

/** Waits for the document, and tells what has been asked for its lessons. */
async function lessonsRead(props: Props) {
  catchDownloads()
  withoutPictures()
  render(
    <QueryClientProvider client={cache}>
      <MemoryRouter>
        <CetakBerkasKurikulumPage hideHeader {...props} />
      </MemoryRouter>
    </QueryClientProvider>,
  )
  const download = screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' })
  await waitFor(() => expect(download.disabled).toBe(false))
  return requests('get', '/kurikulum/jadwal-kbm').map(({ query }) => query)
}

test('a desk that stands in another semester prints its timetable', async () => {
  await signIn('kurikulum@sekolah.test')
  const period = { tahunPelajaranId: 'tp-2025', semesterId: 'tp-2025-genap' }
  expect(await lessonsRead({ initialClassId: 'all', ...period })).toEqual([
    expect.objectContaining({ tahun_pelajaran_id: 'tp-2025', semester_id: 'tp-2025-genap' }),
  ])
})

test.each<[type: string, kelas: string, guru: string, expected: object[]]>([
  ['roster', 'all', 'all', [{}]],
  ['roster', 'xi-pplg-1', 'all', [{ kelas_id: 'xi-pplg-1' }]],
  ['roster_teacher', 'xi-pplg-1', 'all', [{}]],
  ['roster_teacher', 'all', 'guru-7', [{ guru_id: 'guru-7' }]],
  ['calendar', 'all', 'all', []],
])('%s for the class %s and the teacher %s reads just its lessons', async (printType, kelas, guru, expected) => {
  await signIn('kurikulum@sekolah.test')
  const asked = await lessonsRead({ initialPrintType: printType, initialClassId: kelas, initialGuruId: guru })
  // The active year and semester, and what keeps caches from answering, always come along.
  expect(
    asked.map(({ _t, tahun_pelajaran_id, semester_id, ...filter }) => tahun_pelajaran_id && semester_id && filter),
  ).toEqual(expected)
})
