/*
 * Checks that a post alone opens the pages its holder needs. Every viewer has the role GURU and
 * differs only in position codes, so a page that opens for one case does so through the post, or
 * through being a teacher where the list is empty.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'
import { opens, pageFinder, viewerOf } from '@/core/viewer'
import { screens } from '@/screens'

const pageAt = pageFinder(screens)

test.each([
  ['a teacher', [], ['/rapor/input-nilai', '/rapor/p5', '/cbt/bank-soal', '/cbt/jadwal']],
  [
    'the curriculum office',
    ['KURIKULUM'],
    [
      '/cbt/sesi',
      '/academic/pleno',
      '/kesiswaan/jadwal-kegiatan',
      '/kurikulum/jadwal',
      '/academic/siswa-cards',
      '/kurikulum/struktur',
    ],
  ],
  ['a head of programme', ['KAPROG'], ['/sarpras/maintenance']],
  ['the head of the office', ['TU_KEPALA'], ['/documents/activities']],
])('the pages of %s open by their post alone', (_, position_codes, pages) => {
  const viewer = viewerOf({ id: 'u', role: { name: 'GURU' }, position_codes } satisfies SessionUser)
  // Collects the pages that stay shut, so a failure names them.
  expect(pages.filter((path) => !opens(pageAt(path)!, viewer))).toEqual([])
})
