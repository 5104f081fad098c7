/*
 * Lets a graduate report what they do now, with follow-up questions that depend on the chosen
 * activity. The lists in the rules module decide which details exist, which are required for a
 * status and which belong to it; the schema, the blank values and the save step are built from
 * them. The visible fields are written out by hand in TracerFormSubFields, so a new detail has to
 * be added there as well. On save the answer is cut down to the filled-in details of the current
 * status.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { SelectField } from '@/ui/form/Choice'
import { Field, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm, type RecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import {
  ALUMNI_STATUSES,
  detailsOf,
  INCOME_RANGES,
  MATCHES,
  REQUIRED_DETAILS,
  TRACER_DETAILS,
  WAITING_TIMES,
  type TracerDetail,
  type TracerStudyEntry,
} from './rules'
import { useSubmitTracer } from './writes'

/**
 * Gives each detail name the same value: a string schema for validation, or an empty string for
 * the blank form. The cast is needed because Object.fromEntries loses the exact key names.
 */
const forDetails = <Value,>(value: Value) =>
  Object.fromEntries(TRACER_DETAILS.map((name) => [name, value])) as Record<TracerDetail, Value>

/**
 * The year may be null so that the field can start empty, but null still fails: Number(null) is 0,
 * which is below 2000. A year of 2000 itself passes.
 */
const schema = z
  .object({
    tahun_lulus: z
      .number()
      .nullable()
      .refine((year) => Number(year) >= 2000, 'Tahun kelulusan tidak valid'),
    status_alumni: z.enum(ALUMNI_STATUSES),
    ...forDetails(z.string().trim()),
  })
  .superRefine((answer, context) => {
    // Which details are required depends on the status, so a single field's schema cannot decide
    // it and the check sits on the whole object.
    for (const name of REQUIRED_DETAILS[answer.status_alumni]) {
      // The details were trimmed before this runs, so spaces alone count as missing. The path
      // attaches the message to the field concerned.
      if (!answer[name]) context.addIssue({ code: 'custom', path: [name], message: 'Wajib diisi' })
    }
  })

/**
 * The form's values before parsing, where the year may still be null.
 */
type Answer = z.input<typeof schema>

/**
 * The values must be members of ALUMNI_STATUSES, or the schema rejects the choice. The conditions
 * in TracerFormSubFields compare against the same strings.
 */
const statuses = [
  { value: 'BEKERJA', label: 'Bekerja' },
  { value: 'KULIAH', label: 'Kuliah' },
  { value: 'WIRAUSAHA', label: 'Wirausaha' },
  { value: 'MENCARI_KERJA', label: 'Mencari kerja' },
]

export default function TracerForm({ answer, onClose }: { answer?: TracerStudyEntry; onClose: () => void }) {
  const save = useSubmitTracer()
  // Each detail starts as an empty string, not undefined, because the schema expects strings even
  // for the details that the current status hides.
  const blank: Answer = {
    tahun_lulus: null, // most answer in a later year
    status_alumni: 'BEKERJA',
    ...forDetails(''),
  }
  const form = useRecordForm({
    schema,
    blank,
    record: answer,
    readAgain: undefined, // nobody else answers for them,
    // What was typed under another status is not sent.
    save: ({ tahun_lulus, status_alumni, ...details }) => {
      // A filled detail yields a nested pair, which flatMap flattens by one level to a name and
      // value; an empty one yields nothing. For BEKERJA with posisi 'Operator' and an empty
      // gaji_estimasi, posisi is sent and gaji_estimasi is left out altogether.
      const given = detailsOf(status_alumni).flatMap((name) => (details[name] ? [[name, details[name]]] : []))
      save.mutate({ tahun_lulus, status_alumni, ...Object.fromEntries(given) }, { onSuccess: onClose })
    },
  })
  return (
    <FormModal title="Isi Tracer Study" submitText="Kirim Jawaban" form={form} save={save} onClose={onClose}>
      <NumberField form={form} name="tahun_lulus" label="Tahun Lulus" inputMode="numeric" required />
      <SelectField form={form} name="status_alumni" label="Kegiatan Saat Ini" options={statuses} required />
      <TracerFormSubFields form={form} />
    </FormModal>
  )
}

/**
 * A component of its own so that watching the status redraws these fields and not the whole modal.
 */
function TracerFormSubFields({ form }: { form: RecordForm<Answer> }) {
  // Follows the live value of the select, so the sections switch as soon as another activity is
  // picked, before anything is saved.
  const status = useWatch({ control: form.control, name: 'status_alumni' })
  // The required mark is for display; what blocks an empty answer is REQUIRED_DETAILS in the
  // schema. The two must be kept in step.
  const line = (name: TracerDetail, label: string, example: string) => (
    <TextField form={form} name={name} label={label} placeholder={`e.g. ${example}`} required />
  )
  // Spreading the options makes a fresh mutable array, since the shared lists come in as readonly.
  // These fields carry no required mark and can be cleared again.
  const choice = (
    name: TracerDetail,
    label: string,
    placeholder: string,
    options: readonly { value: string; label: string }[],
  ) => (
    <Field form={form} name={name} label={label}>
      {(control) => (
        <SearchableSelect
          {...control}
          clearable
          placeholder={placeholder}
          emptyMessage="Tidak ditemukan."
          options={[...options]}
        />
      )}
    </Field>
  )
  // At most one of the first three sections shows. The quality questions appear for each status
  // except MENCARI_KERJA, which leaves a job seeker with the contact section alone.
  return (
    <>
      {status === 'BEKERJA' && (
        <FormSection title="Detail Pekerjaan">
          {line('perusahaan_nama', 'Nama Perusahaan / Tempat Kerja', 'PT Maju Bersama')}
          {line('posisi', 'Posisi / Jabatan Pekerjaan', 'Operator Produksi')}
          {choice(
            'gaji_estimasi',
            'Rentang Pendapatan Bulanan (Opsional)',
            'Pilih Rentang Gaji',
            INCOME_RANGES.map((value) => ({ value, label: value })),
          )}
        </FormSection>
      )}
      {status === 'KULIAH' && (
        <FormSection title="Detail Pendidikan">
          {line('universitas_nama', 'Nama Universitas / Perguruan Tinggi', 'Universitas Nusantara')}
          {line('program_studi', 'Program Studi / Jurusan', 'S1 Teknik Informatika')}
        </FormSection>
      )}
      {status === 'WIRAUSAHA' && (
        <FormSection title="Detail Usaha Mandiri">
          {line('usaha_nama', 'Nama Usaha / Toko', 'Toko Kelontong Sejahtera / CV Maju Berkah')}
          {line('usaha_bidang', 'Bidang Usaha', 'Perdagangan Sembako / Jasa Fotografi')}
        </FormSection>
      )}
      {status !== 'MENCARI_KERJA' && (
        <FormSection title="Indikator Mutu Vokasi (Link & Match)">
          {choice('keselarasan', 'Keselarasan dengan Jurusan SMK', 'Pilih Tingkat Keselarasan', MATCHES)}
          {choice('masa_tunggu', 'Masa Tunggu Mendapatkan Pekerjaan/Aktivitas', 'Pilih Waktu Tunggu', WAITING_TIMES)}
        </FormSection>
      )}
      <FormSection title="Kontak Alumni (Bursa Kerja Khusus)">
        <TextField
          form={form}
          name="no_wa"
          type="tel"
          label="Nomor WhatsApp Aktif (Untuk Info Lowongan & Relasi BKK)"
          placeholder="e.g. 081234567890"
          wide
        />
      </FormSection>
    </>
  )
}
