/*
 * Dialog for raising a new ticket. The form checks its values against the schema, and the write
 * hook posts them and also gives the dialog its save state.
 */
import { z } from 'zod'

import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { useRaiseTicket } from './writes'

/**
 * Subject and message are trimmed before they are measured: blanks alone are refused, and spaces
 * at the ends don't count towards the 150.
 */
const schema = z.object({
  subject: z.string().trim().min(1, 'Subjek wajib diisi').max(150, 'Subjek maksimal 150 karakter'),
  priority: z.enum(['HIGH', 'MEDIUM', 'LOW']),
  message: z.string().trim().min(1, 'Isi aduan wajib diisi'),
})

const priorities = [
  { value: 'LOW', label: 'Rendah' },
  { value: 'MEDIUM', label: 'Sedang' },
  { value: 'HIGH', label: 'Tinggi' },
]

export default function TicketForm({ onClose }: { onClose: () => void }) {
  const raise = useRaiseTicket()
  // The cast widens 'MEDIUM' to the three priorities of the schema.
  const form = useRecordForm({
    schema,
    blank: { subject: '', priority: 'MEDIUM', message: '' } as z.input<typeof schema>,
    // Closes only on success, so a failed request leaves the text in place.
    save: (values) => raise.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title="Aduan Baru"
      form={form}
      save={raise}
      submitText="Kirim Aduan"
      failed="Gagal mengirim aduan"
      onClose={onClose}
    >
      <TextField form={form} name="subject" label="Subjek" required />
      <SelectField form={form} name="priority" label="Prioritas" options={priorities} />
      <TextareaField form={form} name="message" label="Isi Aduan" rows={5} required />
    </FormModal>
  )
}
