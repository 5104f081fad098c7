/*
 * Creates a placement for one student or edits an existing one; the presence of `editingPkl`
 * decides which. The form holds days and empty strings, while the server gets instants and nulls,
 * so values are converted once on the way in and once on the way out. Year and semester are preset
 * for a new placement only. A placement can also override the partner's attendance point and
 * radius.
 */
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { dayOf, inList } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { hubinApi } from '@/internship/api'
import { SemesterSelect, TahunPelajaranSelect } from '@/pickers/selects'
import { StudentField } from '@/pickers/StudentField'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { instantOf, OtherYearAlert, PartnerField, savingOf, SupervisorField } from './fields'
import { type Penempatan, classNameOf, studentNameOf, type PlacementScope } from './rules'
import { useSavePlacement } from './writes'

/**
 * Both bounds are included, so latitudes run from -90 to 90 and longitudes from -180 to 180. Null
 * means that there is no override.
 */
const degrees = (most: number) =>
  z.number().min(-most, 'Koordinat tidak valid').max(most, 'Koordinat tidak valid').nullable()

/**
 * Ids and days are plain strings, with the empty one for "not chosen"; `save` refuses those that
 * may not be missing.
 */
const schema = z.object({
  siswa_id: z.string(),
  mitra_id: z.string(),
  pembimbing_id: z.string(),
  tanggal_mulai: z.string(),
  tanggal_selesai: z.string(),
  status: z.string(),
  tahun_pelajaran_id: z.string(),
  semester_id: z.string(),
  is_flexible_location: z.boolean(),
  lat_override: degrees(90),
  lon_override: degrees(180),
  radius_override: z.number().min(1, 'Radius minimal 1 meter').nullable(),
})

/**
 * The values are codes that other code compares literally, such as AKTIF and BATAL in the bulk
 * modal. Only the labels can be reworded freely.
 */
const statuses = [
  { value: 'AKTIF', label: 'Aktif Praktik' },
  { value: 'SELESAI', label: 'Selesai Praktik' },
  { value: 'BATAL', label: 'Dibatalkan' },
]

type Props = { editingPkl?: Penempatan; scope: PlacementScope; onClose: () => void }

