/*
 * Asks for the name of an event and starts a new meeting session with it. Where a session already
 * exists, a warning tells beforehand what is lost by replacing it.
 */
import { z } from 'zod'

import { AppAlert } from '@/ui/feedback/AppAlert'
import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useResetSession } from './writes'

/**
 * The text is trimmed before its length is checked, so a name of spaces only is refused.
 */
const schema = z.object({ namaAcara: z.string().trim().min(1, 'Nama acara wajib diisi') })

export default function NewSessionForm({ replaces, onClose }: { replaces: boolean; onClose: () => void }) {
  const save = useResetSession()
  const form = useRecordForm({
    schema,
    blank: { namaAcara: '' },
    // The form closes only on success; after a failure it stays open with the typed name.
    save: ({ namaAcara }) => save.mutate(namaAcara, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Sesi Rapat Baru" size="md" form={form} save={save} submitText="Mulai Sesi Baru" onClose={onClose}>
      {replaces && (
        <AppAlert variant="warning" className="col-span-full">
          Sesi sekarang diganti: kode QR-nya tidak berlaku lagi dan daftar hadir dimulai dari kosong. Cetak berita
          acaranya terlebih dahulu.
        </AppAlert>
      )}
      <TextField form={form} name="namaAcara" label="Nama Acara" required wide />
    </FormModal>
  )
}
