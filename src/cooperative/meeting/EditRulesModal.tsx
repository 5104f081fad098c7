/*
 * Edits the special clauses of a meeting's standing orders as one text. The form is filled from
 * the meeting passed in and has a way to read it again from the API; saving sends only the
 * description, and the dialog closes when that succeeds.
 */
import { z } from 'zod'

import { TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ratApi } from './api'
import type { RatMeeting } from './rules'
import { useSaveRules } from './writes'

/**
 * The length is measured after trimming, so four letters padded with spaces are refused. An
 * emptied text is refused too, so clauses cannot be cleared from here.
 */
const schema = z.object({ description: z.string().trim().min(5, 'Catatan khusus tata tertib minimal 5 karakter') })

type Props = { meetingId: string; meeting: RatMeeting; onClose: () => void }

export default function EditRulesModal({ meetingId, meeting, onClose }: Props) {
  // Its pending state also locks the text field and changes the button text during a save.
  const save = useSaveRules(meetingId)
  const form = useRecordForm({
    schema,
    blank: { description: '' },
    record: meeting,
    readAgain: ratApi.get,
    save: ({ description }) => save.mutate(description, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Ubah Klausul & Catatan Khusus Tata Tertib Sidang"
      form={form}
      save={save}
      failed="Gagal menyimpan tata tertib"
      submitText={save.isPending ? 'Menyimpan...' : 'Simpan Tata Tertib'}
      onClose={onClose}
    >
      <TextareaField
        form={form}
        name="description"
        label="Klausul Khusus / Ketentuan Tambahan Sidang"
        rows={6}
        disabled={save.isPending}
        hint="Tambahkan aturan spesifik pelaksanaan RAT tahun ini, seperti batas waktu tanggapan tiap unit kerja, tata tertib kehadiran, atau mekanisme pemilihan presidium."
        placeholder="Contoh: Setiap fraksi/unit kerja diberikan alokasi waktu maksimal 5 menit untuk menyampaikan pandangan umum terhadap LPJ..."
      />
    </FormModal>
  )
}