/** Places one student, or changes a placement. Every field is sent, for the server empties those that are missing. */
export default function HubinPklPlottingModal({ editingPkl: row, scope, onClose }: Props) {
  const save = useSavePlacement()
  const { activeYear } = useTahunPelajaranOptions()
  // The list may show all years. A placement without one would be missing on the lists of each.
  const newYearId = scope.tahun_pelajaran_id || activeYear?.id || ''
  const { activeSemester, allRawList: semesters } = useSemesterOptions({ tahunPelajaranId: newYearId })
  // When editing, the blank year and semester stay empty, so a placement stored without them is
  // not quietly given the current ones. The second read asks for the year of the placement itself,
  // which may differ from the year the list is showing.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: '',
      mitra_id: '',
      pembimbing_id: '',
      tanggal_mulai: getTenantToday(),
      tanggal_selesai: '',
      status: 'AKTIF',
      tahun_pelajaran_id: row ? '' : newYearId,
      semester_id: row ? '' : (activeSemester?.id ?? ''),
      is_flexible_location: false,
      lat_override: null,
      lon_override: null,
      radius_override: null,
    },
    record: row,
    readAgain: inList(() => hubinApi.getPenempatan({ tahun_pelajaran_id: row?.tahun_pelajaran_id ?? undefined })),
    // Date inputs take a bare day, so the stored times are cut down to it. `save` does the reverse
    // with `instantOf`.
    shown: (row) => ({ tanggal_mulai: dayOf(row.tanggal_mulai), tanggal_selesai: dayOf(row.tanggal_selesai) }),
    save: (values) => {
      if (!values.siswa_id || !values.mitra_id) return toast.error('Mohon pilih siswa dan mitra industri')
      if (!values.tanggal_mulai) return toast.error('Tanggal mulai harus diisi')
      // The year can be changed after the semester was picked. With a semester of year A and the
      // year now B, this is true and the semester is sent as null. The same happens when the year
      // is emptied. A semester that is not in the list is sent as it stands.
      const isOfOtherYear = semesters.some(
        ({ id, tahun_pelajaran_id }) => id === values.semester_id && tahun_pelajaran_id !== values.tahun_pelajaran_id,
      )
      // The radius is cut to whole metres, so 50.9 becomes 50. The schema's minimum of 1 keeps the
      // result from becoming 0, and null passes through the `&&` unchanged.
      const data = {
        ...values,
        pembimbing_id: values.pembimbing_id || null,
        tanggal_mulai: instantOf(values.tanggal_mulai),
        tanggal_selesai: instantOf(values.tanggal_selesai),
        tahun_pelajaran_id: values.tahun_pelajaran_id || null,
        semester_id: (!isOfOtherYear && values.semester_id) || null,
        radius_override: values.radius_override && Math.trunc(values.radius_override),
      }
      // The id is undefined for a new placement, and that is all that tells the two kinds of save
      // apart here.
      return save.mutate({ id: row?.id, data }, { onSuccess: onClose })
    },
  })
  // The semester choices follow the year, the partner field follows the days, and the three
  // location fields are disabled while the location is flexible.
  const [yearId, isFlexible, from, until] = useWatch({
    control: form.control,
    name: ['tahun_pelajaran_id', 'is_flexible_location', 'tanggal_mulai', 'tanggal_selesai'],
  })
  // Gives the student field a name, number and photo to show without a search. That field is
  // disabled when editing, so a placement can't be passed to another student here.
  const student = row && {
    nama_siswa: studentNameOf(row),
    nis: row.Siswa?.nis,
    foto: row.Siswa?.foto,
    Kelas: { nama_kelas: classNameOf(row) },
  }

  return (
    <FormModal
      title={row ? 'Ubah Penempatan PKL' : 'Plotting Siswa PKL'}
      form={form}
      save={savingOf(save)}
      onClose={onClose}
    >
      <StudentField form={form} name="siswa_id" student={student} disabled={!!row} />
      <PartnerField form={form} name="mitra_id" label="Mitra Industri" from={from} until={until} />
      <SupervisorField form={form} name="pembimbing_id" label="Guru Pembimbing" />
      <TextField form={form} name="tanggal_mulai" label="Tanggal Mulai" type="date" required />
      <TextField form={form} name="tanggal_selesai" label="Tanggal Selesai" type="date" />
      <Field form={form} name="tahun_pelajaran_id" label="Tahun Pelajaran">
        {(control) => <TahunPelajaranSelect {...control} />}
      </Field>
      <Field form={form} name="semester_id" label="Semester">
        {(control) => <SemesterSelect {...control} tahunPelajaranId={yearId} />}
      </Field>
      {!row && <OtherYearAlert start={from} yearId={yearId} />}
      <SelectField form={form} name="status" label="Status" options={statuses} />
      <FormSection title="Lokasi Presensi">
        <SwitchField
          form={form}
          name="is_flexible_location"
          label="Lokasi fleksibel"
          hint="Siswa berpindah tempat kerja: presensi dengan foto, tanpa batas radius."
        />
        <NumberField
          form={form}
          name="lat_override"
          label="Latitude Khusus"
          hint="Kosongkan untuk memakai titik mitra."
          step="any"
          disabled={isFlexible}
        />
        <NumberField form={form} name="lon_override" label="Longitude Khusus" step="any" disabled={isFlexible} />
        <NumberField
          form={form}
          name="radius_override"
          label="Radius Khusus (meter)"
          inputMode="numeric"
          disabled={isFlexible}
        />
      </FormSection>
    </FormModal>
  )
}
