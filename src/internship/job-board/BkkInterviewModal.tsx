/*
 * Asks for the date, place, link, contact and message of an interview and hands the checked
 * schedule to the caller, which does the saving. On submit the blank fields are dropped first,
 * then the schema checks the rest, and either the schedule goes out or the first problem appears
 * as a toast. The dialog doesn't close itself after a submit; that is left to the caller.
 */
import { useForm } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { isWebAddress } from '@/core/links'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { TextareaField, TextField } from '@/ui/form/Field'

import type { InterviewSchedule } from './rules'

type Props = { isPending: boolean; onConfirm: (schedule: InterviewSchedule) => void; onClose: () => void }

/**
 * Optional, because a field left blank reaches the schema as missing and not as an empty string.
 */
const atMost = (length: number, name: string) =>
  z.string().max(length, `${name} maksimal ${length} karakter`).optional()
/**
 * This is the message for a missing value, which is what an empty date becomes once the blanks are
 * dropped.
 */
const noDate = 'Tanggal & waktu interview wajib diisi'

const schema = z.object({
  tanggal_interview: z.string(noDate),
  lokasi: atMost(255, 'Lokasi'),
  link_interview: z.string().refine(isWebAddress, 'Format URL tidak valid').optional(),
  pesan_pelamar: atMost(1000, 'Pesan'),
  kontak_narahubung: atMost(100, 'Narahubung'),
})

/**
 * Each field starts as a string because the submit trims them all; an undefined value would throw
 * there.
 */
const blank = { tanggal_interview: '', lokasi: '', link_interview: '', pesan_pelamar: '', kontak_narahubung: '' }

export default function BkkInterviewModal({ isPending, onConfirm, onClose }: Props) {
  const form = useForm({ defaultValues: blank })
  const guard = useDiscardGuard(form.formState.isDirty, isPending)
  const submit = form.handleSubmit((typed) => {
    // Dropping blanks keeps an unused link from failing the address check. With a date, a link of
    // two spaces and the rest empty, the schema sees the date alone and passes. Trimming only
    // decides what is dropped: a kept text goes on with the spaces around it.
    const { data, error } = schema.safeParse(
      Object.fromEntries(Object.entries(typed).filter(([, text]) => text.trim())),
    )
    // Only the first problem is shown, so someone with two mistakes meets the second on the next
    // try.
    if (data) onConfirm(data)
    else toast.error(error.issues[0]?.message || 'Data interview tidak valid')
  })
  // The browser's own validation is turned off with noValidate, otherwise the required date and
  // the url field would stop the submit before the schema's messages could appear.
  return (
    <Modal title="Jadwalkan Interview" size="lg" closeLabel="Tutup" onClose={() => guard(onClose)}>
      <form noValidate onSubmit={(event) => void submit(event)}>
        <div className="grid gap-3.5">
          <TextField
            form={form}
            name="tanggal_interview"
            type="datetime-local"
            label="Tanggal & Waktu Interview"
            required
          />
          <TextField
            form={form}
            name="lokasi"
            label="Lokasi / Alamat"
            placeholder="Contoh: Gedung A Lantai 3, Jl. Merdeka No.1"
          />
          <TextField
            form={form}
            name="link_interview"
            type="url"
            label="Link Meet / Zoom (jika online)"
            placeholder="https://meet.example/abc-defg-hij"
          />
          <TextField
            form={form}
            name="kontak_narahubung"
            label="Narahubung BKK"
            placeholder="Nama & nomor HP narahubung"
          />
          <TextareaField
            form={form}
            name="pesan_pelamar"
            label="Pesan / Instruksi Tambahan"
            rows={3}
            placeholder="Contoh: Harap membawa fotokopi KTP, ijazah, dan sertifikat kompetensi."
          />
          <AppAlert>
            Notifikasi WA akan otomatis dikirim ke alumni jika Anda telah menghubungkan WhatsApp di Pengaturan Platform.
          </AppAlert>
        </div>
        <ModalFooter>
          <AppButton variant="outline" onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" disabled={isPending}>
            {isPending ? 'Menjadwalkan...' : '📅 Kirim Jadwal Interview'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
