/*
 * Adds or changes one calendar event in a dialog. The values start from the event or from a blank,
 * are checked by a schema that knows the loaded school years, and go to a single save hook; the
 * dialog closes once that succeeds. For a new event a preset can fill in title, kind and note,
 * while year and dates stay as they are.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { z } from 'zod'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import type { TahunPelajaran } from '@/academic/periods/rules'
import { presetQueries } from '@/academic/presets/queries'
import { useJenjang } from '@/academic/state'
import { inList } from '@/core/records'
import { kurikulumApi } from '@/curriculum/api'
import { TahunPelajaranSelect } from '@/pickers/selects'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { DateField, Field, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { eventKinds, isInYear, isTooLong, kindChoices, type CalendarEvent, type CalendarEventKind } from './rules'
import { useSaveEvent } from './writes'

/**
 * Dates are compared as text, which is right only while both are written year first with leading
 * zeros: "2026-07-10" sorts after "2026-07-09". The kind is merely checked for being filled in,
 * not for being a known one.
 */
const fields = z
  .object({
    judul: z.string().min(3, 'Judul minimal 3 karakter'),
    jenis: z.custom<CalendarEventKind>(Boolean, 'Jenis event wajib dipilih'),
    tahun_pelajaran_id: z.string().min(1, 'Tahun pelajaran wajib dipilih'),
    tanggal_mulai: z.string().min(1, 'Tanggal mulai wajib diisi'),
    tanggal_selesai: z.string().min(1, 'Tanggal selesai wajib diisi'),
    keterangan: z.string(),
  })
  .refine(({ tanggal_mulai, tanggal_selesai }) => tanggal_selesai >= tanggal_mulai, {
    path: ['tanggal_selesai'],
    error: 'Tanggal selesai tidak boleh sebelum tanggal mulai',
    when: () => true, // also while other fields are wrong
  })
  .refine(({ tanggal_mulai, tanggal_selesai }) => !tanggal_mulai || !isTooLong(tanggal_mulai, tanggal_selesai), {
    path: ['tanggal_selesai'],
    error: 'Event harus berlangsung kurang dari setahun. Periksa tahunnya.',
    // Since this also runs while fields are missing, the check has to let an empty start pass. The
    // required message already covers that case.
    when: () => true,
  })

/** Years that are not known yet judge nothing: the school does. */
const schemaFor = (years: TahunPelajaran[] = []) =>
  fields.refine(
    ({ tahun_pelajaran_id, tanggal_mulai }) => {
      const year = years.find(({ id }) => id === tahun_pelajaran_id)
      // Only the start is held to the school year. The end is limited by the two checks above, so
      // an event may run past the year's last day.
      return !year || !tanggal_mulai || isInYear(tanggal_mulai, year.tahun)
    },
    { path: ['tanggal_mulai'], error: 'Tanggal mulai berada di luar tahun pelajaran ini', when: () => true },
  )

type Props = {
  /** The event to change; without one, a new one is added. */
  event?: CalendarEvent
  /** Where a new one begins. */
  tahunPelajaranId?: string
  /**
   * Fills both start and end, so a new event lasts one day unless the end is changed.
   */
  date?: string
  onClose: () => void
}

