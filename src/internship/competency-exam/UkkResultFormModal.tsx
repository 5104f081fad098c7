/*
 * Enters or corrects the exam result of one student. The predicate normally follows from the two
 * scores and the edition in the settings, and is stored as chosen only when somebody picks
 * another. The result is read again through readAgain, so that one entered elsewhere is continued
 * and not doubled. If the student sits again in another session, a button takes over that
 * session's examiners and today's date.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { usePartnerNames } from '@/internship/partners/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ukkApi } from './api'
import { finalScoreOf, getUkkPredikat, UKK_PREDICATES } from './editions'
import { ukkQueries } from './queries'
import { isWithinSchoolYear, resultFields, retakeOf, type Exam, type UkkRosterRow, type UkkSession } from './rules'
import { TeacherField } from './SuggestedField'
import { useSaveResult } from './writes'

/**
 * Null stands for an empty field and is allowed here; the schema below refuses it for the
 * practical score alone, so theory may stay empty.
 */
const score = z.number().min(0, 'Min 0').max(100, 'Maks 100').nullable()
const name = z.string().trim().max(255, 'Maksimal 255 karakter')

/**
 * Output differs from input: an empty internal assessor or partner leaves as null, while the form
 * itself works with empty strings.
 */
const UKK_RESULT_SCHEMA = z.object({
  nilai_praktik: score.refine((typed) => typed !== null, 'Nilai praktik wajib diisi'),
  nilai_teori: score,
  /** Empty while it follows from the scores. */
  predikat: z.string(),
  asesor_internal: name.transform((typed) => typed || null),
  asesor_eksternal: name.min(1, 'Asesor eksternal wajib diisi'),
  mitra_industri_id: z.string().transform((id) => id || null),
  nomor_sertifikat: z.string().trim().min(1, 'Nomor sertifikat wajib diisi'),
  tanggal_terbit: z.string().min(1, 'Tanggal terbit wajib diisi'),
})

const blank: z.input<typeof UKK_RESULT_SCHEMA> = {
  nilai_praktik: null,
  nilai_teori: null,
  predikat: '',
  asesor_internal: '',
  asesor_eksternal: '',
  mitra_industri_id: '',
  nomor_sertifikat: '',
  tanggal_terbit: '',
}

type Props = { exam: Exam; row: UkkRosterRow; onClose: () => void }

