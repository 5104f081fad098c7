/*
 * Edits the details of an existing meeting session, from its name and times to the minutes. The
 * schema checks the input, the session passed in fills the fields, and a successful save closes
 * the dialog. Clock times are handled as plain text from the field to the request.
 */
import { z } from 'zod'

import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { sosialisasiApi } from './api'
import { timesOf, type SosialisasiSession } from './rules'
import { useUpdateSession } from './writes'

/**
 * The times are compared as text, which works because time inputs give two-digit hours: "09:30"
 * sorts before "10:00". Equal times are refused, and so is a meeting past midnight, such as 22:00
 * to 01:00. The message is tied to the end time, so it belongs to that field.
 */
const schema = z
  .object({
    nama_acara: z.string().trim().min(1, 'Nama acara wajib diisi'),
    tanggal: z.string().min(1, 'Tanggal wajib diisi'),
    waktu_mulai: z.string().min(1, 'Waktu mulai wajib diisi'),
    waktu_selesai: z.string().min(1, 'Waktu selesai wajib diisi'),
    tempat: z.string().trim(),
    pimpinan_rapat: z.string().trim(),
    notulis: z.string().trim(),
    notulen: z.string().trim().max(2500, 'Notulen maksimal 2.500 karakter agar muat satu halaman'),
  })
  .refine(({ waktu_mulai, waktu_selesai }) => waktu_selesai > waktu_mulai, {
    path: ['waktu_selesai'],
    message: 'Waktu selesai harus setelah waktu mulai',
  })

/**
 * Asked with an empty session, timesOf yields the default times, so the blank form takes them from
 * there instead of repeating them.
 */
const { start, end } = timesOf({})
const blank = {
  nama_acara: '',
  tanggal: '',
  waktu_mulai: start,
  waktu_selesai: end,
  tempat: '',
  pimpinan_rapat: '',
  notulis: '',
  notulen: '',
}

export default function SessionForm({ session, onClose }: { session: SosialisasiSession; onClose: () => void }) {
  const save = useUpdateSession()
  const form = useRecordForm({
    schema,
    blank,
    record: session,
    // The request may answer null where there is no active session; the form is given undefined
    // instead.
    readAgain: async () => (await sosialisasiApi.getActiveSession()) ?? undefined,
    // The id is taken from the session, since the schema has no field for it. After a failed save
    // the dialog stays open with the input.
    save: (values) => save.mutate({ id: session.id, ...values }, { onSuccess: onClose }),
  })
  return (
    <FormModal title="Ubah Sesi Rapat" form={form} save={save} onClose={onClose}>
      <TextField form={form} name="nama_acara" label="Nama Acara" required wide />
      <DateField form={form} name="tanggal" label="Tanggal" required />
      <TextField form={form} name="tempat" label="Tempat" />
      <TextField form={form} name="waktu_mulai" label="Waktu Mulai (WIB)" type="time" required />
      <TextField form={form} name="waktu_selesai" label="Waktu Selesai (WIB)" type="time" required />
      <TextField form={form} name="pimpinan_rapat" label="Pimpinan Rapat" />
      <TextField form={form} name="notulis" label="Notulis" />
      <TextareaField form={form} name="notulen" label="Notulen" hint="Dicetak pada berita acara." rows={5} />
    </FormModal>
  )
}
