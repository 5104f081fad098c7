/*
 * Holds the inputs that the dialogs for a new and for an existing guest have in common, so both
 * ask the same things in the same order. It keeps no state: the values live in the caller's form,
 * and the caller decides by two flags what is shown.
 */
import type { FieldValues, Path, UseFormReturn } from 'react-hook-form'

import { SelectField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'

import type { GuestForm } from './rules'

type Props<Values extends FieldValues> = {
  form: Pick<UseFormReturn<Values>, 'control' | 'clearErrors'>
  isOfficial: boolean
  /** Has registered online and may still be to come. */
  isAwaited?: boolean
}

/**
 * The empty value equals the arah with which GuestEditModal opens an awaited guest.
 */
const awaited = { value: '', label: 'Belum datang' }
const directions = [
  { value: 'MASUK', label: 'Masuk' },
  { value: 'KELUAR', label: 'Keluar' },
]

/** What is asked of every visitor after the name, and of official ones besides. */
export function GuestFields<Values extends GuestForm>({ form, isOfficial, isAwaited }: Props<Values>) {
  // The cast is needed because TypeScript cannot prove for a generic Values that a key of
  // GuestForm is one of its paths.
  const field = (name: keyof GuestForm, label: string) => ({ form, label, name: name as Path<Values> })
  return (
    <>
      <TextField {...field('keperluan_tamu', 'Keperluan')} required wide />
      <TextField {...field('instansi_tamu', 'Instansi / Asal')} />
      <TextField {...field('kontak_tamu', 'Nomor Telepon')} type="tel" />
      {isOfficial && (
        <>
          <TextField {...field('jabatan_tamu', 'Jabatan')} />
          <TextField {...field('pejabat_dituju', 'Pejabat Dituju')} />
          <TextField {...field('nomor_surat_tugas', 'No. Surat Tugas')} wide />
          <TextareaField {...field('pesan_kesan', 'Pesan & Kesan')} rows={2} />
        </>
      )}
      <SelectField {...field('arah', 'Arah')} options={isAwaited ? [awaited, ...directions] : directions} />
      <TextField {...field('catatan', 'Catatan')} />
    </>
  )
}
