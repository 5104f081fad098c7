/*
 * Moves an intern to another partner through one form with two halves: how the old placement ends
 * and how the new one begins. Both halves go to the server in a single `useTransfer` mutation, not
 * as two writes. The starting values depend on whether the planned end of the old placement has
 * already passed. The schema makes sure that the new start does not come before the old end.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'

import { PartnerField, savingOf, SupervisorField } from './fields'
import { addMonthsIso, type Penempatan } from './rules'
import { useTransfer } from './writes'

/**
 * The form works with empty strings, while the mutation gets undefined for a field left empty.
 */
const optional = z.string().transform((text) => text || undefined)

/**
 * The days are compared as text, which works because year, month and day stand in that order. The
 * same day is allowed: an old end of 2026-03-10 passes with a new start on 2026-03-10 and fails
 * with 2026-03-09. The message appears at the new start, even when the old end was the field
 * changed.
 */
const schema = z
  .object({
    tanggal_selesai_lama: z.string().min(1, 'Hari terakhir di mitra lama harus diisi'),
    catatan_mutasi: optional,
    mitra_id_baru: z.string().min(1, 'Silakan pilih Mitra Industri baru tujuan mutasi.'),
    pembimbing_id_baru: optional,
    tanggal_mulai_baru: z.string().min(1, 'Tanggal mulai harus diisi'),
    tanggal_selesai_baru: optional,
  })
  .refine(({ tanggal_selesai_lama, tanggal_mulai_baru }) => tanggal_selesai_lama <= tanggal_mulai_baru, {
    path: ['tanggal_mulai_baru'],
    message: 'Siswa masih di mitra lama pada hari itu. Pilih hari terakhir di sana atau sesudahnya.',
  })

/** Closes a placement and opens the next one at another partner. */
export default function HubinPklMutasiModal({ row, onClose }: { row: Penempatan; onClose: () => void }) {
  const transfer = useTransfer()
  const today = getTenantToday()
  // Without a planned end the placement counts as still running, and so does one that ends today.
  const planned = dayOf(row.tanggal_selesai)
  // Who left the old partner as planned was not absent there until today.
  const hasEnded = !!planned && planned < today
  // Say today is 2026-05-10. A plan that ended on 2026-04-30 keeps that as the old last day, and
  // the new end starts empty, since the old target is past. A plan until 2026-06-30 is closed
  // today and hands its end day to the new placement. The new start is today in both cases, so the
  // defaults satisfy the schema's order of days.
  const form = useRecordForm({
    schema,
    blank: {
      tanggal_selesai_lama: hasEnded ? planned : today,
      catatan_mutasi: '',
      mitra_id_baru: '',
      pembimbing_id_baru: row.pembimbing_id ?? '',
      tanggal_mulai_baru: today,
      tanggal_selesai_baru: hasEnded ? '' : planned,
    },
    save: (body) => transfer.mutate({ id: row.id, body }, { onSuccess: onClose }),
  })
  const [from, until] = useWatch({ control: form.control, name: ['tanggal_mulai_baru', 'tanggal_selesai_baru'] })
  // The start is read at the moment of the click, with today standing in for an emptied field. The
  // end is set once: changing the start afterwards does not move it, so the preset has to be
  // clicked again. `shouldDirty` makes it count as an edit, as if typed.
  const endAfter = (months: number) =>
    form.setValue('tanggal_selesai_baru', addMonthsIso(form.getValues('tanggal_mulai_baru') || today, months), {
      shouldDirty: true,
    })

  return (
    <FormModal
      title="Mutasi / Pindah Tempat PKL Siswa"
      form={form}
      save={savingOf(transfer)}
      submitText="Simpan Mutasi PKL"
      onClose={onClose}
    >
      <AppAlert variant="info" size="sm" className="col-span-full">
        <AppAlertTitle>Informasi Perpindahan Siswa (Chain of Placement)</AppAlertTitle>
        Siswa <b>{row.Siswa?.nama_siswa}</b> saat ini ditempatkan di <b>{row.Mitra?.nama}</b>. Proses mutasi akan
        menutup penempatan lama sebagai SELESAI per tanggal efektif dan membuat penempatan aktif baru ke DUDI tujuan.
        Riwayat presensi lama tetap tersimpan aman.
      </AppAlert>
      <FormSection title={`1. Penutupan di Mitra Asal (${row.Mitra?.nama || 'Mitra Lama'})`}>
        <TextField form={form} name="tanggal_selesai_lama" label="Hari Terakhir di Mitra Lama" type="date" required />
        <TextField
          form={form}
          name="catatan_mutasi"
          label="Alasan / Catatan Mutasi"
          placeholder="Misal: Penyesuaian shift / proyek baru"
        />
      </FormSection>
      <FormSection title="2. Mitra Industri Baru Tujuan Mutasi">
        <PartnerField
          form={form}
          name="mitra_id_baru"
          label="Pilih Perusahaan Mitra Baru"
          placeholder="Cari DUDI baru..."
          from={from}
          until={until}
        />
        <SupervisorField
          form={form}
          name="pembimbing_id_baru"
          label="Guru Pembimbing (Opsional)"
          placeholder="Pilih pembimbing baru (default tetap)..."
        />
        <TextField form={form} name="tanggal_mulai_baru" label="Mulai Aktif di Tempat Baru" type="date" required />
        <TextField
          form={form}
          name="tanggal_selesai_baru"
          label="Target Selesai di Tempat Baru"
          type="date"
          hint={
            <span className="flex items-center gap-1.5">
              Preset:
              {[3, 4, 6].map((months) => (
                <AppButton key={months} variant="outline" size="xs" onClick={() => endAfter(months)}>
                  +{months} Bln
                </AppButton>
              ))}
            </span>
          }
        />
      </FormSection>
    </FormModal>
  )
}