/** A dialog of its own. */
export default function EventForm({ event, tahunPelajaranId = '', date = '', onClose }: Props) {
  // Without an id this is a new event; with one, the same hook changes the existing event.
  const save = useSaveEvent(event?.id)
  const years = useQuery(tahunPelajaranQueries.whole())
  // The schema is built at each render from the years known by then, so the check against the
  // school year has nothing to go by until they have loaded.
  const form = useRecordForm({
    schema: schemaFor(years.data),
    blank: {
      judul: '',
      jenis: 'KEGIATAN',
      tahun_pelajaran_id: tahunPelajaranId,
      tanggal_mulai: date,
      tanggal_selesai: date,
      keterangan: '',
    },
    record: event,
    readAgain: inList(() => kurikulumApi.getKalenderAkademik(event?.tahun_pelajaran_id)),
    failing: 'last',
    // Closes on success only, so a failed save leaves the dialog open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={event ? 'Edit Event Kalender' : 'Tambah Event Kalender'}
      size="lg"
      form={form}
      save={save}
      submitText={save.isPending ? 'Menyimpan...' : 'Simpan'}
      onClose={onClose}
    >
      <Field form={form} name="tahun_pelajaran_id" label="Tahun Pelajaran" required wide>
        {(control) => <TahunPelajaranSelect {...control} autoSelectActive placeholder="Pilih tahun pelajaran" />}
      </Field>
      {!event && (
        <PresetPicker
          onPick={({ judul, jenis, keterangan }) => {
            // setValue does not mark a field as changed unless told to. Validation waits for the
            // first submit, so picking a preset brings up no early errors, but afterwards it
            // clears those the preset has settled.
            const change = { shouldDirty: true, shouldValidate: form.formState.isSubmitted }
            form.setValue('judul', judul, change)
            form.setValue('jenis', jenis, change)
            form.setValue('keterangan', keterangan, change)
          }}
        />
      )}
      <TextField
        form={form}
        name="judul"
        label="Nama / Judul Event"
        required
        wide
        placeholder="cth. Libur Idul Fitri, STS Semester Ganjil"
      />
      <Field form={form} name="jenis" label="Jenis Event" required wide>
        {(control) => (
          <SearchableSelect
            {...control}
            placeholder="Pilih jenis event"
            emptyMessage="Tidak ditemukan."
            options={kindChoices}
          />
        )}
      </Field>
      <DateField form={form} name="tanggal_mulai" label="Tanggal Mulai" required placeholder="Pilih tanggal mulai" />
      <DateField
        form={form}
        name="tanggal_selesai"
        label="Tanggal Selesai"
        required
        placeholder="Pilih tanggal selesai"
      />
      <TextareaField
        form={form}
        name="keterangan"
        label="Keterangan (opsional)"
        rows={3}
        placeholder="Informasi tambahan..."
      />
    </FormModal>
  )
}

type Preset = Pick<CalendarEvent, 'judul' | 'jenis' | 'keterangan'>

/** Fills in what the platform's agenda says of an event. Its year and dates are the school's own. */
function PresetPicker({ onPick }: { onPick: (preset: Preset) => void }) {
  const { jenjang } = useJenjang()
  const { data: presets = [] } = useQuery(presetQueries.kalender(jenjang))
  // Held apart from the form, which gets copies of the preset's values. Editing a field later does
  // not alter the choice shown here.
  const [chosen, choose] = useState('')
  // Stands after the hooks, which must run at every render. The list is also empty while loading,
  // so the picker appears only once there is something to pick.
  if (!presets.length) return null
  // A preset may carry a kind that `eventKinds` lacks. Its option then shows the title alone,
  // where reading a label would throw.
  return (
    <SimpleFormField
      label="Pilih dari Preset Event (Autofill Cepat)"
      description="* Memilih salah satu preset akan mengisi otomatis field di bawah. Anda tetap dapat mengeditnya secara manual."
      className="col-span-full"
    >
      <SearchableSelect
        clearable
        value={chosen}
        placeholder={`Pilih Preset Event Kalender ${jenjang}`}
        emptyMessage="Tidak ditemukan."
        options={presets.map(({ id, judul, jenis }) => ({
          value: id,
          label: jenis in eventKinds ? `${judul} (${eventKinds[jenis].label})` : judul,
        }))}
        onValueChange={(id) => {
          choose(id)
          const preset = presets.find((one) => one.id === id)
          // A value that matches no preset changes only the choice; the form keeps what it holds.
          if (preset) onPick(preset)
        }}
      />
    </SimpleFormField>
  )
}
