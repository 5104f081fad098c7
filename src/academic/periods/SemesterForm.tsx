/*
 * Creates, changes or shows one semester in a dialog, and keeps the rule that a semester is
 * switched on only in an active year. The rule is checked from two sides: when the switch is
 * turned on, and when the year is changed while the switch is already on. Both go through
 * `isInRunningYear`, which also tells the user why it refuses. Valid values go to
 * `useSaveSemester`, and the caller's `onSuccess` follows a successful write.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { Link } from 'react-router'
import { z } from 'zod'

import { useConfirm } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { SwitchField } from '@/ui/form/Choice'
import { Field } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { semesterApi } from './api'
import { semesterQueries, tahunPelajaranQueries } from './queries'
import { isSameHalf, semesterChoices } from './rules'
import { useSaveSemester } from './writes'

type Props = {
  mode?: FormMode
  /** The semester to change or show. */
  semesterId?: string
  onSuccess: () => void
  onCancel: () => void
}

/**
 * Both texts start as empty strings in `blank`, and `min(1)` refuses these, so a new semester
 * cannot be submitted before a year and a half are chosen.
 */
const schema = z.object({
  nama_semester: z.string().min(1, 'Nama semester wajib diisi'),
  tahun_pelajaran_id: z.string().min(1, 'Tahun pelajaran wajib dipilih'),
  is_active: z.boolean(),
})

const blank = { nama_semester: '', tahun_pelajaran_id: '', is_active: false }

/** A dialog of its own. */
export default function SemesterForm({ mode = 'create', semesterId, onSuccess, onCancel }: Props) {
  const semester = useQuery(semesterQueries.detail(semesterId))
  const years = useQuery(tahunPelajaranQueries.whole())
  const confirm = useConfirm()
  // The id is handed on in edit mode alone. In create mode the save gets undefined, even if a
  // `semesterId` was passed.
  const save = useSaveSemester(mode === 'edit' ? semesterId : undefined)
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: semester.data,
    readAgain: semesterApi.detail,
    // Passed with this one call, so `onSuccess` runs after a successful write and not after a
    // refused one.
    save: (values) => save.mutate(values, { onSuccess }),
  })
  // Watched rather than read once, because `chooseYear` and the tint of the switch need the value
  // of the latest render.
  const isSwitchedOn = useWatch({ control: form.control, name: 'is_active' })

  /** Only a semester of the active year can run. */
  function isInRunningYear(yearId: string) {
    // While the years are still loading there is no list to search, so no year passes yet.
    if (years.data?.find(({ id }) => id === yearId)?.is_active) return true
    // An empty id asks for a year first; a chosen year that is not active gets the explanation in
    // `yearRests`.
    toast.error(yearId ? yearRests : 'Pilih Tahun Pelajaran terlebih dahulu')
    return false
  }
  const chooseYear = (yearId: string) => {
    // This takes the place of the field's own `onChange`, so the value must be set by hand.
    // Validation waits for the first submit: after that, choosing a year clears its error at once.
    form.setValue('tahun_pelajaran_id', yearId, { shouldDirty: true, shouldValidate: form.formState.isSubmitted })
    // With the switch on, moving from an active year to an inactive one shows the message and
    // turns the switch off. With the switch off the year is not checked, so no message appears.
    if (isSwitchedOn && !isInRunningYear(yearId)) form.setValue('is_active', false, { shouldDirty: true })
  }

  // In the year select `onChange` has to stand after the spread, or the field's own handler would
  // win and skip the check. The name select shows the choice of the same half, so a stored
  // "Semester 2" appears as "Semester Genap"; a name that matches no choice is passed on
  // unchanged.
  return (
    <FormModal
      title={mode === 'create' ? 'Tambah Semester' : 'Data Semester'}
      size="lg"
      form={form}
      record={semester}
      name="Data semester"
      save={save}
      submitText={mode === 'create' ? 'Buat Semester Baru' : undefined}
      cancelText="Batalkan"
      onClose={onCancel}
    >
      <FormSection title="Informasi Semester">
        {years.data?.length === 0 && (
          <AppAlert variant="warning" className="col-span-full">
            Belum ada tahun pelajaran.{' '}
            <Link to="/academic/tahun-pelajaran" className="font-semibold underline">
              Buat tahun pelajaran
            </Link>{' '}
            lebih dahulu.
          </AppAlert>
        )}
        <Field
          form={form}
          name="tahun_pelajaran_id"
          label="Tahun Pelajaran"
          required
          show={() => semester.data?.TahunPelajaran?.tahun}
        >
          {(control) => (
            <SearchableSelect
              {...control}
              onChange={chooseYear}
              isLoading={years.isLoading}
              isError={years.isError}
              refetch={years.refetch}
              placeholder={years.isLoading ? 'Memuat...' : 'Pilih Tahun Pelajaran'}
              emptyMessage="Tidak ditemukan."
              options={years.data?.map(({ id, tahun, is_active }) => ({
                value: id,
                label: is_active ? `${tahun} (Aktif)` : tahun,
              }))}
            />
          )}
        </Field>
        <Field
          form={form}
          name="nama_semester"
          label={mode === 'view' ? 'Semester' : 'Nama Semester'}
          required
          hint="Ganjil / Genap"
          show={(name: string) => semesterChoices.find(({ value }) => value === name)?.label ?? name}
        >
          {({ value, ...control }) => (
            <SearchableSelect
              {...control}
              value={semesterChoices.find((one) => isSameHalf(one.value, value))?.value ?? value}
              placeholder="Pilih Semester"
              emptyMessage="Tidak ditemukan."
              options={semesterChoices}
            />
          )}
        </Field>
        <SwitchField
          form={form}
          name="is_active"
          label={mode === 'view' ? 'Status' : 'Aktifkan Semester'}
          hint="Aktifkan untuk operasional akademik sekarang."
          className={isSwitchedOn ? 'bg-pick-soft' : ''}
          allowOn={() => isInRunningYear(form.getValues('tahun_pelajaran_id')) && confirm(activation)}
          show={(isActive: boolean) => (isActive ? 'AKTIF' : 'NONAKTIF')}
        />
      </FormSection>
    </FormModal>
  )
}

const yearRests = 'Semester tidak dapat diaktifkan karena Tahun Pelajaran terpilih tidak aktif'

/**
 * Asked only once the year has passed the check, because `allowOn` joins the two with `&&`. `as
 * const` keeps `style` the literal 'warning' instead of any string.
 */
const activation = {
  title: 'Konfirmasi Aktivasi Semester',
  description:
    'Apakah Anda yakin ingin mengaktifkan semester ini? Tindakan ini akan menonaktifkan semester lain yang sedang aktif pada tahun pelajaran yang sama.',
  confirmText: 'Ya, Aktifkan',
  cancelText: 'Batal',
  style: 'warning',
} as const
