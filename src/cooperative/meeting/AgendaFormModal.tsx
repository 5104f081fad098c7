/*
 * A dialog that adds an item to a meeting's agenda or changes one. For a new item the fields can
 * be filled from the standard agenda and then edited freely. The title is watched while it is
 * typed, and a line below it shows how its tags and wording will be classified. On submit the
 * schema turns the values into what the write expects.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { inList } from '@/core/records'
import { Select } from '@/ui/controls/Select'
import { NumberField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ratApi } from './api'
import {
  agendaRequiresTap,
  agendaVotingRecommendation,
  classifyAgendaItem,
  RAT_STANDARD_AGENDA,
  VOTING_ADVICE,
  type RatAgendaItem,
} from './rules'
import { useSaveAgenda } from './writes'

const tooShort = 'Durasi minimal 1 menit'
/**
 * An emptied number field holds null, so both numbers accept it at first. The duration then passes
 * it to a stricter check, which refuses null with the same message as 0. The position instead
 * turns null into undefined, meaning that none was chosen.
 */
const schema = z.object({
  title: z.string().trim().min(2, 'Judul butir acara minimal 2 karakter').max(150, 'Judul maksimal 150 karakter'),
  presenter: z.string().trim(),
  durationMinutes: z
    .number()
    .nullable()
    .pipe(z.number(tooShort).min(1, tooShort).max(360, 'Durasi maksimal 360 menit').int('Durasi harus bilangan bulat')),
  orderIndex: z
    .number()
    .int('Urutan harus bilangan bulat')
    .min(1, 'Urutan dimulai dari 1')
    .nullable()
    .transform((place) => place ?? undefined),
})

type Props = { meetingId: string; agenda?: RatAgendaItem; onClose: () => void }

export default function AgendaFormModal({ meetingId, agenda, onClose }: Props) {
  const save = useSaveAgenda(meetingId, agenda?.id)
  // A new item starts at 15 minutes and with no position, which the field's placeholder presents
  // as last.
  const form = useRecordForm({
    schema,
    blank: { title: '', presenter: '', durationMinutes: 15, orderIndex: null } as z.input<typeof schema>,
    record: agenda,
    readAgain: inList(async () => (await ratApi.get(meetingId)).agendas),
    // The record calls its position `order` while the field is `orderIndex`; without this mapping
    // an existing item's place would not show in the form.
    shown: ({ order }) => ({ orderIndex: order }),
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Drives both the preview and the picker. The picker keeps no state: it shows the standard item
  // whose title matches exactly, and falls back to its placeholder as soon as the title is edited.
  const title = useWatch({ control: form.control, name: 'title' })

  // Overwrites title, presenter and duration, even if already typed, and leaves the position
  // alone.
  function propose(order: number) {
    // Picking order 3 reads index 2, so the standard list has to be numbered from 1 without gaps
    // and kept in that order.
    const item = RAT_STANDARD_AGENDA[order - 1]!
    // Marked as dirty so that the form counts a picked item as a change by the user.
    form.setValue('title', item.title, { shouldDirty: true })
    form.setValue('presenter', item.presenter)
    form.setValue('durationMinutes', item.durationMin)
  }

  return (
    <FormModal
      title={agenda ? 'Ubah Butir Acara' : 'Tambah Butir Acara'}
      form={form}
      save={save}
      failed="Gagal menyimpan butir acara"
      onClose={onClose}
    >
      {!agenda && (
        <div className="col-span-full">
          <Select
            aria-label="Ambil dari agenda standar"
            placeholder="Ambil dari agenda standar..."
            value={RAT_STANDARD_AGENDA.find((item) => item.title === title)?.order}
            options={RAT_STANDARD_AGENDA.map((item) => ({ value: item.order, label: item.title }))}
            onChange={propose}
          />
        </div>
      )}
      <TextField
        form={form}
        name="title"
        label="Judul Butir Acara"
        hint="Tanda seperti [tap], [non-tap], [voting], [arahan], atau [protokoler] mengubah sifat acara dan tidak ikut tampil."
        required
        wide
      />
      {title.trim() && (
        <p className="col-span-full rounded-md bg-sunken px-3 py-2 text-sm">
          {classifyAgendaItem(title).label} • {agendaRequiresTap(title) ? 'Perlu TAP' : 'Tanpa TAP'} •{' '}
          {VOTING_ADVICE[agendaVotingRecommendation(title)]}
        </p>
      )}
      <TextField form={form} name="presenter" label="Pembawa Acara" wide />
      <NumberField form={form} name="durationMinutes" label="Durasi (menit)" required />
      <NumberField form={form} name="orderIndex" label="Urutan" placeholder="Terakhir" />
    </FormModal>
  )
}
