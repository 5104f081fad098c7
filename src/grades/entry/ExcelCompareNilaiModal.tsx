/*
 * Turns rows pasted from Excel into a choice of score changes, in two steps steered by `result`:
 * while it is undefined the paste box is shown, afterwards the comparison. compare() parses the
 * text, sets it against `scores` and ticks the rows that the comparison has marked;
 * applyComparedGrades() merges the ticked ones and hands the outcome to onApply. Each refusal is a
 * warning that leaves the dialog and its state as they are.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { toastWarning } from '@/core/toasts'
import type { NilaiRapor } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { ComparedGrades } from './ComparedGrades'
import { compareGradeSheetRows, mergeComparedGrades, parseGradeSheetPaste, type EntryMode } from './rules'

type Props = {
  /** The sheet as it stands, with what is not saved yet. */
  scores: NilaiRapor[]
  entryMode?: EntryMode
  /** Without the final summative. */
  hideSAkhir?: boolean
  /** What the scores are called here, in the order of the summatives. */
  names?: string[]
  /** Gets all rows. Saving them stays a step of its own. */
  onApply: (scores: NilaiRapor[]) => void
  onClose: () => void
}

/**
 * Column types whose labels are listed above the comparison as not used.
 */
const unused = ['NISN', 'RATA2', 'NILAI_RAPOR', 'UNKNOWN']

export default function ExcelCompareNilaiModal({ scores, entryMode = 'sumatif', onApply, onClose, ...shown }: Props) {
  // `names` falls back to defaults for this dialog's own texts, while `shown` keeps what the
  // caller gave. `shown.names` therefore still tells whether names were passed at all.
  const { hideSAkhir, names = ['Sumatif 1', 'Sumatif 2'] } = shown
  const [text, setText] = useState('')
  const [result, setResult] = useState<ReturnType<typeof compareGradeSheetRows> & { skipped: string[] }>()
  // Keys of rows, not the rows themselves; they are looked up in `result.rows` when applied.
  const [ticked, tick] = useState<string[]>([])

  function compare() {
    const { rows, columns, headerDetected } = parseGradeSheetPaste(text, entryMode)
    if (!rows.length)
      return void toastWarning('Tidak ada baris nilai yang terbaca. Tempel data dari Excel terlebih dahulu.')
    // "Nilai" alone, or fewer scores without a heading, may be any of those that have names of their own.
    const read = columns.filter(({ type }) => /^(SUMATIF|DESKRIPSI)/.test(type)).length
    // Asked only where the caller gave names. With three names and no heading, two recognised
    // columns are refused (2 < 3); with a heading one is enough.
    if (shown.names && read < (headerDetected ? 1 : names.length))
      return void toastWarning(`Beri judul pada kolom nilai: ${names.join(', ')}.`)
    // What is not shown is not applied either.
    const pasted = hideSAkhir ? rows.map((row) => ({ ...row, sumatif_akhir: undefined })) : rows
    const compared = compareGradeSheetRows(pasted, scores, entryMode)
    setResult({ ...compared, skipped: columns.filter(({ type }) => unused.includes(type)).map(({ label }) => label) })
    // Replaces earlier ticks, whose keys belong to the comparison before.
    tick(compared.rows.filter(({ selectedToApply }) => selectedToApply).map(({ key }) => key))
  }

  function applyComparedGrades() {
    if (!result || !ticked.length) return void toastWarning('Pilih setidaknya satu siswa untuk menerapkan nilai.')
    // Filtering `result.rows` hands the ticked rows over in the order of the comparison, not of
    // ticking. That matters for a duplicate NIS, where the notice below promises that the last
    // ticked row counts.
    const { rows, count } = mergeComparedGrades(
      scores,
      result.rows.filter(({ key }) => ticked.includes(key)),
      entryMode,
    )
    // Rows can be ticked and still hold no score; the dialog then stays open for another choice.
    if (!count) return void toastWarning('Baris yang dipilih tidak berisi nilai.')
    onApply(rows)
    toast.success(`Berhasil menerapkan nilai untuk ${count} siswa ke lembar input!`, { icon: '📥' })
    onClose()
  }

  // "Tempel Ulang" leads back here by clearing `result` alone. `text` is kept, so a paste can be
  // corrected instead of being made again.
  if (!result) {
    return (
      <Modal title="Bandingkan Nilai dari Excel" size="2xl" onClose={onClose}>
        <Textarea
          label="Data dari Excel"
          rows={10}
          wrap="off"
          className="font-mono text-sm"
          placeholder={['NIS', 'Nama', ...(entryMode === 'sumatif' ? names : ['Nilai', 'Deskripsi'])].join('\t')}
          value={text}
          onChange={(event) => setText(event.target.value)}
        />
        <p className="mt-2 text-sm text-muted">
          Salin baris judul beserta kolom NIS atau nama. Siswa dicocokkan lebih dahulu, lalu Anda memilih yang
          diterapkan.
        </p>
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton onClick={compare}>Bandingkan</AppButton>
        </ModalFooter>
      </Modal>
    )
  }

  const { summary, skipped } = result
  return (
    <Modal title="Bandingkan Nilai dari Excel" size="6xl" onClose={onClose}>
      <div className="mb-3 flex flex-wrap items-center gap-2 text-base">
        {summary.totalExcel} baris Excel, {summary.totalSistem} siswa:
        <Badge variant="success">{summary.siapTerapkan} siap diterapkan</Badge>
        <Badge variant="warning">{summary.nilaiBerubah} berubah</Badge>
        <Badge variant="info">{summary.hanyaDiExcel} hanya di Excel</Badge>
        <Badge variant="danger">{summary.belumDinilai} belum dinilai</Badge>
        {skipped.length > 0 && <span className="text-sm text-muted">Kolom tidak dipakai: {skipped.join(', ')}</span>}
      </div>
      {summary.duplicateExcelNis.length > 0 && (
        <AppAlert variant="warning" size="sm" className="mb-3">
          NIS ganda di Excel: {summary.duplicateExcelNis.join(', ')}. Baris terakhir yang dicentang dipakai.
        </AppAlert>
      )}
      <ComparedGrades rows={result.rows} entryMode={entryMode} {...shown} ticked={ticked} onTick={tick} />
      <ModalFooter>
        <AppButton variant="outline" onClick={() => setResult(undefined)}>
          Tempel Ulang
        </AppButton>
        <AppButton onClick={applyComparedGrades}>Terapkan ({ticked.length})</AppButton>
      </ModalFooter>
    </Modal>
  )
}
