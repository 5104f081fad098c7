import { useState } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput, Textarea } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { useConfirm } from '@/ui/dialog/Confirm'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import type { RaporSummaryForm } from './useRaporSummaryForm'

const counts = [
  ['sakit', 'Sakit'],
  ['izin', 'Izin'],
  ['alpa', 'Alpa'],
] as const

const notes = [
  ['catatan_wali', 'Catatan Wali Kelas', 500],
  ['catatan_kokurikuler', 'Catatan Kokurikuler', 1000],
] as const

const decisions = [
  { value: 'NAIK', label: 'Naik kelas' },
  { value: 'MENETAP', label: 'Tinggal kelas' },
]

/** Is mounted for one student, with the form as it was opened. */
export default function RaporSummaryModal(form: RaporSummaryForm) {
  const [opened] = useState(form.summaryForm)
  const isChanged = JSON.stringify(form.summaryForm) !== JSON.stringify(opened)
  const confirm = useConfirm()
  useUnsaved(isChanged, form.isSavingSummary)
  async function close() {
    if (!isChanged || (await confirm(discard))) form.setIsSummaryModalOpen(false)
  }
  return (
    <Modal
      isOpen={form.isSummaryModalOpen}
      size="xl"
      title={`Catatan Rapor ${form.selectedStudent?.nama_siswa}`}
      disableClose={form.isSavingSummary}
      onClose={() => void close()}
    >
      <Fields {...form} stored={opened.keputusan_transisi} onCancel={() => void close()} />
    </Modal>
  )
}

const discard = {
  title: 'Tutup tanpa menyimpan?',
  description: 'Perubahan yang belum disimpan akan hilang.',
  confirmText: 'Buang perubahan',
  cancelText: 'Lanjut mengisi',
  style: 'warning',
} as const

type FieldsProps = RaporSummaryForm & { stored: string; onCancel: () => void }

function Fields({ summaryForm: values, formErrors, handleSummaryFormChange: change, stored, ...form }: FieldsProps) {
  const daily = form.selectedStudent?.referensi_absensi_harian
  const choices = decisions.some(({ value }) => value === stored)
    ? decisions
    : [...decisions, { value: stored, label: stored }]
  return (
    <form noValidate onSubmit={form.handleSummarySubmit}>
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
          <FieldFrame label="Keputusan Kenaikan Kelas" error={formErrors.keputusan_transisi}>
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
