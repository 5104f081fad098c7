/*
 * Compares one pillar of the cadet sheet with a spreadsheet, in two steps held by a single state.
 * First a small dialog asks for the pillar; then the sheet's rows are put into the shape that the
 * shared grade comparison expects. The rows it hands back are turned into cell changes and written
 * to the sheet in one call.
 */
import { useState } from 'react'

import { ExcelCompareNilaiModal } from '@/grades/entry/embeds'
import { buildSheetRows } from '@/grades/entry/rules'
import type { NilaiRapor } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal } from '@/ui/dialog/Modal'

import { pastedScore, PILLARS, type Pillar } from './scores'
import type { CadetSheet, Change } from './useCadetSheet'

/** Takes one pillar's scores from a spreadsheet in another order: cadets are matched by NIS or name. */
export default function ComparePillar({ sheet, onClose }: { sheet: CadetSheet; onClose: () => void }) {
  // Undefined means that the choice is still open. Nothing sets it back, so taking another pillar
  // means closing and opening again.
  const [pillar, choose] = useState<Pillar>()
  if (!pillar) {
    return (
      <Modal title="Aspek yang dibandingkan" size="sm" onClose={onClose}>
        <div className="grid grid-cols-2 gap-2">
          {PILLARS.map((one) => (
            <AppButton key={one} variant="outline" onClick={() => choose(one)}>
              {one.toUpperCase()}
            </AppButton>
          ))}
        </div>
      </Modal>
    )
  }
  // The comparison calls the cadet's key id and is given strings, so a missing nis or nisn becomes
  // an empty one.
  const cadets = sheet.rows.map(({ siswa_id, nama_siswa, nis, nisn }) => ({
    id: siswa_id,
    nama_siswa,
    nis: nis ?? '',
    nisn: nisn ?? '',
  }))
  // The rows are built without grades, and the two fields are then filled from the sheet by cadet
  // and column. The spread has to come first, or the blanks of the built row would overwrite them.
  const scores = buildSheetRows(cadets, []).map((row) => ({
    ...row,
    nilai: sheet.textOf(row.siswa_id, pillar),
    deskripsi: sheet.textOf(row.siswa_id, 'deskripsi_cp'),
  }))
  // Gives one or two changes for a cadet. The description is always written. The score is written
  // only when there is one to read, so a blank cell leaves the pillar on the sheet as it was.
  const changesOf = ({ siswa_id: row, nilai, deskripsi }: NilaiRapor): Change[] => {
    // Null, undefined and an empty string count as no score, but 0 does not: it goes on to
    // pastedScore as '0'. A plain truth test would drop it.
    const score = (nilai ?? '') === '' ? undefined : pastedScore(String(nilai))
    const text: Change = { row, column: 'deskripsi_cp', value: deskripsi }
    return score === undefined ? [text] : [text, { row, column: pillar, value: String(score) }]
  }
  // Flattening first lets the changes of all returned rows reach the sheet in one set call.
  return (
    <ExcelCompareNilaiModal
      entryMode="kategori"
      scores={scores}
      onApply={(rows) => sheet.set(rows.flatMap(changesOf))}
      onClose={onClose}
    />
  )
}
