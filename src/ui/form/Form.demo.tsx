/*
 * Shows the form fields together in one modal, opened either empty for a new record or filled for
 * viewing. The chosen mode is the only state of the demo: setting it mounts the form, closing
 * clears it. The schema holds the checks and their messages, and the fields refer to its keys by
 * name.
 */
import { useState } from 'react'
import { z } from 'zod'

import { AppButton } from '@/ui/controls/AppButton'

import { SelectField, SwitchField } from './Choice'
import { DateField, MoneyField, NumberField, TextareaField, TextField } from './Field'
import { FormModal, FormSection, useRecordForm, type FormMode } from './FormModal'

/**
 * Names are trimmed before their length is checked, so spaces alone are refused. The two numbers
 * may be `null`, which is what their fields hold while empty: an empty `anak_ke` passes, 0 does
 * not. `lahir` and `catatan` take any text, also none.
 */
const schema = z.object({
  nama: z.string().trim().min(1, 'Nama wajib diisi'),
  nisn: z.string().regex(/^\d{10}$/, 'NISN harus 10 angka'),
  lahir: z.string(),
  masuk: z.string().min(1, 'Pilih tanggal masuk'),
  anak_ke: z.number('Isi dengan angka').min(1, 'Paling sedikit 1').nullable(),
  iuran: z.number('Isi jumlah iuran').nullable(),
  kelas: z.string().min(1, 'Pilih kelas siswa'),
  catatan: z.string(),
  aktif: z.boolean(),
})

/**
 * Has a value for every key of the schema, and text fields start as empty strings. Only the
 * numbers start from `null` or an amount.
 */
const blank = {
  nama: '',
  nisn: '',
  lahir: '',
  masuk: '',
  anak_ke: null,
  iuran: 15_000,
  kelas: '',
  catatan: '',
  aktif: true,
}
/**
 * Built on `blank`, so keys not named here still have a value. The `nisn` is text, as a number
 * would lose its leading zeros.
 */
const siswa = { ...blank, nama: 'Raden Ajeng Kartika Sari Dewi Pramesti', nisn: '0081117340', lahir: '2009-02-14' }

const classes = ['X AKL 3', 'XI TKJ 1'].map((value) => ({ value, label: value }))

export default function FormDemo() {
  // Undefined while no form is open. Each opening mounts a new form, so nothing typed before comes
  // back.
  const [mode, setMode] = useState<FormMode>()
  return (
    <div className="flex gap-2">
      <AppButton variant="outline" onClick={() => setMode('create')}>
        Tambah siswa
      </AppButton>
      <AppButton variant="outline" onClick={() => setMode('view')}>
        Lihat siswa
      </AppButton>
      {mode && <SiswaForm mode={mode} onClose={() => setMode(undefined)} />}
    </div>
  )
}

function SiswaForm({ mode, onClose }: { mode: FormMode; onClose: () => void }) {
  // Nothing is stored: `save` is the same function that closes the modal. Only viewing passes a
  // record.
  const form = useRecordForm({
    schema,
    blank,
    mode,
    record: mode === 'view' ? siswa : undefined,
    readAgain: undefined,
    save: onClose,
  })
  // `required` without a text only draws the star; the refusal itself comes from the schema, so
  // the two have to be kept in step. The birthday is a typed date and the day of entry is picked
  // from a calendar.
  return (
    <FormModal title="Tambah Siswa Baru" form={form} submitText="Simpan Siswa" onClose={onClose}>
      <FormSection title="Data Pribadi">
        <TextField form={form} name="nama" label="Nama Lengkap" required wide hint="Sesuai ijazah terakhir." />
        <TextField form={form} name="nisn" label="NISN" required inputMode="numeric" />
        <TextField form={form} name="lahir" label="Tanggal Lahir" type="date" />
        <MoneyField form={form} name="iuran" label="Iuran" />
        <NumberField form={form} name="anak_ke" label="Anak Ke" />
        <TextareaField form={form} name="catatan" label="Catatan" />
      </FormSection>
      <FormSection title="Penempatan">
        <SelectField form={form} name="kelas" label="Kelas" required placeholder="Pilih kelas" options={classes} />
        <DateField form={form} name="masuk" label="Tanggal Masuk" required />
        <SwitchField
          form={form}
          name="aktif"
          label="Buat akun siswa"
          hint="Kata sandi dikirim ke WhatsApp orang tua."
        />
      </FormSection>
    </FormModal>
  )
}
