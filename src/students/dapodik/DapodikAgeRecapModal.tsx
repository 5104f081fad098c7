/*
 * Counts a list of Dapodik students by age on a cut-off date and shows the totals, a card for each
 * age group and a table by grade. The cut-off lives with the caller: the date field and the
 * shortcut buttons report through onChangeReferenceDate, and the new referenceDate prop sets off a
 * fresh count. One stats object feeds the cards, the table and the clipboard text, so these agree
 * with each other.
 */
import { useMemo } from 'react'
import toast from 'react-hot-toast'

import { copyText } from '@/core/clipboard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Tabular } from '@/ui/data/Tabular'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'

import {
  computeAgeStats,
  formatCount as count,
  gradeTable,
  sourceLabels,
  todayIso,
  type DapodikComparisonRow,
  type SourceMode,
} from './rules'

type Props = {
  onClose: () => void
  students: DapodikComparisonRow[]
  referenceDate: string
  /**
   * A cleared date field yields an empty string; today's date is reported in its place, so the
   * count has a day to work with.
   */
  onChangeReferenceDate: (date: string) => void
  sourceMode: SourceMode
  onOpenPrintModal: () => void
}

export default function DapodikAgeRecapModal(props: Props) {
  const { onClose, students, referenceDate, onChangeReferenceDate, sourceMode, onOpenPrintModal } = props
  // Counted again when the list or the cut-off changes; other renders reuse the last result.
  const stats = useMemo(() => computeAgeStats(students, referenceDate), [students, referenceDate])
  const { head, body } = gradeTable(stats)
  const year = todayIso().slice(0, 4)
  // The shortcuts follow the current year, not the chosen one: if todayIso() gives 2025-03-09, the
  // buttons stand for 2025-03-09, 2025-07-01 and 2025-12-31.
  const cutoffs = { 'Hari Ini': todayIso(), [`1 Jul ${year}`]: `${year}-07-01`, [`31 Des ${year}`]: `${year}-12-31` }
  // Puts two lines on the clipboard, labels above totals, with tabs between the cells so that a
  // spreadsheet splits them into columns. The totals go out without formatCount. Success and
  // failure are both answered here, so the button can drop the promise.
  const copy = () =>
    copyText(
      [stats.buckets.map(({ label }) => label).join('\t'), stats.buckets.map(({ total }) => total).join('\t')].join(
        '\n',
      ),
    ).then(
      () => toast.success('Baris 6 kelompok usia berhasil disalin (siap tempel ke Word / Excel).'),
      () => toast.error('Gagal menyalin ke clipboard.'),
    )
  return (
    <Modal onClose={onClose} size="4xl" title="Rekap Data Siswa Menurut Usia (Verval LPPD • Sumber Dapodik)">
      <div className="grid grid-cols-1 gap-4">
        <div>
          <b>Total Sumber Dapodik: {count(stats.totalDapodikStudents)} Siswa</b>{' '}
          <Badge>{sourceLabels[sourceMode]}</Badge>
          <p className="text-sm text-muted">
            Terklasifikasi usia: {count(stats.validBirthDateCount)} siswa • Laki-laki: {count(stats.totalMale)} •
            Perempuan: {count(stats.totalFemale)}
            {stats.missingBirthDateCount > 0 && (
              <span className="text-warning-ink"> • Tanggal lahir kosong: {count(stats.missingBirthDateCount)}</span>
            )}
          </p>
        </div>
        <div className="flex flex-wrap items-end gap-2">
          <div>
            <AppInput
              label="Cut-Off:"
              type="date"
              value={referenceDate}
              onChange={({ target }) => onChangeReferenceDate(target.value || todayIso())}
            />
          </div>
          {Object.entries(cutoffs).map(([label, date]) => (
            <AppButton key={label} variant="outline" onClick={() => onChangeReferenceDate(date)}>
              {label}
            </AppButton>
          ))}
        </div>
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h3 className="font-semibold">Data Siswa Menurut Usia (6 Kategori Resmi LPPD)</h3>
          <AppButton size="sm" variant="outline" onClick={() => void copy()}>
            Salin Tab (Word / Excel)
          </AppButton>
        </div>
        <ul className="grid grid-cols-2 gap-2 sm:grid-cols-3 lg:grid-cols-6">
          {stats.buckets.map(({ key, label, total, male, female }) => (
            <li key={key} className="rounded-lg border p-3 text-center text-sm text-muted">
              {label}
              <b className="block text-xl text-ink">{count(total)}</b>
              L: {count(male)} • P: {count(female)}
            </li>
          ))}
        </ul>
        {body.length > 0 && (
          <>
            <h3 className="font-semibold">Rincian Per Tingkat Pendidikan (Sumber Dapodik)</h3>
            <Tabular<string[]>
              data={body}
              columns={head.map((label, place) => ({
                key: label,
                label,
                align: place ? 'right' : 'left',
                // A row is a plain array in the order of head, so the column's place picks its
                // cell.
                render: (cells) => cells[place],
              }))}
            />
          </>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton
          className="h-auto min-h-control whitespace-normal"
          onClick={() => {
            // Closing must come first. The caller keeps one value for the open dialog, so the last
            // call wins; the other way round, onClose would shut the print dialog at once.
            onClose()
            onOpenPrintModal()
          }}
        >
          Cetak Berita Acara & PDF (Universal Signature)
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}
