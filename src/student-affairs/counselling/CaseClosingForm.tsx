/*
 * Asks for a closing note and closes one case, showing the student and the case title above the
 * field as a reminder of which case it is.
 */
import { z } from 'zod'

import { Facts } from '@/ui/cards/Facts'
import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import type { KasusBK } from './rules'
import { useCloseCase } from './writes'

/**
 * The note is optional: blanks are trimmed to an empty text, which passes.
 */
const schema = z.object({ catatan_selesai: z.string().trim() })

export default function CaseClosingForm({ record, onClose }: { record: KasusBK; onClose: () => void }) {
  const save = useCloseCase(record.id)
  const form = useRecordForm({
    schema,
    blank: { catatan_selesai: '' },
    // The dialog closes once the case has been closed; after a failure it stays open with the
    // note.
    save: ({ catatan_selesai }) => save.mutate(catatan_selesai, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Selesaikan Kasus" form={form} save={save} submitText="Tutup Kasus" onClose={onClose}>
      <Facts facts={{ Siswa: record.Siswa?.nama_siswa, Kasus: record.judul }} />
      <TextareaField form={form} name="catatan_selesai" label="Catatan Penyelesaian" rows={4} />
    </FormModal>
  )
}
