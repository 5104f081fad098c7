/*
 * Creates a meeting, or edits a stored one when an id is given. Editing loads the record first and
 * offers the status and the minutes in place of the switch that fills the participant list. On
 * saving, rapatProblem looks for a missing required value, rapatPayload shapes what is sent, and
 * the modal closes only once the mutation succeeds.
 */
import { useQuery } from '@tanstack/react-query'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { rapatApi } from './api'
import { rapatQueries } from './queries'
import {
  codeText,
  RAPAT_CATEGORIES,
  RAPAT_STATUSES,
  RAPAT_TARGETS,
  rapatPayload,
  rapatProblem,
  type RapatFormValues,
} from './rules'
import { useSaveRapat } from './writes'

const choices = (codes: readonly string[]) => codes.map((value) => ({ value, label: codeText(value) }))

/**
 * A function, so that the default date is worked out when the form renders and not once when the
 * module loads. The status has no field while creating, so a new meeting is sent as DIJADWALKAN.
 */
const blank = (): RapatFormValues => ({
  judul_rapat: '',
  nomor_surat: '',
  kategori_rapat: 'RAPAT_DINAS',
  target_peserta: 'SEMUA_PTK',
  deskripsi: '',
  tanggal_rapat: getTenantToday(),
  jam_mulai: '08:00',
  jam_selesai: '',
  tempat: '',
  link_daring: '',
  pimpinan_rapat: '',
  notulis: '',
  agenda: '',
  notulen_hasil: '',
  status: 'DIJADWALKAN',
  autoPopulatePeserta: true,
})

/** Schedules a meeting; with an id it changes one, and takes its minutes. */
export default function RapatFormModal({ id, onClose }: { id?: string; onClose: () => void }) {
  // The empty id only completes the query key for a new meeting; enabled keeps that request from
  // going out.
  const stored = useQuery({ ...rapatQueries.detail(id ?? ''), enabled: !!id })
  const save = useSaveRapat(id)
  // z.custom without a check accepts whatever it is given, so the required fields are enforced in
  // save and not by the schema.
  const form = useRecordForm({
    schema: z.custom<RapatFormValues>(),
    blank: blank(),
    mode: id ? 'edit' : 'create',
    record: stored.data,
    readAgain: rapatApi.getRapatDetail,
    // The record keeps the agenda as an array, while the text area edits one string. Two stored
    // items show as two lines, and rapatPayload splits them again, dropping blank lines.
    shown: ({ agenda }) => ({ agenda: agenda.join('\n') }),
    // The stored record goes along to rapatPayload, which sends null for a text that was emptied
    // but leaves out one that was never filled.
    save: (values, rapat) => {
      const problem = rapatProblem(values)
      if (problem) toast.error(problem)
      else save.mutate(rapatPayload(values, rapat), { onSuccess: onClose })
    },
  })
  return (
    <FormModal
      title={id ? 'Ubah Rapat & Notulen' : 'Jadwalkan Rapat'}
      name="Rapat"
      form={form}
      record={stored}
      save={save}
      onClose={onClose}
    >
      <TextField form={form} name="judul_rapat" label="Judul Rapat" required wide />
      <TextField form={form} name="nomor_surat" label="No. Undangan" />
      <DateField form={form} name="tanggal_rapat" label="Tanggal" required />
      <TextField form={form} name="jam_mulai" label="Jam Mulai" type="time" required />
      <TextField form={form} name="jam_selesai" label="Jam Selesai" type="time" />
      <TextField form={form} name="tempat" label="Tempat" placeholder="Aula Utama" />
      <TextField form={form} name="link_daring" label="Tautan Daring" type="url" />
      <TextField form={form} name="pimpinan_rapat" label="Pimpinan Rapat" placeholder="Kepala Sekolah" />
      <TextField form={form} name="notulis" label="Notulis" />
      <SelectField form={form} name="kategori_rapat" label="Kategori" options={choices(RAPAT_CATEGORIES)} />
      <SelectField form={form} name="target_peserta" label="Target Peserta" options={choices(RAPAT_TARGETS)} />
      {id ? (
        <SelectField form={form} name="status" label="Status" options={choices(RAPAT_STATUSES)} />
      ) : (
        <SwitchField
          form={form}
          name="autoPopulatePeserta"
          label="Isi daftar peserta otomatis"
          hint="Semua orang dalam target peserta masuk ke daftar hadir."
        />
      )}
      <TextareaField form={form} name="deskripsi" label="Deskripsi" rows={2} />
      <TextareaField form={form} name="agenda" label="Agenda" hint="Satu agenda per baris." />
      {id && <TextareaField form={form} name="notulen_hasil" label="Notulen / Hasil Rapat" rows={6} />}
    </FormModal>
  )
}
