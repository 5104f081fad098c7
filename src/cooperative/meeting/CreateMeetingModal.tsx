/*
 * Collects the data of a new meeting and creates it, proposing a title and a place that follow the
 * chosen kind, year and format. The form holds raw strings; the schema checks them and turns the
 * year into a number and the local date into a tenant date-time before the mutation gets them. The
 * choice fields send their changes through propose, which refreshes a proposal only while the
 * field still holds the previous one.
 */
import { z } from 'zod'

import { getTenantToday, getTimezoneLabel, toTenantDateTimeString } from '@/core/time'
import { AppInput } from '@/ui/controls/AppInput'
import { Select } from '@/ui/controls/Select'
import { Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import {
  defaultMeetingDate,
  defaultMeetingTitle,
  RAT_MEETING_FORMATS,
  RAT_MEETING_KINDS,
  type RatMeetingKind,
} from './rules'
import { useCreateMeeting } from './writes'

/**
 * The year must be 2000 to 2100: "2024" passes and becomes 2024, while "1999" or "24" is refused.
 * Input and output types therefore differ, which is why the blank values are typed as the schema's
 * input.
 */
const schema = z.object({
  kind: z.enum(['RAT_TAHUNAN', 'RAPAT_LUAR_BIASA', 'RAPBK']),
  format: z.enum(['HYBRID', 'OFFLINE', 'ONLINE']),
  title: z.string().trim().min(3, 'Judul rapat minimal 3 karakter').max(150, 'Judul rapat maksimal 150 karakter'),
  year: z
    .string()
    .regex(/^(20\d\d|2100)$/, 'Tahun buku tidak valid')
    .transform(Number),
  meetingDate: z
    .string()
    .min(1, 'Tanggal pelaksanaan wajib ditentukan')
    .transform((local) => toTenantDateTimeString(local)),
  location: z.string().trim(),
  description: z.string().trim(),
})

const kinds = Object.entries(RAT_MEETING_KINDS).map(([value, label]) => ({ value: value as RatMeetingKind, label }))

type Props = { onClose: () => void; onCreated: (id: string) => void }

export default function CreateMeetingModal({ onClose, onCreated }: Props) {
  const create = useCreateMeeting()
  // A meeting accounts for the year that has ended.
  const year = Number(getTenantToday().slice(0, 4)) - 1
  // The blank title and place have to equal what propose works out for the blank kind, year and
  // format, or the first change would take them for typed text and leave them alone.
  const form = useRecordForm({
    schema,
    blank: {
      kind: 'RAT_TAHUNAN',
      format: 'HYBRID',
      title: defaultMeetingTitle('RAT_TAHUNAN', year),
      year: String(year),
      meetingDate: defaultMeetingDate(),
      location: RAT_MEETING_FORMATS[0].location,
      description: '',
    } as z.input<typeof schema>,
    save: (values) =>
      create.mutate(values, {
        onSuccess: (id) => {
          // The new id is handed over before the dialog closes itself.
          onCreated(id)
          onClose()
        },
      }),
  })

  /** Title and place follow the choices for as long as nobody has typed their own. */
  function propose(change: () => void) {
    // A function and not a value, because it has to read the form anew after the change.
    const proposal = () => {
      const values = form.getValues()
      const { location } = RAT_MEETING_FORMATS.find(({ value }) => value === values.format)!
      return { title: defaultMeetingTitle(values.kind, Number(values.year)), location }
    }
    // Taken before the change runs; afterwards the old proposal could no longer be worked out from
    // the form.
    const before = proposal()
    change()
    for (const name of ['title', 'location'] as const) {
      // With the default title untouched, going from RAT_TAHUNAN to RAPBK replaces it; one edited
      // letter makes the comparison fail and the title stays. Title and place are judged
      // separately.
      if (form.getValues(name) === before[name]) form.setValue(name, proposal()[name])
    }
  }

  return (
    <FormModal
      title="Rapat Anggota Baru"
      form={form}
      save={create}
      failed="Gagal membuat rapat"
      submitText="Buat Rapat"
      onClose={onClose}
    >
      <Field form={form} name="kind" label="Jenis Rapat">
        {(control) => (
          <Select {...control} options={kinds} onChange={(kind) => propose(() => control.onChange(kind))} />
        )}
      </Field>
      <Field form={form} name="year" label="Tahun Buku" required>
        {(control) => (
          <AppInput {...control} inputMode="numeric" onChange={(event) => propose(() => control.onChange(event))} />
        )}
      </Field>
      <TextField form={form} name="title" label="Judul Rapat" required wide />
      <TextField
        form={form}
        name="meetingDate"
        type="datetime-local"
        label={`Tanggal Pelaksanaan (${getTimezoneLabel()})`}
        required
      />
      <Field form={form} name="format" label="Format Rapat">
        {(control) => (
          <Select
            {...control}
            options={RAT_MEETING_FORMATS}
            onChange={(format) => propose(() => control.onChange(format))}
          />
        )}
      </Field>
      <TextField form={form} name="location" label="Tempat" wide />
      <TextareaField form={form} name="description" label="Klausul Khusus Tata Tertib" rows={3} />
    </FormModal>
  )
}
