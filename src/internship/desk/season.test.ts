/*
 * Checks the badge for each way into a season: counts that mix, the server's own word, active
 * interns only, grades still missing, and no figures at all.
 */
import { expect, test } from 'vitest'

import { getPklSeasonPhase } from './season'

// In the first row 8 is 5 finished plus 3 overdue. In the fourth, ungraded students decide because
// nobody is active.
test.each([
  [{ pklAktif: 12, pklOverdue: 3, pklSelesai: 5 }, 'Fase: Pelaksanaan Campuran (12 Aktif • 8 Selesai)'],
  [{ fasePkl: 'ROLLING_MIXED' }, 'Fase: Pelaksanaan Campuran (0 Aktif • 0 Selesai)'],
  [{ pklAktif: 4, totalSiswaPkl: 4 }, 'Fase: Pelaksanaan Aktif (4 Siswa di DUDI)'],
  [{ totalSiswaPkl: 20, penilaianStats: { belumDinilai: 4 } }, 'Fase: Evaluasi Akhir & Penyelesaian Nilai'],
  [{}, 'Fase: Persiapan & Plotting DUDI'],
])('the season of %j is %s', (stats, badge) => expect(getPklSeasonPhase(stats).badgeText).toBe(badge))
