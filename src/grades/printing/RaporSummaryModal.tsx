/*
 * Edits one student's absence counts, homeroom notes and, in an even semester, the decision on
 * moving up or graduating. The values, errors and saving live in the form hook, while this dialog
 * keeps the summary as it was opened. That copy tells whether anything changed and is the base for
 * comparing with what others have stored since. Submitting passes `shared.merge` to the form's
 * handler, and closing with changes asks first.
 */
import { useState, type SyntheticEvent } from 'react'

import { semesterName } from '@/academic/periods/rules'
import { readAnew } from '@/core/cache'
import { raporQueries } from '@/grades/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'
import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { readSummary, type RaporSummaryForm, type Summary } from './useRaporSummaryForm'

const counts = [
  ['sakit', 'Sakit'],
  ['izin', 'Izin'],
  ['alpa', 'Alpa'],
] as const

/**
 * The number is the limit shown in the hint, as in "120 / 500 karakter"; the text area itself does
 * not cut the text off.
 */
const notes = [
  ['catatan_wali', 'Catatan Wali Kelas', 500],
  ['catatan_kokurikuler', 'Catatan Kokurikuler', 1000],
] as const

const decisions = [
  { value: 'NAIK', label: 'Naik kelas' },
  { value: 'MENETAP', label: 'Tinggal kelas' },
]
/**
 * The stored values are the same as for other classes, and just the labels differ: NAIK reads as
 * "Lulus" for a graduating class.
 */
const finalDecisions = [
  { value: 'NAIK', label: 'Lulus' },
  { value: 'MENETAP', label: 'Tidak lulus' },
]

/** Is mounted for one student, with the form as it was opened. */
export default function RaporSummaryModal(form: RaporSummaryForm) {
  // State takes its initial value once, so later typing does not move this copy. The page unmounts
  // the dialog on closing, which gives a fresh copy at the next opening.
  const [opened] = useState(form.summaryForm)
  // Reads the class ledger anew and picks this student out of it, in the same shape as the form. A
  // student must be selected, and a missing ledger is passed on as it is.
  const readAgain = async () => {
    const ledger = await readAnew(raporQueries.leger(form.leger))
    return ledger && readSummary(ledger, form.selectedStudent!, form.leger, form.isGenap)
  }
  const shared = useSharedRecord(opened, (summary) => summary, {
    readAgain,
    // Describes the value now stored for one field, for example "Izin: 3", or "Catatan
    // Kokurikuler: kosong" for an empty note. A field in neither table is taken to be the
    // decision.
    theirsAt: (now, [field]) => {
      const label = [...counts, ...notes].find(([name]) => name === field)?.[1] ?? 'Keputusan'
      return `${label}: ${now[field as keyof Summary] || 'kosong'}`
    },
  })
  // Checking for newer data counts as saving, so the dialog cannot be closed during either.
  const isSaving = form.isSavingSummary || shared.isChecking
  // Compares contents, so changing 2 to 3 and back to 2 leaves nothing to save. A cleared count is
  // NaN, which JSON writes as null and which therefore differs from a number.
  const isChanged = JSON.stringify(form.summaryForm) !== JSON.stringify(opened)
  const confirm = useConfirm()
  useUnsaved(isChanged, isSaving)
  // The question is asked just when something changed; refusing it leaves the dialog and its
  // values as they are.
  async function close() {
    if (!isChanged || (await confirm(discard))) form.setIsSummaryModalOpen(false)
  }
  // The form is spread into Fields first, so that the wider `isSaving` replaces its own saving
  // flag.
  return (
    <Modal
      isOpen={form.isSummaryModalOpen}
      size="xl"
      title={`Catatan Rapor ${form.selectedStudent?.nama_siswa}`}
      description={periodText(form.period)}
      disableClose={isSaving}
      onClose={() => void close()}
    >
      <Fields
        {...form}
        isSavingSummary={isSaving}
        stored={opened.keputusan_transisi}
        onSubmit={(event) => void form.handleSummarySubmit(event, shared.merge)}
        onCancel={() => void close()}
      />
    </Modal>
  )
}

/** A phone shows the desk's period nowhere else. */
const periodText = ({ semesterNama, tahunPelajaranNama }: RaporSummaryForm['period']) =>
  semesterNama && `Semester ${semesterName({ nama_semester: semesterNama })} ${tahunPelajaranNama ?? ''}`

const discard = {
  title: 'Tutup tanpa menyimpan?',
  description: 'Perubahan yang belum disimpan akan hilang.',
  confirmText: 'Buang perubahan',
  cancelText: 'Lanjut mengisi',
  style: 'warning',
} as const

type FieldsProps = RaporSummaryForm & {
  stored: string
  onSubmit: (event: SyntheticEvent) => void
  onCancel: () => void
}

function Fields({ summaryForm: values, formErrors, handleSummaryFormChange: change, stored, ...form }: FieldsProps) {
  const daily = form.selectedStudent?.referensi_absensi_harian
  const offered = form.graduates ? finalDecisions : decisions
  // A stored decision outside the two offered is added as a third choice under its raw value, so
  // the select can show it. It depends on the opened value, not the current one, so it can still
  // be picked again after a change.
  const choices = offered.some(({ value }) => value === stored)
    ? offered
    : [...offered, { value: stored, label: stored }]
  // With `noValidate` the browser's own checks do not stop a submit, and messages come from
  // `formErrors`. A cleared count is held as NaN and shown as an empty box. The decision appears
  // in even semesters alone.
  return (
    <form noValidate onSubmit={form.onSubmit}>
      <div className="grid gap-3">
        <div className="grid grid-cols-3 gap-3">
          {counts.map(([field, label]) => (
            <AppInput
              key={field}
              label={label}
              type="number"
              inputMode="numeric"
              min={0}
              max={365}
              value={Number.isNaN(values[field]) ? '' : values[field]}
              error={formErrors[field]}
              onChange={({ target }) => change(field, target.valueAsNumber)}
            />
          ))}
        </div>
        {daily && (
          <p className="text-sm text-muted">
            Dalam hari. Menurut presensi harian: {daily.sakit ?? '-'} sakit, {daily.izin ?? '-'} izin,{' '}
            {daily.alpa ?? '-'} alpa.
          </p>
        )}
        {notes.map(([field, label, limit]) => (
          <FieldFrame
            key={field}
            label={label}
            hint={`${values[field].length} / ${limit} karakter`}
            error={formErrors[field]}
          >
            <Textarea rows={4} value={values[field]} onChange={({ target }) => change(field, target.value)} />
          </FieldFrame>
        ))}
        {form.isGenap && (
          <FieldFrame
            label={form.graduates ? 'Keputusan Kelulusan' : 'Keputusan Kenaikan Kelas'}
            error={formErrors.keputusan_transisi}
          >
            <Select
              options={choices}
              value={values.keputusan_transisi}
              onChange={(value) => change('keputusan_transisi', value)}
            />
          </FieldFrame>
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" disabled={form.isSavingSummary} onClick={form.onCancel}>
          Batal
        </AppButton>
        <AppButton type="submit" isLoading={form.isSavingSummary}>
          Simpan
        </AppButton>
      </ModalFooter>
    </form>
  )
}
