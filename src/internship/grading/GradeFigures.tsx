/*
 * Counts and averages the given rows for one kind of grade with progressOf and lays the results
 * out as a row of cards, in the order in which they are written.
 */
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'

import { progressOf, scoreText, type GradeKind, type NilaiPkl } from './rules'

/** How far the saved grades have come. */
export function GradeFigures({ rows, kind }: { rows: NilaiPkl[]; kind: GradeKind }) {
  const { totalSiswa, sudahDinilai, belumDinilai, avgNilai } = progressOf(rows, kind)
  // With 30 rows of which 28 count, the first title reads "Siswa (+2 dikecualikan)" beside the
  // value 28.
  const exempt = rows.length - totalSiswa
  const figures = {
    [exempt ? `Siswa (+${exempt} dikecualikan)` : 'Siswa']: totalSiswa,
    'Sudah Dinilai': sudahDinilai,
    'Belum Tuntas': belumDinilai,
    [kind === 'dudi' ? 'Rata-rata DUDI' : 'Rata-rata Sidang']: scoreText(avgNilai),
  }
  return (
    <AnalyticsRow>
      {Object.entries(figures).map(([title, value]) => (
        <AnalyticsCard key={title} title={title} value={value} variant="compact-premium" mobileCompact />
      ))}
    </AnalyticsRow>
  )
}
