import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import CetakBerkasKurikulumPage from './CetakBerkasKurikulumPage'

test.each<[type: string, kelas: string, guru: string, expected: object[], refuses?: 'refuses its checklist']>([
  ['roster', 'all', 'all', [{}]],
  ['roster', 'all', 'all', [{}], 'refuses its checklist'],
  ['roster', 'xi-pplg-1', 'all', [{ kelas_id: 'xi-pplg-1' }]],
  ['roster_teacher', 'xi-pplg-1', 'all', [{}]],
  ['roster_teacher', 'all', 'guru-7', [{ guru_id: 'guru-7' }]],
  ['calendar', 'all', 'all', []],
])(
  '%s for the class %s and the teacher %s reads just its lessons',
  async (printType, kelas, guru, expected, refuses) => {
    await signIn('kurikulum@sekolah.test')
    if (refuses) answerOnce('get', '/academic/prep-checklist', { status: 403, body: { success: false } })
    catchDownloads()
    withoutPictures()
    render(
      <QueryClientProvider client={cache}>
        <MemoryRouter>
          <CetakBerkasKurikulumPage
            hideHeader
            initialPrintType={printType}
            initialClassId={kelas}
            initialGuruId={guru}
          />
        </MemoryRouter>
      </QueryClientProvider>,
    )
    const download = screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' })
    await waitFor(() => expect(download.disabled).toBe(false))
    const asked = requests('get', '/kurikulum/jadwal-kbm').map(({ query }) => query)
    // The active year and semester, and what keeps caches from answering, always come along.
    expect(
      asked.map(({ _t, tahun_pelajaran_id, semester_id, ...filter }) => tahun_pelajaran_id && semester_id && filter),
    ).toEqual(expected)
  },
)
