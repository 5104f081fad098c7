/*
 * Records a counselling session or edits one, also for callers that bring a start or their own
 * banner for the student. Choosing a student sets off the load of that student's cases, one of
 * which can be linked. On saving, an empty solution or case link becomes null or undefined,
 * depending on whether a record is edited, and success closes the modal.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { SelectField } from '@/ui/form/Choice'
import { DateField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { bpbkApi } from './api'
import { bpbkQueries } from './queries'
import { KONSELING_TYPE_LABELS, VISIBILITY_LABELS, type Konseling, choicesOf, SESSION_STATUS_LABELS } from './rules'
import { useSaveSession } from './writes'

type Props = {
  /** The session to change. */
  record?: Konseling
  /** What a new one begins with. */
  start?: Partial<Pick<Konseling, 'siswa_id' | 'Siswa' | 'tipe' | 'masalah' | 'visibility' | 'kasus_bk_id'>>
  title?: string
  onClose: () => void
  /** Names the student, in place of the field. */
  children?: ReactNode
}

/**
 * kasus_bk_id has no minimum length, because '' is the choice of no case. A problem text of mere
 * spaces is trimmed to '' and refused, whereas solusi may be empty.
 */
const schema = z.object({
  siswa_id: z.string().min(1, 'Harap pilih siswa terlebih dahulu'),
  tanggal: z.string().min(1, 'Tanggal wajib diisi'),
  tipe: z.enum(['INDIVIDU', 'KELOMPOK', 'KARIR']),
  kasus_bk_id: z.string(),
  status: z.enum(['PROSES', 'SELESAI']),
  masalah: z.string().trim().min(1, 'Harap isi uraian masalah / fokus bimbingan.'),
  solusi: z.string().trim(),
  visibility: z.enum(['SENSITIVE', 'LIMITED', 'PUBLIC']),
})

/**
 * Rewords one label for this form alone. A key that is overridden after a spread keeps its first
 * position, so the levels stay in the order of VISIBILITY_LABELS.
 */
const levels = choicesOf({ ...VISIBILITY_LABELS, SENSITIVE: 'Sensitif (Hanya Guru BK)' })

export default function KonselingForm({ record, start, title, onClose, children }: Props) {
  // A record goes before a start, and with neither the empty object leaves both names undefined. A
  // student given either way locks the field.
  const { siswa_id: fixed, Siswa } = record ?? start ?? {}
  // The name isn't a form value, so it is kept here for useSaveSession and changes with the
  // picker.
  const [name, setName] = useState(Siswa?.nama_siswa)
  const save = useSaveSession(record?.id, name)
  // An edit must be able to empty them.
  const none = record ? null : undefined
  // start fills in what it has. Date, status and solution begin afresh whatever it holds, so a
  // follow-up doesn't take over the outcome of the session before it.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: fixed ?? '',
      tanggal: getTenantToday(),
      tipe: start?.tipe ?? 'INDIVIDU',
      kasus_bk_id: start?.kasus_bk_id ?? '',
      status: 'PROSES',
      masalah: start?.masalah ?? '',
      solusi: '',
      visibility: start?.visibility ?? 'SENSITIVE',
    },
    record,
    readAgain: bpbkApi.find('sessions', record?.siswa_id),
    shown: ({ tanggal }) => ({ tanggal: getTenantToday(new Date(tanggal)) }),
    // Clearing the solution on an edit sends null; leaving it empty on a new session gives
    // undefined. The case link follows the same rule, so '' doesn't go out as an id.
    save: ({ solusi, kasus_bk_id, ...session }) =>
      save.mutate({ ...session, solusi: solusi || none, kasus_bk_id: kasus_bk_id || none }, { onSuccess: onClose }),
  })
  // Watched and not read once, so that picking another student renders the form again and changes
  // the query below.
  const siswa_id = useWatch({ control: form.control, name: 'siswa_id' })
  // Waits for a student, then asks for up to 50 cases. For 60 seconds the list counts as fresh, so
  // going back to the same student needn't load it again.
  const cases = useQuery({
    ...bpbkQueries.cases.whole({ siswa_id, limit: 50 }),
    enabled: !!siswa_id,
    staleTime: 60_000,
  })
  return (
    <FormModal
      title={title ?? (record ? 'Edit Catatan Konseling' : 'Catat Sesi Konseling')}
      size="xl"
      form={form}
      save={save}
      submitText={save.isPending ? 'Menyimpan...' : 'Simpan Sesi Bimbingan'}
      failed="Gagal mencatat sesi bimbingan."
      onClose={onClose}
    >
      {children ?? (
        <StudentField
          form={form}
          name="siswa_id"
          student={Siswa}
          disabled={!!fixed}
          onChange={(student) => {
            setName(student?.nama_siswa)
            // Without this, a case of the first student would stay linked after a switch to a
            // second one, whose list doesn't hold it.
            form.setValue('kasus_bk_id', '')
          }}
        />
      )}
      <DateField form={form} name="tanggal" label="Tanggal Sesi" required />
      <SelectField form={form} name="tipe" label="Tipe Sesi Konseling" options={choicesOf(KONSELING_TYPE_LABELS)} />
      <SelectField
        form={form}
        name="kasus_bk_id"
        label="Hubungkan dengan Kasus BK"
        hint={cases.isError && 'Daftar kasus gagal dimuat.'}
        placeholder={record?.KasusBK?.judul}
        options={[
          { value: '', label: '-- Tidak Dihubungkan --' },
          ...(cases.data ?? []).map(({ id, judul, status }) => ({ value: id, label: `${judul} (${status})` })),
        ]}
      />
      <SelectField form={form} name="status" label="Status Pendampingan" options={choicesOf(SESSION_STATUS_LABELS)} />
      <TextareaField
        form={form}
        name="masalah"
        label="Fokus Bimbingan / Masalah"
        required
        rows={3}
        placeholder="Catat hasil observasi atau keluhan siswa..."
      />
      <TextareaField
        form={form}
        name="solusi"
        label="Solusi / Rencana Tindak Lanjut"
        rows={2}
        placeholder="Catat komitmen siswa, kesepakatan bimbingan, atau rencana tindak lanjut..."
      />
      <SelectField form={form} name="visibility" label="Level Visibilitas" options={levels} wide />
    </FormModal>
  )
}
