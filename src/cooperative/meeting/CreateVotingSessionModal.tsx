/*
 * Prepares a new voting session for a meeting, with a list of options that can grow and shrink.
 * The form starts from the agenda item it was opened for, if there is one, and from two ready-made
 * answers. Option rows live in the form's own field array, so the schema checks them together with
 * the other fields before the mutation runs, and the dialog closes once that succeeds.
 */
import { Plus, Trash2 } from 'lucide-react'
import { useFieldArray } from 'react-hook-form'
import { z } from 'zod'

import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { agendaOptions, stripAgendaTags, type RatAgendaItem } from './rules'
import { useCreateVote } from './writes'

/**
 * Texts are trimmed before they are measured, so an option title of spaces alone counts as empty.
 * The agenda item may stay an empty string, which leaves the vote tied to none.
 */
const schema = z.object({
  title: z.string().trim().min(3, 'Judul pemungutan suara minimal 3 karakter').max(150, 'Judul maksimal 150 karakter'),
  description: z.string().trim(),
  agendaId: z.string(),
  options: z
    .array(z.object({ title: z.string().trim().min(1, 'Nama opsi wajib diisi'), description: z.string().trim() }))
    .min(2, 'Minimal harus terdapat 2 opsi pilihan pemungutan suara'),
})

type Props = { meetingId: string; agendas: RatAgendaItem[]; agenda?: RatAgendaItem; onClose: () => void }

export default function CreateVotingSessionModal({ meetingId, agendas, agenda, onClose }: Props) {
  const create = useCreateVote(meetingId)
  const form = useRecordForm({
    schema,
    blank: {
      title: stripAgendaTags(agenda?.title),
      description: '',
      agendaId: agenda?.id ?? '',
      options: ['Setuju', 'Tidak Setuju'].map((title) => ({ title, description: '' })),
    },
    // Closing hangs on success, so a failed save keeps the dialog and what was typed.
    save: (values) => create.mutate(values, { onSuccess: onClose }),
  })
  // Rows are keyed by the id the field array gives them, not by their place: after removing option
  // 1 of 3, the other two keep their inputs while their labels and field names move up to 1 and 2.
  // Rows can be removed below two, but the schema then refuses to save.
  const options = useFieldArray({ control: form.control, name: 'options' })
  return (
    <FormModal
      title="Sesi Voting Baru"
      form={form}
      save={create}
      failed="Gagal membuat sesi voting"
      submitText="Siapkan Sesi"
      onClose={onClose}
    >
      <TextField form={form} name="title" label="Judul Pemungutan Suara" required wide />
      <SelectField form={form} name="agendaId" label="Butir Acara" options={agendaOptions(agendas)} wide />
      <TextareaField form={form} name="description" label="Keterangan" rows={2} />
      {options.fields.map(({ id }, place) => (
        <div key={id} className="col-span-full flex items-start gap-2">
          <div className="grid min-w-0 grow gap-2 sm:grid-cols-2">
            <TextField form={form} name={`options.${place}.title`} label={`Opsi ${place + 1}`} required />
            <TextField form={form} name={`options.${place}.description`} label={`Keterangan opsi ${place + 1}`} />
          </div>
          <IconButton
            className="mt-6"
            icon={Trash2}
            label={`Hapus opsi ${place + 1}`}
            isOnce
            onClick={() => options.remove(place)}
          />
        </div>
      ))}
      <AppButton
        variant="outline"
        className="col-span-full"
        onClick={() => options.append({ title: '', description: '' })}
      >
        <Plus aria-hidden /> Tambah Opsi
      </AppButton>
    </FormModal>
  )
}
