import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { nameAttempt } from '@/core/attempts'
import { formatRupiah } from '@/core/format'
import { inList } from '@/core/records'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { catalogQuery } from '@/facilities/queries'
import { SelectField } from '@/ui/form/Choice'
import { MoneyField, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { ukkApi } from './api'
import { putInto, rabStateOf, type Exam, type UkkRabItem, type UkkRabStatus } from './rules'
import { SuggestedField } from './SuggestedField'
import { useChangeBudget } from './writes'

type Props = { exam: Exam; examinees: number; onClose: () => void }

export const categories = [
  { value: 'ALAT', label: 'Alat' },
  { value: 'BAHAN', label: 'Bahan' },
]
const availabilities = [
  { value: 'TERSEDIA', label: 'Tersedia' },
  { value: 'PERLU_PENGADAAN', label: 'Perlu Pengadaan' },
]

const text = z.string().trim()
const amount = z
  .number()
  .min(0, 'Min 0')
  .nullable()
  .transform((typed) => typed ?? 0)
const schema = z.object({
  nama_barang: text,
  kategori: z.enum(['ALAT', 'BAHAN']),
  spesifikasi: text,
  rasio_per_siswa: amount,
  jumlah_total: amount,
  satuan: text,
  harga_satuan: amount,
  status_ketersediaan: z.enum(['TERSEDIA', 'PERLU_PENGADAAN']),
  keterangan: text,
})

const blank: z.input<typeof schema> = {
  nama_barang: '',
  kategori: 'BAHAN',
  spesifikasi: '',
  rasio_per_siswa: 1,
  jumlah_total: 0,
  satuan: 'Pcs',
  harga_satuan: 0,
  status_ketersediaan: 'PERLU_PENGADAAN',
  keterangan: '',
}

export function LineForm({ exam, examinees, item, onClose }: Props & { item?: UkkRabItem }) {
  const [newId] = useState(() => `item_${Date.now()}`)
  const catalogue = useQuery(catalogQuery()).data ?? []
  const change = useChangeBudget(exam, examinees)
  const form = useRecordForm({
    schema,
    blank: { ...blank, jumlah_total: examinees },
    record: item,
    readAgain: inList(async () => (await ukkApi.getUkkRab(exam.jurusanId, exam.year))?.items ?? []),
    save: (typed) => {
      if (!typed.nama_barang) return toast.error('Nama alat / bahan wajib diisi')
      const total_harga = typed.jumlah_total * typed.harga_satuan
      const data = { id: item?.id ?? newId, ...typed, total_harga }
      const attempt = nameAttempt({ path: 'ukk-rab', data, context: [exam] })
      change.mutate(({ items }) => ({ items: putInto(items, attempt.data) }), {
        onSuccess: () => {
          attempt.end()
          onClose()
        },
      })
    },
  })
  const [ratio, count, price] = useWatch({
    control: form.control,
    name: ['rasio_per_siswa', 'jumlah_total', 'harga_satuan'],
  })
  return (
    <FormModal
      title={item ? 'Ubah Item Kebutuhan' : 'Tambah Item Kebutuhan'}
      form={form}
      save={change}
      failed="Gagal menyimpan RAB UKK"
      onClose={onClose}
    >
      <SuggestedField
        form={form}
        name="nama_barang"
        label="Nama Alat / Bahan"
        names={catalogue.map(({ nama }) => nama)}
        required
      />
      <SelectField form={form} name="kategori" label="Kategori" options={categories} />
      <TextField form={form} name="spesifikasi" label="Spesifikasi" wide />
      <NumberField
        form={form}
        name="rasio_per_siswa"
        label="Rasio per Siswa"
        hint={`${examinees} peserta memerlukan ${Math.ceil((ratio ?? 0) * examinees)}`}
      />
      <NumberField form={form} name="jumlah_total" label="Jumlah Total" hasThousands />
      <TextField form={form} name="satuan" label="Satuan" />
      <MoneyField
        form={form}
        name="harga_satuan"
        label="Harga Satuan"
        hint={`Total ${formatRupiah((count ?? 0) * (price ?? 0))}`}
      />
      <SelectField form={form} name="status_ketersediaan" label="Ketersediaan" options={availabilities} />
      <TextField form={form} name="keterangan" label="Keterangan" />
    </FormModal>
  )
}

export function SubmissionForm({ exam, examinees, status, onClose }: Props & { status: UkkRabStatus }) {
  const change = useChangeBudget(exam, examinees)
  const form = useRecordForm({
    schema: z.object({ catatanPengantar: z.string() }),
    blank: {
      catatanPengantar: `Pengajuan Rencana Anggaran Biaya (RAB) dan Kebutuhan Alat/Bahan Uji Kompetensi Keahlian (UKK) Program Keahlian ${exam.jurusanNama} Tahun Pelajaran ${exam.year}`,
    },
    save: (note) =>
      change.mutate(
        ({ statusPengajuan: now }) => {
          // What the facilities office has approved since the page was opened must not go back to it unseen.
          if (now !== status)
            throw new Failure(`Status RAB kini “${rabStateOf(now).label}”. Periksa sebelum mengajukannya.`)
          return { ...note, statusPengajuan: 'DIAJUKAN_KE_SARPRAS', tanggalPengajuan: getTenantToday() }
        },
        { onSuccess: onClose },
      ),
  })
  return (
    <FormModal
      title="Ajukan RAB ke Sarpras"
      size="xl"
      submitText="Kirim Pengajuan"
      form={form}
      save={change}
      failed="Gagal menyimpan RAB UKK"
      onClose={onClose}
    >
      <TextareaField form={form} name="catatanPengantar" label="Catatan Pengantar" rows={5} />
    </FormModal>
  )
}
