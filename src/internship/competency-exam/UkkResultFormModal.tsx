import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { z } from 'zod'

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { usePartnerNames } from '@/internship/partners/queries'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { SelectField } from '@/ui/form/Choice'
import { DateField, Field, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ukkApi } from './api'
import { finalScoreOf, getUkkPredikat, UKK_PREDICATES } from './editions'
import { ukkQueries } from './queries'
import { isWithinSchoolYear, resultFields, retakeOf, studentsOf, type Exam, type UkkRosterRow } from './rules'
import { TeacherField } from './SuggestedField'
import { useSaveResult } from './writes'

const score = z.number().min(0, 'Min 0').max(100, 'Maks 100').nullable()
const name = z.string().trim().max(255, 'Maksimal 255 karakter')

const UKK_RESULT_SCHEMA = z.object({
  nilai_praktik: score.refine((typed) => typed !== null, 'Nilai praktik wajib diisi'),
  nilai_teori: score,
  predikat: z.string().trim().min(1, 'Predikat wajib diisi'),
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

export default function UkkResultFormModal({ exam, row: listed, onClose }: Props) {
  // Somebody may stand in for an examiner since the list was read.
  const { data: sessions = [] } = useQuery({ ...ukkQueries.sessions(exam), staleTime: 0 })
  const session = sessions.findLast((one) => studentsOf(one).includes(listed.siswa_id))
  const row = listed.isCompleted ? listed : { ...listed, ...resultFields(undefined, session) }
  const retake = retakeOf(row, sessions)
  const read = useQuery(ukkQueries.settings(exam))
  const settings = read.data
  const edition = settings && (settings.edisi_pedoman || exam.year)
  const { rawList: partners, ...partnerChoice } = usePartnerNames()
  const partnersNamed = (name?: string | null) => partners.filter(({ nama }) => nama === name)
  const save = useSaveResult()
  const [finalAtFirst] = useState(() => finalScoreOf(listed))
  /** The final score for which somebody has last chosen a predicate. */
  const judged = useRef<number | null>(null)
  const form = useRecordForm({
    // With a date of another year, the result would vanish from this roster.
    schema: UKK_RESULT_SCHEMA.refine(({ tanggal_terbit }) => isWithinSchoolYear(tanggal_terbit, exam.year), {
      path: ['tanggal_terbit'],
      message: `Tanggal terbit harus dalam tahun ajaran ${exam.year}`,
    }),
    blank,
    // Also for a new result: the other examiner may have entered it on another tablet since the list was read.
    mode: 'edit',
    record: row,
    readAgain: async () => {
      const results = await ukkApi.getUkk({ jurusan_id: exam.jurusanId, tahun_ajaran: exam.year })
      const result = results.findLast((one) =>
        row.id ? one.id === row.id : one.siswa_id === row.siswa_id && isWithinSchoolYear(one.tanggal_terbit, exam.year),
      )
      if (row.id && !result) return undefined
      return { ...row, ...(result && { id: result.id, ...resultFields(result, session) }) }
    },
    shown: (row) => {
      // Of two branches, somebody chooses.
      const [partner, branch] = partnersNamed(row.mitra_nama)
      return {
        mitra_industri_id: row.id ? row.mitra_industri_id : branch ? undefined : partner?.id,
        tanggal_terbit: dayOf(row.tanggal_terbit) || getTenantToday(),
      }
    },
    failing: 'last',
    save: (typed, now) => {
      const [final, theirs] = [finalScoreOf(typed), finalScoreOf(now ?? row)]
      const isTheirs = final === theirs && typed.predikat === now?.predikat
      // Where the other examiner has entered a score meanwhile, nobody has seen what both scores come to.
      const isUnseen = theirs !== finalAtFirst && !isTheirs && final !== judged.current
      const earned = isUnseen && edition && final !== null && { predikat: getUkkPredikat(final, edition).predikatId }
      save.mutate({ id: now?.id, siswa_id: row.siswa_id, ...typed, ...earned }, { onSuccess: onClose })
    },
  })

  /** Who passes the second time was judged by others, and on another day, than when they failed. */
  const proposeRetake = useEffectEvent(() => {
    if (!retake) return
    const [partner, branch] = partnersNamed(retake.mitra_nama)
    const proposed = {
      asesor_internal: retake.asesor_internal || undefined,
      asesor_eksternal: retake.asesor_eksternal || undefined,
      mitra_industri_id: retake.mitra_nama ? (!branch && partner?.id) || '' : undefined,
      tanggal_terbit: dayOf(row.tanggal_terbit) < dayOf(retake.tanggal) ? getTenantToday() : undefined,
    }
    for (const field of Object.keys(proposed) as (keyof typeof proposed)[]) {
      const value = proposed[field]
      // What somebody has typed since stays, whichever score comes next.
      const isTyped = (form.getValues(field) ?? '') !== (form.formState.defaultValues?.[field] ?? '')
      if (value !== undefined && !isTyped) form.setValue(field, value, { shouldDirty: true, shouldValidate: true })
    }
  })

  // Each change of a score proposes the predicate anew; the examiner may still choose another.
  useEffect(
    () =>
      form.subscribe({
        formState: { values: true },
        callback: ({ name: changed, type, values }) => {
          const final = finalScoreOf(values)
          if (changed === 'predikat' && type) judged.current = final
          if (!edition || !changed?.startsWith('nilai_') || final === null) return
          const { predikatId, isKompeten } = getUkkPredikat(final, edition)
          form.setValue('predikat', predikatId, { shouldDirty: true, shouldValidate: true })
          if (isKompeten) proposeRetake()
        },
      }),
    [form, edition],
  )

  const predicates = [...new Set([...UKK_PREDICATES.map(({ labelId }) => labelId), row.predikat])].filter(Boolean)
  return (
    <FormModal
      title={`Hasil UKK ${row.nama_siswa}`}
      submitText={row.id ? undefined : 'Simpan'}
      form={form}
      save={save}
      onClose={onClose}
    >
      {read.isError && (
        <div className="col-span-full">
          <FailedRead query={read} name="Pengaturan UKK, yang menentukan predikat," />
        </div>
      )}
      <NumberField form={form} name="nilai_praktik" label="Nilai Praktik" required />
      <NumberField form={form} name="nilai_teori" label="Nilai Teori" />
      <SelectField
        form={form}
        name="predikat"
        label="Predikat"
        placeholder="Pilih predikat"
        hint="Diusulkan dari 70% nilai praktik dan 30% nilai teori."
        options={predicates.map((value) => ({ value, label: value }))}
        required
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
