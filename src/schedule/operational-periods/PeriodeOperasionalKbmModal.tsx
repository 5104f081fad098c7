/*
 * Form to add or edit one operational period. The record or the blank values fill it, the watched
 * kind and the all-classes switch decide which fields are drawn, and saving turns the values into
 * a body that must pass periodProblem before it goes to the parent's onSubmit. The parent also
 * does the closing: this component never calls onClose itself after a save, it only ends its
 * pending state.
 */
import { Suspense, useState } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { useJenjang } from '@/academic/state'
import { inList } from '@/core/records'
import { ClassTiles } from '@/schedule/ClassTiles'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { getPeriodeKbm } from './api'
import { periodProblem, type PeriodeBody, type PeriodeOperasionalKbm, type PeriodeScope } from './rules'

type Props = {
  /**
   * Absent for a new period, which changes the title and starts the form from the blank values.
   */
  editingItem?: PeriodeOperasionalKbm
  /** Other than `ALL`, it fixes the kind. */
  lockedScope: PeriodeScope
  /**
   * Goes into the body only where the edited period has no year of its own. It also says which
   * list is read again.
   */
  tahunPelajaranId: string
  tahunPelajaranName?: string
  /**
   * May be empty: the body then carries null.
   */
  semesterId?: string
  onClose: () => void
  /** A rejection keeps the form open. */
  onSubmit: (body: PeriodeBody) => Promise<unknown>
}

/**
 * Empty text and an empty class list pass here, since periodProblem judges the finished body in
 * save. The kind and the group are plain strings, not enums, because stored codes outside the
 * offered ones must survive an edit.
 */
const schema = z.object({
  nama: z.string().trim(),
  tipe: z.string(),
  kelompok_aktif: z.string(),
  tanggal_mulai: z.string(),
  tanggal_selesai: z.string(),
  target_semua_kelas: z.boolean(),
  target_kelas_ids: z.array(z.string()),
  keterangan: z.string().trim(),
})

/** The last entry of each stands for all other codes: a stored one is kept. */
const kinds = (stored = '') => [
  { value: 'PKL', label: 'PKL (bebas KBM kelas)' },
  { value: 'KBM_BLOK', label: 'KBM Sistem Blok' },
  { value: ['', 'PKL', 'KBM_BLOK'].includes(stored) ? 'NON_KBM' : stored, label: 'Agenda Non-KBM' },
]
/**
 * With nothing stored, or UMUM, the second entry is PRODUKTIF. With any other code stored, the
 * second entry carries that code under the same label.
 */
const groups = (stored?: string | null) => [
  { value: 'UMUM', label: 'Mata pelajaran umum' },
  { value: stored && stored !== 'UMUM' ? stored : 'PRODUKTIF', label: 'Mata pelajaran produktif' },
]

export default function PeriodeOperasionalKbmModal(props: Props) {
  const { editingItem: period, lockedScope, tahunPelajaranName, onClose, onSubmit } = props
  const classes = useKelasOptions()
  const { isJenjangSmk } = useJenjang()
  // Kept here because onSubmit is a bare promise, with no mutation state to read. The form is
  // given no error, as failures are told by toasts.
  const [isPending, setPending] = useState(false)
  // State without a setter: the year and kind of the first render stay while the form is open, so
  // a later change of props cannot send readAgain to another list.
  const [listed] = useState({ tahun_pelajaran_id: props.tahunPelajaranId, tipe: lockedScope })
  const form = useRecordForm({
    schema,
    record: period,
    readAgain: inList(async () => (await getPeriodeKbm(listed)).periods),
    blank: {
      nama: '',
      tipe: lockedScope !== 'ALL' ? lockedScope : isJenjangSmk ? 'PKL' : 'NON_KBM',
      kelompok_aktif: 'PRODUKTIF',
      tanggal_mulai: '',
      tanggal_selesai: '',
      target_semua_kelas: false,
      target_kelas_ids: [] as string[],
      keterangan: '',
    },
    save: async (values) => {
      // Clears what the user can no longer see: the group unless the kind is KBM_BLOK, and the
      // picked classes when all are meant. The form's own values are left alone, so after a
      // refused save, switching back still shows the earlier picks. An edited period keeps its own
      // year and semester, even when the page now shows others.
      const body = {
        ...values,
        tahun_pelajaran_id: period?.tahun_pelajaran_id || props.tahunPelajaranId,
        semester_id: period?.semester_id || props.semesterId || null,
        kelompok_aktif: values.tipe === 'KBM_BLOK' ? values.kelompok_aktif : null,
        target_kelas_ids: values.target_semua_kelas ? [] : values.target_kelas_ids,
        keterangan: values.keterangan || null,
      }
      // Checked before the pending state is set, so that this early return leaves the button
      // usable and the input in place.
      const problem = periodProblem(body)
      if (problem) return void toast.error(problem)
      setPending(true)
      await onSubmit(body).catch(() => {}) // its toast has told why
      // Reached after a failure too, because the rejection is caught above. Without that catch a
      // failed save would leave the form pending.
      setPending(false)
    },
  })
  // Watched, not read once, because the form must redraw when they change: KBM_BLOK brings in the
  // group field, and the all-classes switch takes away the class tiles.
  const [tipe, isForAll] = useWatch({ control: form.control, name: ['tipe', 'target_semua_kelas'] })

  return (
    <FormModal
      title={period ? 'Edit Periode Operasional' : 'Tambah Periode Operasional'}
      form={form}
      save={{ isPending, error: null }}
      submitText="Simpan Periode"
      onClose={onClose}
    >
      <TextField
        form={form}
        name="nama"
        label="Nama Periode"
        required
        wide
        placeholder={isJenjangSmk ? 'Contoh: PKL Tingkat 12 Semester Ganjil' : 'Contoh: Asesmen Tengah Semester'}
        hint={tahunPelajaranName && `Tahun pelajaran ${tahunPelajaranName}`}
      />
      <SelectField
        form={form}
        name="tipe"
        label="Jenis Periode"
        options={kinds(period?.tipe).filter(({ value }) => isJenjangSmk || value !== 'PKL')}
        wide={tipe !== 'KBM_BLOK'}
        disabled={lockedScope !== 'ALL'}
      />
      {tipe === 'KBM_BLOK' && (
        <SelectField
          form={form}
          name="kelompok_aktif"
          label="Yang Diajarkan"
          options={groups(period?.kelompok_aktif)}
        />
      )}
      <DateField form={form} name="tanggal_mulai" label="Tanggal Mulai" required />
      <DateField form={form} name="tanggal_selesai" label="Tanggal Selesai" required />
      <SwitchField form={form} name="target_semua_kelas" label="Berlaku untuk seluruh kelas" />
      {!isForAll && (
        <Field form={form} name="target_kelas_ids" label="Kelas Peserta" required wide>
          {({ value, onChange }) =>
            classes.isLoading || classes.isError ? (
              <Reading query={{ ...classes, error: null, isFetching: false }} name="Daftar kelas" />
            ) : (
              <Suspense fallback={<Spinner />}>
                <ClassTiles classes={classes.rawList} value={value} onChange={onChange} />
              </Suspense>
            )
          }
        </Field>
      )}
      <TextareaField form={form} name="keterangan" label="Keterangan" rows={2} />
    </FormModal>
  )
}
