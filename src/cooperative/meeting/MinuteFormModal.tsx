/*
 * Adds a note to a meeting's minutes or edits an existing one, depending on whether a minute is
 * passed in. A new note is prefilled with an agenda item and the current time; an existing one
 * supplies the form's record and can be read again from the meeting. Both go through the same save
 * mutation, which is told the minute's id when there is one.
 */
import { useState } from 'react'
import { z } from 'zod'

import { inList } from '@/core/records'
import { getTenantNow } from '@/core/time'
import { formatJamZona } from '@/core/zoned'
import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ratApi } from './api'
import { minuteCategories } from './minuteCategories'
import { agendaOptions, MINUTE_CATEGORIES, type RatAgendaItem, type RatMinute } from './rules'
import { useSaveMinute } from './writes'

const text = z.string().trim()
const schema = z.object({
  agendaId: z.string(),
  category: z.enum(MINUTE_CATEGORIES, 'Pilih kategori'),
  timeRecord: text,
  speakerName: text,
  speakerRole: text,
  topic: text.min(1, 'Pokok bahasan wajib diisi').max(150, 'Pokok bahasan maksimal 150 karakter'),
  content: text.min(1, 'Isi notulensi wajib diisi'),
  actionItem: text,
})

/**
 * Built from the shared category table, so its labels are used here as well. Its keys have to be
 * among MINUTE_CATEGORIES, or the schema would refuse the choice.
 */
const categories = Object.entries(minuteCategories).map(([value, { label }]) => ({ value, label }))

type Props = {
  meetingId: string
  agendas: RatAgendaItem[]
  agenda?: RatAgendaItem
  minute?: RatMinute
  onClose: () => void
}

export default function MinuteFormModal({ meetingId, agendas, agenda, minute, onClose }: Props) {
  const save = useSaveMinute(meetingId, minute?.id)
  // The first item in progress, used only when the caller named none.
  const running = agendas.find(({ status }) => status === 'IN_PROGRESS')
  // Kept in state so that it is the time at which the dialog opened. Computed on each render, it
  // would drift away from the time already filled in.
  const [now] = useState(() => formatJamZona(getTenantNow()))
  const form = useRecordForm({
    schema,
    blank: {
      agendaId: (agenda ?? running)?.id ?? '',
      category: 'NOTE',
      timeRecord: minute ? '' : now,
      speakerName: '',
      speakerRole: '',
      topic: '',
      content: '',
      actionItem: '',
    } as z.input<typeof schema>,
    record: minute,
    readAgain: inList(async () => (await ratApi.get(meetingId)).minutes),
    // The record holds the agenda item as an object, while the field wants its id; a note without
    // an item maps to the empty string.
    shown: (minute) => ({ agendaId: minute.agenda?.id ?? '' }),
    // The opening time is sent beside the time field, so the two can be compared: they are equal
    // as long as a new note's time was left untouched.
    save: (values) => save.mutate({ ...values, proposedTime: now }, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={minute ? 'Sunting Notulensi' : 'Notulensi Baru'}
      form={form}
      save={save}
      failed="Gagal menyimpan notulensi"
      onClose={onClose}
    >
      <SelectField form={form} name="agendaId" label="Butir Acara" options={agendaOptions(agendas)} wide />
      <SelectField form={form} name="category" label="Kategori" options={categories} />
      <TextField form={form} name="timeRecord" label="Waktu" />
      <TextField form={form} name="speakerName" label="Pembicara" />
      <TextField form={form} name="speakerRole" label="Peran" placeholder="Peserta" />
      <TextField form={form} name="topic" label="Pokok Bahasan" required wide />
      <TextareaField form={form} name="content" label="Isi Notulensi" rows={4} required />
      <TextareaField form={form} name="actionItem" label="Kesepakatan / Tindak Lanjut" rows={2} />
    </FormModal>
  )
}
