/*
 * Collects a new support ticket in a modal form, checks it and hands it to the sending mutation.
 * The mutation also succeeds for a ticket that the server did not take, so the form closes in that
 * case too and the caller opens the unsent ticket.
 */
import { z } from 'zod'

import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ticketCategories, ticketPriorities, type TicketForm } from './rules'
import { useSendTicket } from './writes'

/**
 * Trimming comes before the length checks, so spaces do not count: ' Halo ' is 4 characters and
 * fails the minimum of 5.
 */
const schema = z.object({
  kategori: z.string(),
  prioritas: z.enum(['NORMAL', 'PENTING', 'URGENT']),
  judul: z.string().trim().min(5, 'Subjek percakapan minimal 5 karakter').max(150, 'Maksimal 150 karakter'),
  pesan: z.string().trim().min(10, 'Jelaskan kendala minimal 10 karakter'),
})

const blank: TicketForm = { kategori: 'BUG', prioritas: 'NORMAL', judul: '', pesan: '' }
const optionsOf = (labels: Record<string, string>) => Object.entries(labels).map(([value, label]) => ({ value, label }))

export default function NewTicketForm({
  onCreated,
  onClose,
}: {
  onCreated: (id: string) => void
  onClose: () => void
}) {
  const save = useSendTicket()
  const form = useRecordForm({
    schema,
    blank,
    save: (values) =>
      save.mutate(values, {
        // The id comes from the result, since the server may have given the ticket another one
        // than the draft had.
        onSuccess: ({ id }) => {
          onClose()
          onCreated(id)
        },
      }),
  })
  return (
    <FormModal title="Tiket Bantuan Baru" form={form} save={save} submitText="Kirim Tiket" onClose={onClose}>
      <SelectField form={form} name="kategori" label="Kategori" options={optionsOf(ticketCategories)} />
      <SelectField form={form} name="prioritas" label="Prioritas" options={optionsOf(ticketPriorities)} />
      <TextField form={form} name="judul" label="Subjek" required wide />
      <TextareaField form={form} name="pesan" label="Uraian Kendala" required rows={5} />
    </FormModal>
  )
}
