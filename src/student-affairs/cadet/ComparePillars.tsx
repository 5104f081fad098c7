/*
 * Compares all pillars of the cadet sheet with a spreadsheet at once, by lending each pillar one
 * of the comparison's sumatif columns. The slots table is used in both directions: to place the
 * sheet's texts in those columns, and to read the returned rows back into pillars. The resulting
 * changes go to the sheet in one call.
 */
import { ExcelCompareNilaiModal } from '@/grades/entry/embeds'
import { buildSheetRows } from '@/grades/entry/rules'
import type { NilaiRapor } from '@/grades/rules'

import { PILLARS } from './scores'
import type { CadetSheet, Change } from './useCadetSheet'

/** Where the comparison finds each pillar, by its heading in the spreadsheet. */
const slots = { samapta: 'sumatif_1', pbb: 'sumatif_2', disiplin: 'sumatif_3', mental: 'sumatif_4' } as const

/** Takes scores from a spreadsheet in another order: cadets are matched by NIS or name. */
export default function ComparePillars({ sheet, onClose }: { sheet: CadetSheet; onClose: () => void }) {
  // Missing nis and nisn become empty strings, and siswa_id is passed on as id, the name that
  // buildSheetRows is given.
  const cadets = sheet.rows.map(({ siswa_id, nama_siswa, nis, nisn }) => ({
    id: siswa_id,
    nama_siswa,
    nis: nis ?? '',
    nisn: nisn ?? '',
  }))
  // Later spreads win, so the sheet's texts replace what the empty build put in the slots. The pbb
  // text, for example, lands in sumatif_2.
  const scores = buildSheetRows(cadets, []).map((row) => ({
    ...row,
    ...Object.fromEntries(PILLARS.map((pillar) => [slots[pillar], sheet.textOf(row.siswa_id, pillar)])),
    deskripsi_cp: sheet.textOf(row.siswa_id, 'deskripsi_cp'),
  }))
  // Undoes the placing: the change for pbb takes its value from sumatif_2. Each row yields the
  // description plus one change for each pillar, and a missing score is sent as an empty string
  // instead of being left out.
  const changesOf = ({ siswa_id: row, ...values }: NilaiRapor): Change[] => [
    { row, column: 'deskripsi_cp', value: values.deskripsi_cp },
    ...PILLARS.map((column) => ({ row, column, value: String(values[slots[column]] ?? '') })),
  ]
  // The headings follow the order of PILLARS, while the columns are fixed by slots. Whoever
  // reorders one should check that the other still agrees.
  return (
    <ExcelCompareNilaiModal
      hideSAkhir
      names={PILLARS.map((pillar) => pillar.toUpperCase())}
      scores={scores}
      onApply={(rows) => sheet.set(rows.flatMap(changesOf))}
      onClose={onClose}
    />
  )
}
