/*
 * Draws the form for a manual session and keeps no state of its own. Each field shows a value of
 * `petugasForm` and answers a change by handing a whole new form to `setPetugasForm`, which comes
 * back as props. Checking and saving are the parent's work: `onSave` asks for it, and `error` and
 * `creatingSession` bring back how it went.
 */
import { memo } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Modal, ModalBody, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SearchableSelect, type ChoicesRead } from '@/ui/select/SearchableSelect'

import type { PetugasForm } from './rules'

type Options = { value: string; label: string }[]

/**
 * The keys are built from the names that `choice` takes plus `Options`, and `reading` is looked up
 * by the same names. Renaming one of them means changing all three places.
 */
type Props = Record<'kelasOptions' | 'jenisOptions' | 'guruOptions' | 'mapelOptions', Options> & {
  /** How the reading of the longer lists stands. */
  reading?: Partial<Record<string, ChoicesRead>>
  onClose: () => void
  petugasForm: PetugasForm
  setPetugasForm: (form: PetugasForm) => void
  onSave: () => void
  /**
   * Disables the save button while a write is running, so that a second click does not send the
   * form again.
   */
  creatingSession: boolean
  /** Why the last try saved nothing. */
  error?: string
  normalizeDateTimeWithTanggal: (tanggal: string, dateTime: string) => string
}

export const SesiCreateModal = memo(function SesiCreateModal(props: Props) {
  const { petugasForm: form, setPetugasForm, normalizeDateTimeWithTanggal: move, creatingSession, onClose } = props
  // Builds on the form of the current render. Two calls in one event would both start from the
  // same old form and the second would undo the first, so fields that change together must go into
  // one call, as the date and both times do.
  const change = (fields: Partial<PetugasForm>) => setPetugasForm({ ...form, ...fields })

  function choice(name: 'kelas' | 'jenis' | 'guru' | 'mapel', label: string, placeholder: string) {
    // `kelas`, `guru` and `mapel` become `kelas_id`, `guru_id` and `mapel_id`; the kind of
    // activity is stored under a name that does not follow this pattern.
    const field = name === 'jenis' ? 'jenis_kegiatan' : (`${name}_id` as const)
    // Shared by the frame's `htmlFor` and the select, which ties the label to its field.
    const id = `create-${name}-select`
    return (
      <FieldFrame label={label} htmlFor={id} className={name === 'jenis' ? undefined : 'col-span-full'}>
        <SearchableSelect
          id={id}
          placeholder={placeholder}
          emptyMessage="Tidak ditemukan."
          {...props.reading?.[name]}
          options={props[`${name}Options`]}
          clearable={name === 'guru' || name === 'mapel'}
          value={form[field]}
          onChange={(value) => change({ [field]: value })}
        />
      </FieldFrame>
    )
  }
  const time = (name: 'mulai' | 'selesai', label: string) => (
    <AppInput
      id={`create-${name}-input`}
      type="datetime-local"
      label={label}
      value={form[`waktu_${name}`]}
      onChange={({ target }) => change({ [`waktu_${name}`]: target.value })}
    />
  )
  // A new date carries both times along: with 08:00 to 09:30 entered, choosing another day keeps
  // these hours and replaces the date in front of them. Otherwise `problemOf` would refuse the
  // start for lying on a different day.
  return (
    <Modal title="Buat Sesi Absensi Manual" size="lg" onClose={onClose}>
      <ModalBody>
        {choice('kelas', 'Kelas', 'Pilih Kelas')}
        {choice('jenis', 'Jenis Kegiatan', 'Pilih Jenis')}
        <AppInput
          id="create-tanggal-input"
          type="date"
          label="Tanggal"
          value={form.tanggal}
          onChange={({ target: { value: tanggal } }) =>
            change({
              tanggal,
              waktu_mulai: move(tanggal, form.waktu_mulai),
              waktu_selesai: move(tanggal, form.waktu_selesai),
            })
          }
        />
        {choice('guru', 'Guru (Opsional)', 'Pilih Guru (Kosongkan jika tidak ada)')}
        {choice('mapel', 'Mata Pelajaran (Opsional)', 'Pilih Mapel (Kosongkan jika tidak ada)')}
        {time('mulai', 'Waktu Mulai')}
        {time('selesai', 'Waktu Selesai')}
        {props.error && (
          <AppAlert variant="destructive" className="col-span-full">
            {props.error}
          </AppAlert>
        )}
      </ModalBody>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Batal
        </AppButton>
        <AppButton disabled={creatingSession} onClick={props.onSave}>
          {creatingSession ? 'Menyimpan...' : 'Simpan'}
        </AppButton>
      </ModalFooter>
    </Modal>
  )
})