export default function UkkResultFormModal({ exam, row, onClose }: Props) {
  // Somebody may stand in for an examiner since the list was read.
  const { data: sessions = [] } = useQuery({ ...ukkQueries.sessions(exam), staleTime: 0 })
  // Worked out from the sessions as read; until they arrive the list is empty.
  const retake = retakeOf(row, sessions)
  const settings = useQuery(ukkQueries.settings(exam))
  // Gives an empty string while the settings are unread or there is no final score, which the
  // callers treat as no predicate. An empty edisi_pedoman falls back to the exam year.
  const earned = (scores: Parameters<typeof finalScoreOf>[0]) => {
    const final = finalScoreOf(scores)
    if (!settings.data || final === null) return ''
    return getUkkPredikat(final, settings.data.edisi_pedoman || exam.year).predikatId
  }
  const { rawList: partners, ...partnerChoice } = usePartnerNames()
  /** Of two branches, somebody chooses. */
  const partnerNamed = (wanted: string) => {
    // Looks at the first two matches: one match gives its id, while none or several give an empty
    // string, which leaves the field for somebody to fill.
    const [partner, branch] = partners.filter(({ nama }) => nama === wanted)
    return branch ? '' : (partner?.id ?? '')
  }
  const save = useSaveResult()
  // The schema is extended inside the component because both rules need its data. An empty
  // predicate passes only if the scores yield one, so it is refused while the settings are unread,
  // unless one is picked by hand.
  const form = useRecordForm({
    schema: UKK_RESULT_SCHEMA.refine((typed) => typed.predikat || earned(typed), {
      path: ['predikat'],
      message: 'Predikat wajib diisi',
    })
      // With a date of another year, the result would vanish from this roster.
      .refine(({ tanggal_terbit }) => isWithinSchoolYear(tanggal_terbit, exam.year), {
        path: ['tanggal_terbit'],
        message: `Tanggal terbit harus dalam tahun ajaran ${exam.year}`,
      }),
    blank,
    // Also for a new result: the other examiner may have entered it on another tablet since the list was read.
    mode: 'edit',
    record: row,
    // Takes the last match if the student has several results in this school year. Results of
    // other years are passed over, as they belong to another roster.
    readAgain: async () => {
      const results = await ukkApi.getUkk({ jurusan_id: exam.jurusanId, tahun_ajaran: exam.year })
      const result = results.findLast(
        ({ siswa_id, tanggal_terbit }) => siswa_id === row.siswa_id && isWithinSchoolYear(tanggal_terbit, exam.year),
      )
      // Three outcomes: a result found is laid over the row together with its id; none found for a
      // row that had an id gives undefined, as that result is gone; none found for a row without
      // an id gives the row itself, which is still new.
      return result ? { ...row, ...resultFields(result), id: result.id } : row.id ? undefined : row
    },
    // A stored predicate equal to the earned one is shown as the empty choice, so it keeps
    // following the scores when they are corrected. One that differs stays as it was picked. A
    // result without an id gets its partner from the name, and a missing date becomes today.
    shown: (result) => ({
      predikat: result.predikat === earned(result) ? '' : result.predikat,
      mitra_industri_id: result.id ? result.mitra_industri_id : partnerNamed(result.mitra_nama),
      tanggal_terbit: dayOf(result.tanggal_terbit) || getTenantToday(),
    }),
    failing: 'last',
    // The id comes from the record as it is now, not from the row that was opened, so a result
    // entered meanwhile is updated. An empty predicate is replaced by the earned one before it is
    // sent.
    save: (typed, now) =>
      save.mutate(
        { id: now?.id, siswa_id: row.siswa_id, ...typed, predikat: typed.predikat || earned(typed) },
        { onSuccess: onClose },
      ),
  })
  // Watched so that the first option of the predicate list shows the outcome while scores are
  // being typed.
  const [nilai_praktik, nilai_teori] = useWatch({ control: form.control, name: ['nilai_praktik', 'nilai_teori'] })

  /** Who sits again is judged by others, and on another day. */
  function takeExaminersOf({ asesor_internal, asesor_eksternal, mitra_nama }: UkkSession) {
    // Marks the fields as changed and checks them at once, so an error about a missing assessor
    // goes away when the button fills it.
    const change = { shouldDirty: true, shouldValidate: true }
    // Only what the session states is taken over; an empty name there leaves the typed one.
    if (asesor_internal) form.setValue('asesor_internal', asesor_internal, change)
    if (asesor_eksternal) form.setValue('asesor_eksternal', asesor_eksternal, change)
    // A partner name that is unknown or shared by two branches empties the field, so the earlier
    // partner does not remain beside the new assessor.
    if (mitra_nama) form.setValue('mitra_industri_id', partnerNamed(mitra_nama), change)
    form.setValue('tanggal_terbit', getTenantToday(), change)
  }

  // Adds the row's own predicate, so one outside UKK_PREDICATES can still be shown and kept. The
  // set drops it if it is listed already, and the filter drops the empty one of a new result.
  const predicates = [...new Set([...UKK_PREDICATES.map(({ labelId }) => labelId), row.predikat])].filter(Boolean)
  return (
    <FormModal
      title={`Hasil UKK ${row.nama_siswa}`}
      submitText={row.id ? undefined : 'Simpan'}
      form={form}
      save={save}
      onClose={onClose}
    >
      {settings.isError && (
        <div className="col-span-full">
          <FailedRead query={settings} name="Pengaturan UKK, yang menentukan predikat," />
        </div>
      )}
      {retake && (
        <AppAlert size="sm" className="col-span-full">
          Mengikuti ujian lagi dalam {retake.nama_sesi}.{' '}
          <AppButton size="sm" variant="outline" onClick={() => takeExaminersOf(retake)}>
            Pakai penguji sesi itu
          </AppButton>
        </AppAlert>
      )}
      <NumberField form={form} name="nilai_praktik" label="Nilai Praktik" required />
      <NumberField form={form} name="nilai_teori" label="Nilai Teori" />
      <SelectField
        form={form}
        name="predikat"
        label="Predikat"
        hint="Dihitung dari 70% nilai praktik dan 30% nilai teori."
        options={[
          { value: '', label: `Sesuai nilai: ${earned({ nilai_praktik, nilai_teori }) || '-'}` },
          ...predicates.map((value) => ({ value, label: value })),
        ]}
      />
      <TeacherField form={form} name="asesor_internal" label="Asesor Internal" />
      <TextField form={form} name="asesor_eksternal" label="Asesor Eksternal" required />
      <Field form={form} name="mitra_industri_id" label="Mitra Industri">
        {(control) => (
          <SearchableSelect
            {...control}
            {...partnerChoice}
            clearable
            placeholder="Pilih mitra"
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <TextField form={form} name="nomor_sertifikat" label="Nomor Sertifikat" required />
      <DateField form={form} name="tanggal_terbit" label="Tanggal Terbit" required />
    </FormModal>
  )
}
