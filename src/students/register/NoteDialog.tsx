import toast from 'react-hot-toast'
import { z } from 'zod'

import { siswaApi } from '@/students/api'
import { isAttending, type Siswa } from '@/students/rules'
import { useChangeSiswa } from '@/students/writes'
import { SwitchField } from '@/ui/form/Choice'
import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

const schema = z.object({ catatan: z.string().trim(), deactivate: z.boolean() })

/** The office's note on a student, who may be set aside with it for a time. */
export default function NoteDialog({ siswa, onClose }: { siswa: Siswa; onClose: () => void }) {
  const { id, nama_siswa: nama } = siswa
  const isActive = isAttending(siswa)
  const save = useChangeSiswa()
  const form = useRecordForm({
    schema,
    blank: { catatan: '', deactivate: false },
    record: siswa,
    readAgain: siswaApi.detail,
    save({ catatan, deactivate }) {
      const status = isActive && deactivate ? 'TIDAK_AKTIF' : undefined
      const finish = () => {
        toast.success(status ? `${nama} dinonaktifkan & catatan disimpan` : `Catatan ${nama} disimpan`)
        onClose()
      }
      save.mutate({ id, changes: { catatan: catatan || null, status } }, { onSuccess: finish })
    },
  })
  return (
    <FormModal
      title={`Catatan: ${nama}`}
      size="lg"
      form={form}
      save={save}
      submitText="Simpan Catatan"
      failed="Gagal menyimpan catatan"
      onClose={onClose}
    >
      <TextareaField form={form} name="catatan" label="Catatan Administrasi" rows={4} />
      {isActive && (
        <SwitchField
          form={form}
          name="deactivate"
          label="Nonaktifkan sementara"
          hint="Siswa tidak dapat login sampai diaktifkan kembali dari profilnya."
        />
      )}
    </FormModal>
  )
}
