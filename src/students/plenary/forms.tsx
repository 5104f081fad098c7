/*
 * Provides the two dialogs that write to a plenary meeting: one creates a meeting, the other
 * records the council's decision on a student. Both validate with a zod schema, keep their values
 * in useRecordForm and send them through useWrite. The decision dialog first reads the student's
 * dossier and starts from the stored decision or, failing that, from the triage proposal. What is
 * sent depends on the chosen decision and on whether there was a vote.
 */
import { useQuery } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { useKelasOptions } from '@/academic/classes/queries'
import { useSemesterOptions, useTahunPelajaranOptions } from '@/academic/periods/queries'
import { semesterLabel } from '@/academic/periods/rules'
import { useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { DateField, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { createPlenoSession, decidePlenoStudent, getPlenoDossier } from './api'
import { plenoQueries } from './queries'
import { decisions, isExit, nameOf, type PlenoCandidate, type PlenoDecision, type PlenoDossier } from './rules'

/**
 * Trimming comes before the length check, so a field holding only spaces is refused as empty.
 */
const needed = z.string().trim().min(1, 'Mohon lengkapi data form')
const text = z.string()
/**
 * Null is allowed so that a number field may be left empty; 0 and 12 pass, while -1 and 2.5 fail.
 */
const count = z.number().int().min(0).nullable()
/**
 * Only title, year and semester must be filled. Date, time and place are plain strings here, so an
 * empty one passes the schema.
 */
const sessionSchema = z.object({
  title: needed,
  tahun_pelajaran_id: needed,
  semester_id: needed,
  date: text,
  start_time: text,
  location: text,
  quorum_target: count,
})

export function SessionForm({ onCreated, onClose }: { onCreated: (id: string) => void; onClose: () => void }) {
  const save = useWrite(createPlenoSession, ['pleno'], { done: 'Sesi sidang pleno baru berhasil dibuat!' })
  const form = useRecordForm({
    schema: sessionSchema,
    blank: {
      title: 'Sidang Pleno Kenaikan Kelas & Kelulusan',
      tahun_pelajaran_id: '',
      semester_id: '',
      date: getTenantToday(),
      start_time: '08:30',
      location: 'Ruang Pertemuan Utama / Aula Sekolah',
      quorum_target: 0,
    },
    // The function refers to semesters, which is declared further down. That works because it runs
    // on submission, after the whole component body has run, and not while the form is being set
    // up. A quorum target of 0 or null is sent as undefined, so no target is stated.
    save: (values): void =>
      // A semester chosen before the year was changed is no longer in sight, but still in the form.
      !semesters.options.some(({ value }) => value === values.semester_id)
        ? form.setError('semester_id', { message: 'Mohon lengkapi data form' })
        : save.mutate(
            { ...values, quorum_target: values.quorum_target || undefined },
            {
              // The new id is handed over before the dialog closes, so the parent can select the
              // meeting it has just gained.
              onSuccess: ({ id }) => {
                onCreated(id)
                onClose()
              },
            },
          ),
  })
  const years = useTahunPelajaranOptions()
  // Watching the year makes the component render again when it changes, and the semester query
  // follows the new year. The value already chosen stays in the form, which is why the save
  // compares it with the current options.
  const semesters = useSemesterOptions({
    tahunPelajaranId: useWatch({ control: form.control, name: 'tahun_pelajaran_id' }),
  })
  return (
    <FormModal
      title="Buat Sidang Pleno"
      form={form}
      save={save}
      failed="Gagal membuat sesi sidang pleno"
      onClose={onClose}
    >
      <TextField form={form} name="title" label="Judul" required wide />
      <SelectField
        form={form}
        name="tahun_pelajaran_id"
        label="Tahun Pelajaran"
        required
        placeholder="Pilih"
        options={years.options}
      />
      <SelectField
        form={form}
        name="semester_id"
        label="Semester"
        required
        placeholder="Pilih"
        options={semesters.rawList.map((row) => ({
          value: row.id,
          label: [row.TahunPelajaran?.tahun, semesterLabel(row)].filter(Boolean).join(' • '),
        }))}
      />
      <DateField form={form} name="date" label="Tanggal" />
      <TextField form={form} name="start_time" label="Jam Mulai" type="time" />
      <TextField form={form} name="location" label="Tempat" />
      <NumberField form={form} name="quorum_target" label="Target Kuorum" />
    </FormModal>
  )
}

/** Until there is one, what the triage proposes. */
const decisionIn = ({ decision, triage }: PlenoDossier) =>
  decision ?? { keputusan_akhir: triage.rekomendasi_awal, alasan_keputusan: triage.reasons.join(', ') }

/**
 * z.custom without a check only gives the field its type. The choice itself is limited by the
 * select, whose options are the keys of decisions.
 */
const decisionSchema = z.object({
  keputusan_akhir: z.custom<PlenoDecision['keputusan_akhir']>(),
  target_kelas_id: text,
  alasan_keputusan: text,
  catatan_pendampingan: text,
  mutasi_sekolah_tujuan: text,
  mutasi_no_surat: text,
  mutasi_tanggal: text,
  voted_by_consensus: z.boolean(),
  voting_yes: count,
  voting_no: count,
})

/**
 * Shows one student's dossier and, with canWrite, lets the council decide. The candidate passed in
 * supplies only the id and the name; the decision itself comes from the dossier, as the list row
 * may lack its reasons.
 */
export function Dossier({
  id,
  student,
  canWrite,
  onClose,
}: {
  id: string
  student: PlenoCandidate
  canWrite: boolean
  onClose: () => void
}) {
  const read = useQuery(plenoQueries.dossier(id, student.siswa_id))
  // Before the dossier arrives, triage is undefined and the line above the fields shows the same
  // text as for an empty list of reasons.
  const { triage } = read.data ?? {}
  const classes = useKelasOptions()
  const save = useWrite((body: PlenoDecision) => decidePlenoStudent(id, student.siswa_id, body), ['pleno'], {
    done: 'Putusan sidang pleno untuk siswa berhasil disimpan.',
  })
  // The blank values apply where the dossier has nothing to offer. The record stays undefined
  // until the dossier is read, so the form has no stored state to save over before then.
  const form = useRecordForm({
    schema: decisionSchema,
    mode: canWrite ? 'edit' : 'view',
    blank: {
      keputusan_akhir: 'NAIK',
      target_kelas_id: '',
      alasan_keputusan: '',
      catatan_pendampingan: '',
      mutasi_sekolah_tujuan: '',
      mutasi_no_surat: '',
      mutasi_tanggal: getTenantToday(),
      voted_by_consensus: true,
      voting_yes: 0,
      voting_no: 0,
    },
    record: read.data && decisionIn(read.data),
    // Calls the API directly instead of going through the query cache, then applies the same
    // decisionIn as the record above, so both readings have the same shape.
    readAgain: async () => decisionIn(await getPlenoDossier(id, student.siswa_id)),
    // A triage proposal has no mutasi_tanggal key, so the result is undefined. A stored decision
    // has the key when the server sends it: a date is cut to its day, and an empty one becomes
    // null.
    shown: (stored) => ({
      mutasi_tanggal: 'mutasi_tanggal' in stored ? dayOf(stored.mutasi_tanggal) || null : undefined,
    }),
    // Fields that apply only to some decisions are taken out by name. What remains in always is
    // the decision, its reason, the guidance note and the consensus flag, which are sent every
    // time.
    save: ({
      target_kelas_id,
      mutasi_sekolah_tujuan,
      mutasi_no_surat,
      mutasi_tanggal,
      voting_yes,
      voting_no,
      ...always
    }) => {
      // Only the fields that belong to the chosen decision are sent. If somebody fills in a
      // destination school under MUTASI and then switches to NAIK, the school is left out and the
      // target class goes instead. The empty option "Otomatis" becomes undefined, so no class is
      // named.
      const way = isExit(always.keputusan_akhir)
        ? { mutasi_sekolah_tujuan, mutasi_no_surat, mutasi_tanggal }
        : { target_kelas_id: target_kelas_id || undefined }
      // Votes are sent only when there was no consensus, with an emptied field counted as 0. The
      // dialog closes on success alone, so a failed save leaves the input in place.
      save.mutate(
        {
          ...always,
          ...way,
          ...(!always.voted_by_consensus && { voting_yes: voting_yes ?? 0, voting_no: voting_no ?? 0 }),
        },
        { onSuccess: onClose },
      )
    },
  })
  // These two values decide which fields are shown, so they are watched: a change must render the
  // dialog again.
  const [code, isUnanimous] = useWatch({ control: form.control, name: ['keputusan_akhir', 'voted_by_consensus'] })
  return (
    <FormModal
      title={`Dossier 360°: ${nameOf(student)}`}
      name="Dossier siswa"
      form={form}
      record={read}
      save={save}
      failed="Gagal menyimpan putusan"
      onClose={onClose}
    >
      <p className="col-span-full text-muted">Triase: {triage?.reasons.join(', ') || 'Tidak ada kendala'}</p>
      <SelectField
        form={form}
        name="keputusan_akhir"
        label="Putusan"
        options={Object.entries(decisions).map(([value, [label]]) => ({ value, label }))}
      />
      {isExit(code) ? (
        <>
          <TextField form={form} name="mutasi_sekolah_tujuan" label="Sekolah Tujuan" />
          <TextField form={form} name="mutasi_no_surat" label="Nomor Surat" />
          <DateField form={form} name="mutasi_tanggal" label="Tanggal Keluar" />
        </>
      ) : (
        <SelectField
          form={form}
          name="target_kelas_id"
          label="Kelas Tujuan"
          options={[{ value: '', label: 'Otomatis' }, ...classes.options]}
        />
      )}
      <TextareaField form={form} name="alasan_keputusan" label="Alasan" />
      <TextareaField form={form} name="catatan_pendampingan" label="Catatan Pendampingan" />
      <SwitchField form={form} name="voted_by_consensus" label="Musyawarah mufakat" />
      {!isUnanimous && (
        <>
          <NumberField form={form} name="voting_yes" label="Suara Setuju" />
          <NumberField form={form} name="voting_no" label="Suara Menolak" />
        </>
      )}
    </FormModal>
  )
}
