/*
 * Records a home visit or edits one, together with an optional photo or report. Text and date live
 * in the form, while the chosen file and the student's name are held in state beside it. Saving
 * joins them into one mutation, and its success closes the modal.
 */
import { useState } from 'react'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { StudentField } from '@/pickers/StudentField'
import { DateField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { bpbkApi } from './api'
import { ReportFile } from './ReportFile'
import type { HomeVisit } from './rules'
import { useSaveVisit } from './writes'

/**
 * The outcome may be empty, so a visit can be entered before its result is known. The reason
 * can't, not even as mere spaces.
 */
const schema = z.object({
  siswa_id: z.string().min(1, 'Harap pilih siswa terlebih dahulu'),
  tanggal: z.string().min(1, 'Tanggal wajib diisi'),
  alasan: z.string().trim().min(1, 'Harap isi alasan kunjungan'),
  hasil: z.string().trim(),
})

export default function HomeVisitForm({ record, onClose }: { record?: HomeVisit; onClose: () => void }) {
  const save = useSaveVisit(record?.id)
  // The form holds the student's id, but the title of the file needs the name. It starts from the
  // record and follows the picker; without one the title ends in 'Siswa'.
  const [name, setName] = useState(record?.Siswa?.nama_siswa)
  const [file, setFile] = useState<File>()
  const form = useRecordForm({
    schema,
    blank: { siswa_id: '', tanggal: getTenantToday(), alasan: '', hasil: '' },
    record,
    readAgain: bpbkApi.find('visits', record?.siswa_id),
    shown: ({ tanggal }) => ({ tanggal: getTenantToday(new Date(tanggal)) }),
    // A day without a time is read as midnight UTC and sent as a full timestamp. An outcome
    // cleared on an edit goes as null; one that was empty before goes as undefined.
    save: ({ tanggal, hasil, ...visit }) =>
      save.mutate(
        {
          ...visit,
          tanggal: new Date(tanggal).toISOString(),
          // Left out, an emptied outcome would stay as it was.
          hasil: hasil || (record?.hasil ? null : undefined),
          file,
          fileTitle: `Foto/Laporan Home Visit - ${name || 'Siswa'}`,
        },
        { onSuccess: onClose },
      ),
  })
  return (
    <FormModal
      title={record ? 'Edit Kunjungan Rumah' : 'Catat Kunjungan Rumah'}
      size="xl"
      form={form}
      save={save}
      failed="Gagal menyimpan kunjungan rumah"
      onClose={onClose}
    >
      <StudentField
        form={form}
        name="siswa_id"
        student={record?.Siswa}
        disabled={!!record}
        onChange={(student) => setName(student?.nama_siswa)}
      />
      <DateField form={form} name="tanggal" label="Tanggal Kunjungan" required />
      <TextareaField form={form} name="alasan" label="Alasan Kunjungan" required rows={2} />
      <TextareaField form={form} name="hasil" label="Hasil Kunjungan" rows={4} />
      <ReportFile title="Foto atau laporan" file={file} hasStored={!!record?.foto_dokumen_id} onChange={setFile} />
    </FormModal>
  )
}
