/*
 * Opens a counselling case or changes one, in a single form. What it begins with depends on the
 * props: a record is edited, a session seeds a new case with its student, problem text and
 * visibility, and with neither the form starts nearly empty. The entries are held against the
 * schema and handed to save.mutate, and the modal closes once that succeeds.
 */
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { toastWarning } from '@/core/toasts'
import { StudentField } from '@/pickers/StudentField'
import { SelectField } from '@/ui/form/Choice'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { bpbkApi } from './api'
import {
  CASE_CATEGORY_LABELS,
  CASE_PRIORITY_LABELS,
  CASE_STATUS_LABELS,
  VISIBILITY_LABELS,
  type KasusBK,
  type Konseling,
  choicesOf,
} from './rules'
import { useSaveCase } from './writes'

type Props = {
  /** The case to change. Its student stays. */
  record?: KasusBK
  /** The session out of which a new case grows, and which is then linked to it. */
  session?: Konseling
  onClose: () => void
}

/**
 * An untouched student is an empty string, so min(1) is what makes the field required. The title
 * is trimmed before its length is checked: three spaces become '' and are refused. The description
 * may stay empty.
 */
const schema = z.object({
  siswa_id: z.string().min(1, 'Harap pilih siswa terlebih dahulu'),
  judul: z.string().trim().min(1, 'Judul kasus wajib diisi'),
  kategori: z.enum(['KEDISIPLINAN', 'AKADEMIS', 'PRIBADI', 'SOSIAL']),
  prioritas: z.enum(['RENDAH', 'SEDANG', 'TINGGI']),
  status: z.enum(['TERBUKA', 'PROSES', 'RUJUKAN', 'SELESAI']),
  visibility: z.enum(['SENSITIVE', 'LIMITED', 'PUBLIC']),
  tanggal_kasus: z.string().min(1, 'Tanggal wajib diisi'),
  keterangan: z.string().trim(),
})

export default function CaseFormModal({ record, session, onClose }: Props) {
  const save = useSaveCase(record?.id, session?.id)
  // A case that grows out of a session starts as PROSES and takes over the session's visibility,
  // so what was LIMITED there begins as LIMITED here. One opened by itself starts as TERBUKA and
  // SENSITIVE.
  const form = useRecordForm({
    schema,
    blank: {
      siswa_id: session?.siswa_id ?? '',
      judul: '',
      kategori: 'KEDISIPLINAN',
      prioritas: 'SEDANG',
      status: session ? 'PROSES' : 'TERBUKA',
      visibility: session?.visibility ?? 'SENSITIVE',
      tanggal_kasus: getTenantToday(),
      keterangan: session?.masalah ?? '',
    },
    record,
    readAgain: bpbkApi.getKasusBKById,
    // The date field needs a day, not the stored moment, and the day depends on the time zone: at
    // UTC+7, 18:00 UTC already belongs to the next one.
    shown: ({ tanggal_kasus }) => ({ tanggal_kasus: getTenantToday(new Date(tanggal_kasus)) }),
    save: (kasus) =>
      save.mutate(kasus, {
        // The case can be saved while the link to its session fails. unlinked then holds the text
        // for the warning, and the modal still closes, because the case exists by now.
        onSuccess: ({ unlinked }) => {
          if (unlinked) toastWarning(`Sesi belum terhubung ke kasus baru: ${unlinked} Hubungkan lewat Edit Catatan.`)
          onClose()
        },
      }),
  })
  // The record goes before the session. Whichever is there names the student and locks the field,
  // so an edit can't move a case to another student.
  const about = record ?? session
  return (
    <FormModal
      title={record ? 'Perbarui Kasus BK' : 'Buka Kasus BK Baru'}
      size="xl"
      form={form}
      save={save}
      submitText={record ? 'Simpan Perubahan' : 'Buka Kasus'}
      onClose={onClose}
    >
      <p className="col-span-full text-sm text-muted">
        <b className="block text-base font-semibold text-ink">Manajemen Kasus Induk BK</b>
        Menyatukan seluruh rangkaian konseling, panggilan orang tua, home visit, dan rujukan.
      </p>
      <StudentField
        form={form}
        name="siswa_id"
        label="Pilih Siswa"
        placeholder="Ketik nama atau NIS siswa..."
        student={about?.Siswa}
        disabled={!!about}
      />
      <TextField
        form={form}
        name="judul"
        label="Judul Kasus"
        required
        wide
        placeholder="Contoh: Sering Membolos di Jam Ke-5 atau Gangguan Kecemasan Belajar"
      />
      <SelectField form={form} name="kategori" label="Kategori Kasus" options={choicesOf(CASE_CATEGORY_LABELS)} />
      <SelectField form={form} name="prioritas" label="Prioritas Tindakan" options={choicesOf(CASE_PRIORITY_LABELS)} />
      <SelectField form={form} name="status" label="Status Awal" options={choicesOf(CASE_STATUS_LABELS)} />
      <SelectField form={form} name="visibility" label="Level Visibilitas" options={choicesOf(VISIBILITY_LABELS)} />
      <DateField form={form} name="tanggal_kasus" label="Tanggal Kasus" required />
      <TextareaField
        form={form}
        name="keterangan"
        label="Keterangan / Kronologi Detil"
        rows={3}
        placeholder="Tuliskan latar belakang masalah, perilaku menyimpang yang diamati, atau aduan awal..."
      />
    </FormModal>
  )
}
